import "./templates/webinarinactive.hbs";
import "./webinar.css";
import { CONTROLLER } from "../../core/controller";
import { getFormattedDateWithTimeForEvents } from "../../core/dates";
import { byId } from "../../core/dom";
import { WEBINAR_TITLE } from "../../edition/messages";
import { WEBINAR_COMPLETED, WEBINAR_STARTED } from "../../edition/words";
import { PlainView } from "../../shell/plain-view";
import { joinWebinar } from "./meeting";
import type { WebinarRecord } from "./webinar-service";

const POLL_PAUSE = 10_000;

/** Waits for a webinar to start, and joins it then. */
export class WebinarInactiveView extends PlainView<WebinarRecord> {
  private timer: ReturnType<typeof setInterval> | undefined;

  override getTitle(): string {
    return WEBINAR_TITLE;
  }

  override renderContent(webinar: WebinarRecord): void {
    const time = getFormattedDateWithTimeForEvents(webinar.start);
    this.renderTemplate("webinarinactive", { ...webinar, time }, "#content_wrapper", true);
    const notice = byId("webinar_inactive");
    const poll = (): void => {
      CONTROLLER.getService("Webinar").getStatus(webinar.nid, (status) => {
        if (!notice?.isConnected || (status !== WEBINAR_STARTED && status !== WEBINAR_COMPLETED)) return;
        this.onBack();
        if (status === WEBINAR_STARTED) joinWebinar(webinar, showListAnew);
      });
    };
    this.timer = setInterval(poll, POLL_PAUSE);
    // The list may be older than the start.
    poll();
  }

  override leave(): void {
    clearInterval(this.timer);
  }

  override onBack(): void {
    CONTROLLER.loadView("Webinar");
  }
}

function showListAnew(): void {
  if (byId("webinars")) CONTROLLER.loadView("Webinar");
}
