import "./signin.css";
import { all, byId } from "../../core/dom";
import { capitalizeFirstLetter } from "../../core/text";
import { edition } from "../../edition/edition";
import { platformView } from "../../shell/platform-view";

/** A screen for somebody who isn't signed in: it has no header, and no tabs that would lead into the app. */
export class EntranceView<P = void> extends platformView<P> {
  override renderHeader(): void {
    byId("header_wrapper")?.replaceChildren();
  }

  override renderFooter(): void {
    byId("footer_wrapper")?.replaceChildren();
  }

  protected drawEntrance(template: string, context: object = {}): void {
    const clientname = capitalizeFirstLetter(edition.PROJECT_TITLE);
    this.renderTemplate(template, { clientname, logo: edition.SIGNIN_LOGO, ...context }, "#content_wrapper", true);
  }

  /** Runs when the screen's form is sent, unless it is still at work on the last time. */
  protected whenSubmitted(run: () => Promise<void>): void {
    let isBusy = false;
    all("#content_wrapper form")[0]?.addEventListener("submit", async (event) => {
      event.preventDefault();
      if (isBusy) return;
      isBusy = true;
      await run().finally(() => {
        isBusy = false;
      });
    });
  }
}
