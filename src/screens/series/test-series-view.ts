import "./templates/testseries_list.hbs";
import { CONTROLLER } from "../../core/controller";
import { byId, whenTapped } from "../../core/dom";
import { withProgress } from "../../core/progress";
import { state } from "../../core/state";
import { asText } from "../../core/templates";
import { TESTSERIES_TITLE } from "../../edition/messages";
import {
  getActiveQuizzes,
  getAttemptedQuizzes,
  getMissedQuizzes,
  getUpcomingQuizzes,
} from "../../services/quiz/series";
import type { ListKind } from "../../services/quiz/series-records";
import { isGranted, type TestCollectionParams } from "../../shell/series";
import { capitalizeFirstLetter, drawOnline, SeriesView, showRefusal, whenEntryTapped } from "./series-view";
import { startTest } from "./start";
import { viewReport } from "./stored-report";
import { formatQuizDetails } from "./test-details";

const LISTS = {
  active: getActiveQuizzes,
  upcoming: getUpcomingQuizzes,
  attempted: getAttemptedQuizzes,
  missed: getMissedQuizzes,
};

/** One of the four lists of a collection's tests. Quizzes and reports come back to it without parameters. */
export class TestSeriesView extends SeriesView<TestCollectionParams | undefined> {
  override getTitle(params = state.TEST_COLL_ID): string {
    if (!params?.title) return TESTSERIES_TITLE;
    return asText(params.id ? `${params.title} - ${capitalizeFirstLetter(params.id)}` : params.title);
  }

  override renderContent(params = state.TEST_COLL_ID): void {
    state.TEST_COLL_ID = params;
    CONTROLLER.setVariables({ previousView: "TestSeries", resultType: "" });
    const kind = CONTROLLER.getVariable("quizType") || params?.id;
    drawOnline(() => {
      if (params && kind) this.renderList(params, kind);
    });
  }

  private renderList({ nid }: TestCollectionParams, kind: ListKind): void {
    CONTROLLER.setVariable("quizType", kind);
    const reply = LISTS[kind](nid, CONTROLLER.getVariable("activegroupid") ?? "");
    if (!isGranted(reply)) {
      showRefusal();
      return;
    }
    const tests = formatQuizDetails(reply.quiz).map((test) => ({
      ...test,
      mayStart: kind === "active" || (kind === "missed" && Number(test.attempt_expired_quiz) === 1),
    }));
    const context = { tests, [kind]: true, empty: `No ${capitalizeFirstLetter(kind)} Tests` };
    this.renderTemplate("testseries_list", context, "#content_wrapper", true);
    whenEntryTapped(".start_test", tests, startTest);
    whenTapped(".view_report", ({ dataset }) => withProgress("Loading...", () => viewReport(dataset.nid ?? "")));
  }

  override onBack(): void {
    const report = CONTROLLER.getVariable("ReportParams");
    const isReviewing = CONTROLLER.getVariable("previousView") === "Summary";
    if (isReviewing && report) {
      CONTROLLER.setVariable("previousView", "TestSeries");
      CONTROLLER.loadChildView("Report", (view) => view.renderCertificateReport(report));
    } else if (CONTROLLER.getVariable("resultType") === "practice" || byId("quiz_wrapper")) {
      CONTROLLER.loadView("TestSeries");
    } else {
      CONTROLLER.loadView("TestSeriesSelection", state.TEST_COLL_ID);
      CONTROLLER.setVariables({ quizType: "", previousView: "" });
    }
  }
}
