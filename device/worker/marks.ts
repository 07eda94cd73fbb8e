// The phone's page and its service worker leave each other marks: empty caches, which both see and which outlive both.

/** The phone's switch is off: the worker lets nothing through. */
export const OFFLINE = "offline";

/** The network takes requests and doesn't answer. Also the channel on which the worker tells so. */
export const SILENT = "silent";

/** The page on the packages' origin that the phone keeps in a hidden frame. */
export const HATCH = "/device/hatch.html";
