/*
 * Takes the student's e-mail address, asks the portal for a new password and tells where it was
 * sent, with the parent's address partly hidden. A valid entry goes from `onSubmit` to
 * `requestPassword`, which ends at the sign-in screen. A bad entry or a refusal keeps the form
 * open with a text in its error line.
 */
import "./templates/forgot_password.hbs";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { whenTapped } from "../../core/dom";
import { withProgress } from "../../core/progress";
import { EMAIL_EMPTY, ERROR_MESSAGE, FORGOT_PASSWORD_MESSAGE, VALID_EMAIL } from "../../edition/messages";
import { forgotPassword } from "../../services/user/account";
import { getUserInfo } from "../../services/user/profile";
import { field, showFormError, validateEmail } from "../../widgets/credentials";
import { EntranceView } from "./entrance-view";

/** Has a new password sent to the student's parent. */
export class ForgotPasswordView extends EntranceView {
  override renderContent(): void {
    this.drawEntrance("forgot_password");
    this.whenSubmitted(onSubmit);
    whenTapped("#signin_fgp_back", () => this.onBack());
  }

  override onBack(): void {
    CONTROLLER.loadView("Signin");
  }
}

async function onSubmit(): Promise<void> {
  const input = field("signin_fgp_input");
  const email = input.value.trim();
  // The promise is returned so that the form counts as busy until the request is over, and a
  // second submit meanwhile does nothing.
  if (validateEmail(email)) return withProgress("Loading", () => requestPassword(email));
  input.value = "";
  input.focus();
  showFormError(email ? VALID_EMAIL : EMAIL_EMPTY);
}

function requestPassword(email: string): void {
  const answer = forgotPassword(JSON.stringify({ email, username: email }));
  // Anything but 200 is a refusal, either an object with the text in `data` or the text itself; an
  // empty one gives way to the general message.
  if (answer !== 200) {
    showFormError((typeof answer === "object" ? answer.data : answer) || ERROR_MESSAGE);
    return;
  }
  // Looked up after the success. Without a usable parent's address the message is still shown, but
  // loses its closing ": ".
  const profiles = getUserInfo(email);
  const address = masked((Array.isArray(profiles) && profiles[0]?.parent_mail) || "");
  const sent = address ? FORGOT_PASSWORD_MESSAGE + address : FORGOT_PASSWORD_MESSAGE.replace(/: $/, "");
  alert(`${sent}. Please Signin to continue`);
  CONTROLLER.loadView("Signin");
}

/** Two letters at each end of the name show, unless that would be all of it. "" for what is no address. */
function masked(address: string): string {
  const at = address.indexOf("@");
  // Covers both -1, when there is no "@", and 0, when nothing stands before it.
  if (at < 1) return "";
  // Up to four letters would all be visible with two shown at each end, so four stars replace the
  // name whatever its length.
  if (at <= 4) return `****${address.slice(at)}`;
  // For the name "maria" `at` is 5: "ma", three stars, then everything from index 3, "ia" and the
  // domain.
  return address.slice(0, 2) + "*".repeat(at - 2) + address.slice(at - 2);
}
