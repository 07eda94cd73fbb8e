import "./templates/send.hbs";
import { CONTROLLER } from "../../core/controller";
import { byId } from "../../core/dom";
import { guarded } from "../../core/log";
import { state } from "../../core/state";
import { peerSyncView, SCAN_TIME } from "./peer-sync-view";

/** Keeps a hot spot open. The phone answers those who join it. */
export class SendView extends peerSyncView {
  private conn_users_timer?: ReturnType<typeof setInterval>;

  override getTitle(): string {
    return "Send";
  }

  override renderContent(): void {
    this.renderTemplate("send", {}, "#content_wrapper", true);
    Platform.createWiFiHotSpot(state.OBJECT_USER_NAME.split("@")[0]);
    this.setConnectedUsers();
    this.conn_users_timer = setInterval(() => guarded("setConnectedUsers", () => this.setConnectedUsers()), SCAN_TIME);
  }

  setConnectedUsers(): void {
    byId("no_users_connected")?.replaceChildren(JSON.parse(Platform.getConnectedPeerList()).length);
  }

  override leave(): void {
    clearInterval(this.conn_users_timer);
  }

  override onBack(): void {
    Platform.disableWiFiHotSpot(state.OBJECT_USER_DATA?.username ?? "");
    CONTROLLER.loadView("Sync");
  }
}
