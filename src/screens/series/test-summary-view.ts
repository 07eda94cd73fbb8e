/*
 * Offers the reports on an attempt as rows and opens the one that is tapped. A row's id selects a
 * function from `OPENERS`. Those built by `opener` wait for a reply and then load a screen, while
 * the score card and the question list get their replies directly. Replies without a report end in
 * a message built by `reasonOf`, and the rows stay. The score card replaces the rows without
 * changing the active screen, which is why Back has to look at what is on the page.
 */
import "./templates/testsummary.hbs";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { byId, rebuildSkeleton, whenTapped } from "../../core/dom";
import { guarded } from "../../core/log";
import { withProgress } from "../../core/progress";
import { state } from "../../core/state";
import { ERROR_MESSAGE } from "../../edition/messages";
import { TEST_SUMMARY } from "../../edition/test-summary";
import { CERTIFICATE } from "../../edition/words";
import type { Id } from "../../host/contract";
import { activeGroup } from "../../services/catalog/groups";
import * as series from "../../services/quiz/series";
import { isGranted } from "../../shell/series";
import { chosenResultId, ResultView, takenTest } from "./result-view";

/** The way to each report on an attempt. */
export class TestSummaryView extends ResultView {
  protected override renderResult(): void {
    this.draw("testsummary", { ...TEST_SUMMARY, title: takenTest().title });
    whenTapped(".test_summary_row", ({ id }) => {
      // Only the table's own keys count, so an id that happens to name an inherited property of
      // objects can't be taken for an opener.
      if (Object.hasOwn(OPENERS, id)) withProgress("Loading", OPENERS[id]);
    });
  }

  override onBack(): void {
    if (state.closeReview?.()) return;
    // Without the rows something else, such as the score card, fills this screen, so Back draws
    // the rows again before a further Back leaves.
    if (!byId("testsummary_wrapper_id")) {
      CONTROLLER.loadView("TestSummary");
    } else if (CONTROLLER.getVariable("contextView") === "course") {
      // The page's frame is rebuilt before the course is loaded into it, and `contextView` is
      // cleared so that a later summary goes back to the list of tests.
      rebuildSkeleton();
      CONTROLLER.loadView("Course", CONTROLLER.getVariable("activecourseid") ?? "");
      CONTROLLER.setVariable("contextView", "");
    } else {
      CONTROLLER.loadView("TestSeries");
    }
  }
}

const renderComparisonChart = opener(series.getQuizzesComparisonChart, (reply) =>
  CONTROLLER.loadView("ComparisonChart", reply),
);
const renderAccuracyChart = opener(series.getQuizzesAccuracyManagementChart, (reply) =>
  CONTROLLER.loadView("Accuracy", reply),
);
const renderTimeManagementChart = opener(series.getQuizzesTimeManagementChart, (reply) =>
  CONTROLLER.loadView("TimeManagement", reply),
);
const renderTopicWiseReport = opener(series.getTopicWiseReport, (reply) =>
  CONTROLLER.loadView("TopicWiseReport", reply),
);
const renderLevelWiseReport = opener(series.getLevelWiseReport, (reply) =>
  CONTROLLER.loadView("LevelWiseReport", reply),
);

/** By the id of a row. */
const OPENERS: Record<string, () => void | Promise<void>> = {
  score_card: renderReport,
  test_question_list: renderQuestionList,
  comparison_chart: renderComparisonChart,
  test_s_accuracy: renderAccuracyChart,
  test_time_management: renderTimeManagementChart,
  topicwise_report: renderTopicWiseReport,
  levelwise_report: renderLevelWiseReport,
};

/** Fetches a report in the background and opens its screen, unless the rows were left meanwhile. */
function opener<T>(
  ask: (nid: Id, resultid: Id, done: (reply: series.TestSeriesReportReply<T>) => void) => unknown,
  open: (reply: { quiz: T }) => void,
) {
  return async (): Promise<void> => {
    const { nid } = takenTest();
    // Holds the element itself and not its id: if the rows are redrawn while the request runs, the
    // old element is no longer connected and the late reply opens nothing.
    const rows = byId("testsummary_wrapper_id");
    const reply = await new Promise<series.TestSeriesReportReply<T>>((done) => ask(nid, chosenResultId(nid), done));
    if (rows?.isConnected && checkQuizStatus(reply)) open(reply);
  };
}

/** Whether the reply holds a report; if not, the student is told why. */
function checkQuizStatus<T>(reply: series.TestSeriesReportReply<T>): reply is { quiz: T } {
  if (!isGranted(reply)) return false;
  // A reply with a `status` is one without a report; `reasonOf` looks for the cause in its `data`.
  if (!("status" in reply)) return true;
  alert(reasonOf(reply));
  return false;
}

function reasonOf({ data }: series.NoReport): string {
  // The data is JSON text in one of two shapes: `["Closed"]` and `{"message":"Closed"}` both give
  // "Closed". An empty list, or an object without a message, gives the general error message.
  const reason = guarded("checkQuizStatus", () => JSON.parse(data));
  return (Array.isArray(reason) ? reason[0] : reason?.message) || ERROR_MESSAGE;
}

function renderReport(): void {
  const { nid, type, quiz_result } = takenTest();
  // Only a test of type `CERTIFICATE` causes a request. For others the error text takes the place
  // of a reply and goes through the same check.
  const reply = type === CERTIFICATE ? series.getAttemptedQuizzesScorecard(nid, quiz_result?.result_id) : ERROR_MESSAGE;
  if (!checkQuizStatus(reply)) return;
  CONTROLLER.setVariable("ScoreCardReport", reply);
  showScoreCard();
}

/** In the rows' place; this screen stays the active one. */
export function showScoreCard(): void {
  const params = CONTROLLER.getVariable("quizreport");
  // Noted before the view is loaded, so that a score card arriving after the student has moved on
  // isn't drawn.
  const place = byId("quiz_wrapper");
  if (params?.report.type !== CERTIFICATE) alert(ERROR_MESSAGE);
  else CONTROLLER.loadChildView("Report", (view) => place?.isConnected && view.renderCertificateReport(params));
}

/** The list asks for itself, and tells of its own failures. */
function renderQuestionList(): void {
  const report = takenTest();
  const group = activeGroup();
  const reply = series.getQuestionsResultData(report.nid, report.quiz_result?.result_id, group);
  // Only an object with a `status` stops here with a message. A text that isn't empty still opens
  // the list, and an undefined reply does nothing.
  if (typeof reply === "object" && "status" in reply) alert(reasonOf(reply));
  else if (reply) CONTROLLER.loadView("QuestionList", { report });
}
