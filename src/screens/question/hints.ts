import { all, whenTapped } from "../../core/dom";
import { cleanMarkup } from "../../core/markup";
import type { QuestionRecord } from "../../services/quiz/records";
import type { QuestionView } from "./question-view";

/** One of the question's hints, drawn at random. A question whose first hint is empty has none. */
export function getHints({ hints = [] }: Pick<QuestionRecord, "hints">): string | undefined {
  const first = hints[0]?.value;
  return first ? (hints[Math.floor(Math.random() * hints.length)]?.value ?? first) : undefined;
}

/** Opens the question's hint box with one of its hints. */
export function showHint({ localeQuestion, root }: QuestionView): void {
  const hint = getHints(localeQuestion);
  if (!hint) return;
  for (const text of all(".hint_sol_text", root)) text.innerHTML = cleanMarkup(hint);
  showBox(root, true);
}

/** Gives the hint button and the box's cross their actions. */
export function quizHintClick(view: QuestionView): void {
  whenTapped(".hint_for_question", () => showHint(view), view.root);
  whenTapped(".hint_close_icon", () => showBox(view.root, false), view.root);
}

/** The box stands in the button's place. */
function showBox(root: HTMLElement, isOpen: boolean): void {
  for (const box of all(".slide_show", root)) box.classList.toggle("hidden", !isOpen);
  for (const button of all(".hint_for_question", root)) button.classList.toggle("hidden", isOpen);
}
