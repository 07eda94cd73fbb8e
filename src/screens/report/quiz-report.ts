import "./templates/quiz_user_report.hbs";
import { CONTROLLER } from "../../core/controller";
import { whenTapped } from "../../core/dom";
import { renderTemplate } from "../../core/templates";
import { showAttempt } from "../../services/quiz/answers";
import { storedAttempt } from "../../services/quiz/attempt-calls";
import { isOfSeries, quizArea } from "../../shell/quiz-place";
import { rendercalculatePercentage } from "./counts";
import { bindControls, frame, renderThankYouMessage, thanksOnly } from "./page";
import type { ReportViewParams } from "./params";
import type { ReportView } from "./report-view";
import { getScoreCertifiedData, replaceParamsinTemplate, resultPicture } from "./result-text";

/** The page after a quiz: what the quiz says to a first attempt, or else the certificate report. */
export function renderContent(view: ReportView, params: ReportViewParams): void {
  const { report } = params;
  // The phone's record of the attempt is the one that counts.
  const attempt = storedAttempt(report);
  if (attempt) showAttempt(report, attempt);
  view.hide_score_widget = Number(report.repeat_until_correct) === 1;
  const attempts = report.attempts ?? 0;
  if (thanksOnly(report)) {
    renderThankYouMessage(params, attempts);
    return;
  }
  const counts = rendercalculatePercentage(report);
  const text = attempts === 0 ? getScoreCertifiedData(counts, report) : "";
  if (!text) {
    if (attempts > 0) CONTROLLER.setVariable("attemptsmessage", true);
    view.renderCertificateReport(params);
    return;
  }
  const filled = replaceParamsinTemplate(text, counts, report);
  view.hide_score_widget = !filled.showsScore;
  frame(params);
  const context = {
    ...counts,
    title: report.title,
    text: filled.text,
    image: resultPicture(counts, report),
    showsScore: !view.hide_score_widget,
  };
  renderTemplate("quiz_user_report", context, quizArea(), true);
  bindControls();
  whenTapped(`${quizArea()} #showdetails`, () => showDetails(view, params));
}

/** The certificate report without the text that the student has just read. Back leads to that. */
function showDetails(view: ReportView, params: ReportViewParams): void {
  const opener = isOfSeries() ? undefined : () => view.render(params);
  view.renderCertificateReport({ ...params, hidesText: true, opener });
}
