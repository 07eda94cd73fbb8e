import "./templates/connect.hbs";
import { CONTROLLER } from "../../core/controller";
import { all, show, whenTapped } from "../../core/dom";
import { exposeToHost } from "../../core/expose";
import { hideChatWidget } from "../../widgets/chat";
import { peerSyncView, returnToCatalog } from "./peer-sync-view";

/** Milliseconds after a failure until the next attempt. */
const RETRY_TIME = 10_000;

/** Connects the phone to a local server, and tells how that went. */
export class ServerConnectionView extends peerSyncView {
  override getTitle(): string {
    return "Connect";
  }

  override setbodystyle(): void {
    super.setbodystyle();
    hideChatWidget();
  }

  /** Every edition shows this title. */
  override renderHeader(): void {
    super.renderHeader();
    this.showTitle();
  }

  override renderContent(): void {
    this.renderTemplate("connect", {}, "#content_wrapper", true);
    exposeToHost({ onAsyncTaskCompleted });
    Platform.connectToServer();
    whenTapped("#connect_peers_retry", () => Platform.connectToServer());
    whenTapped("#connect_peers_cancel", () => CONTROLLER.onBack());
  }

  override onBack(): void {
    returnToCatalog();
  }
}

/** Attempts go on until one succeeds, also after the screen was left. */
function onAsyncTaskCompleted(type: string, value: string): void {
  if (type !== "smartapp") return;
  if (value === "success") tell("Successfully connected to the server.", "connected");
  if (value !== "Failed") return;
  tell("Connecting to the server failed.", "failed");
  show("#connect_peers_retry");
  setTimeout(() => Platform.connectToServer(), RETRY_TIME);
}

function tell(text: string, outcome: "connected" | "failed"): void {
  for (const line of all(".server_connection_status")) {
    line.textContent = text;
    line.dataset.outcome = outcome;
  }
}
