import { afterEach, beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { startSignedIn } from "../../../test/app";
import { tap, text } from "../../../test/page";
import type { Blackboard } from "../../core/blackboard";
import { CONTROLLER } from "../../core/controller";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { switches } from "../../edition/switches";
import { pastReport } from "../../services/quiz/past-report";
import type { TakenQuiz } from "../../services/quiz/records";
import { subskillQuizList } from "../../services/quiz/subskill-quizzes";
import { makeRoomForQuiz } from "../../shell/begin-quiz";
import { renderTestCollection } from "../../shell/test-collection";
import { ReportView } from "./report-view";
import { SummaryView } from "./summary-view";

// What a report does with texts and settings that the sample school doesn't have.

vi.mock("../../shell/test-collection");

const MARKET = "12010";

beforeEach(() => {
  startSignedIn();
  CONTROLLER.setVariables({ previousView: "", activeParentView: "", notificationType: "", listallquizzes: "" });
  CONTROLLER.setVariables({ activecourseid: MARKET, activeresourceid: "4" });
});
afterEach(() => vi.restoreAllMocks());

function set<T extends object>(table: T, values: Partial<T>): void {
  const before = { ...table };
  Object.assign(table, values);
  onTestFinished(() => void Object.assign(table, before));
}

function draw(values: Partial<TakenQuiz>): void {
  makeRoomForQuiz();
  const report = { ...pastReport(subskillQuizList(MARKET).quiz[0]), pass_rate: "90", ...values };
  new ReportView().renderCertificateReport({ report });
}

const FROM_HOME = { previousView: "HomePage" } as const;

test.each<[title: string, known: Partial<Blackboard>, client: string, showsActive: "true" | "false"]>([
  ["Market warm-up", {}, "Skevvy", "false"],
  ["Term Tests", { previousView: "TestSeries" }, "Skevvy", "false"],
  ["Market warm-up", FROM_HOME, "", "false"],
  ["Market Day", FROM_HOME, "", "true"],
  ["Market Day", { notificationType: "action" }, "", "false"],
  ["Workouts", { ...FROM_HOME, listallquizzes: "true" }, "", "false"],
])("the header reads %s after %j for the client %j", (title, known, CLIENT_NAME, showsActive) => {
  set(edition, { CLIENT_NAME });
  set(switches, { SHOW_ACTIVE_COURSE_TITLE_DASHBOARD: showsActive });
  CONTROLLER.setVariables(known);
  state.TEST_COLL_ID = { nid: "1", title: "Term Tests" };
  draw({ courses: [] });
  expect(text(".title_text")).toBe(title);
});

test.each([
  ["true", "Once more", ""],
  ["false", "", "4/7; 57.14%"],
] as const)("with CHECK_ON_PASS_RATE %s the report says %j and %j", (CHECK_ON_PASS_RATE, words, score) => {
  set(switches, { CHECK_ON_PASS_RATE });
  draw({ fail_result_template: "Once more" });
  expect([text("#scored_text"), text(".score b")]).toEqual([words, score]);
});

test("a result text can lead to a solution and to the collection's next test", async () => {
  draw({ fail_result_template: `<a clipping_nid="22101" duration="12">Why?</a><a id="get-certified-btn">Next</a>` });
  const render = vi.fn();
  vi.spyOn(CONTROLLER, "loadChildView").mockImplementation((_name, run) => run({ render } as never));
  tap("#scored_text a");
  expect(render.mock.calls).toMatchObject([[{ resourceid: "22101", type: "workout", solutionDuration: "12" }]]);
  tap("#get-certified-btn");
  await vi.waitFor(() => expect(vi.mocked(renderTestCollection).mock.calls).toMatchObject([[{ resourceid: "4" }]]));
});

test.each([
  ["DashBoardQuiz", ["DashBoardQuiz", MARKET]],
  ["Game", ["ChallengeTab"]],
  ["", ["Course", MARKET]],
] as const)("Back from a review that is a screen of its own, held by %j, opens %j", (activeParentView, opened) => {
  CONTROLLER.setVariables({ activeParentView });
  const load = vi.spyOn(CONTROLLER, "loadView").mockReturnValue(undefined);
  new SummaryView().onBack();
  expect(load.mock.calls).toEqual([opened]);
});
