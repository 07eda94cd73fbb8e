import "./templates/signin.hbs";
import "./signin.css";
import { byId } from "../../core/dom";
import { withProgress } from "../../core/progress";
import { forgetOutsideSignIn } from "../../core/session";
import { edition } from "../../edition/edition";
import { getLastLoggedinUser } from "../../services/user/current-user";
import { platformView } from "../../shell/platform-view";
import { display_login_error, enteredCredentials, field } from "../../widgets/credentials";
import { loginSuccess } from "./arrival";
import { signIn } from "./signin";

/** The first screen: a student signs in. */
export class SigninView extends platformView {
  override renderHeader(): void {}

  override renderFooter(): void {}

  override renderContent(): void {
    if (Platform.getPreference("samlLogin") === "true" && !Platform.getPreference("saml_access_denied")) {
      this.finishOutsideSignIn();
    } else {
      this.renderForm();
    }
  }

  /** The user has signed in on the portal's own page, and the start page has believed him. */
  private async finishOutsideSignIn(): Promise<void> {
    await withProgress("Loading...", async () => {
      const outcome = await loginSuccess();
      if (outcome === true) return;
      forgetOutsideSignIn();
      this.renderForm();
      display_login_error(outcome);
    });
  }

  private renderForm(): void {
    const last = getLastLoggedinUser();
    const locked = last && (last.loginRequiredOffline || last.loginRequiredOnline);
    const email = locked ? last.email : rememberedAddress();
    this.renderTemplate("signin", { ...edition, email, locked }, "#content_wrapper", true);

    const address = field("signin_email");
    const password = field("signin_password");
    address.addEventListener("keydown", (event) => {
      if (event.key !== "Enter") return;
      event.preventDefault();
      password.focus();
    });
    byId("signin_form")?.addEventListener("submit", (event) => {
      event.preventDefault();
      onSigninClick();
    });
    // A return from the portal's own sign-in page names the form that it came from by this time.
    Platform.setPreference("senttimestamp", Date.now());
  }

  override onBack(): void {
    Platform.closeApplication();
  }
}

function onSigninClick(): void {
  const entered = enteredCredentials();
  if (!entered) return;
  const { address, password } = entered;
  const isToBeRemembered = field("signin_rememberme").checked;
  withProgress("Loading...", async () => {
    const outcome = await signIn(address, password);
    if (outcome !== true) display_login_error(outcome);
    else if (isToBeRemembered) remember_me(address);
  });
}

/** Keeps the address, and never the password, for the next sign-in. */
function remember_me(email: string): void {
  Platform.setPreference("remember_me_details", JSON.stringify({ email }));
}

function rememberedAddress(): string {
  const details = Platform.getPreference("remember_me_details");
  return details ? JSON.parse(details).email : "";
}
