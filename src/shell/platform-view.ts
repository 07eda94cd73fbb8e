import { CONTROLLER } from "../core/controller";
import { byId, scrollToTop } from "../core/dom";
import { withProgress } from "../core/progress";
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
    scrollToTop("#content_wrapper");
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

  /** For a content that waits for the portal: the last screen's goes at once, and this one comes if it is still wanted. */
  protected drawWithProgress(text: string, draw: () => void): void {
    byId("content_wrapper")?.replaceChildren();
    withProgress(text, () => {
      if (CONTROLLER.activeView === this) draw();
    });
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
