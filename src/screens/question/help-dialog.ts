import { openDialog, removeDialog } from "../../core/dialogs";
import { cleanMarkup } from "../../core/markup";
import { getHints } from "./hints";
import type { QuestionView } from "./question-view";
import { openSolution } from "./solution";

/** Helps after a wrong practice answer with a hint, a way to the solution, or both. False when there is neither. */
export function showHelpDialog(view: QuestionView): boolean {
  const { localeQuestion } = view;
  const hint = getHints(localeQuestion);
  const solution = localeQuestion.solution?.show_solution === "true" ? localeQuestion.solution : undefined;
  if (!hint && !solution) return false;
  const text = hint ? `<div class="hint_box shakes">Hint: ${cleanMarkup(hint)}</div>` : "";
  const link = solution ? `<button class="button quiet">Click here to learn more</button>` : "";
  const dialog = openDialog({
    id: "help_dialog",
    content: `<i class="icon icon-lightbulb"></i>${text}${link}`,
    cross: true,
    closable: true,
  });
  dialog.querySelector(".button")?.addEventListener("click", () => {
    removeDialog(dialog);
    if (solution) openSolution(solution, view);
  });
  return true;
}
