import { beforeEach, describe, expect, test, vi } from "vitest";
import { startSignedIn } from "../../../test/app";
import type { Blackboard } from "../../core/blackboard";
import { CONTROLLER } from "../../core/controller";
import { all } from "../../core/dom";
import { state } from "../../core/state";
import type { QuestionRecord, QuestionResult, TakenQuiz } from "../../services/quiz/records";
import { rendercalculatePercentage } from "./counts";
import { backToSkill, onClickOfQuizBackButton } from "./leave";
import { drawPieGraph } from "./pie";
import type { ReportView } from "./report-view";
import { getScoreCertifiedData, replaceParamsinTemplate } from "./result-text";

beforeEach(() => startSignedIn());

const answer = (values: Partial<QuestionResult>): QuestionResult => ({
  nid: "1",
  is_correct: 0,
  is_skipped: 0,
  answer_timestamp: 1,
  user_answer: ["a"],
  points_awarded: 0,
  questiontype: "mcq",
  ...values,
});

/** A quiz of questions with a mark each, of which some have these answers. */
function taken(score: number | "", answers: (Partial<QuestionResult> | undefined)[], values: Partial<TakenQuiz> = {}) {
  const questions = answers.map((values, index): QuestionRecord => {
    const question = { nid: String(index), type: "multichoice" as const, language: [], max_score: "1" };
    return values ? { ...question, question_result: answer(values) } : question;
  });
  const quiz_result = { result_id: "temp_1", score } as TakenQuiz["quiz_result"];
  return { nid: "7", title: "Angles", type: "practice", changed: "1", questions, quiz_result, ...values } as TakenQuiz;
}

const right = { is_correct: 1, points_awarded: 1 } as const;
const wrong = { points_awarded: -0.5 };

test("a report counts right, wrong and missing answers, and shows the score that the attempt has", () => {
  const marked = { is_skipped: 2, user_answer: [] };
  const quiz = taken(57.4, [
    right,
    right,
    wrong,
    undefined,
    { is_skipped: 1 },
    marked,
    { ...marked, user_answer: ["a"] },
  ]);
  expect(rendercalculatePercentage(quiz)).toEqual({
    correct: 2,
    wrong: 2,
    skip: 3,
    total: 7,
    user_correct: "1.50",
    total_score: "7",
    perc: "57.40",
    perc_width: 57,
  });
  expect(rendercalculatePercentage(taken(12.5, [right]))).toMatchObject({ perc: "12.50", perc_width: 20 });
  expect(rendercalculatePercentage(taken("", [undefined])).perc).toBe("");
});

test("the numbers of two thin slices don't lie on each other", () => {
  const counts = { ...rendercalculatePercentage(taken(0, [right])), correct: 1, wrong: 2, skip: 22, total: 25 };
  const [one, other] = drawPieGraph(counts);
  expect(Math.abs(one.y - other.y)).toBeGreaterThan(22);
});

describe("the quiz's own words", () => {
  const texts = { pass_result_template: "passed", fail_result_template: "failed" };
  test.each([
    [60, "60", "passed"],
    [59.9, "60", "failed"],
    [100, "0", "failed"],
    [9, "10", "failed"],
  ])("for %s per cent where %s are needed", (score, pass_rate, text) => {
    const quiz = taken(score, [right], { ...texts, pass_rate });
    expect(getScoreCertifiedData(rendercalculatePercentage(quiz), quiz)).toBe(text);
  });

  const fill = (text: string, values: Partial<TakenQuiz> = {}) => {
    const quiz = taken(72.5, [right, wrong], { attempts: 1, takes: "3", pass_rate: "60", ...values });
    return replaceParamsinTemplate(text, rendercalculatePercentage(quiz), quiz);
  };

  test("are filled with what the attempt was like", () => {
    expect(fill("!percentage_score_widget@user_attempt/@max_attempt: @percentage_score% of @pass_rate%")).toEqual({
      text: "2/3: 72.50% of 60%",
      showsScore: true,
    });
    expect(fill("@user_attempt of @max_attempt", { attempts: 3 }).text).toBe("3 of 3");
    expect(fill("@score of @max_score in @total_questions")).toEqual({ text: "0.50 of 2 in 2", showsScore: false });
  });

  test("add points for an attempt without a network, once after a submit", () => {
    CONTROLLER.getService("User").getUserInfo(state.OBJECT_USER_NAME);
    const points = () => Number(CONTROLLER.getService("User").getUserInfoOffline(state.OBJECT_USER_ID)?.[0]?.points);
    const before = points();
    const total = (isSubmitted?: boolean) => fill("@total_score", { isSubmitted }).text;
    expect(total(true)).toBe(String(before));
    vi.spyOn(Platform, "getNetworkState").mockReturnValue(false);
    expect(total()).toBe(String(before));
    expect(total(true)).toBe(String(before + 5));
    expect(total(true)).toBe(String(before + 5));
    expect(points()).toBe(before + 5);
  });
});

test.each<[view: string, known: Partial<Blackboard>, leave: () => void, params?: unknown]>([
  ["TestSummary", { previousView: "TestSeries" }, onClickOfQuizBackButton],
  ["Weeks", { previousView: "Weeks", activeModule: "M2" }, onClickOfQuizBackButton, "M2"],
  ["Category", { previousView: "Weeks", activecatid: "2" }, backToSkill, "2"],
])("a way on from a report leads to %s after %j", async (view, known, leave, params) => {
  CONTROLLER.setVariables({ notificationType: "", ...known });
  const load = vi.spyOn(CONTROLLER, "loadView").mockReturnValue(undefined);
  leave();
  await vi.waitFor(() => expect(load.mock.lastCall?.slice(0, 2)).toEqual(params ? [view, params] : [view]));
  load.mockRestore();
  CONTROLLER.setVariable("previousView", "");
});

test("a report holds the parts of its text that fit the attempts left, and a series' score card", async () => {
  const draw = async (values: Partial<TakenQuiz>) => {
    document.body.innerHTML = `<div id="quiz_wrapper"></div>`;
    const text = `<p class="first_attempt_report">Try again</p><p class="review_attempt_report">The end</p>`;
    const report = taken(50, [right, wrong], {
      type: "certificate",
      takes: "2",
      fail_result_template: text,
      ...values,
    });
    const view = await vi.waitUntil(() => CONTROLLER.getView("Report") as ReportView | undefined);
    view.renderCertificateReport({ report });
    return all("#scored_text p:not(.hidden), .score_card li").map(({ textContent }) => textContent);
  };
  CONTROLLER.loadChildView("Report", () => {});
  expect(await draw({ attempts: 1 })).toEqual(["Try again"]);
  expect(await draw({ attempts: 2 })).toEqual(["The end"]);

  CONTROLLER.setVariable("previousView", "TestSeries");
  const quiz = { user_rank: 0, total_users: "", user_score: 6.6, max_score: "10", accuracy: 70 };
  CONTROLLER.setVariable("ScoreCardReport", { quiz });
  expect(await draw({ attempts: 1 })).toEqual(["N/A My Rank", "7/10 My Marks", "70% My Accuracy", "Try again"]);
  CONTROLLER.setVariable("ScoreCardReport", "");
  expect(await draw({ attempts: 1 })).toEqual([]);
  CONTROLLER.setVariable("previousView", "");
});
