import { CONTROLLER } from "../core/controller";
import { byId, show } from "../core/dom";
import { withProgress } from "../core/progress";
import { FORCE_SYNC } from "../edition/messages";
import { downloadUserGroups } from "../services/user/groups";

/** Shows the header's sync icon. It turns while the phone syncs. */
export function getSyncStatus(): void {
  show("#sync_wrapper");
  startSync();
}

export function startSync(): void {
  const syncing = Platform.isDataSyncHappening() === "1";
  byId("sync_icon")?.classList.toggle("sync_rotate", syncing);
  show("#sync_id", syncing);
}

/** Syncs now. */
export function syncNow(): void {
  Platform.startService();
  Platform.startBackGroundJOB(true);
}

export function foreceSync(): void {
  syncNow();
  Platform.showMessage(FORCE_SYNC);
}

/** The sync icon: syncs now and says so. */
export function refresh(): void {
  syncNow();
  byId("sync_icon")?.classList.add("sync_rotate");
  show("#sync_id");
}

/** Brings the user's subscriptions and batches up to date and shows his skills. */
export function refreshBatches(): void {
  withProgress("Loading", () => {
    Platform.updateSubscriptionFromServer();
    downloadUserGroups("false");
    CONTROLLER.loadView("AllSubjects");
  });
}
