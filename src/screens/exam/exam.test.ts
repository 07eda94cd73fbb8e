import { beforeEach, describe, expect, test, vi } from "vitest";
import { reopenApp, startPage, startSignedIn } from "../../../test/app";
import { found, message, press } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { begin as beginQuiz, holdInWorkout, openQuiz, quizCalled, shown } from "../../../test/quiz";
import { CONTROLLER } from "../../core/controller";
import { all } from "../../core/dom";
import { setUserProductType } from "../../core/session";
import { state } from "../../core/state";
import {
  CHAMP_QUIZ_SUBMIT_MSG,
  QUIZ_END_DATE_ERROR_MESSAGE,
  QUIZ_NO_INTERNET_NOT_SUBMITTED,
  QUIZ_SKIP_ERROR,
  RUN_OUT_OF_TIME_MESSAGE,
  SKIP_ERROR,
} from "../../edition/messages";
import { answersOf } from "../../services/quiz/answers";
import { isFinished, saveAttempt, storedAttempts } from "../../services/quiz/attempt-calls";
import type { QuizRecord } from "../../services/quiz/records";
import { takeQuiz } from "../../shell/task-content";
import type { CertificatequizView } from "./certificate-quiz-view";
import { countDown } from "./clock";
import { saveResultsonBack } from "./leave";

beforeEach(() => startSignedIn());

const screen = () => CONTROLLER.activeView as CertificatequizView;
const choose = (option: number) => all<HTMLInputElement>(".option_selected input")[option]?.click();
const hasSummary = () => vi.waitFor(() => expect(document.querySelector(".test_summary")).not.toBeNull());
const hasReport = () => vi.waitFor(() => expect(document.querySelector(".report .counts")).not.toBeNull());
const counts = () => all(".report .counts b").map(({ textContent }) => Number(textContent));

const backAndOK = () => {
  screen().QuizOnBack();
  press("OK");
};

/** Answers the first of four questions and hands the test in. */
async function handInOne(option: number): Promise<void> {
  await shown("1/4");
  choose(option);
  press("Next");
  await shown("2/4");
  saveResultsonBack(screen());
  await hasReport();
}

async function begin(title: string, rules?: Partial<QuizRecord>): Promise<string> {
  const quiz = quizCalled(title, rules);
  await beginQuiz(quiz);
  return quiz.nid;
}

describe("the clock of a test", () => {
  test("reminds, and at its end submits the answers that were kept", async () => {
    const nid = await begin("Triangles test", { time_reminder: "60" });
    await shown("1/4");
    choose(1);
    press("Next");
    await shown("2/4");
    choose(1);
    // Seconds pass here as the test says.
    clearInterval(state.QUIZ_TIMER ?? undefined);
    screen().MAX_TIME = 62;
    countDown(screen());
    expect(document.querySelector("#countDown")?.textContent).toBe("00 : 01 : 01");
    expect(message()).toBe("");
    countDown(screen());
    expect(message()).toBe("Alert : 1 minute(s) left");
    screen().MAX_TIME = 1;
    countDown(screen());
    countDown(screen());
    await hasReport();
    expect(message()).toBe("Time Up");
    expect(counts()).toEqual([1, 0, 3]);
    expect(storedAttempts(nid)).toHaveLength(1);
    expect(storedAttempts(nid)[0]).toMatchObject({ is_evaluated: 1, time_left: 0, score: 25 });
    expect(state.QUIZ_TIMER).toBeNull();
  });

  test("ends a test that closes meanwhile", async () => {
    await begin("Triangles test", { quiz_always: "0", quiz_close: String(Math.round(Date.now() / 1000) - 5) });
    await shown("1/4");
    countDown(screen());
    await hasReport();
    expect(message()).toBe(RUN_OUT_OF_TIME_MESSAGE);
  });

  test("goes on with the time that was left", async () => {
    await begin("Triangles test");
    await shown("1/4");
    screen().MAX_TIME = 120;
    choose(0);
    press("Next");
    await shown("2/4");
    await reopenApp();
    await openQuiz(quizCalled("Triangles test"));
    await shown("2/4");
    expect(screen().MAX_TIME).toBe(120);
  });
});

