import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { setForTest, startSignedIn } from "../../../test/app";
import { message, press, tap, text } from "../../../test/page";
import { answer } from "../../../test/phone";
import { begin, choose, quizCalled, shown, solve } from "../../../test/quiz";
import type { Blackboard } from "../../core/blackboard";
import { CONTROLLER } from "../../core/controller";
import { all } from "../../core/dom";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { QUIZ_SKIP_ERROR } from "../../edition/messages";
import { switches } from "../../edition/switches";
import type { QuizView } from "./quiz-view";

const FRACTIONS = "Name the fraction";

beforeEach(() => {
  startSignedIn();
  CONTROLLER.setVariables({ activecourseid: "", previousView: "", listallquizzes: "" });
});
afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

test.each<[title: string, client: string, from: Partial<Blackboard>]>([
  ["Angles and Turns", "Zolvane", { activecatid: "71", activegroupid: "11", activecourseid: "22" }],
  [FRACTIONS, "Skevvy", { activecatid: "71", activegroupid: "11", activecourseid: "22" }],
  ["Term Tests", "Skevvy", { activecatid: "71", activecourseid: "22", previousView: "TestSeries" }],
  [FRACTIONS, "Zolvane", {}],
  ["Workouts", "Zolvane", { previousView: "HomePage", listallquizzes: "true" }],
])("the header reads %s for %s after %j", async (title, CLIENT_NAME, from) => {
  setForTest(edition, { CLIENT_NAME });
  CONTROLLER.setVariables(from);
  state.TEST_COLL_ID = { nid: "1", title: "Term Tests" };
  await begin(quizCalled(FRACTIONS));
  await shown("1/3");
  expect(text("#title_text")).toContain(title);
});

test("an edition may track its quizzes, hide its chat and leave the attempts uncounted", async () => {
  setForTest(switches, { GA_ENABLED: "true", CHAT_WIDGET_ENABLE: "true", CHECK_QUIZ_ATTEMPTS: "false" });
  const [hideChat, trackScreen] = [vi.fn(), vi.spyOn(Platform, "trackScreen")];
  vi.stubGlobal("hideChat", hideChat);
  answer("/api/getquizattempts", { total_attempts: 2, quiz_attempt_data: [] });
  await begin(quizCalled(FRACTIONS, { takes: "2" }));
  await shown("1/3");
  expect(trackScreen).toHaveBeenCalledWith(`activity-${FRACTIONS}`);
  expect(hideChat).toHaveBeenCalledOnce();
});

test("where a test's answer can be cleared, it stays cleared after a move", async () => {
  setForTest(switches, { ENABLE_QUIZ_CLEAR_RESPONSE: "true" });
  await begin(quizCalled("Triangles test"));
  await shown("1/4");
  expect(all(".flipQuestion_clearresponse:not(.hidden)")).toHaveLength(1);
  choose("180°");
  for (const [buttons, question, chosen] of [
    [["Next"], "2/4", 0],
    [["Previous"], "1/4", 1],
    [["Clear Response", "Next"], "2/4", 0],
    [["Previous"], "1/4", 0],
  ] as const) {
    for (const button of buttons) press(button);
    await shown(question);
    expect(all("input:checked")).toHaveLength(chosen);
  }
});

test("a cleared answer is missing, also when the test is left from there", async () => {
  setForTest(switches, { ENABLE_QUIZ_CLEAR_RESPONSE: "true" });
  await begin(quizCalled("Triangles test", { all_questions_mandatory: "1" }));
  for (const [question, answer] of [
    ["1/4", "180°"],
    ["2/4", "90°"],
    ["3/4", "True"],
    ["4/4", "9 cm"],
  ]) {
    await solve(question, answer);
  }
  await vi.waitUntil(() => document.querySelector(".summary_choice"));
  tap(".summary_choice");
  await shown("1/4");
  press("Clear Response");
  (CONTROLLER.activeView as QuizView).QuizOnBack();
  press("OK");
  expect(message()).toBe(QUIZ_SKIP_ERROR);
});

test("a question of a type that only the portal knows opens as multiple choice", async () => {
  const alternatives = [{ id: "1", answer: "Here", score_if_chosen: 1 }];
  answer("/api/getquestionsforactivity", [{ nid: "5", type: "puzzle", language: ["1"], alternatives }]);
  await begin(quizCalled(FRACTIONS));
  await shown("1/1");
  choose("Here");
});
