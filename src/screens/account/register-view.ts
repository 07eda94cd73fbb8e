/*
 * Runs the parent's sign-up form from drawing to arrival. A submit passes the network check, the
 * form's rules and the check for a taken name, and then goes to saveUserInfo(), which subclasses
 * may replace. An outcome other than true is shown as the error text.
 */
import "./templates/register.hbs";
import { CONTROLLER } from "../../core/controller";
import { whenTapped } from "../../core/dom";
import { withProgress } from "../../core/progress";
import { INTERNET_ERROR, USER_ALREADY_REGISTERED } from "../../edition/messages";
import { GRADE_TO_AGE_MAP } from "../../edition/words";
import { display_register_error, field } from "../../widgets/credentials";
import { arrive, type Outcome } from "./arrival";
import { EntranceView } from "./entrance-view";
import { bindFieldChecks, enteredSignup, userExists } from "./register-form";
import { createAccount, type SignupRecord } from "./registration";
import { loginAtPortal } from "./signin";

/** A parent signs a child up. */
export class RegisterView extends EntranceView {
  override renderContent(): void {
    this.drawEntrance("register", GRADE_TO_AGE_MAP);
    bindFieldChecks();
    this.whenSubmitted(() => this.registerValidate());
    whenTapped("#register_back, #register_exist", () => this.onBack());
    whenTapped<HTMLInputElement>("#show_pswrd_checkbox", ({ checked }) => {
      field("register_password").type = checked ? "text" : "password";
    });
  }

  private async registerValidate(): Promise<void> {
    // Checked first, since the questions to the portal below need a network.
    if (!Platform.getNetworkState()) return display_register_error(INTERNET_ERROR);
    const record = enteredSignup();
    if (!record) return;
    await withProgress("Loading", async () => {
      const exists = userExists(record.username);
      // True means that the name is taken, a text that the check failed; both end the sign-up
      // here.
      if (exists) return display_register_error(exists === true ? USER_ALREADY_REGISTERED : exists);
      // Set before saveUserInfo(), because the class variant sends nothing itself: registerUser()
      // later parses this text.
      CONTROLLER.setVariable("userJson", JSON.stringify(record));
      const outcome = await this.saveUserInfo(record);
      if (outcome !== true) display_register_error(outcome);
    });
  }

  protected async saveUserInfo(record: SignupRecord): Promise<Outcome> {
    // The account comes first, then a sign-in with the same email and password; a refusal is
    // returned as its text.
    const answer = createAccount(record);
    if (answer !== "true") return answer;
    return loginAtPortal(record.email, record.password, (user, groups) => arrive(user, groups, true));
  }

  override onBack(): void {
    CONTROLLER.loadView("Signin");
  }
}

/** The same form for editions whose students choose their class before they are registered. */
export class RegisterWithClassView extends RegisterView {
  protected override async saveUserInfo(): Promise<Outcome> {
    CONTROLLER.loadView("Class");
    // The sign-up isn't complete yet, but true keeps registerValidate() from showing an error.
    return true;
  }
}