describe("a long answer that is on screen when the test ends counts", () => {
  const STORY = "Once upon a time";
  const field = () => found(document.querySelector("textarea"), "a field for a long answer");
  const answers = (nid: string) =>
    answersOf(storedAttempts(nid)[0]).map(([, { nid, user_answer }]) => [nid, user_answer]);

  beforeEach(() => {
    const essay = { type: "long_answer", language: [], max_score: 1, min_characters: 100 };
    const questions = ["91", "92", "93"].map((nid) => ({ ...essay, nid }));
    answer("/api/getquestionsforactivity", questions);
  });

  const timeUp = () => {
    screen().MAX_TIME = 1;
    countDown(screen());
  };

  test.each([
    ["as its time is up", timeUp],
    ["by Back and OK", backAndOK],
  ])("%s", async (_how, end) => {
    const nid = await begin("Triangles test");
    await shown("1/3");
    field().value = STORY;
    end();
    await hasReport();
    expect(answers(nid)).toEqual([["91", STORY]]);
    expect(storedAttempts(nid)).toMatchObject([{ is_evaluated: 1 }]);
  });

  test.each([
    ["Next", () => press("Next")],
    ["End", () => screen().quizEnd()],
    ["Back and OK", backAndOK],
  ])("but not for one that nobody has seen, where every answer is wanted: %s", async (_how, end) => {
    await begin("Triangles test", { all_questions_mandatory: "1" });
    await shown("1/3");
    field().value = STORY;
    screen().goQuestion(2);
    await shown("3/3");
    field().value = STORY;
    end();
    expect(message()).toBe(QUIZ_SKIP_ERROR);
    press("Previous");
    await shown("2/3");
    field().value = STORY;
    screen().quizEnd();
    await hasSummary();

    // Of the answered ones he empties the first: the way back to it stays open.
    all(".summary_choice")[1]?.click();
    await shown("1/3");
    field().value = "";
    screen().goQuestion(2);
    await shown("3/3");
    press("Next");
    await vi.waitFor(() => expect(message()).toBe(QUIZ_SKIP_ERROR));
    screen().show_legend();
    expect(all("#question_nav_show li:not(.hidden)")).toHaveLength(3);
    press("Previous");
    await shown("2/3");
  });

  test("and may be missing, but not too short, where it isn't wanted", async () => {
    await begin("Triangles test");
    for (const question of ["1/3", "2/3", "3/3"]) {
      await shown(question);
      field().value = STORY;
      press("Next");
      expect(message()).toBe("Answer should contain minimum 100 characters.");
      press("OK");
      field().value = "";
      if (question === "2/3") press("Revise later");
      press("Next");
    }
    await hasSummary();
  });

  test("as the student comes back after the closing time, before its question stands", async () => {
    const nid = await begin("Triangles test");
    await shown("1/3");
    screen().goQuestion(1);
    await shown("2/3");
    field().value = STORY;
    document.dispatchEvent(new Event("visibilitychange"));
    await reopenApp();
    quizCalled("Triangles test", { quiz_always: "0", quiz_close: "1000" });
    let arrive = () => {};
    vi.spyOn(CONTROLLER, "loadChildView").mockImplementationOnce((...asked) => {
      arrive = () => CONTROLLER.loadChildView(...asked);
    });
    takeQuiz(nid, "1", "0");
    await vi.waitUntil(() => state.QUIZ_TIMER);
    countDown(screen());
    await hasReport();
    arrive();
    await vi.dynamicImportSettled();
    await hasReport();
    expect(answers(nid)).toEqual([
      ["91", ""],
      ["92", STORY],
    ]);

    takeQuiz(nid, "1", "0");
    expect(message()).toBe(QUIZ_END_DATE_ERROR_MESSAGE);
  });
});

