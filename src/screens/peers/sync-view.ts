import "./templates/sync.hbs";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { whenTapped } from "../../core/dom";
import { state } from "../../core/state";
import { switches } from "../../edition/switches";
import { peerSyncView, returnToCatalog } from "./peer-sync-view";

/** The choice between sending and receiving. */
export class SyncView extends peerSyncView {
  override getTitle(): string {
    return "Sync";
  }

  override renderContent(): void {
    const canSend = Boolean(state.OBJECT_USER_DATA);
    this.renderTemplate("sync", { canSend }, "#content_wrapper", true);
    if (canSend) whenTapped("#send", () => open("Send"));
    else whenTapped("#send", () => alert("Please login to continue with this operation"));
    whenTapped("#receive", () => open("Receive"));
    whenTapped("#back_button", () => CONTROLLER.onBack());
  }

  override onBack(): void {
    if (CONTROLLER.getVariable("previousView") === "HomePage") CONTROLLER.loadView("HomePage");
    else if (switches.LOGIN_REQUIRED_FOR_SYNC === false) returnToCatalog();
  }
}

function open(screen: "Send" | "Receive"): void {
  Client.showProgressBar("Loading");
  CONTROLLER.loadView(screen);
}
