/*
 * Signs a teacher in with a passcode that he already has. A submit validates the boxes, has the
 * passcode verified, loads the holder's profile by e-mail and passes both to admitTeacher. Success
 * opens the home screen, and a fault is shown over a fresh form.
 */
import "./templates/tchrlogin.hbs";
import "./teacher.css";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { whenTapped } from "../../core/dom";
import { withProgress } from "../../core/progress";
import { INTERNET_ERROR, TEACHER_LOGIN } from "../../edition/messages";
import { verifyPasscode } from "../../services/user/passcodes";
import { getUserInfo } from "../../services/user/profile";
import { openHome, PlainView } from "../../shell/plain-view";
import { bindInputPasscode, PASSCODE_BOXES, validatePasscodeInfo } from "../../widgets/passcode";
import { admitTeacher } from "./review-mode";

/** A teacher signs in with the passcode that he has. */
export class TchrloginView extends PlainView {
  override getTitle(): string {
    return TEACHER_LOGIN;
  }

  override renderContent(): void {
    this.renderTemplate("tchrlogin", PASSCODE_BOXES, "#content_wrapper", true);
    bindInputPasscode(() => this.submit());
    whenTapped("#passcode_submit", () => this.submit());
    whenTapped("#generate_passcode", () => CONTROLLER.loadView("GeneratePasscode"));
  }

  private submit(): void {
    const passcode = validatePasscodeInfo();
    if (!passcode) return;
    withProgress("Loading...", () => {
      const holder = verifyPasscode(JSON.stringify({ passcode })) ?? INTERNET_ERROR;
      // A string is already a fault text, so only a real holder reaches the profile lookup. No
      // password is passed, which makes admitTeacher keep the digest stored earlier, if any.
      const fault = typeof holder === "string" ? holder : admitTeacher(getUserInfo("", holder.email), holder.passcode);
      if (!fault) return openHome();
      // Drawing the form again replaces the boxes, so their actions are bound anew as well.
      this.renderContent();
      alert(fault);
    });
  }

  override onBack(): void {
    openHome();
  }
}