test("the questions that are marked for later come one after the other", async () => {
  const nid = await begin("Triangles test");
  for (const number of [1, 2, 3, 4]) {
    await shown(`${number}/4`);
    choose(0);
    if (number !== 2) press("Revise later");
    press("Next");
  }
  await hasSummary();
  expect(all(".summary_choice").map(({ textContent }) => textContent?.trim())).toEqual([
    "All Questions (4)",
    "Answered (1)",
    "Unanswered (0)",
    "Revise Later (3)",
  ]);
  const { score } = storedAttempts(nid)[0] ?? {};
  expect(score).toBe("");

  all<HTMLButtonElement>(".summary_choice")[3]?.click();
  await shown("1/4");
  expect(document.querySelector<HTMLButtonElement>(".quiz_back")?.disabled).toBe(true);
  press("Next");
  await shown("3/4");
  press("Next");
  await shown("4/4");
  press("Previous");
  await vi.waitFor(() => expect(screen().canMove).toBe(true));
  press("Previous");
  await shown("3/4");
  press("Next");
  await shown("4/4");
  press("Next");
  await hasSummary();
  press("Submit");
  press("Submit");
  await hasReport();
  expect(counts()[2]).toBe(0);
  expect(storedAttempts(nid)).toHaveLength(1);
});

test.each([
  ["Next", () => press("Next"), hasSummary],
  ["Back and OK", backAndOK, hasReport],
])(
  "a test that wants every answer leads to the one that is missing, also when it goes on later: %s",
  async (_how, end, hasEnded) => {
    await begin("Fractions test");
    await shown("1/4");
    press("Next");
    expect(message()).toBe(SKIP_ERROR);
    for (const number of [1, 2, 3]) {
      await shown(`${number}/4`);
      choose(0);
      press("Next");
    }
    await shown("4/4");
    press("Previous");
    await shown("3/4");
    press("Next");
    await shown("4/4");
    screen().QuizOnBack();
    press("OK");
    expect(message()).toBe(QUIZ_SKIP_ERROR);
    screen().quizEnd();
    expect(message()).toBe(QUIZ_SKIP_ERROR);

    startPage();
    setUserProductType();
    await openQuiz(quizCalled("Fractions test"));
    await shown("4/4");
    expect(message()).toBe(QUIZ_SKIP_ERROR);
    choose(0);
    end();
    await hasEnded();
  },
);

test("an answer isn't kept for the question that is still on its way", async () => {
  const nid = await begin("Fractions test");
  await shown("1/4");
  choose(0);
  let arrive = () => {};
  vi.spyOn(CONTROLLER, "loadChildView").mockImplementationOnce((...asked) => {
    arrive = () => CONTROLLER.loadChildView(...asked);
  });
  press("Next");
  backAndOK();
  expect(message()).toBe(QUIZ_SKIP_ERROR);
  press("Next");
  arrive();
  await shown("2/4");
  expect(answersOf(storedAttempts(nid)[0])).toHaveLength(1);
});

test("without a network a test of a series is left as it is, whatever it lacks", async () => {
  CONTROLLER.setVariable("previousView", "TestSeries");
  const nid = await begin("Fractions test");
  await shown("1/4");
  phone.online = false;
  backAndOK();
  await vi.waitFor(() => expect(message()).toBe(QUIZ_NO_INTERNET_NOT_SUBMITTED));
  press("OK");
  await vi.waitUntil(() => CONTROLLER.activeViewName === "HomePage");
  expect(storedAttempts(nid).filter(isFinished)).toEqual([]);
});

test.each([
  ["0", "completed"],
  ["1", "viewed"],
])("where a pass is needed: %s, a failed test leaves its workout %s", async (content_status, status) => {
  const workout = holdInWorkout();
  await begin("Triangles test", { content_status, pass_rate: "60" });
  await shown("1/4");
  saveResultsonBack(screen());
  // However soon the student leaves.
  expect(workout().status).toBe(status);
  await hasReport();
  expect(workout().status).toBe(status);
});

