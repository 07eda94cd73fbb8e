import { all, hide, show, whenTapped } from "../core/dom";
import { cleanMarkup } from "../core/markup";
import { state } from "../core/state";
import { quizArea } from "./place";
import type { QuestionRecord } from "./records";

/** A whole number from `min` up to `max` - 1. */
export function getRandomInt(min: number, max: number): number {
  return min + Math.floor(Math.random() * (max - min));
}

/** One of the question's hints, drawn at random. A question whose first hint is empty has none. */
export function getHints({ hints = [] }: Pick<QuestionRecord, "hints">): string | undefined {
  if (!hints[0]?.value) return undefined;
  return hints[getRandomInt(0, hints.length)]?.value ?? hints[0].value;
}

/** What the hint box of a question is drawn with. */
export function getQuestionHintAndSolution(question: Pick<QuestionRecord, "hints">): string[] {
  const hint = getHints(question);
  return hint === undefined ? [] : [hint];
}

/** Opens the hint box of the question on screen with one of its hints. */
export function showHint(): void {
  const hint = state.QUIZ_DATA && getHints(state.QUIZ_DATA.quiz);
  if (!hint) return;
  hide(`${quizArea()} .hint_for_question`);
  for (const box of all(`${quizArea()} .hint_sol_text`)) box.innerHTML = cleanMarkup(hint);
  show(`${quizArea()} .slide_show`);
}

/** Gives the hint button and the box's cross their actions. */
export function quizHintClick(): void {
  whenTapped(`${quizArea()} .hint_for_question`, showHint);
  whenTapped(`${quizArea()} .hint_close_icon`, () => {
    hide(`${quizArea()} .slide_show`);
    show(`${quizArea()} .hint_for_question`);
  });
}
