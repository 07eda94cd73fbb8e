import { beforeEach, describe, expect, test, vi } from "vitest";
import { open, reopenApp, startPage, startSignedIn } from "../../../test/app";
import { expectCleanConsole, message, press } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { begin, choose, holdInWorkout, openQuiz, quizCalled, shown, solve } from "../../../test/quiz";
import type { Blackboard } from "../../core/blackboard";
import { CONTROLLER } from "../../core/controller";
import { all } from "../../core/dom";
import { setUserProductType } from "../../core/session";
import { CORRECT_IT, INTERNET_ERROR, QUIZ_SKIP_ERROR } from "../../edition/messages";
import { isFinished, storedAttempts } from "../../services/quiz/attempt-calls";
import type { QuizRecord, QuizResultRecord } from "../../services/quiz/records";
import { makeRoomForQuiz } from "../../shell/begin-quiz";
import type { PracticequizView } from "./practice-quiz-view";

beforeEach(() => startSignedIn());

const screen = () => CONTROLLER.activeView as PracticequizView;
const attempt = (quiz: QuizRecord): QuizResultRecord | undefined => storedAttempts(quiz.nid).at(-1);

test("the plain quiz screen leads from its instructions through the questions", async () => {
  expectCleanConsole();
  makeRoomForQuiz();
  await open("Quiz", { nid: quizCalled("Name the fraction").nid });
  press("Continue");
  await solve("1/3", "3/4");
  await shown("2/3");
});

test("a title shows no more than formatting, which a student may have typed, from the instructions to the report", async () => {
  const title = `<b>Mine</b><input type="password"><iframe src="https://else.test/"></iframe><p style="color:red">`;
  const quiz = quizCalled("Name the fraction", { title });
  const titles = () => all(".title_text, .inst_title, #quiz_wrapper h2").filter((place) => place.querySelector("b"));
  const alien = () => titles().flatMap((place) => all("input, iframe, [style]", place));
  makeRoomForQuiz();
  await open("Practicequiz", { nid: quiz.nid });
  expect([titles().length, alien()]).toEqual([2, []]);
  press("Continue");
  for (const [question, answer] of [
    ["1/3", "3/4"],
    ["2/3", "2/8"],
    ["3/3", "True"],
  ]) {
    await solve(question, answer);
  }
  await vi.waitFor(() => expect(document.querySelector("#scored_text")).not.toBeNull());
  expect([titles().length, alien()]).toEqual([1, []]);
});

