import "./templates/iframereports.hbs";
import "./framed-page.css";
import { logFailure } from "../core/log";
import { getLoginRedirectUrl, portalAddress, portalGetInBackground, type Query } from "../core/portal";
import { renderTemplate } from "../core/templates";
import { OBJECT_SERVER_DOMAIN } from "../edition/addresses";
import { ERROR_MESSAGE } from "../edition/messages";

interface Frame {
  /** What a screen reader calls it. */
  title: string;
  id?: string;
  /** The phone's indicator stands until the page has come, at the longest for so many milliseconds. */
  wait?: number;
  /** What the page may do beyond what every frame may. */
  allow?: string;
  /** What it may do at all, where it isn't the portal's own. */
  sandbox?: string;
  /** Selector of its place, where that isn't the content area. */
  wrapper?: string;
}

/** Fills the content area with a page of the portal, as the signed-in user sees it. */
export function showPortalPage(path: string, query: Query, frame: Frame): void {
  showFrame(() => getLoginRedirectUrl(portalAddress(path, query)), frame);
}

/** The same for any address. When it can't be had, the content stays as it is and no indicator is left. */
export function showFrame(
  address: () => string,
  { title, id, wait, allow, sandbox, wrapper = "#content_wrapper" }: Frame,
): void {
  let resourcepath = "";
  try {
    resourcepath = address();
    renderTemplate("iframereports", { resourcepath, title, id, allow, sandbox }, wrapper, true);
  } catch (failure) {
    logFailure("showFrame", failure);
    Client.closeProgressBar();
    return;
  }
  const frame = document.querySelector<HTMLElement>(`${wrapper} .reports_content_iframe`);
  const sign = frame?.previousElementSibling;
  frame?.addEventListener("load", () => sign?.remove());
  if (frame && wait) waitFor(frame, wait);
  else Client.closeProgressBar();
  if (frame && resourcepath.startsWith(`${OBJECT_SERVER_DOMAIN}/`)) showOncePortalAnswers(frame, wrapper);
}

/** In place of a page that doesn't come, browsers show one of their own, with a part of the signed address. */
function showOncePortalAnswers(frame: HTMLElement, wrapper: string): void {
  frame.style.visibility = "hidden";
  portalGetInBackground("onPortalAnswer", "/api/gettime", {}, ({ status }) => {
    if (!frame.isConnected) return;
    frame.style.visibility = "";
    if (status !== 0) return;
    renderTemplate("iframereports", { failure: ERROR_MESSAGE }, wrapper, true);
    Client.closeProgressBar();
  });
}

function waitFor(frame: Element, longest: number): void {
  Client.showProgressBar("Loading");
  const close = () => {
    clearTimeout(limit);
    frame.removeEventListener("load", close);
    // Else the indicator is another screen's.
    if (frame.isConnected) Client.closeProgressBar();
  };
  const limit = setTimeout(close, longest);
  frame.addEventListener("load", close);
}
