import { byId, show } from "../core/dom";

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

/** The sync icon: syncs now and says so. */
export function refresh(): void {
  syncNow();
  byId("sync_icon")?.classList.add("sync_rotate");
  show("#sync_id");
}