describe("a practice quiz", () => {
  test("keeps each answer under its own question, however fast the taps come, and goes on where it was left", async () => {
    const quiz = quizCalled("Name the fraction");
    await begin(quiz);
    await shown("1/3");
    press("Next");
    expect(message()).toBe("Please fill the option before submitting");
    choose("3/4");
    press("Next");
    press("Next");
    press("Previous");
    await solve("2/3", "8/2");
    await shown("3/3");
    const count = storedAttempts(quiz.nid).length;
    expect([0, 1, 2].map((place) => attempt(quiz)?.[place]?.question_result.nid)).toEqual([
      `${quiz.nid}01`,
      `${quiz.nid}02`,
      undefined,
    ]);

    await reopenApp();
    await openQuiz(quiz);
    // The last answer was wrong, so its question comes again.
    await shown("2/3");
    expect(all<HTMLInputElement>(":checked").map((input) => input.closest("label")?.textContent)).toEqual([
      expect.stringContaining("8/2"),
    ]);
    expect(storedAttempts(quiz.nid)).toHaveLength(count);
  });

  test("taken up after another attempt has come in ends with the report on itself", async () => {
    const quiz = quizCalled("Name the fraction");
    await begin(quiz);
    await solve("1/3", "3/4");
    await shown("2/3");
    const other = { ...attempt(quiz), result_id: "900", time_start: 1, is_evaluated: 1, score: 0 };
    CONTROLLER.getService("Quiz").quizResultSave("900", quiz.nid, JSON.stringify(other));
    startPage();
    setUserProductType();
    await openQuiz(quiz);
    await solve("2/3", "2/8", "1/4");
    await solve("3/3", "True");
    await vi.waitFor(() => expect(document.querySelector(".report")?.textContent).toMatch(/4\/4\s*100%/));
  });

  test("made without a network is scored, kept and handed over later, and completes its workout", async () => {
    // Only a test has to be passed for that.
    const quiz = quizCalled("Name the fraction", { content_status: "1", pass_rate: "80" });
    const workout = holdInWorkout();
    await begin(quiz);
    await shown("1/3");
    vi.spyOn(Platform, "getNetworkState").mockReturnValue(false);
    choose("3/4");
    press("Next");
    await solve("2/3", "2/8");
    await solve("3/3", "True");
    await vi.waitFor(() => expect(attempt(quiz)?.is_evaluated).toBe(1));
    // 1 of 1, 1 of 2 and 1 of 1 marks.
    expect(attempt(quiz)).toMatchObject({
      score: 75,
      total_score: 75,
      result_id: expect.stringContaining("temp_"),
    });
    await vi.waitUntil(() => all(".report").length > 0);
    expect(workout().status).toBe("completed");

    vi.restoreAllMocks();
    // Until then another attempt begins anew, beside it.
    startPage();
    setUserProductType();
    await begin(quiz);
    await solve("1/3", "3/4");
    await shown("2/3");
    expect(
      storedAttempts(quiz.nid)
        .map(({ score }) => score)
        .slice(-2),
    ).toEqual([75, ""]);

    phone.requests.length = 0;
    expect(Platform.uploadQuiz(), "the half-done one is only here").toBe(false);
    expect(storedAttempts(quiz.nid).find(({ score }) => score === 75)?.result_id).toMatch(/^\d+$/);
    const known = CONTROLLER.getService("Quiz").getQuizAttempts(quiz.nid);
    expect(known).toMatchObject({ attempts: { total_attempts: storedAttempts(quiz.nid).filter(isFinished).length } });
  });

  test("that wants every answer right helps and counts the first answer", async () => {
    const quiz = quizCalled("Green kitchen");
    await begin(quiz);
    await vi.waitFor(() => expect(all(".option_selected")).toHaveLength(4));
    choose("Sugar");
    press("Next");
    expect(document.querySelector(".slide_show:not(.hidden)")?.textContent).toContain(
      "One of these is the food itself",
    );
    choose("Sugar", "Water", "Sunlight", "Air");
    press("Next");
    await vi.waitFor(() => expect(all(".option_selected")).toHaveLength(3));
    const { question_result } = attempt(quiz)?.[0] ?? {};
    expect(question_result).toMatchObject({ is_correct: 0, points_awarded: 0, userattemptdata: { is_correct: 1 } });

    // Back and on: the right answer that stands there doesn't become the student's first one.
    press("Previous");
    expect(message()).toBe("");
    await vi.waitFor(() => expect(all(".option_selected")).toHaveLength(4));
    screen().goQuestion(1);
    await vi.waitFor(() => expect(all(".option_selected")).toHaveLength(3));
    press("Previous");
    await vi.waitFor(() => expect(all(".option_selected")).toHaveLength(4));
    press("Next");
    expect(attempt(quiz)?.[0]?.question_result).toMatchObject({ is_correct: 0, userattemptdata: { is_correct: 1 } });
  });

  test.each([
    ["Green kitchen", "Sugar", ""],
    ["Green kitchen", "Water", CORRECT_IT],
    ["Match, sort and write", "360°", CORRECT_IT],
  ])(
    "offers its solution for a wrong answer that has no hint, and says so where nothing else tells: %s, %s",
    async (title, wrong, said) => {
      await begin(quizCalled(title, { language: ["1"] }));
      await vi.waitUntil(() => screen().canMove);
      const [question] = screen().allQuestions.questions;
      const giveWrongAnswer = async () => {
        screen().renderQuestion();
        await vi.waitUntil(() => screen().canMove);
        all(".question :is(.choice, [data-id])")
          .find(({ textContent }) => textContent?.includes(wrong))
          ?.click();
        press("Next");
        return [message(), all(".flipQuestion_showanswer:not(.hidden)").length];
      };
      question.hints = [{ value: "null" }];
      expect(await giveWrongAnswer()).toEqual([said, 1]);
      question.solution = undefined;
      expect(await giveWrongAnswer()).toEqual([CORRECT_IT, 0]);
    },
  );

  test("that wants every answer isn't handed in without one", async () => {
    const quiz = quizCalled("Name the fraction", { all_questions_mandatory: "1" });
    await begin(quiz);
    await shown("1/3");
    screen().goQuestion(2);
    await solve("3/3", "True");
    expect(message()).toBe(QUIZ_SKIP_ERROR);
    screen().goQuestion(0);
    await solve("1/3", "3/4");
    await solve("2/3", "2/8", "1/4");
    await solve("3/3");
    await vi.waitFor(() => expect(storedAttempts(quiz.nid).at(-1)).toMatchObject({ is_evaluated: 1 }));
  });

  test("keeps true or false as it was put right, also after a restart", async () => {
    const quiz = quizCalled("Name the fraction", { repeat_until_correct: "1" });
    await begin(quiz);
    await shown("1/3");
    screen().goQuestion(2);
    await shown("3/3");
    choose("False");
    expect(document.querySelector("#help_dialog")).not.toBeNull();
    await reopenApp();
    await openQuiz(quiz);
    await shown("3/3");
    choose("True");
    press("Previous");
    await shown("2/3");
    screen().goQuestion(2);
    await shown("3/3");
    expect(document.querySelector(".choice:has(:checked)")?.className).toContain("correctAnswer");
    expect(attempt(quiz)?.[2]?.question_result).toMatchObject({ is_correct: 0, userattemptdata: { is_correct: 1 } });
  });

  test("that repeats nothing counts the answer that the student hands in, not his first tap", async () => {
    const quiz = quizCalled("Name the fraction", { repeat_until_correct: "0" });
    await begin(quiz);
    await shown("1/3");
    screen().goQuestion(2);
    await shown("3/3");
    choose("False");
    choose("True");
    press("Next");
    await vi.waitFor(() => expect(attempt(quiz)?.[2]?.question_result).toMatchObject({ is_correct: 1 }));
  });

  test("shows its questions in the language that the student chooses, with his answer, also after a restart", async () => {
    const quiz = quizCalled("At the market", { repeat_until_correct: "1" });
    await begin(quiz);
    const choice = (id: string): HTMLSelectElement => document.querySelector(`#${id}`) as HTMLSelectElement;
    const take = (id: string, language: string): void => {
      choice(id).value = language;
      choice(id).dispatchEvent(new Event("change"));
    };
    expect(document.querySelector("#quiz_language_prompt")?.className).toBe("missing");
    take("selectedQuizLang", "2");
    press("Continue");
    await vi.waitFor(() => expect(document.querySelector(".question_body")?.textContent).toContain("Un pan cuesta"));
    choose("2,20");
    take("selectedLang", "1");
    await vi.waitFor(() => expect(document.querySelector(".question_body")?.textContent).toContain("A loaf costs"));
    expect(document.querySelector(".choice:has(:checked)")?.textContent).toContain("2.20");
    // Until it is handed in nothing tells whether it is right.
    expect(all(".correctAnswer, .wrongAnswer")).toEqual([]);
    expect(screen().allQuestions.questions[0].question_result).toBeUndefined();
    press("Next");
    await vi.waitFor(() => expect(choice("selectedLang").value).toBe("1"));
    take("selectedLang", "2");
    await reopenApp();
    await openQuiz(quiz);
    await vi.waitFor(() => expect(choice("selectedLang").value).toBe("2"));
  });

  test("whose attempts are used up, or that can't be had, starts no attempt", async () => {
    const quiz = quizCalled("Name the fraction", { takes: "2" });
    const before = storedAttempts(quiz.nid);
    const workout = holdInWorkout();
    answer("/api/getquizattempts", { total_attempts: 2, quiz_attempt_data: [] });
    await openQuiz(quiz);
    expect(storedAttempts(quiz.nid)).toEqual(before);
    await vi.waitFor(() => expect(screen().allQuestions).toMatchObject({ attempts: 2, quiz_result: before.at(-1) }));
    expect(workout().status).toBe("completed");

    Platform.removeObject("activity", quiz.nid);
    vi.spyOn(Platform, "getNetworkState").mockReturnValue(false);
    await openQuiz(quiz);
    await vi.waitFor(() => expect(message()).toBe(INTERNET_ERROR));
    press("OK");
    await vi.waitFor(() => expect(CONTROLLER.activeViewName).toBe("HomePage"));
    vi.restoreAllMocks();
  });
});

