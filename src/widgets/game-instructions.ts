import "./templates/gameinstructionsdialog.hbs";
import "./game.css";
import { openDialog, removeDialog } from "../core/dialogs";
import { whenTapped } from "../core/dom";
import { renderMarkup } from "../core/templates";
import { isCompleteAll } from "../services/challenge/rules";
import type { QuizRecord } from "../services/quiz/records";

/** The goal and the rules of a game, over the whole window. */
export function showGameInstructions(game: QuizRecord): void {
  openGameDialog("gameinstructions_dialog", "gameinstructionsdialog", { isCompleteAll: isCompleteAll(game) });
}

/** Fills the window with a template that begins with the partial "game_dialog_bar". */
export function openGameDialog(id: string, template: string, context: object): HTMLDialogElement {
  const dialog = openDialog({ id, className: "full game_dialog", content: renderMarkup(template, context) });
  whenTapped("#game_dialog_close", () => removeDialog(dialog), dialog);
  return dialog;
}
