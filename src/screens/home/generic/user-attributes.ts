import "./templates/set_attributes.hbs";
import { openDialog, removeDialog } from "../../../core/dialogs";
import { byId, showLine } from "../../../core/dom";
import { withProgress } from "../../../core/progress";
import { state } from "../../../core/state";
import { renderMarkup } from "../../../core/templates";
import { EMAIL_EMPTY, ENTER_ALL_FIELDS, MOB_NUM_EMPTY, VALID_EMAIL, VALID_MOB_NUM } from "../../../edition/messages";
import { setUserAttributes } from "../../../services/user/edits";
import { field, validateEmail, validateMobNumber } from "../../../widgets/credentials";

/** Asks a user who goes by a name for an address and a mobile number. */
export function askForUserAttributes(): void {
  const dialog = openDialog({ id: "set_attribute_wrapper", content: renderMarkup("set_attributes", {}), cross: true });
  dialog.addEventListener("submit", (event) => {
    event.preventDefault();
    setUserAttributesValidation(field("entered-email").value.trim(), field("entered-mob-num").value.trim());
  });
}

function setUserAttributesValidation(email: string, mobNum: string): void {
  if (!email) refuse("entered-email", mobNum ? EMAIL_EMPTY : ENTER_ALL_FIELDS);
  else if (!validateEmail(email)) refuse("entered-email", VALID_EMAIL);
  else if (!mobNum) refuse("entered-mob-num", MOB_NUM_EMPTY);
  else if (!validateMobNumber(mobNum)) refuse("entered-mob-num", VALID_MOB_NUM);
  else withProgress("Loading", () => setAttributesofUser(email, mobNum));
}

function refuse(id: string, message: string): void {
  field(id).value = "";
  field(id).focus();
  display_error(message);
}

function setAttributesofUser(mail: string, field_mobile: string): void {
  const answer = setUserAttributes(JSON.stringify({ uid: state.OBJECT_USER_ID, mail, field_mobile }));
  if (answer !== true) {
    display_error(answer ?? "");
    return;
  }
  Platform.setPreference("isEmailAttributeSet", "true");
  removeDialog(byId("set_attribute_wrapper"));
}

function display_error(message: string): void {
  showLine("#attribute_error", message);
}
