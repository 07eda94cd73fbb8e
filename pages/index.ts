import "./common";
import { getUrlVars } from "../src/core/address";
import { generateSeverClientOffset } from "../src/core/clock";
import { CONTROLLER } from "../src/core/controller";
import { openPage } from "../src/core/pages";
import { paint } from "../src/core/progress";
import type { UserRecord } from "../src/core/records";
import { setUserProductType } from "../src/core/session";
import { state } from "../src/core/state";
import { ERROR_MESSAGE, UNAUTHORIZED_USER } from "../src/edition/messages";
import { noteUpdateOffer } from "./updateoffer";

const query = (key: string) => getUrlVars(window.location.href, key);

Client.removeDialog();
Client.showDialog();
start()
  .finally(() => Client.removeDialog())
  .then(noteUpdateOffer);

/** Decides what the user sees first. */
async function start(): Promise<void> {
  const user = CONTROLLER.getService("Settings").getLastLoggedinUser();
  generateSeverClientOffset();
  const content = Platform.getBootstrapStatus();
  const mustSignIn = !user || user.loginRequiredOffline || user.loginRequiredOnline;
  if (mustSignIn || content === "ready" || content === "failed") {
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
  if (email === null || timestamp === null) {
    CONTROLLER.loadView("Signin");
    return;
  }
  const refusal = acceptReturn(email, timestamp);
  if (refusal) CONTROLLER.loadView("SamlError", refusal);
  else CONTROLLER.loadView("Signin");
}

/** The user comes back from the portal's own sign-in page. Gives why he isn't believed. */
function acceptReturn(email: string, timestamp: string): string {
  if (timestamp !== Platform.getPreference("senttimestamp")) return UNAUTHORIZED_USER;
  const service = CONTROLLER.getService("User");
  if (service.loginRedirect(email) !== true) return ERROR_MESSAGE;
  const profiles = service.getUserInfo("", email);
  const profile = Array.isArray(profiles) ? profiles[0] : undefined;
  if (!profile?.uid) return ERROR_MESSAGE;

  const { name, mail, uid } = profile;
  state.OBJECT_USER_DATA = {
    username: name,
    email: mail,
    uid,
    isloggedin: true,
    loginRequiredOnline: false,
    groups: "",
  };
  state.OBJECT_USER_ID = uid;
  state.OBJECT_USER_NAME = name;
  Platform.setUserID(uid);
  Platform.setPreference("samlLogin", "true");
  Platform.setPreference("saml_access_denied", "");
  Platform.setPreference("emailid", email);
  return "";
}

async function openApp(user: UserRecord): Promise<void> {
  const service = CONTROLLER.getService("User");
  Platform.initializeUser(JSON.stringify(user));
  setUserProductType();
  if (!user.user_type) {
    user.user_type = state.USER_PRODUCT_TYPE;
    state.OBJECT_USER_DATA = user;
    service.saveUser(user);
  }

  const online = Platform.getNetworkState();
  const ftl = query("ftl");
  if (online && ftl === null) service.loginUserAsync();
  else state.ASYNC_LOGIN_REQUIRED = "true";
  if (online && ftl === "true") {
    await paint();
    service.downloadUserGroups();
    service.getUserInfo(user.username, user.email);
  }

  if (Platform.getPreference("teacherreview") === "on") Platform.setPreference("teacherreview", "off");
  CONTROLLER.loadView("HomePage", "true");
}
