import "./templates/signin.hbs";
import "./signin.css";
import { withQuery } from "../../core/address";
import { CONTROLLER } from "../../core/controller";
import { byId } from "../../core/dom";
import { leaveFor } from "../../core/pages";
import { withProgress } from "../../core/progress";
import type { UserRecord } from "../../core/records";
import { forgetOutsideSignIn } from "../../core/session";
import { OBJECT_SERVER_DOMAIN } from "../../edition/addresses";
import { edition } from "../../edition/edition";
import { INTERNET_ERROR } from "../../edition/messages";
import { switches } from "../../edition/switches";
import { getLastLoggedinUser } from "../../services/user/current-user";
import { display_login_error, enteredCredentials, field } from "../../widgets/credentials";
import { type Arrival, arrive, loginSuccess } from "./arrival";
import { EntranceView } from "./entrance-view";
import { signIn } from "./signin";

/** The first screen: a student signs in. */
export class SigninView extends EntranceView {
  protected readonly arrive: Arrival = arrive;

  /** By the button's id. A form has those that its edition offers. */
  private readonly actions: Record<string, (() => void) | undefined> = {
    "info-button": () => Client.showSystemSettings(),
    register: () => CONTROLLER.loadView("Register"),
    register_btn_submit: () => this.onRegisterClick(),
    signin_fgp: onForgotPasswordClick,
    signin_terms: async () => (await import("./terms")).showTerms(),
  };

  override renderContent(): void {
    if (this.isSignedInOutside()) this.finishOutsideSignIn();
    else this.renderForm();
  }

  protected isSignedInOutside(): boolean {
    return Platform.getPreference("samlLogin") === "true" && !Platform.getPreference("saml_access_denied");
  }

  /** The user has signed in on the portal's own page, and the start page has believed him. */
  private async finishOutsideSignIn(): Promise<void> {
    await withProgress("Loading...", async () => {
      const outcome = await loginSuccess(this.arrive);
      if (outcome === true) return;
      forgetOutsideSignIn();
      this.renderForm();
      display_login_error(outcome);
    });
  }

  private renderForm(): void {
    const last = getLastLoggedinUser() || undefined;
    const returning = last?.loginRequiredOffline || last?.loginRequiredOnline ? last : undefined;
    this.drawForm(returning, returning !== undefined && switches.MULTIUSER_SUPPORT !== "true");
    field("signin_email").addEventListener("keydown", (event) => {
      if (event.key !== "Enter") return;
      event.preventDefault();
      field("signin_password").focus();
    });
    this.whenSubmitted(() => this.onSigninClick());
    byId("signin_wrapper")?.addEventListener("click", ({ target }) => {
      if (target instanceof Element) this.actions[target.closest("button")?.id ?? ""]?.();
    });
  }

  /** `returning`: the user whose session has run out. `locked`: nobody else may go on in his place. */
  protected drawForm(returning: UserRecord | undefined, locked: boolean): void {
    this.drawEntrance("signin", { email: returning?.email ?? rememberedAddress(), locked });
    // A return from the portal's own sign-in page names the form that it came from by this time.
    Platform.setPreference("senttimestamp", Date.now());
  }

  /** What the form holds; nothing after telling what is wrong with it. */
  protected signin_validate(): ReturnType<typeof enteredCredentials> {
    return enteredCredentials();
  }

  private async onSigninClick(): Promise<void> {
    const entered = this.signin_validate();
    if (!entered) return;
    const isToBeRemembered = byId<HTMLInputElement>("signin_rememberme")?.checked;
    await withProgress("Loading...", async () => {
      const outcome = await signIn(entered.address, entered.password, this.arrive);
      if (outcome !== true) display_login_error(outcome);
      else if (isToBeRemembered) remember_me(entered.address);
    });
  }

  /** A partner's students sign up on the partner's own page. */
  protected onRegisterClick(): void {
    const page = `${edition.PARTNER_DOMAIN ?? OBJECT_SERVER_DOMAIN}/wendrick_mregistration/index.php`;
    if (Platform.getNetworkState()) leaveFor(withQuery(page, { redir: returnAddress() }));
    else display_login_error(INTERNET_ERROR);
  }

  override onBack(): void {
    Platform.closeApplication();
  }
}

/** Where a page outside the app leads back to. */
export function returnAddress(): string {
  const query = { timestamp: Platform.getPreference("senttimestamp"), samlLogin: "true" };
  return new URL(withQuery("index.html", query), window.location.href).href;
}

function onForgotPasswordClick(): void {
  field("signin_email").blur();
  CONTROLLER.loadView("ForgotPassword");
}

/** Keeps the address, and never the password, for the next sign-in. */
function remember_me(email: string): void {
  Platform.setPreference("remember_me_details", JSON.stringify({ email }));
}

function rememberedAddress(): string {
  const details = Platform.getPreference("remember_me_details");
  return details ? JSON.parse(details).email : "";
}
