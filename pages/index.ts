/*
 * Starts the main page: gives the phone the functions it may call, then picks the first screen
 * from the stored user and the state of the content. That is the sign-in, the bootstrap page or
 * the app itself. `openSignIn` also handles a return from the portal's sign-in page, and `openApp`
 * brings the user's data up to date before it opens a screen. The update offer is noted only after
 * `start` has succeeded.
 */
import "./common";
import { getUrlVars } from "../src/core/address";
import { generateSeverClientOffset } from "../src/core/clock";
import { CONTROLLER } from "../src/core/controller";
import { exposeToHost } from "../src/core/expose";
import { openPage } from "../src/core/pages";
import { paint } from "../src/core/progress";
import type { UserRecord } from "../src/core/records";
import { setUserProductType } from "../src/core/session";
import { state } from "../src/core/state";
import { storedRecord } from "../src/core/store";
import { ERROR_MESSAGE, UNAUTHORIZED_USER } from "../src/edition/messages";
import { OBJECT_USER } from "../src/edition/words";
import { filedownloadprogresstimer } from "../src/services/files/counters";
import { takeEventsFor } from "../src/services/sync/sync-service";
import { requireSignIn, saveUser, signedInUser } from "../src/services/user/current-user";
import { downloadUserGroups, followUserGroups } from "../src/services/user/groups";
import { settleLearningPath } from "../src/services/user/learning-path";
import { acceptOutsideSignIn } from "../src/services/user/outside-signin";
import { getUserInfo } from "../src/services/user/profile";
import { loginUserAsync } from "../src/services/user/session";
import {
  callEbookView,
  callForum,
  callGame,
  callQuizListView,
  callTestCollection,
  handleAndroidNotificationClick,
  onLaunchAppByURL,
} from "../src/shell/openers";
import { onSocialLoginFailed, onSocialLoginSuccess } from "../src/shell/social-signin";
import { onTap } from "../src/shell/video";
import { whenReady } from "./edition";
import { noteUpdateOffer } from "./update-offer";

const query = (key: string) => getUrlVars(window.location.href, key);

exposeToHost({
  onTap,
  onAppResume: () => CONTROLLER.setVariable("onAppResume", "true"),
  handleAndroidNotificationClick,
  onLaunchAppByURL,
  callForum,
  callGame,
  callTestCollection,
  callEbookView,
  callQuizListView,
  onSocialLoginSuccess,
  onSocialLoginFailed,
});
Client.removeDialog();
Client.showDialog();
// The dialog goes away even if `start` fails, since `finally` runs in both cases.
whenReady(() =>
  start()
    .finally(() => Client.removeDialog())
    .then(noteUpdateOffer),
);

/** Decides what the user sees first. */
async function start(): Promise<void> {
  // The portal has refused to renew his session while he was at work.
  if (storedRecord(OBJECT_USER, state.OBJECT_USER_ID)?.loginRequiredOnline) requireSignIn();
  // Asked only after the check above, so that a refused session already counts for this start.
  const user = signedInUser();
  generateSeverClientOffset();
  filedownloadprogresstimer();
  const content = Platform.getBootstrapStatus();
  // With "ready" or "failed" even a stored user has to sign in. "started" goes back to the
  // bootstrap, and any other state, such as "completed", opens the app.
  if (!user || content === "ready" || content === "failed") {
    setUserProductType();
    openSignIn();
  } else if (content === "started") {
    // The download was broken off; the app would open with half of the content.
    openPage("bootstrap");
  } else {
    await openApp(user);
  }
}

function openSignIn(): void {
  const email = query("email");
  const timestamp = query("timestamp");
  // A return from the portal carries both values; if either is missing, this is an ordinary start.
  if (email === null || timestamp === null) {
    CONTROLLER.loadView("Signin");
    return;
  }
  // An empty text means that the return was accepted. "Signin" is loaded then too, not the home
  // page.
  const refusal = acceptReturn(email, timestamp);
  if (refusal) CONTROLLER.loadView("SamlError", refusal);
  else CONTROLLER.loadView("Signin");
}

/** The user comes back from the portal's own sign-in page. Gives why he isn't believed. */
function acceptReturn(email: string, timestamp: string): string {
  // The timestamp has to match the one stored on this phone. With "1700000000000" stored, a return
  // with "5" ends here, before the portal is asked about the session.
  if (timestamp !== Platform.getPreference("senttimestamp")) return UNAUTHORIZED_USER;
  return acceptOutsideSignIn(email, query("proof") ?? undefined) ? "" : ERROR_MESSAGE;
}

async function openApp(user: UserRecord): Promise<void> {
  takeEventsFor(user);
  setUserProductType();
  // Fills in the type for a user stored without one and saves him, so that later starts skip this;
  // a type he already has stays.
  if (!user.user_type) {
    user.user_type = state.USER_PRODUCT_TYPE;
    state.OBJECT_USER_DATA = user;
    saveUser(user);
  }

  const online = Platform.getNetworkState();
  const ftl = query("ftl");
  // Three cases: online without `ftl`, the sign-in is renewed and the groups are followed; online
  // with `ftl=true`, groups and profile are fetched instead; offline, nothing is fetched. In the
  // last two the flag notes that the sign-in is still to be renewed.
  if (online && ftl === null) {
    // Not awaited, so the first screen doesn't depend on the portal's answer. A refusal shows at
    // the next start.
    loginUserAsync();
    followUserGroups();
  } else state.ASYNC_LOGIN_REQUIRED = "true";
  if (online && ftl === "true") {
    await paint();
    downloadUserGroups();
    getUserInfo(user.username, user.email);
  }

  // Comes before a screen is opened, because a notification can lead past the home page and its
  // screen needs the programme as well.
  settleLearningPath();
  if (Platform.getPreference("teacherreview") === "on") Platform.setPreference("teacherreview", "off");
  const notification = Platform.getPreference("pendingNotification");
  if (notification) handleAndroidNotificationClick(notification);
  else onLaunchAppByURL();
}
