import type { Screen } from "../phone";
import { readyPicture } from "./picture";
import { closeSheet, holdSheet, openSheet } from "./sheet";
import { START_PAGE } from "./start";

/** Milliseconds until the window has turned, as on a phone. */
const TURN_TIME = 150;
const TOAST_TIME = 3500;
/** A window up to this wide is a phone held upright, however little of its height a keyboard leaves. */
const UPRIGHT_WIDTH = 480;

function part<Type extends HTMLElement = HTMLElement>(id: string): Type {
  const element = document.getElementById(id);
  if (!element) throw new Error(`The page has no "${id}"`);
  return element as Type;
}

const frame = part<HTMLIFrameElement>("app");

/** The global object of the app's page. */
export function appWindow(): Window | null {
  return frame.contentWindow;
}

/** On a phone scroll bars take no room, also in the frames of a page. Other people's pages are closed to it. */
function hideScrollBars({ target }: Event): void {
  const page = (target as HTMLIFrameElement).contentDocument;
  page?.querySelector("head")?.insertAdjacentHTML("beforeend", "<style>* { scrollbar-width: none }</style>");
  page?.addEventListener("load", hideScrollBars, true);
}
frame.addEventListener("load", hideScrollBars);

export function openApp(): void {
  part("closed").hidden = true;
  show(START_PAGE);
  frame.focus();
}

/** Leaves no earlier page in the frame: the browser's Back would lead to it. */
function show(page: string): void {
  frame.contentWindow?.location.replace(page);
}

export function showToast(text: string): void {
  const toast = part("toast");
  toast.textContent = text;
  toast.hidden = !text;
  clearTimeout(toastTimer);
  toastTimer = setTimeout(() => {
    toast.hidden = true;
  }, TOAST_TIME);
}
let toastTimer: ReturnType<typeof setTimeout> | undefined;

function cover(id: "progress" | "wait", text: string | undefined): void {
  const element = part(id);
  element.hidden = text === undefined;
  const label = element.querySelector("span");
  if (label) label.textContent = text ?? "";
}

/** Indicators belong to the page that has asked for them. */
export function removeCovers(): void {
  cover("progress", undefined);
  cover("wait", undefined);
}

/** Only one tab runs the phone: each would hold a copy of the store, and write over the other's. */
export async function becomeOnlyTab(): Promise<void> {
  // After a reload the page before lets go within a moment.
  const timer = setTimeout(() => part("elsewhere").removeAttribute("hidden"), 500);
  await new Promise<void>((granted) => navigator.locks.request("phone", () => new Promise(() => granted())));
  clearTimeout(timer);
  part("elsewhere").hidden = true;
}

type Orientation = "portrait" | "landscape" | "remove";

let asked: Orientation = "remove";

/** Turns the phone. The app waits for `resize`, also when its window has the right shape already. */
function setDeviceOrientation(orientation: Orientation): void {
  asked = orientation;
  setTimeout(() => {
    const app = appWindow();
    const shape = (): string => `${app?.innerWidth} ${app?.innerHeight}`;
    const before = shape();
    turn();
    if (shape() === before) app?.dispatchEvent(new Event("resize"));
  }, TURN_TIME);
}

/** Gives the screen the shape that was asked for. A real phone that is held sideways has turned already. */
function turn(): void {
  const isInTheMiddle = getComputedStyle(part("phone")).display === "grid";
  const isSideways = !isInTheMiddle && window.innerWidth > Math.max(window.innerHeight, UPRIGHT_WIDTH);
  part("phone").classList.toggle("turned", asked !== "remove" && (asked === "landscape") !== isSideways);
}
window.addEventListener("resize", turn);

let awake: WakeLockSentinel | undefined;

async function keepAwake(isOn: boolean): Promise<void> {
  try {
    await awake?.release();
    awake = isOn ? await navigator.wakeLock?.request("screen") : undefined;
  } catch {
    // Browsers refuse it on low battery; the screen then goes dark as it would anyway.
  }
}

/** The address as one that a browser may open: web pages, mails and calls only. */
function webAddress(url: string): string | undefined {
  const address = URL.canParse(url, window.location.href) ? new URL(url, window.location.href) : undefined;
  return address && /^(https?|mailto|tel):$/.test(address.protocol) ? address.href : undefined;
}

/** `helpAddress` gets the mails that report a problem. */
export function createScreen(helpAddress: string, openSettings: () => void): Screen {
  return {
    client: {
      showProgressBar: (text) => cover("progress", text),
      closeProgressBar: () => cover("progress", undefined),
      showDialog: () => cover("wait", ""),
      showMessage: (text) => cover("wait", text),
      removeDialog: () => cover("wait", undefined),
      showSystemSettings: openSettings,
      installApplication: () => window.location.reload(),
      trackScreen: () => {},
    },
    platform: {
      setDeviceOrientation,
      // The browser's bars are its own.
      setStatusAndNavigationBar: () => {},
      enableZoom(on) {
        const viewport = document.querySelector<HTMLMetaElement>("meta[name=viewport]");
        if (viewport) viewport.content = `width=device-width, initial-scale=1${on ? "" : ", maximum-scale=1"}`;
      },
      keepScreenOn: () => void keepAwake(true),
      keepScreenOff: () => void keepAwake(false),
      showMessage: showToast,
      openBrowser(url) {
        const address = webAddress(url);
        if (address) window.open(address, "_blank", "noopener");
      },
      makeCall(number) {
        window.open(`tel:${number.replace(/[^\d+]/g, "")}`, "_self");
      },
      share(subject, text) {
        if (navigator.share) navigator.share({ title: subject, text }).catch(() => {});
        else shareBySheet(subject, text);
      },
      closeApplication() {
        show("about:blank");
        closeSheet();
        removeCovers();
        part("closed").hidden = false;
        part("open").focus();
      },
      openSettings,
      reportIssue: () => void window.open(`mailto:${helpAddress}?subject=A%20problem%20in%20the%20app`),
    },
    showMeeting,
    pickPicture: (source) =>
      new Promise((resolve) => {
        const input = document.createElement("input");
        input.type = "file";
        input.accept = "image/*";
        if (source === "camera") input.setAttribute("capture", "environment");
        input.onchange = async () => {
          // A large photo takes a moment. Whatever is sent meanwhile would go without it.
          cover("progress", "Loading...");
          const picture = input.files?.[0] && (await readyPicture(input.files[0]).catch(() => undefined));
          cover("progress", undefined);
          if (!picture) showToast("This file can't be used as a picture.");
          resolve(picture);
        };
        input.oncancel = () => resolve(undefined);
        input.click();
      }),
  };
}

function showMeeting(title: string, exit: string): Promise<void> {
  const note = document.createElement("p");
  note.textContent = "The webinar is running. This phone carries no sound or picture.";
  return new Promise((left) => holdSheet(title, [note], exit, left));
}

function shareBySheet(subject: string, text: string): void {
  const message = document.createElement("p");
  message.textContent = text;
  openSheet(subject, [message], {
    async Copy() {
      await navigator.clipboard.writeText(text);
      showToast("Copied");
    },
  });
}
