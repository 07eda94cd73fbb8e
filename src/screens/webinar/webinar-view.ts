/*
 * Lists the webinars page by page and sends a tap to the right place: the trainer's start, the
 * join of a running meeting or the waiting view. Rendering empties the page and loads page 0; the
 * same loader serves the page bar and the refresh after a meeting. It redraws the whole list, so
 * the tap handler is bound anew to the records of that page.
 */
import "./templates/webinars.hbs";
import "./webinar.css";
import { CONTROLLER } from "../../core/controller";
import { getFormattedDateWithTimeForEvents } from "../../core/dates";
import { alert } from "../../core/dialogs";
import { byId, whenTapped } from "../../core/dom";
import { ifOnline } from "../../core/online";
import { withProgress } from "../../core/progress";
import { renderTemplate } from "../../core/templates";
import { edition } from "../../edition/edition";
import { WEBINAR_TITLE } from "../../edition/messages";
import { WEBINAR_COMPLETED, WEBINAR_STARTED } from "../../edition/words";
import { PlainView } from "../../shell/plain-view";
import { initPagination, PAGE_SIZE } from "../../widgets/page-bar";
import { isOwn, joinWebinar, startWebinar } from "./meeting";
import type { WebinarRecord } from "./webinar-service";

/** The webinars: a trainer starts his own, everybody else joins. */
export class WebinarView extends PlainView {
  override getTitle(): string {
    return WEBINAR_TITLE;
  }

  override renderContent(): void {
    // With the old list gone, a failed first load is written into the page; a later failure finds
    // `#webinars` there and shows an alert instead, which keeps the list.
    byId("content_wrapper")?.replaceChildren();
    loadPage(0);
  }
}

function loadPage(page: number): void {
  withProgress("Loading...", () => {
    const webinars = CONTROLLER.getService("Webinar").getWebinars(page, PAGE_SIZE);
    if (Array.isArray(webinars)) drawList(webinars, page);
    else if (byId("webinars")) alert(webinars);
    else renderTemplate("webinars", { empty: webinars }, "#content_wrapper", true);
  });
}

function drawList(webinars: WebinarRecord[], page: number): void {
  const empty = edition.NO_WEBINARS_MESSAGE ?? "No webinars are planned yet.";
  renderTemplate("webinars", { webinars: webinars.map(card), empty }, "#content_wrapper", true);
  const list = byId("webinars");
  const refresh = (): void => {
    // A meeting may end after the user has left or the list was redrawn; a detached list loads
    // nothing.
    if (list?.isConnected) loadPage(page);
  };
  whenTapped("#webinars .button", ({ dataset }) => {
    const webinar = webinars[Number(dataset.index)];
    ifOnline(() => {
      // Ownership is asked first, so a trainer can restart his own completed webinar.
      if (isOwn(webinar)) startWebinar(webinar, refresh);
      else if (webinar.status === WEBINAR_STARTED) joinWebinar(webinar, refresh);
      else CONTROLLER.loadView("WebinarInactive", webinar);
    });
  });
  // The total stands on the first record; an empty page gives `NaN`, which becomes 0.
  initPagination("#webinar_pages", Number(webinars[0]?.total_items) || 0, page, loadPage);
}

/**
 * `action` is false for somebody else's completed webinar, which can be neither started nor
 * joined.
 */
function card(webinar: WebinarRecord): object {
  const isCompleted = webinar.status === WEBINAR_COMPLETED;
  return {
    ...webinar,
    time: getFormattedDateWithTimeForEvents(webinar.start),
    isLive: webinar.status === WEBINAR_STARTED,
    isCompleted,
    action: isOwn(webinar) ? "Start" : !isCompleted && "Join",
  };
}
