/*
 * Signs a teacher in by password. Online, signIn obtains a passcode, loads the profile, lets the
 * teacher in through admitTeacher and replaces the form with the passcode; offline, signInOffline
 * checks the password against the stored teacher record and goes straight to the home screen. Both
 * return a text, and the submit handler shows it as a login error unless it is empty.
 */
import "./templates/generatepasscode.hbs";
import "./teacher.css";
import { whenSubmitted, whenTapped } from "../../core/dom";
import { withProgress } from "../../core/progress";
import { storedRecords } from "../../core/store";
import { renderTemplate } from "../../core/templates";
import { ERROR_MESSAGE, INTERNET_ERROR, PASSCODE_VALIDITY_MSG } from "../../edition/messages";
import { OBJECT_TEACHER } from "../../edition/words";
import { generatePasscode } from "../../services/user/passcodes";
import { getUserInfo } from "../../services/user/profile";
import { loginTeacherOffline } from "../../services/user/session";
import { openHome, PlainView } from "../../shell/plain-view";
import { display_login_error, enteredCredentials } from "../../widgets/credentials";
import { admitTeacher, startReview } from "./review-mode";

/** A teacher signs in with his password and gets a passcode. */
export class GeneratePasscodeView extends PlainView {
  override getTitle(): string {
    return "Generate Passcode";
  }

  override renderContent(): void {
    Platform.setPreference("senttimestamp", Date.now());
    this.renderTemplate("generatepasscode", {}, "#content_wrapper", true);
    whenSubmitted("teacher_form", () => {
      const entered = enteredCredentials();
      if (!entered) return;
      withProgress("Loading...", () => {
        // The network state is read at each submit, so a retry can take the other path.
        const fault = (Platform.getNetworkState() ? signIn : signInOffline)(entered.address, entered.password);
        if (fault) display_login_error(fault);
      });
    });
  }

  override onBack(): void {
    openHome();
  }
}

/** Gives the text of what went wrong, or "". */
function signIn(email: string, password: string): string {
  const grant = generatePasscode(JSON.stringify({ username: email, email, password, role: "Trainer" }));
  // A string reply is itself the fault text, and undefined becomes the general error message.
  if (typeof grant !== "object") return grant ?? ERROR_MESSAGE;
  const fault = admitTeacher(getUserInfo(grant.username), grant.passcode, password);
  if (fault) return fault;
  const shown = { passcode: grant.passcode, validity: PASSCODE_VALIDITY_MSG };
  renderTemplate("generatepasscode", shown, "#content_wrapper", true);
  whenTapped("#passcode_continue", openHome);
  return "";
}

/** There is no passcode then, so whatever asks for it stays locked. */
function signInOffline(email: string, password: string): string {
  const teacher = storedRecords(OBJECT_TEACHER)?.teacher.find(({ mail }) => mail.toLowerCase() === email.toLowerCase());
  // A teacher who has only ever used a passcode on this device has no stored digest to compare
  // with, so he needs the network too.
  if (!teacher?.password) return INTERNET_ERROR;
  const answer = loginTeacherOffline(password, teacher) ?? ERROR_MESSAGE;
  // The answer is a text, and only "true" means that the password was accepted.
  if (answer !== "true") return answer;
  startReview(teacher);
  openHome();
  return "";
}
