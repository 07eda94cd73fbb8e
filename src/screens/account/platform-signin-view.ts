/*
 * Draws the platform's sign-in form and decides which way a user signs in. With SAML_LOGIN on,
 * each key typed in the address field is checked: an address of the firm's domain locks the
 * password and leaves for the firm's page, another valid one unlocks it. The ordinary way goes
 * through signin_validate() and ends in arriveWithProducts.
 */
import "./templates/platform_signin.hbs";
import { CONTROLLER } from "../../core/controller";
import { byId } from "../../core/dom";
import { leaveFor } from "../../core/pages";
import { portalAddress } from "../../core/portal";
import type { UserRecord } from "../../core/records";
import { edition } from "../../edition/edition";
import { EMAIL_EMPTY, INTERNET_ERROR, VALID_EMAIL } from "../../edition/messages";
import { switches } from "../../edition/switches";
import { getAllUsers } from "../../services/user/account";
import { display_login_error, enteredCredentials, field, validateEmail } from "../../widgets/credentials";
import { arriveWithProducts } from "./product-arrival";
import { returnAddress, SigninView } from "./signin-view";

/** The platform's own sign-in: it checks the user's products, and sends one firm's users to the firm's page. */
export class PlatformSigninView extends SigninView {
  protected override readonly arrive = arriveWithProducts;

  protected override isSignedInOutside(): boolean {
    // Two conditions must hold: an outside sign-in is offered, by the edition or by a social
    // login, and the samlLogin preference says that one took place.
    const isOffered = switches.SAML_LOGIN === "true" || Platform.getPreference("socialLogin") === "true";
    return isOffered && Platform.getPreference("samlLogin") === "true";
  }

  protected override drawForm(returning: UserRecord | undefined, locked: boolean): void {
    const byName = edition.CLIENT_NAME === "velmor" || switches.USE_USER_NAME === "true";
    this.drawEntrance("platform_signin", {
      ...(switches.SIGNIN_LOGO_PRESENT !== "true" && { logo: "" }),
      placeholder: edition.SIGNIN_PLACEHOLDER ?? "Email",
      email: byName ? returning?.username : returning?.email,
      locked,
    });
    byId("signin_wrapper")?.style.setProperty("background", edition.SIGNIN_BG_CLR ?? "");
    if (switches.SAML_LOGIN !== "true") return;
    // A new user can't enter a password until his address has shown which way he signs in.
    if (!returning) disablePassword();
    field("signin_email").addEventListener("keyup", onAddressTyped);
  }

  protected override signin_validate(): ReturnType<typeof enteredCredentials> {
    // Without a network the form is still accepted if the phone knows users already.
    if (Platform.getNetworkState() || getAllUsers()) {
      return enteredCredentials({ isAddress, empty: EMAIL_EMPTY, malformed: VALID_EMAIL });
    }
    display_login_error(INTERNET_ERROR);
    return undefined;
  }

  protected override onRegisterClick(): void {
    CONTROLLER.loadView("Register");
  }
}

function isAddress(text: string): boolean {
  return switches.VERIFY_EMAIL === "false" || validateEmail(text);
}

function onAddressTyped(): void {
  const address = field("signin_email").value.trim();
  if (!isAddress(address)) return;
  // Only the typed address is lowered, so SAML_DOMAIN has to be in lower case to match.
  if (address.toLowerCase().includes(edition.SAML_DOMAIN)) {
    disablePassword();
    samlLogin(Date.now());
  } else {
    enablePassword();
  }
}

function samlLogin(timestamp: number): void {
  field("signin_email").blur();
  if (!Platform.getNetworkState()) {
    display_login_error(INTERNET_ERROR);
    return;
  }
  // Stored before returnAddress() runs: the address to come back to carries this same timestamp.
  Platform.setPreference("senttimestamp", timestamp);
  leaveFor(portalAddress("/login/quorvel", { app: true, redirect: returnAddress() }));
}

function disablePassword(): void {
  Object.assign(field("signin_password"), { value: "", readOnly: true });
}

function enablePassword(): void {
  field("signin_password").readOnly = false;
}
