import { guarded } from "../core/log";
import { AUTH_ENABLED, portalGetInBackground } from "../core/portal";
import { forgetUser, openSignin } from "../core/session";
import { state } from "../core/state";
import { USER_LOGOUT_ERROR } from "../edition/messages";
import { noteSession, requireSignIn } from "../services/user/current-user";

/** The portal has refused the session and renewing it failed. */
export function callAccessDenied(): void {
  guarded("callAccessDenied", () => {
    Platform.setPreference("saml_access_denied", "true");
    requireSignIn();
    Platform.showMessage(USER_LOGOUT_ERROR);
    openSignin();
  });
}

/** "Logout" */
export function loadSigninPage(): false {
  const uid = state.OBJECT_USER_ID;
  // The portal may have ended his session without the app's knowing. Then only the portal lets him in again.
  portalGetInBackground("onLogout", "/api/user/isloggedin", { auth: AUTH_ENABLED }, ({ status }) => {
    if (status === 403 && uid !== state.OBJECT_USER_ID) noteSession(uid, true);
  });
  Platform.saveObject("currentuser", "1", "content", "");
  Platform.saveObject("Currentteacher", "2", "content", "");
  openSignin();
  forgetUser();
  return false;
}
