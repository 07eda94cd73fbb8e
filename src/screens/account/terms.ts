/*
 * Opens the terms in a closable dialog and hands that dialog to the tap handler, which removes
 * exactly this one.
 */
import "./templates/termsandconditions.hbs";
import { openDialog, removeDialog } from "../../core/dialogs";
import { whenTapped } from "../../core/dom";
import { renderMarkup } from "../../core/templates";

export function showTerms(): void {
  const dialog = openDialog({ id: "terms_dialog", content: renderMarkup("termsandconditions", {}), closable: true });
  whenTapped("#ok_wrapper", () => removeDialog(dialog), dialog);
}
