import { guarded } from "../core/log";
import { forgetUser, openSignin } from "../core/session";
import { USER_LOGOUT_ERROR } from "../edition/messages";
import { requireSignIn } from "../services/user/current-user";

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
  Platform.saveObject("currentuser", "1", "content", "");
  Platform.saveObject("Currentteacher", "2", "content", "");
  openSignin();
  forgetUser();
  return false;
}
