import { byId, show } from "../core/dom";
import { ENTER_ALL_FIELDS, ENTER_USERNAME, PASSWORD_EMPTY, VALID_USERNAME } from "../edition/messages";

// The address and password of a sign-in form, the student's or the teacher's.

/** What counts as an address, and what a form says about a missing or malformed one. */
const USERNAME = { isAddress: validateEmail, empty: ENTER_USERNAME, malformed: VALID_USERNAME };

/** What the form holds; nothing after telling what is wrong with it. */
export function enteredCredentials(rules = USERNAME): { address: string; password: string } | undefined {
  const address = field("signin_email").value.trim();
  const password = field("signin_password").value;
  const fault = faultOf(address, password, rules);
  if (fault) {
    display_login_error(fault.text);
    if (fault.text === rules.malformed) field("signin_email").value = "";
    field(fault.field).focus();
    return undefined;
  }
  show("#error-div", false);
  return { address, password };
}

/** What is missing or malformed, and where. */
function faultOf(
  address: string,
  password: string,
  rules: typeof USERNAME,
): { field: string; text: string } | undefined {
  if (!address && !password) return { field: "signin_email", text: ENTER_ALL_FIELDS };
  if (!address) return { field: "signin_email", text: rules.empty };
  if (!rules.isAddress(address)) return { field: "signin_email", text: rules.malformed };
  if (!password) return { field: "signin_password", text: PASSWORD_EMPTY };
  return undefined;
}

const ADDRESS = /^[^\s@]+@([^\s@.]+\.)+[^\s@.]{2,}$/;

export function validateEmail(text: string): boolean {
  return ADDRESS.test(text);
}

/** Ten characters that read as a number. */
export function validateMobNumber(text: string): boolean {
  return text.length === 10 && /^\s*[+-]?(\d+\.?\d*|\.\d+)(e[+-]?\d+)?\s*$/i.test(text);
}

export function display_login_error(text: string): void {
  field("signin_password").value = "";
  showFormError(text);
}

/** The form's checks run behind the progress indicator, which would cover the line. */
export function display_register_error(text: string): void {
  Client.closeProgressBar();
  showFormError(text);
}

/** Writes into a form's error line; "" takes the line away. */
export function showFormError(text: string): void {
  const message = byId("error-text");
  if (message) message.textContent = text;
  show("#error-div", text !== "");
}

export function field(id: string): HTMLInputElement {
  const found = byId<HTMLInputElement>(id);
  if (!found) throw new Error(`no field ${id}`);
  return found;
}
