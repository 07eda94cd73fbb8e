/*
 * Shows the webinar's details and asks the portal for its status, at once and then every ten
 * seconds. A start leads into the meeting, whose end returns to the list; a completed webinar
 * leads straight to the list. One timer serves the wait and is cleared on both ways out, by a
 * deciding status or by leaving.
 */
import "./templates/webinarinactive.hbs";
import "./webinar.css";
import { CONTROLLER } from "../../core/controller";
import { getFormattedDateWithTimeForEvents } from "../../core/dates";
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
    const showList = CONTROLLER.whileActive(() => this.onBack());
    const onStatus = CONTROLLER.whileActive((status: string) => {
      // An earlier or unknown status changes nothing, and the next tick asks again.
      if (status !== WEBINAR_STARTED && status !== WEBINAR_COMPLETED) return;
      // Stopped before joining, or later ticks could join the same meeting again.
      clearInterval(this.timer);
      if (status === WEBINAR_STARTED) joinWebinar(webinar, showList);
      else showList();
    });
    const poll = (): void => CONTROLLER.getService("Webinar").getStatus(webinar.nid, onStatus);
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
