import "./templates/askanexpert_instructions.hbs";
import "./templates/expertconfirmation.hbs";
import "./templates/openforum_confirm.hbs";
import "./popups.css";
import { CONTROLLER } from "../../../core/controller";
import { openDialog } from "../../../core/dialogs";
import { renderMarkup } from "../../../core/templates";
import type { ForumUserConfig } from "../records";

/** How many questions a day the portal takes from the user; nothing when it doesn't tell. */
export function readAllowedQuestions(): ForumUserConfig["allowed_questions"] {
  const config = CONTROLLER.getService("AskanExpert").getUserForumConfig();
  return typeof config === "object" ? config.allowed_questions : undefined;
}

export function showInstructions(allowed: ForumUserConfig["allowed_questions"]): void {
  const content = renderMarkup("askanexpert_instructions", { allowed });
  openDialog({ id: "instructions_data_wrapper", content, cross: true, closable: true });
}

/** Tells that a question has reached the experts, or the open forum. "OK" and Back lead to the list. */
export function showConfirmation(template: "expertconfirmation" | "openforum_confirm"): void {
  openDialog({
    id: "expertconfirmation_wrapper",
    className: "must_be_answered",
    content: renderMarkup(template, {}),
    buttons: [{ text: "OK", run: () => CONTROLLER.loadView("ForumTopics") }],
  });
}
