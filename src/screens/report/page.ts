import "./templates/quiz_thank_you_report.hbs";
import "../quiz/templates/quiz_header.hbs";
import { CONTROLLER } from "../../core/controller";
import { byId, hide, scrollToTop, show, whenTapped } from "../../core/dom";
import { withProgress } from "../../core/progress";
import { stopQuizTimer } from "../../core/session";
import { state } from "../../core/state";
import { renderTemplate } from "../../core/templates";
import { QUIZ_THANKYOU_MESSAGE } from "../../edition/messages";
import { OBJECT_QUIZ } from "../../edition/words";
import type { TakenQuiz } from "../../services/quiz/records";
import { drawHeader } from "../../shell/header";
import { isInDashboard, openedIn, quizArea, quizFooter } from "../../shell/quiz-place";
import { wantsSummary } from "../../shell/series";
import { renderTestCollection } from "../../shell/test-collection";
import { EndBreak } from "../../shell/video";
import { displaySolutionContent } from "../question/solution";
import { backToSkill, onClickOfQuizBackButton } from "./leave";
import type { ReportViewParams } from "./params";
import { setReportTitle } from "./title";

/** What stands around a report: its title above, and no footer. */
export function frame({ report, embed }: ReportViewParams): void {
  if (embed !== "true") {
    renderHeader();
    setReportTitle(report);
  }
  hide(`${quizFooter()}, .quiz_menu_button`);
  scrollToTop(quizArea());
}

/** Only among a sub-skill's results has a report neighbours to which arrows could lead. */
function renderHeader(): void {
  if (isInDashboard()) {
    drawHeader({ title: "", enable_navigation: true });
    hide("#search_wrapper, #right-menu-icon");
  } else {
    renderTemplate("quiz_header", {}, "#header_wrapper", true);
  }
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

export function renderThankYouMessage(params: ReportViewParams, attempts: number): void {
  frame(params);
  const message = limitMessage(params.report, attempts) || QUIZ_THANKYOU_MESSAGE;
  renderTemplate("quiz_thank_you_report", { message }, quizArea(), true);
  bindControls();
}

/** Back leads from what stands in the report's place now to what `show` draws there. */
export function leadBack(show: () => void): void {
  const shown = document.querySelector(`${quizArea()} > *`);
  state.closeReview = () => {
    if (!shown?.isConnected) return false;
    show();
    return true;
  };
}

/** The way on: back to where the quiz was opened, or to the video that it has interrupted. */
export function bindControls(): void {
  const area = quizArea();
  const isBreak = state.BREAK_MODE === "true";
  show(`${area} .question_break_continue`, isBreak);
  const isHeld = wantsSummary() || isInDashboard() || CONTROLLER.getVariable("activeParentView") === "Game";
  show(`${area} .quiz_back_button_wrapper`, !isBreak && !isHeld);
  for (const id of TEXT_BUTTONS) byId(id)?.classList.add("button", "quiet", "quiz_template_button");
  whenTapped(`${area} .quiz_back_button, ${area} #velmor-practice-test-next, ${area} #next-section-btn`, () =>
    onClickOfQuizBackButton(),
  );
  whenTapped(`${area} #back-to-certified-btn`, backToSkill);
  whenTapped(`${area} #get-certified-btn`, () => withProgress("Loading", openNextTest));
  whenTapped(`${area} #scored_text [clipping_nid]`, (link, event) => {
    event.preventDefault();
    const [clipping_nid, duration] = ["clipping_nid", "duration"].map((name) => link.getAttribute(name) ?? undefined);
    displaySolutionContent({ clipping_nid, duration });
  });
  if (!isBreak) return;
  show("#quiz_breaks_outer_wrapper #continue_to_video");
  whenTapped("#quiz_breaks_outer_wrapper #continue_to_video", () => {
    EndBreak();
    stopQuizTimer();
  });
}

/** The next test of the collection that the present workout is. */
function openNextTest(): void {
  renderTestCollection({
    resourceid: CONTROLLER.getVariable("activeresourceid") ?? "",
    courseid: openedIn("courseid"),
    catid: openedIn("catid"),
    chapterid: openedIn("chapterid"),
  });
}

/** Buttons that a quiz's text may hold. */
const TEXT_BUTTONS = [
  "showdetails",
  "velmor-practice-test-next",
  "get-certified-btn",
  "next-section-btn",
  "back-to-certified-btn",
];
