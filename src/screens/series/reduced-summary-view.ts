/*
 * Draws the summary of the attempt in `quizreport` and opens its reports on demand. The chart
 * openers ask the portal and change the screen only if the reply holds a report. The question list
 * is drawn from the attempt itself.
 */
import "./templates/testsummary.hbs";
import { CONTROLLER } from "../../core/controller";
import { byId } from "../../core/dom";
import { TEST_SUMMARY } from "../../edition/test-summary";
import * as series from "../../services/quiz/series";
import { ResultView, takenTest } from "./result-view";
import { showScoreCard } from "./test-summary-view";

/** A summary for editions that bind its rows themselves. It waits for each report and tells of no refusal. */
export class ReducedTestSummaryView extends ResultView {
  protected override renderResult(): void {
    this.draw("testsummary", { ...TEST_SUMMARY, title: takenTest().title, iconLast: true });
  }

  renderReport = showScoreCard;

  renderComparisonChart(): void {
    const reply = series.getQuizzesComparisonChart(takenTest().nid);
    if (isReport(reply)) CONTROLLER.loadView("ComparisonChart", reply);
  }

  renderAccuracyChart(): void {
    const reply = series.getQuizzesAccuracyManagementChart(takenTest().nid);
    if (isReport(reply)) CONTROLLER.loadView("Accuracy", reply);
  }

  renderTimeManagementChart(): void {
    const reply = series.getQuizzesTimeManagementChart(takenTest().nid);
    if (isReport(reply)) CONTROLLER.loadView("TimeManagement", reply);
  }

  renderQuestionListView(): void {
    CONTROLLER.loadView("QuestionList", { report: takenTest() });
  }

  /**
   * On the summary, its wrapper is on the page and Back leads to the list. On a report it isn't,
   * so Back leads to the summary first.
   */
  override onBack(): void {
    CONTROLLER.loadView(byId("testsummary_wrapper_id") ? "TestSeries" : "TestSummary");
  }
}

/**
 * A refusal such as `{ status: 201 }` has no `quiz`, so the screen stays as it is.
 */
function isReport<T>(reply: series.TestSeriesReportReply<T> | undefined): reply is { quiz: T } {
  return typeof reply === "object" && "quiz" in reply;
}
