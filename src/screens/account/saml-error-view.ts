/*
 * Draws the text it is given with no header or footer, then waits for the tap that loads the
 * sign-in form; Back closes the app instead of returning to an earlier view.
 */
import "./templates/samlerror.hbs";
import { CONTROLLER } from "../../core/controller";
import { whenTapped } from "../../core/dom";
import { platformView } from "../../shell/platform-view";

/** Tells why a sign-in on the portal's own page wasn't accepted. */
export class SamlErrorView extends platformView<string> {
  override renderHeader(): void {}

  override renderFooter(): void {}

  override renderContent(text: string): void {
    this.renderTemplate("samlerror", { text }, "#content_wrapper", true);
    whenTapped("#retry_login", () => CONTROLLER.loadView("Signin"));
  }

  override onBack(): void {
    Platform.closeApplication();
  }
}
