import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import type { UserRecord } from "../../core/records";
import { state } from "../../core/state";
import { INTERNET_ERROR, LOGIN_FAILURE, USER_LOGIN_FAILURE } from "../../edition/messages";
import { switches } from "../../edition/switches";
import { takeEventsFor } from "../../services/sync/sync-service";
import { getAllUsers } from "../../services/user/account";
import { getLastLoggedinUser, saveUser, signedInUser } from "../../services/user/current-user";
import { loginUser, loginUserOffline } from "../../services/user/session";
import { type Arrival, loginSuccess, type Outcome, reopenApp } from "./arrival";

/** Signs in at the portal or, where this device may decide, by the digest that it keeps. */
export async function signIn(address: string, password: string, arrive: Arrival): Promise<Outcome> {
  const complete = Platform.getBootstrapStatus() === "completed";
  if (!Platform.getNetworkState()) return signInOffline(address, password, complete);

  const user = signedInUser();
  if (user && complete) return isAddressOf(user, address) ? signInHere(password, user) : LOGIN_FAILURE;
  return loginAtPortal(address, password, arrive);
}

export async function loginAtPortal(address: string, password: string, arrive: Arrival): Promise<Outcome> {
  const last = Platform.getBootstrapStatus() === "completed" && getLastLoggedinUser();
  state.OBJECT_USER_PASSWORD = password;
  const request = JSON.stringify({ username: address, email: address, password });
  const answer = loginUser(request);
  if (answer !== "true") return answer ?? USER_LOGIN_FAILURE;
  return last && last.uid === state.OBJECT_USER_ID ? resume(last) : loginSuccess(arrive);
}

/** The session had run out: the same user goes on in this page. */
function resume(last: UserRecord): true {
  // The password may have been changed at the portal since.
  const { password } = state.OBJECT_USER_DATA ?? {};
  const user = { ...last, loginRequiredOnline: false, loginRequiredOffline: false, password };
  saveUser(user);
  state.OBJECT_USER_DATA = user;
  // The page may have begun with the form.
  takeEventsFor(user);
  // A notification or link that was tapped meanwhile opens with the app's start.
  if (Platform.getPreference("pendingNotification") || Platform.getPreference("shareddata")) reopenApp();
  else CONTROLLER.loadView(switches.HOME_PAGE_ENABLED === "true" ? "HomePage" : "AllSubjects");
  return true;
}

function signInOffline(address: string, password: string, complete: boolean): Outcome {
  const users = getAllUsers();
  if (!users) {
    alert(INTERNET_ERROR);
    return "";
  }
  const user = users.user.findLast((stored) => isAddressOf(stored, address));
  // Without the portal's word, or with content missing, the start page would only ask again.
  return user && complete && !user.loginRequiredOnline ? signInHere(password, user) : INTERNET_ERROR;
}

function signInHere(password: string, user: UserRecord): Outcome {
  const answer = loginUserOffline(password, user);
  if (answer !== "true") return answer ?? USER_LOGIN_FAILURE;
  reopenApp();
  return true;
}

function isAddressOf(user: UserRecord, address: string): boolean {
  return user.email.toLowerCase() === address.toLowerCase();
}
