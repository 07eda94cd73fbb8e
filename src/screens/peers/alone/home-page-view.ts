import "../templates/peersync_homepage.hbs";
import { CONTROLLER } from "../../../core/controller";
import { hide, whenTapped } from "../../../core/dom";
import { SHELL } from "../../../edition/peersync";
import { peerSyncView } from "../peer-sync-view";

/** The first screen of the page that only brings content from phone to phone. */
export class HomePageView extends peerSyncView {
  override getTitle(): string {
    return "Sync";
  }

  override renderContent(): void {
    this.renderTemplate("peersync_homepage", {}, "#content_wrapper", true);
    CONTROLLER.setVariable("previousView", "HomePage");
    whenTapped("#login_button", () =>
      window.location.replace(`${SHELL.PORTAL_SERVER_DOMAIN}?app=true&smartcloud=${Platform.getLocalServerPath()}`),
    );
    whenTapped("#sync_button", () => CONTROLLER.loadView("Sync"));
  }

  override setCustomStyles(): void {
    hide("#back_logo");
  }

  override onBack(): void {
    Platform.closeApplication();
  }
}
