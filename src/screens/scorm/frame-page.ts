import { SCORM_API_1_2, SCORM_API_2004 } from "./api";
import { DataModel } from "./data-model";
import { messageFrom, post } from "./messages";
import { initData } from "./values";
import { endFrame, frames, keepWindows } from "./windows";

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
    keepWindows();
    frame.src = start;
    frame.hidden = false;
    document.body.classList.remove("loading");
  };
  window.addEventListener("message", (event) => {
    const { message, data } = messageFrom(window.parent, event);
    if (message === "LMSLeave") endPackage(cmi);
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

function endPackage(cmi: DataModel): void {
  // What was opened last ends first.
  for (const frame of frames().reverse()) endFrame(frame);
  if (cmi.isWritten) cmi.commit();
  post(window.parent, { message: "LMSLeft" });
}
