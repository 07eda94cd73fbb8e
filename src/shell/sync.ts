import { CONTROLLER } from "../core/controller";
import { byId, show } from "../core/dom";
import { withProgress } from "../core/progress";
import { signInIfOver } from "../core/session";
import { state } from "../core/state";
import { FORCE_SYNC, SYNC_START } from "../edition/messages";
import { saveUser } from "../services/user/current-user";
import { downloadUserGroups } from "../services/user/groups";
import { isUserSessionActive } from "../services/user/reviewer";
import { loginRedirect } from "../services/user/session";

/** Shows the header's sync icon. It turns while the phone syncs. */
export function getSyncStatus(): void {
  show("#sync_wrapper");
  startSync();
}

function startSync(): void {
  const syncing = Platform.isDataSyncHappening() === "1";
  byId("sync_icon")?.classList.toggle("sync_rotate", syncing);
  show("#sync_id", syncing);
  byId("sync_wrapper")?.setAttribute("aria-label", syncing ? "Syncing" : "Sync");
}

/** Syncs now. */
export function syncNow(): void {
  Platform.startService();
  Platform.startBackGroundJOB(true);
}

export const foreceSync = whileSignedIn(() => {
  syncNow();
  Platform.showMessage(FORCE_SYNC);
});

export const updateContent = whileSignedIn(() => Platform.updateContent());

/** The phone speaks with the portal by itself and doesn't tell when the session is over, so the tap asks first. */
function whileSignedIn(run: () => void): () => void {
  return () =>
    withProgress("Loading", () => {
      if (!signInIfOver()) run();
    });
}

/** Renews the portal's session if it has ended, and syncs. Where the portal refuses that, the sign-in opens. */
export function refreshLogin(): void {
  const user = state.OBJECT_USER_DATA;
  if (user && isUserSessionActive() !== true) {
    if (loginRedirect(user.email) === true) {
      saveUser(user);
      CONTROLLER.loadView("HomePage");
    } else if (signInIfOver()) {
      return;
    }
  }
  syncNow();
  Platform.showMessage(SYNC_START);
}

/** The sync icon: syncs now and says so. */
export function refresh(): void {
  syncNow();
  byId("sync_icon")?.classList.add("sync_rotate");
  show("#sync_id");
}

/** Brings the user's subscriptions and batches up to date and shows his skills. */
export const refreshBatches = whileSignedIn(() => {
  Platform.updateSubscriptionFromServer();
  downloadUserGroups("false");
  CONTROLLER.loadView("AllSubjects");
});
