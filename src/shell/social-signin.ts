/*
 * Carries on once the phone reports how a sign-in through an outside account went. On success the
 * portal is asked about the address, and whatever message comes back decides between the landing
 * view, which takes it as its parameter, and an alert followed by the sign-in view.
 */
import { CONTROLLER } from "../core/controller";
import { alert } from "../core/dialogs";
import { withProgress } from "../core/progress";
import { ERROR_MESSAGE, INTERNET_ERROR, USER_NOT_REGISTERED } from "../edition/messages";
import { doesUserExist } from "../services/user/account";
import { acceptOutsideSignIn } from "../services/user/outside-signin";

/** The phone has signed the user in through an account elsewhere. */
export function onSocialLoginSuccess(email: string): void {
  withProgress("loading", () => {
    const failure = signInAs(email);
    if (failure && CONTROLLER.hasView("SigninLanding")) return CONTROLLER.loadView("SigninLanding", failure);
    if (failure) alert(failure);
    CONTROLLER.loadView("Signin");
  });
}

export function onSocialLoginFailed(text: string): void {
  alert(text);
}

function signInAs(email: string): string {
  if (!Platform.getNetworkState()) return INTERNET_ERROR;
  const request = JSON.stringify({ username: email, ignore_phone_number: "true" });
  const isKnown = doesUserExist(request) === "true";
  // Both preferences are written before an unknown user is turned away, so only a missing network
  // leaves them as they were.
  Platform.setPreference("socialLogin", String(isKnown));
  Platform.setPreference("emailid", email);
  if (!isKnown) return USER_NOT_REGISTERED;
  return acceptOutsideSignIn(email) ? "" : ERROR_MESSAGE;
}
