import { SCORM_API_1_2, SCORM_API_2004 } from "./api";
import { DataModel } from "./data-model";
import { messageFrom, post } from "./messages";
import { initData } from "./values";

// The page around a SCORM package. It lies on the packages' origin: nothing here may need the phone.

/** Milliseconds between the saved data and the package's start. */
const START_TIME = 500;

/** Offers the API, and shows in the frame the package that the page's address names. */
export function startFramePage(frame: HTMLIFrameElement, address: string): void {
  const cmi = new DataModel();
  Object.assign(window, { cmi, API: new SCORM_API_1_2(cmi), API_1484_11: new SCORM_API_2004(cmi) });
  const path = getParameterByName("path", address);
  // Packages of this kind keep their place themselves.
  const isOnItsOwn = path?.includes("story_html5");

  const show = () => {
    const start = path && startPage(path, address);
    if (!start) return;
    launchHere(frame, cmi);
    frame.src = start;
    frame.hidden = false;
    document.body.classList.remove("loading");
  };
  window.addEventListener("message", (event) => {
    const { message, data } = messageFrom(window.parent, event);
    if (message === "LMSLeave") endPackage(frame, cmi);
    if (message !== "InitData" || isOnItsOwn) return;
    initData(cmi.values, JSON.stringify(data));
    setTimeout(show, START_TIME);
  });
  if (isOnItsOwn) show();
  else if (path !== null) post(window.parent, { message: "LMSInitialize" });
}

function getParameterByName(name: string, address: string): string | null {
  return new URL(address).searchParams.get(name);
}

/** Only web addresses: a "javascript:" one would run as this page. */
function startPage(path: string, base: string): string | undefined {
  try {
    const { protocol, href } = new URL(decodeURI(path), base);
    return /^https?:$/.test(protocol) ? href : undefined;
  } catch {
    return undefined;
  }
}

/**
 * Many packages begin with a page that opens the lesson in a window of its own. There it would find no API, and it would
 * outlive the package: it takes that page's place.
 */
function launchHere(frame: HTMLIFrameElement, cmi: DataModel): void {
  const page = frame.contentWindow;
  if (!page || !isReachable(page)) return;
  const { open } = page;
  const isLesson = (address: string, target: string): boolean => {
    const opened = startPage(address, page.document.baseURI) ?? "";
    const isOwnPage = opened.startsWith(`${window.origin}/`) && /\.html?([?#]|$)/i.test(opened);
    // What a running lesson opens is something else, and so is what the page shows in a frame of its own.
    return isOwnPage && !cmi.scorm_version && page.document.getElementsByName(target).length === 0;
  };
  page.open = (address = "", target = "", features) =>
    isLesson(String(address), target) ? window.open(address, frame.name) : open.call(page, address, target, features);
  page.addEventListener(
    "click",
    ({ target }) => {
      const link = (target as Element).closest("[target]");
      const address = link?.getAttribute("href") ?? link?.getAttribute("action");
      if (address && isLesson(address, link?.getAttribute("target") ?? "")) link?.setAttribute("target", frame.name);
    },
    true,
  );
  // A moment later the next page stands, and none of its scripts has run.
  page.addEventListener("pagehide", () => setTimeout(() => launchHere(frame, cmi)));
}

/** Many packages write their last values only as their page goes. Taking the frame away fires "unload" at once. */
function endPackage(frame: HTMLIFrameElement, cmi: DataModel): void {
  if (frame.contentWindow) announceEnd(frame.contentWindow);
  frame.remove();
  if (cmi.isWritten) cmi.commit();
  post(window.parent, { message: "LMSLeft" });
}

/** A frame that is taken away gets no "beforeunload" from the browser. */
function announceEnd(page: Window): void {
  if (isReachable(page)) page.dispatchEvent(new Event("beforeunload"));
  for (let at = 0; at < page.length; at++) announceEnd(page[at]);
}

/** A page of another site can't be spoken to, and doesn't reach the API either. */
function isReachable(page: Window): boolean {
  try {
    return Boolean(page.document);
  } catch {
    return false;
  }
}
