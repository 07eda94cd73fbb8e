import "./templates/changepassword.hbs";
import "./account-forms.css";
import { whenSubmitted } from "../../core/dom";
import { withProgress } from "../../core/progress";
import { state } from "../../core/state";
import {
  CHANGE_PASSWORD_EMPTY,
  CHANGE_PASSWORD_FAILURE,
  CONFIRM_PASSWORD_EMPTY,
  ENTER_ALL_FIELDS,
  INTERNET_ERROR,
  NEW_CONFIRM_PASSWORD_NO_MATCH,
  NEW_PASSWORD_EMPTY,
  OLD_PASSWORD_NO_MATCH,
  PASSWORD_CHANGE_SUCCESS,
  SPACE_SPL_CHAR_IN_NEW_PASSWORD,
} from "../../edition/messages";
import { changePassword } from "../../services/user/account";
import { getLastLoggedinUser, saveUser } from "../../services/user/current-user";
import { openPreviousView, PlainView } from "../../shell/plain-view";
import { field, showFormError } from "../../widgets/credentials";

const [OLD, NEW, CONFIRM] = ["old_password", "new_password", "confirm_password"];

/** Replaces the password at the portal, and the digest that signs in without a network. */
export class ChangePasswordView extends PlainView {
  override getTitle(): string {
    return "Change Password";
  }

  override renderContent(): void {
    this.renderTemplate("changepassword", {}, "#content_wrapper", true);
    bindSubmitPassword();
  }
}

function bindSubmitPassword(): void {
  whenSubmitted("change_password_form", () => withProgress("Loading...", submit));
}

function submit(): void {
  const [old, wanted, confirmed] = [OLD, NEW, CONFIRM].map((id) => field(id).value.trim());
  const fault = validate(old, wanted, confirmed) ?? validateOldPassword(old, wanted);
  showFormError(fault ?? "");
  if (fault) return;
  Platform.showMessage(PASSWORD_CHANGE_SUCCESS);
  openPreviousView();
}

/** What is wrong with the three entries, first rule first. */
function validate(old: string, wanted: string, confirmed: string): string | undefined {
  if (!old) return refuse(wanted || confirmed ? CHANGE_PASSWORD_EMPTY : ENTER_ALL_FIELDS, OLD);
  if (!wanted) return refuse(NEW_PASSWORD_EMPTY, NEW);
  if (!confirmed) return refuse(CONFIRM_PASSWORD_EMPTY, CONFIRM);
  if (newpasswordcontainspaceandsplchar(wanted)) return refuse(SPACE_SPL_CHAR_IN_NEW_PASSWORD, NEW, CONFIRM);
  if (wanted !== confirmed) return refuse(NEW_CONFIRM_PASSWORD_NO_MATCH, CONFIRM);
  return undefined;
}

function newpasswordcontainspaceandsplchar(password: string): boolean {
  return /[^\w!#$*.<>?@^]/.test(password);
}

/** Changes the password if the old one is right; else tells why not. */
function validateOldPassword(old: string, wanted: string): string | undefined {
  const user = getLastLoggedinUser();
  if (!user || user.password !== Platform.getMD5String(old)) return refuse(OLD_PASSWORD_NO_MATCH, OLD);
  if (!Platform.getNetworkState()) return INTERNET_ERROR;
  const result = changePassword(old, wanted);
  if (result !== "true") return result ?? CHANGE_PASSWORD_FAILURE;

  const password = Platform.getMD5String(wanted);
  saveUser({ ...user, password });
  // The page's own copy is stored again when a session ends.
  if (state.OBJECT_USER_DATA) state.OBJECT_USER_DATA.password = password;
  state.OBJECT_USER_PASSWORD = password;
  return undefined;
}

/** Empties the fields that are to be filled in anew, and goes to the first. */
function refuse(text: string, ...fields: string[]): string {
  for (const id of fields) field(id).value = "";
  field(fields[0]).focus();
  return text;
}
