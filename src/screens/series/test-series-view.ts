/*
 * Draws one of four lists of tests and starts a test or opens a report from it. The collection
 * stays in `state.TEST_COLL_ID` and the kind of list in `quizType`, and from these two the same
 * list can be drawn again when the screen is loaded without parameters. The four drawing functions
 * come from one factory, `list`, and differ in the request they make and in which tests may be
 * started.
 */
import "./templates/testseries_list.hbs";
import { CONTROLLER } from "../../core/controller";
import { byId, whenTapped } from "../../core/dom";
import { escaped } from "../../core/markup";
import { withProgress } from "../../core/progress";
import { state } from "../../core/state";
import { renderTemplate } from "../../core/templates";
import { capitalizeFirstLetter } from "../../core/text";
import { TESTSERIES_TITLE } from "../../edition/messages";
import type { Id } from "../../host/contract";
import { activeGroup } from "../../services/catalog/groups";
import {
  getActiveQuizzes,
  getAttemptedQuizzes,
  getMissedQuizzes,
  getUpcomingQuizzes,
} from "../../services/quiz/series";
import type { ListKind, TestSeriesQuizEntry } from "../../services/quiz/series-records";
import { isGranted, type TestCollectionParams } from "../../shell/series";
import { drawOnline, SeriesView, showRefusal, whenEntryTapped } from "./series-view";
import { startTest } from "./start";
import { viewReport } from "./stored-report";
import { formatQuizDetails } from "./test-details";

/** One of the four lists of a collection's tests. Quizzes and reports come back to it without parameters. */
export class TestSeriesView extends SeriesView<TestCollectionParams | undefined> {
  override getTitle(params = state.TEST_COLL_ID): string {
    if (!params?.title) return TESTSERIES_TITLE;
    return escaped(params.id ? `${params.title} - ${capitalizeFirstLetter(params.id)}` : params.title);
  }

  override renderContent(params = state.TEST_COLL_ID): void {
    state.TEST_COLL_ID = params;
    CONTROLLER.setVariables({ previousView: "TestSeries", resultType: "" });
    // The kept kind wins over the one in the parameters. A reload after a quiz thus finds its
    // list, but whoever opens a different list must clear `quizType` first.
    const kind = CONTROLLER.getVariable("quizType") || params?.id;
    drawOnline(() => {
      if (params && kind) renderPreviousQuizTypeView(kind, params.nid);
    });
  }

  override onBack(): void {
    // A review that can be closed uses up this Back, and the screen stays.
    if (state.closeReview?.()) return;
    // Here a quiz or a practice result stands in the place of the list, so Back reloads the list
    // instead of leaving for the selection.
    if (CONTROLLER.getVariable("resultType") === "practice" || byId("quiz_wrapper")) {
      CONTROLLER.loadView("TestSeries");
    } else {
      CONTROLLER.loadView("TestSeriesSelection", state.TEST_COLL_ID);
      CONTROLLER.setVariables({ quizType: "", previousView: "" });
    }
  }
}

/** Draws a list, and keeps its kind for the way back to it. */
function renderPreviousQuizTypeView(kind: ListKind, collection: Id): void {
  CONTROLLER.setVariable("quizType", kind);
  if (kind === "active") renderActiveQuizzes(collection);
  else if (kind === "upcoming") renderUpcomingQuizzes(collection);
  else if (kind === "attempted") renderAttemptedQuizzes(collection);
  else renderMissedQuizzes(collection);
}

const renderActiveQuizzes = list("active", getActiveQuizzes, () => true);
const renderUpcomingQuizzes = list("upcoming", getUpcomingQuizzes);
const renderAttemptedQuizzes = list("attempted", getAttemptedQuizzes);
/**
 * A missed test may be started only if its record has `attempt_expired_quiz` set to 1. Upcoming
 * and attempted tests pass no such rule, so their `mayStart` is undefined.
 */
const renderMissedQuizzes = list("missed", getMissedQuizzes, (test) => Number(test.attempt_expired_quiz) === 1);

/**
 * Binds a kind to its request and its rule for starting, and returns the function that draws that
 * list for a given collection. The group is read at each drawing, not when the module loads, so a
 * change of group takes effect.
 */
function list(kind: ListKind, ask: typeof getActiveQuizzes, mayStart?: (test: TestSeriesQuizEntry) => boolean) {
  return (collection: Id): void => {
    const reply = ask(collection, activeGroup());
    if (!isGranted(reply)) {
      showRefusal();
      return;
    }
    const tests = formatQuizDetails(reply.quiz).map((test) => ({ ...test, mayStart: mayStart?.(test) }));
    // The computed key gives the template a flag named after the kind, such as `active: true`.
    const context = { tests, [kind]: true, empty: `No ${capitalizeFirstLetter(kind)} Tests` };
    renderTemplate("testseries_list", context, "#content_wrapper", true);
    whenEntryTapped(".start_test", tests, startTest);
    whenTapped(".view_report", ({ dataset }) => withProgress("Loading...", () => viewReport(dataset.nid ?? "")));
  };
}
