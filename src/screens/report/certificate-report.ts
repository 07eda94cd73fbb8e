import "./templates/quiz_user_certificate_report.hbs";
import { CONTROLLER } from "../../core/controller";
import { hide, show } from "../../core/dom";
import { state } from "../../core/state";
import { renderTemplate } from "../../core/templates";
import { isMarkedByHand } from "../../services/quiz/answers";
import type { TakenQuiz } from "../../services/quiz/records";
import { quizArea } from "../../shell/quiz-place";
import { getsSummary } from "../../shell/series";
import { noteQuizCompleted } from "../quiz/history";
import { type ReportCounts, rendercalculatePercentage } from "./counts";
import { bindControls, frame, limitMessage, renderThankYouMessage, thanksOnly } from "./page";
import type { ReportViewParams } from "./params";
import { drawPieGraph } from "./pie";
import type { ReportView } from "./report-view";
import { getScoreCertifiedData, replaceParamsinTemplate, resultPicture } from "./result-text";
import { scoreTiles } from "./score-card";
import { workoutTitle } from "./title";

/** The page after a timed test and after later attempts: score, chart and counts. */
export function renderCertificateReport(view: ReportView, params: ReportViewParams): void {
  const { report } = params;
  const tiles = scoreTiles(report);
  if (!tiles) return;
  const attempts = params.attempts ?? report.attempts ?? 0;
  const counts = rendercalculatePercentage(report);
  if (Number(report.content_status) !== 1 || Number(counts.perc) >= Number(report.pass_rate)) noteQuizCompleted();
  if (thanksOnly(report)) {
    renderThankYouMessage(report, attempts);
    return;
  }
  const text = resultText(view, report, counts, attempts);
  frame(report);
  const context = {
    ...counts,
    text: text || (state.BREAK_MODE === "true" ? "Thank You" : ""),
    image: resultPicture(counts, report),
    showsScore: Number(report.pass_rate) > 0 && !view.hide_score_widget && !getsSummary(report.nid),
    tiles,
    isOpen: report.questions.some((question) => question.question_result && isMarkedByHand(question)),
    title: workoutTitle(report),
    message: summaryMessage(report, attempts),
    pie: drawPieGraph(counts),
  };
  renderTemplate("quiz_user_certificate_report", context, quizArea(), true);
  const isLeft = attempts < Number(report.takes);
  show("#scored_text .first_attempt_report", isLeft);
  show("#scored_text .review_attempt_report", !isLeft);
  // It opens a collection of tests, which this edition doesn't have.
  hide("#get-certified-btn");
  bindControls();
}

/** The quiz's text, unless the student has just read it or had more attempts than allowed. */
function resultText(view: ReportView, report: TakenQuiz, counts: ReportCounts, attempts: number): string {
  const takes = Number(report.takes) || 0;
  const isShown =
    !CONTROLLER.getVariable("hidetemplatemessage") && (takes === 0 || attempts <= takes || report.gameMode);
  const text = isShown ? getScoreCertifiedData(counts, report) : "";
  if (!text) return "";
  const filled = replaceParamsinTemplate(text, counts, report);
  view.hide_score_widget = !filled.showsScore;
  return filled.text;
}

/** Stands in the summary's line when no attempt is left. */
function summaryMessage(report: TakenQuiz, attempts: number): string {
  const isKnown = CONTROLLER.getVariable("hidetemplatemessage") && !CONTROLLER.getVariable("attemptsmessage");
  return isKnown ? "" : limitMessage(report, attempts);
}
