/*
 * Stamps the question's start time, lets the caller's `draw` fill the screen, then adds the clock
 * and wires the toggle whose state lives in `screen.revise`.
 */
import { getSyncedServerTime } from "../core/clock";
import { byId, show } from "../core/dom";
import type { QuestionView, QuestionViewParams } from "../question/questionview";
import { quizArea } from "../quiz/place";
import type { CertificatequizView } from "./certificatequizview";
import { showTime } from "./timeleft";

/** Draws a question with the clock and the mark for later above it. */
export function renderView(
  screen: CertificatequizView,
  view: QuestionView,
  params: QuestionViewParams,
  draw: () => void,
): void {
  params.start_question = getSyncedServerTime();
  screen.isSummary = false;
  draw();
  showTime(screen);
  show(`${quizArea()} #revise_back`);
  const toggle = byId("revise_back", view.root);
  const mark = (isMarked: boolean): void => {
    screen.revise = isMarked;
    toggle?.setAttribute("aria-pressed", String(isMarked));
  };
  // A question without a result starts unmarked, which also clears what the question before it
  // left in `screen.revise`.
  mark(params.quiz.question_result?.is_skipped === 2);
  toggle?.addEventListener("click", () => mark(!screen.revise));
}
