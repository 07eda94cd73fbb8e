import "./templates/signin.hbs";
import "./signin.css";
import { byId, show } from "../../core/dom";
import { withProgress } from "../../core/progress";
import { forgetOutsideSignIn } from "../../core/session";
import { edition } from "../../edition/edition";
import { ENTER_ALL_FIELDS, ENTER_USERNAME, PASSWORD_EMPTY, VALID_USERNAME } from "../../edition/messages";
import { getLastLoggedinUser } from "../../services/user/current-user";
import { platformView } from "../../shell/platform-view";
import { loginSuccess } from "./arrival";
import { type Outcome, signIn } from "./signin";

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
  const address = field("signin_email").value.trim();
  const password = field("signin_password").value;
  const fault = faultOf(address, password);
  if (fault) {
    display_login_error(fault.text);
    if (fault.text === VALID_USERNAME) field("signin_email").value = "";
    field(fault.field).focus();
    return;
  }
  show("#error-div", false);
  const isToBeRemembered = field("signin_rememberme").checked;
  withProgress("Loading...", async () => {
    const outcome = await signIn(address, password);
    if (outcome !== true) display_login_error(outcome);
    else if (isToBeRemembered) remember_me(address);
  });
}

/** What is missing or malformed, and where. */
function faultOf(address: string, password: string): { field: string; text: string } | undefined {
  if (!address && !password) return { field: "signin_email", text: ENTER_ALL_FIELDS };
  if (!address) return { field: "signin_email", text: ENTER_USERNAME };
  if (!validateEmail(address)) return { field: "signin_email", text: VALID_USERNAME };
  if (!password) return { field: "signin_password", text: PASSWORD_EMPTY };
  return undefined;
}

const ADDRESS = /^[\w.-]+@(\[\d{1,3}\.\d{1,3}\.\d{1,3}\.|([\w-]+\.)+)([a-z]{2,4}|\d{1,3})\]?$/i;

export function validateEmail(text: string): boolean {
  return ADDRESS.test(text);
}

function display_login_error(text: Exclude<Outcome, true>): void {
  field("signin_password").value = "";
  const message = byId("error-text");
  if (message) message.textContent = text;
  show("#error-div", text !== "");
}

/** Keeps the address, and never the password, for the next sign-in. */
function remember_me(email: string): void {
  Platform.setPreference("remember_me_details", JSON.stringify({ email }));
}

function rememberedAddress(): string {
  const details = Platform.getPreference("remember_me_details");
  return details ? JSON.parse(details).email : "";
}

function field(id: string): HTMLInputElement {
  const found = byId<HTMLInputElement>(id);
  if (!found) throw new Error(`no field ${id}`);
  return found;
}
