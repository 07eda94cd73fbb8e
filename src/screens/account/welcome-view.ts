import "./templates/welcomepage.hbs";
import { CONTROLLER } from "../../core/controller";
import { whenTapped } from "../../core/dom";
import { EntranceView } from "./entrance-view";

/** Offers to sign in or up. As the landing of a failed sign-in elsewhere it tells why. */
export class WelcomeView extends EntranceView<string | undefined> {
  override renderContent(message?: string): void {
    this.drawEntrance("welcomepage", { message });
    whenTapped("#welcome_signin", () => CONTROLLER.loadView("Signin"));
    whenTapped("#welcome_register", () => CONTROLLER.loadView("Register"));
  }

  override onBack(): void {
    Platform.closeApplication();
  }
}
