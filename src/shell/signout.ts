import { forgetUser, onAccessDenied, openSignin } from "../core/session";

/** The portal has refused the session and renewing it failed. What has let the user in outside the app counts no more. */
export function callAccessDenied(): void {
  Platform.setPreference("saml_access_denied", "true");
  onAccessDenied();
}

/** "Logout" */
export function loadSigninPage(): false {
  Platform.saveObject("currentuser", "1", "content", "");
  Platform.saveObject("Currentteacher", "2", "content", "");
  openSignin();
  forgetUser();
  return false;
}
