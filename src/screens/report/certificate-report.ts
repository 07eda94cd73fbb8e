import "./templates/quiz_user_certificate_report.hbs";
import { CONTROLLER } from "../../core/controller";
import { show, whenTapped } from "../../core/dom";
import { state } from "../../core/state";
import { renderTemplate } from "../../core/templates";
import { switches } from "../../edition/switches";
import { isMarkedByHand } from "../../services/quiz/answers";
import type { TakenQuiz } from "../../services/quiz/records";
import { isInDashboard, quizArea } from "../../shell/quiz-place";
import { getsSummary } from "../../shell/series";
import { noteTestTaken } from "../quiz/history";
import { type ReportCounts, rendercalculatePercentage } from "./counts";
import { askForReAttempt, bindResourceHeaderClick, reAttemptFields } from "./dashboard";
import { bindControls, frame, leadBack, limitMessage, renderThankYouMessage, thanksOnly } from "./page";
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
  noteTestTaken(report);
  if (thanksOnly(report)) renderThankYouMessage(params, attempts);
  else drawReport(view, params, { ...counts, tiles }, attempts);
  if (isInDashboard()) bindResourceHeaderClick(view, params);
}

function drawReport(
  view: ReportView,
  params: ReportViewParams,
  counts: ReportCounts & { tiles: unknown },
  attempts: number,
): void {
  const { report, hidesText = CONTROLLER.getVariable("hidetemplatemessage") === true } = params;
  view.hide_score_widget ??= Number(report.repeat_until_correct) === 1;
  const goesByPassRate = switches.CHECK_ON_PASS_RATE === "true";
  const text = goesByPassRate && !hidesText ? resultText(view, report, counts, attempts) : "";
  const isScoreHidden = goesByPassRate && (!(Number(report.pass_rate) > 0) || view.hide_score_widget);
  const gameMode = Boolean(params.gameMode || report.gameMode) || CONTROLLER.getVariable("activeParentView") === "Game";
  frame(params);
  const context = {
    ...counts,
    ...reAttemptFields(report),
    text: text || (state.BREAK_MODE === "true" ? "Thank You" : ""),
    image: resultPicture(counts, report),
    showsScore: !isScoreHidden && !getsSummary(report.nid),
    isOpen: report.questions.some((question) => question.question_result && isMarkedByHand(question)),
    title: workoutTitle(report),
    message: hidesText && !CONTROLLER.getVariable("attemptsmessage") ? "" : limitMessage(report, attempts),
    pie: drawPieGraph(counts),
    shares: SHARES.map((share) => ({ ...share, count: counts[share.outcome] })),
    hasReview: Number(report.display_feedback) === 1 || gameMode,
  };
  renderTemplate("quiz_user_certificate_report", context, quizArea(), true);
  const isLeft = attempts < Number(report.takes);
  show("#scored_text .first_attempt_report", isLeft);
  show("#scored_text .review_attempt_report", !isLeft);
  bindControls();
  whenTapped(".retake_workout button", () => askForReAttempt(report));
  if (context.hasReview) bindReview(view, { ...params, gameMode, hidesText });
  if (params.opener) leadBack(params.opener);
}

/** The slices of the chart, and the group of questions to which each leads. */
const SHARES = [
  { outcome: "correct", label: "Correct", mode: "correct" },
  { outcome: "wrong", label: "Incorrect", mode: "wrong" },
  { outcome: "skip", label: "Unattempted", mode: "unanswered" },
] as const;

/** A slice, or its count below the chart, opens its questions. After them the report stands as it does now. */
function bindReview(view: ReportView, params: ReportViewParams): void {
  const opener = (): void => view.renderCertificateReport(params);
  for (const { outcome, mode } of SHARES) {
    whenTapped(`${quizArea()} .summary .${outcome}`, () => view.renderSummaryGraphReport({ ...params, mode, opener }));
  }
}

/** The quiz's text, unless the student had more attempts than allowed. */
function resultText(view: ReportView, report: TakenQuiz, counts: ReportCounts, attempts: number): string {
  const takes = Number(report.takes) || 0;
  const isShown = takes === 0 || attempts <= takes || report.gameMode;
  const text = isShown ? getScoreCertifiedData(counts, report) : "";
  if (!text) return "";
  const filled = replaceParamsinTemplate(text, counts, report);
  view.hide_score_widget = !filled.showsScore;
  return filled.text;
}