test.each([
  ["0", 0, "completed"],
  ["1", 0, "viewed"],
  ["1", 1, "completed"],
])(
  "whoever has taken a test as a task has done it on the path; where a pass is needed: %s, with %i right: %s",
  async (content_status, option, status) => {
    const quiz = quizCalled("Triangles test", { content_status, pass_rate: "20" });
    takeQuiz(quiz.nid, "1", "0");
    await vi.waitUntil(() => document.querySelector("#quiz_instructions"));
    press("Continue");
    await handInOne(option);
    const workout = holdInWorkout();
    expect(workout().status).toBeUndefined();
    const attempts = storedAttempts(quiz.nid);
    // A teacher has taken it back.
    answer("/api/getquizresults", []);
    for (const { result_id } of attempts) Platform.removeObject("quiz_result", result_id);
    await beginQuiz(quiz);
    expect(workout().status).toBe("viewed");
    // One is left that brought no marks.
    saveAttempt({ ...attempts[0], result_id: "1", score: 0 });
    await beginQuiz(quiz);
    expect(workout().status).toBe(content_status === "1" ? "viewed" : "completed");
    for (const attempt of attempts) saveAttempt(attempt);
    await beginQuiz(quiz);
    await shown("1/4");
    expect(workout().status).toBe(status);

    // After a teacher has reset the sub-skill, only a new attempt counts.
    for (const subskill of ["22", "23"]) Platform.deleteVideoViewHistoryByType(subskill, "subskill");
    holdInWorkout();
    await beginQuiz(quiz);
    await shown("1/4");
    expect(workout().status).toBe("viewed");
    saveResultsonBack(screen());
    expect(workout().status).toBe(content_status === "1" ? "viewed" : "completed");
  },
);

test("a question's time is that of all visits", async () => {
  const nid = await begin("Triangles test");
  const spend = (seconds: number) => {
    const question = screen().currentQuestionView;
    if (question?.start_time) question.start_time -= seconds * 1000;
  };
  await shown("1/4");
  spend(50);
  press("Next");
  await shown("2/4");
  press("Previous");
  await shown("1/4");
  spend(30);
  press("Next");
  await shown("2/4");
  expect(storedAttempts(nid)[0][0]?.question_result.time_taken).toBeGreaterThanOrEqual(80);
});

test("an olympiad ends with a message and leads back, a test that was left asks before it submits", async () => {
  const load = vi.spyOn(CONTROLLER, "loadView");
  await begin("Triangles test");
  await shown("1/4");
  screen().QuizOnBack();
  expect(message()).toBe("Do you want to submit the activity ?");
  expect(state.QUIZ_TIMER).not.toBeNull();
  CONTROLLER.setVariable("previousView", "Championship");
  screen().quizEnd();
  press("Submit");
  await vi.waitFor(() => expect(load).toHaveBeenLastCalledWith("Championship", undefined));
  expect(message()).toBe(CHAMP_QUIZ_SUBMIT_MSG.replace(/\s+/g, " "));
  CONTROLLER.setVariable("previousView", "");
});

test("the quiz of the day is left for home without a question, unless a link or a list has opened it", async () => {
  const ofTheDay = { previousView: "HomePage", quizoftheday: "true", notificationType: undefined } as const;
  await begin("Triangles test");
  await shown("1/4");
  for (const other of [
    { quizoftheday: "" },
    { notificationType: "action" },
    { notificationUrlType: "course" },
    { listallquizzes: "true" },
  ] as const) {
    CONTROLLER.setVariables({ ...ofTheDay, notificationUrlType: "", listallquizzes: "", ...other });
    screen().QuizOnBack();
    expect(message()).toBe("Do you want to submit the activity ?");
    press("Cancel");
  }
  CONTROLLER.setVariables({ ...ofTheDay, notificationUrlType: "", listallquizzes: "" });
  screen().QuizOnBack();
  expect(message()).toBe("");
  await vi.waitUntil(() => CONTROLLER.activeViewName === "HomePage");
  expect([state.QUIZ_TIMER, CONTROLLER.getVariable("quizoftheday")]).toEqual([null, ""]);
  CONTROLLER.setVariable("previousView", "");
});

test("a test without an attempt left shows its last result, and whichever was passed completes its workout", async () => {
  const rules = { takes: "2", pass_rate: "20", content_status: "1" };
  for (const option of [1, 0]) {
    await begin("Triangles test", rules);
    await handInOne(option);
    expect(document.querySelector(".report")?.textContent).not.toContain("already taken");
    startPage();
    setUserProductType();
  }
  const workout = holdInWorkout();
  const quiz = quizCalled("Triangles test", rules);
  await openQuiz(quiz);
  await hasReport();
  expect(counts()).toEqual([0, 1, 3]);
  expect(document.querySelector(".accuracy_label")?.textContent).toBe(
    "You have already taken this activity 2 time(s). You may not take it again.",
  );
  expect(storedAttempts(quiz.nid)).toHaveLength(2);
  expect(workout().status).toBe("completed");
});
