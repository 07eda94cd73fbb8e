import type { BreakRecord } from "../../src/services/files/breaks";

/** The videos of the portal's own video page, by id: title and name of their files. */
export const CLIPPINGS: Record<string, { title: string; name: string } | undefined> = {
  220001: { title: "What is an angle?", name: "angles" },
  220002: { title: "Day and night", name: "night" },
};

/** The one that the page shows, the one that it leads to, and the index of the first. */
export const [CLIPPING, OTHER_CLIPPING, CLIPPING_INDEX] = ["220001", "220002", "220003"];

export const CATEGORIES = [
  { nid: "220004", title: "Lesson" },
  { nid: "220005", title: "Example" },
  { nid: "220006", title: "Revision" },
];

export interface IndexItem {
  nid: string;
  type: "index" | "transcript";
  title: string;
  description: string;
  poster: string | null;
  /** Seconds. */
  startduration: number;
  endduration: number | null;
}

/** All that users make of these videos. */
export interface Clipping {
  lastId: number;
  breaks: BreakRecord[];
  items: IndexItem[];
  playlists: { nid: string; uid: string; title: string; privacy: string; videos: string[] }[];
  filed: { uid: string; songid: string; catid: string }[];
  reports: { uid: string; nid: string; url: string; desc: string }[];
}

/** A break that waits with a few words. `text` is markup. */
export function clippingBreak(breakId: string, start: number, text: string): BreakRecord {
  return {
    breakId,
    clippingNid: CLIPPING,
    type: "html",
    content: `<h2>${text}</h2><button id="continue-video" class="button">Continue</button>`,
    duration: String(start),
    breakPos: start ? "mid" : "pre",
    modal: "1",
    enableClose: "on",
    leftPos: "20",
    topPos: "20",
    width: "60%",
    height: "140",
  };
}

export function firstClipping(): Clipping {
  const picture = "/sites/default/files/pictures/video-angles.svg";
  const item = (nid: string, title: string, startduration: number, endduration: number, poster: string | null) =>
    ({ nid, type: "index", title, description: `Play “${title}”`, poster, startduration, endduration }) as const;
  return {
    lastId: 220100,
    breaks: [
      clippingBreak("220011", 4600, "Ready for degrees?"),
      clippingBreak("220012", 12_000, "Find a right angle!"),
    ],
    items: [
      item("220021", "Degrees", 5, 10, picture),
      item("220022", "Straight angles", 30, 40, picture),
      item("220023", "Once more", 60, 70, null),
    ],
    playlists: [],
    filed: [],
    reports: [],
  };
}
