import "./templates/quiz_thank_you_report.hbs";
import "../quiz/templates/quiz_header.hbs";
import { CONTROLLER } from "../../core/controller";
import { all, byId, hide, show, whenTapped } from "../../core/dom";
import { stopQuizTimer } from "../../core/session";
import { state } from "../../core/state";
import { renderTemplate } from "../../core/templates";
import { QUIZ_THANKYOU_MESSAGE } from "../../edition/messages";
import { OBJECT_QUIZ } from "../../edition/words";
import type { TakenQuiz } from "../../services/quiz/records";
import { isInDashboard, quizArea, quizFooter } from "../../shell/quiz-place";
import { wantsSummary } from "../../shell/series";
import { EndBreak } from "../../shell/video";
import { onClickOfQuizBackButton } from "./leave";
import { reportTitle } from "./title";

/** What stands around a report: its title above, and no footer. */
export function frame(report: TakenQuiz): void {
  if (!state.QUIZ_EMBED) renderTemplate("quiz_header", { title: reportTitle(report) }, "#header_wrapper", true);
  hide(`${quizFooter()}, .quiz_menu_button`);
  for (const area of all(quizArea())) area.scrollTop = 0;
}

/** Tells that no attempt is left; "" while there is one. */
export function limitMessage({ takes }: TakenQuiz, attempts: number): string {
  const isUsedUp = Number(takes) > 0 && attempts >= Number(takes);
  return isUsedUp ? `You have already taken this ${OBJECT_QUIZ} ${attempts} time(s). You may not take it again.` : "";
}

/** The quiz keeps its results to itself. */
export function thanksOnly({ feedback_time }: TakenQuiz): boolean {
  return Number(feedback_time) === 2;
}

export function renderThankYouMessage(report: TakenQuiz, attempts: number): void {
  frame(report);
  const message = limitMessage(report, attempts) || QUIZ_THANKYOU_MESSAGE;
  renderTemplate("quiz_thank_you_report", { message }, quizArea(), true);
  bindControls();
}

/** The way on: back to where the quiz was opened, or to the video that it has interrupted. */
export function bindControls(): void {
  const area = quizArea();
  const isBreak = state.BREAK_MODE === "true";
  show(`${area} .question_break_continue`, isBreak);
  show(`${area} .quiz_back_button_wrapper`, !isBreak && !wantsSummary() && !isInDashboard());
  for (const id of TEXT_BUTTONS) byId(id)?.classList.add("button", "quiet", "quiz_template_button");
  whenTapped(`${area} .quiz_back_button, ${area} #velmor-practice-test-next, ${area} #next-section-btn`, () =>
    onClickOfQuizBackButton(),
  );
  whenTapped(`${area} #back-to-certified-btn`, () => {
    CONTROLLER.setVariable("certified", "true");
    onClickOfQuizBackButton();
  });
  if (!isBreak) return;
  show("#quiz_breaks_outer_wrapper #continue_to_video");
  whenTapped("#quiz_breaks_outer_wrapper #continue_to_video", () => {
    EndBreak();
    stopQuizTimer();
  });
}

/** Buttons that a quiz's text may hold. */
const TEXT_BUTTONS = ["showdetails", "velmor-practice-test-next", "next-section-btn", "back-to-certified-btn"];
