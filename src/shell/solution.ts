import { removeDialog } from "../core/dialogs";
import { byId } from "../core/dom";

/** Closes the video or document that shows a question's solution. */
export function backFromSolution(): "" {
  removeDialog(byId("solution_dialog"));
  return "";
}
