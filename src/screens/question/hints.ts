import { all, whenTapped } from "../../core/dom";
import { cleanMarkup } from "../../core/markup";
import type { QuestionRecord } from "../../services/quiz/records";
import type { QuestionView } from "./question-view";
import { getRandomInt } from "./random";

/** The question's hints, some of them empty. A question whose first hint is empty has none. */
function hintsOf({ hints = [] }: Pick<QuestionRecord, "hints">): string[] {
  const texts = hints.map(({ value = "" }) => (value === "null" ? "" : value));
  return texts[0] ? texts : [];
}

/** One of the question's hints, drawn at random. */
export function getHints(question: Pick<QuestionRecord, "hints">): string | undefined {
  const hints = hintsOf(question);
  return hints[getRandomInt(0, hints.length)] || hints[0];
}

/** For the templates: whether a wrong answer brings a hint, and all hints for a review. */
export function checkQuestionhasHintsAndSolution({ localeQuestion, isPractice, isReview, repeats }: QuestionView) {
  const hints = hintsOf(localeQuestion).filter(Boolean);
  return { hasHint: isPractice && repeats && !isReview && hints.length > 0, reviewHints: isReview ? hints : [] };
}

/** After a wrong answer: opens a hint, and from now on the button does. False when there is none. */
export function offerHint(view: QuestionView): boolean {
  for (const button of all<HTMLButtonElement>(".hint_for_question", view.root)) button.disabled = false;
  return showHint(view);
}

/** Opens the question's hint box with one of its hints. False when there is none. */
function showHint({ localeQuestion, root }: QuestionView): boolean {
  const hint = getHints(localeQuestion);
  if (!hint) return false;
  for (const text of all(".hint_sol_text", root)) text.innerHTML = cleanMarkup(hint);
  showBox(root, true);
  root.querySelector(".slide_show")?.scrollIntoView?.({ block: "nearest" });
  return true;
}

/** Gives the hint button and the box's cross their actions. */
export function quizHintClick(view: QuestionView): void {
  whenTapped(".hint_for_question", () => showHint(view), view.root);
  quizHintClose(view);
}

function quizHintClose({ root }: QuestionView): void {
  whenTapped(".hint_close_icon", () => showBox(root, false), root);
}

/** The box stands in the button's place. */
function showBox(root: HTMLElement, isOpen: boolean): void {
  for (const box of all(".slide_show", root)) box.classList.toggle("hidden", !isOpen);
  for (const button of all(".hint_for_question", root)) button.classList.toggle("hidden", isOpen);
}