/** What the student has come from and gone to before. */
const NOTHING: Partial<Blackboard> = {
  previousView: "",
  activesearchtext: "",
  activecatid: "",
  notificationType: "",
  notificationUrlType: "",
  viziThing: "",
};

test.each<[view: string, before: Partial<Blackboard>, params?: unknown]>([
  ["Weeks", { previousView: "Weeks", activeModule: "M3", activecatid: "4" }, "M3"],
  ["Search", { previousView: "AllSubjects", activesearchtext: "angles" }, "angles"],
  ["HomePage", { previousView: "HomePage", activesearchtext: "angles" }],
  ["HomePage", { notificationType: "action", notificationUrlType: "quiz" }],
  ["Course", { notificationType: "action", notificationUrlType: "course" }, "21"],
  ["TestSeries", { notificationType: "action", previousView: "TestSeries" }],
  ["Category", { previousView: "AllSubjects", activecatid: "4", activecourseid: "" }, "4"],
  ["Vizi", { viziThing: "true" }],
  ["HomePage", { activecourseid: "" }],
  ["Course", {}, "21"],
])("Back leads to %s after %j", async (view, before, params) => {
  await begin(quizCalled("Name the fraction"));
  const loadView = vi.spyOn(CONTROLLER, "loadView").mockReturnValue(undefined);
  CONTROLLER.setVariables({ ...NOTHING, activecourseid: "21", ...before });
  screen().QuizOnBack();
  await vi.waitFor(() => expect(loadView.mock.calls).toEqual([[view, params]]));
  vi.restoreAllMocks();
  CONTROLLER.setVariables(NOTHING);
});
