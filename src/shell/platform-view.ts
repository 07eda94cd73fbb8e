import { CONTROLLER } from "../core/controller";
import { byId } from "../core/dom";
import { View } from "../core/view";
import { endQuizRoom } from "./begin-quiz";
import { renderFooter } from "./footer";
import { renderHeader } from "./header";
import { checkNotifications } from "./notifications";
import { hideRightMenu } from "./right-menu";

/** The base of most screens: header, footer and content are drawn in this order, and a screen replaces what differs. */
export class platformView<P = void> extends View<P> {
  override render(params: P): void {
    endQuizRoom();
    this.renderHeader(params);
    this.renderFooter();
    CONTROLLER.getService("Sync").setTimer();
    checkNotifications();
    // The element stays, and with it how far the last screen was scrolled.
    const content = byId("content_wrapper");
    if (content) content.scrollTop = 0;
    this.renderContent(params);
    this.setCustomStyles(params);
  }

  renderHeader(params: P): void {
    renderHeader(this, params);
  }

  renderFooter(): void {
    renderFooter();
  }

  /** Draws the screen's body into `#content_wrapper`. */
  renderContent(_params: P): void {
    throw new Error(`${CONTROLLER.targetViewname} draws no content`);
  }

  /** The last step, after everything stands. */
  setCustomStyles(_params: P): void {}

  /** The header's title, as markup. */
  getTitle(_params: P): string {
    return "";
  }

  /** Any tap on the page. */
  onBodyClick(event: MouseEvent): void {
    hideRightMenu(event);
  }
}
