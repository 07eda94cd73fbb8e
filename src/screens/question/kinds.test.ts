/*
 * Plays two quizzes of twelve questions through the app's screens, by taps, keys and changed
 * fields, and checks what is shown, stored and scored. `begin` opens a quiz at its first question;
 * `jump` and `move` then change the question and wait until the screen can move again. The answers
 * come mainly from `ANSWERS`, whose index is the question's place counted from 0. An answer is
 * stored when its question is left or the quiz is handed in, so `stored` is read after that.
 * `onScreen` takes a picture of the controls to compare with a later one.
 */
import { beforeEach, describe, expect, onTestFinished, test, vi } from "vitest";
import { reopenApp, startSignedIn } from "../../../test/app";
import { message, press, tap, text } from "../../../test/page";
import { quizCalled, shown } from "../../../test/quiz";
import { CONTROLLER } from "../../core/controller";
import { all } from "../../core/dom";
import { QUIZ_SKIP_ERROR, SHORT_ANSWER_TYPE_RADIO_ERROR_MESSAGE } from "../../edition/messages";
import { answersOf } from "../../services/quiz/answers";
import { storedAttempts } from "../../services/quiz/attempt-calls";
import type { QuizRecord } from "../../services/quiz/records";
import { beginQuiz } from "../../shell/begin-quiz";
import { questionResultSave } from "../quiz/attempt";
import type { QuizView } from "../quiz/quiz-view";
import { quizResultSave } from "../quiz/submit";
import { type Contested, contestOf, raiseContest } from "./contest";

beforeEach(() => startSignedIn());

const PRACTICE = "Match, sort and write";
const TEST = "Mixed bag test";
/**
 * Reads as markup on purpose: it has to come back as the same plain text from the field, the store
 * and the portal's copy.
 */
const ESSAY = "<img src=x onerror=alert(1)> a < b";

/**
 * Looked up at each call, since a restart or a newly begun quiz can put another view on screen.
 */
const screen = () => CONTROLLER.activeView as QuizView;
const field = () => document.querySelector("#edit-tries") as HTMLInputElement;
/**
 * Reads the latest attempt stored for the quiz; `place` counts from 0. Gives undefined when
 * nothing is stored there.
 */
const stored = (place: number) => storedAttempts(screen().quiz_nid).at(-1)?.[place]?.question_result;

function set(selector: string, value: string): void {
  const control = document.querySelector(selector) as HTMLInputElement;
  control.value = value;
  // Setting `value` from code fires no event, so without this one the listeners for a change would
  // not run.
  control.dispatchEvent(new Event("change"));
}
const type = (value: string) => set("#edit-tries", value);
/**
 * Splits the labels into single characters, so the wide keys, Back Space and Clear, have to be
 * pressed by their names.
 */
const keys = (labels: string) => [...labels].forEach(press);
/**
 * Counts the question's inputs from 0 across its columns. In the two-digit question, 4 and 17 give
 * "47": digit 4 of the first column, then digit 7 of the second, which begins at 10.
 */
const tick = (...boxes: number[]) => boxes.map((box) => all(".question input")[box]?.click());

/**
 * Opens each row's list and picks the option with exactly that text. A row without an answer here
 * finds no option and stays open, so `pair("90°")` fills the first row alone.
 */
function pair(...answers: string[]): void {
  all(".match_option_choose").forEach((row, index) => {
    row.querySelector("button")?.click();
    all("[data-id]", row)
      .find(({ textContent }) => textContent === answers[index])
      ?.click();
  });
}

/** Moves each item to the end with the arrow key. */
function sort(...items: string[]): void {
  for (const item of items) {
    const row = all(".slide").find(({ textContent }) => textContent === item);
    // As many steps as there are items reach the end from any place. Since each later item passes
    // the earlier ones, the list finishes in the order of the arguments.
    for (const _ of items) row?.dispatchEvent(new KeyboardEvent("keydown", { key: "ArrowDown" }));
  }
}

const FRACTIONS = ["One eighth", "One quarter", "One half", "Three quarters"];

/** The right answer to each question of both quizzes. */
const ANSWERS = [
  () => pair("90°", "180°", "360°"),
  () => sort(...FRACTIONS),
  () => tick(0, 2, 3, 7),
  () => tick(0, 1, 3, 5, 7, 8),
  () => type("IX"),
  () => type("Hexagon"),
  () => type("07"),
  () => type(all<HTMLOptionElement>("#edit-tries option")[2]?.value ?? ""),
  () => tick(4, 17),
  () => keys("-5.5"),
  () => type("A door"),
  () => type(ESSAY),
];

/** What the controls on screen hold. */
const onScreen = () => [
  text(".user_option, .slide"),
  all<HTMLInputElement>(".question :checked:not(option), :is(input, textarea)#edit-tries").map(({ value }) => value),
  document.querySelector<HTMLSelectElement>("select#edit-tries")?.selectedIndex,
];

/**
 * `rules` changes fields of the quiz for one test. Returns once the first of the twelve questions
 * is shown, so a test can answer at once.
 */
async function begin(title: string, rules?: Partial<QuizRecord>, language = "1"): Promise<void> {
  const quiz = quizCalled(title, rules);
  beginQuiz(quiz.nid, quiz.type);
  await vi.waitUntil(() => document.querySelector("#selectedQuizLang"));
  set("#selectedQuizLang", language);
  press("Continue");
  await shown("1/12");
}

async function jump(place: number): Promise<void> {
  screen().goQuestion(place);
  await vi.waitUntil(() => screen().canMove);
}

async function move(button: "Next" | "Previous"): Promise<void> {
  press(button);
  await vi.waitUntil(() => screen().canMove);
}

describe("in a timed test", () => {
  test("every kind comes back as it was left, also after a restart, and is scored", async () => {
    await begin(TEST, {}, "2");
    const left = [];
    for (const [place, answer] of ANSWERS.entries()) {
      answer();
      left.push(onScreen());
      // The last question has no question after it; it is left by Previous below, so that its
      // answer is stored as well before the restart.
      if (place < 11) await move("Next");
    }
    await move("Previous");
    expect(onScreen()).toEqual(left[10]);
    await jump(7);
    expect(field().value).toBe("Triángulo");
    set("#selectedLang", "1");
    await vi.waitFor(() => expect(field().value).toBe("Triangle"));

    // The pictures in `left` were taken in this language, so it has to be set again before they
    // are compared.
    set("#selectedLang", "2");
    await vi.waitFor(() => expect(field().value).toBe("Triángulo"));

    const { quiz_nid } = screen();
    await reopenApp();
    beginQuiz(quiz_nid, "certificate");
    await vi.waitUntil(() => document.querySelector(".summary_choice"));
    tap(".summary_choice");
    await shown("1/12");
    await jump(7);
    expect(field().value).toBe("Triángulo");
    for (const [place, controls] of left.entries()) {
      await jump(place);
      expect(onScreen(), `question ${place + 1}`).toEqual(controls);
    }
    press("Next");
    tap(".quiz_submit");
    await vi.waitFor(() => expect(text(".report")).toContain("You got 19 of 22 marks."));
    expect(text(".report")).toContain("have not been evaluated yet");
    // The Spanish word was on screen, but what is stored is "Triangle" with its id, whatever the
    // language of the choice.
    expect(stored(7)).toMatchObject({ user_answer: "Triangle", user_answer_id: "1", is_correct: 1 });
    expect(stored(8)).toMatchObject({ user_answer: "47", points_awarded: 1 });
  });

  test("a sequence is stored by its rows, and untouched pairs that are marked for later are no answer", async () => {
    await begin(TEST, { all_questions_mandatory: "1" });
    // Marks the first question for later and leaves it untouched. Next lets it pass although every
    // question is mandatory; the check comes at the end of the quiz.
    tap("#revise_back");
    await move("Next");
    sort(...FRACTIONS.toReversed());
    // Slicing after `entries()` keeps the original places, so the first pair here has place 2 and
    // can be compared with the question's index.
    for (const [place, answer] of [...ANSWERS.entries()].slice(2)) {
      await move("Next");
      expect(screen().currentQuestionIndex).toBe(place);
      answer();
    }
    const ids = screen().allQuestions.questions[1]?.match?.map(({ match_id }) => String(match_id)) ?? [];
    // The stored answer maps each row's id to the id chosen for it. Upside down, the first of four
    // rows holds the fourth row's id, the second the third's, and so on.
    expect(stored(1)?.user_answer).toEqual(Object.fromEntries(ids.map((id, place) => [id, ids[3 - place]])));
    press("Next");
    expect(message()).toBe(QUIZ_SKIP_ERROR);
    // With the rule lifted, the quiz can end and the marked question is stored as skipped.
    screen().allQuestions.all_questions_mandatory = "0";
    screen().quizEnd();
    tap(".quiz_submit");
    expect(stored(0)).toMatchObject({ is_skipped: 1, points_awarded: 0 });
  });

  test("numbers are offered with two digits, need both, and are keyed in by the keypad's rules", async () => {
    await begin(TEST);
    await jump(6);
    expect(text("#edit-tries option")).toBe("Select; 05; 06; 07; 08; 09; 10; 11; 12; 13; 14; 15");
    await jump(8);
    tick(4);
    press("Next");
    expect(message()).toBe(SHORT_ANSWER_TYPE_RADIO_ERROR_MESSAGE);
    await jump(9);
    // The second point and the second minus are refused, which leaves "-5.". Seven more digits
    // fill the ten characters, so the 8 below is dropped.
    keys("-5..-");
    expect([field().value, field().inputMode]).toEqual(["-5.", "none"]);
    keys("12345678");
    expect(field().value).toBe("-5.1234567");
    // With the caret behind the minus, Back Space removes it. The 9 then goes in front of the 5,
    // and a new minus is refused because the caret no longer stands at the start.
    field().setSelectionRange(1, 1);
    press("Back Space");
    keys("9-");
    expect(field().value).toBe("95.1234567");
    press("Clear");
    expect(field().value).toBe("");
    // Pasted.
    field().value = "\u22125 km";
    field().dispatchEvent(new Event("input"));
    expect(field().value).toBe("-5");
  });

  test("spaces alone are no answer, and other texts are stored as they were typed", async () => {
    await begin(TEST);
    await jump(4);
    type("  ");
    await move("Next");
    type(" hexagon ");
    await move("Next");
    expect(stored(4)).toMatchObject({ user_answer: "", is_skipped: 1 });
    expect(stored(5)).toMatchObject({ user_answer: " hexagon ", is_correct: 1 });
  });

  test("a question without rows scores nothing and can be left", async () => {
    await begin(TEST);
    // Takes the rows from the sequence and the two grids, at places 1 to 3. The four moves below
    // then cross them from the first question to place 4.
    for (const question of screen().allQuestions.questions.slice(1, 4)) question.match = undefined;
    for (const _ of [0, 1, 2, 3]) await move("Next");
    expect(screen().currentQuestionIndex).toBe(4);
    for (const place of [1, 2, 3]) expect(stored(place)).toMatchObject({ is_correct: 0, points_awarded: 0 });
  });

  test("clearing takes back pairs and ticks, and deals a sequence as before", async () => {
    await begin(TEST);
    for (const answer of ANSWERS.slice(0, 3)) {
      const untouched = onScreen();
      answer();
      // Can't fail by chance on the sequence: it is never dealt in its right order, so sorting it
      // always changes the screen.
      expect(onScreen()).not.toEqual(untouched);
      screen().currentQuestionView?.clearAnswer();
      expect(onScreen()).toEqual(untouched);
      await move("Next");
    }
  });
});

test("a test of a series with a text for the teacher is kept apart until the portal's copy arrives", async () => {
  CONTROLLER.setVariable("previousView", "TestSeries");
  // The controller outlives the test, so the variable is put back for those that follow.
  onTestFinished(() => CONTROLLER.setVariable("previousView", ""));
  await begin(TEST);
  const { quiz_nid, allQuestions } = screen();
  // The expected names below are built from this id, so the test waits until it consists of
  // digits.
  await vi.waitFor(() => expect(allQuestions.quiz_result?.result_id).toMatch(/^\d+$/));
  const id = allQuestions.quiz_result?.result_id;
  const kept = () => JSON.parse(Platform.getRelationsOfType("activity", quiz_nid, "quiz_result"));
  await jump(11);
  type(ESSAY);
  questionResultSave(screen(), screen().readAnswer());
  await quizResultSave(screen());
  expect(kept()).toEqual([`eval_${id}`]);
  // Starts the job by hand; once it has run, the relation names the plain id in place of the one
  // with `eval_`.
  Platform.startBackGroundJOB(true);
  await vi.waitFor(() => expect(kept()).toEqual([id]));
});

describe("in practice", () => {
  test("a wrong answer brings a hint and counts; a refused text doesn't", async () => {
    await begin(PRACTICE);
    // One row of three is right, which brings the 1 point checked below. That first try stays at
    // the top level of the record, while `userattemptdata` takes the corrected one.
    pair("90°", "360°", "180°");
    press("Next");
    expect(text(".slide_show:not(.hidden)")).toContain("a quarter of a full turn");
    pair("90°", "180°", "360°");
    await move("Next");
    expect(stored(0)).toMatchObject({ is_correct: 0, points_awarded: 1, userattemptdata: { is_correct: 1 } });
    sort(...FRACTIONS);
    await move("Previous");
    expect(text(".user_option")).toBe("90°; 180°; 360°");

    await jump(8);
    // One digit alone is refused and doesn't count as a try. The first try on record is therefore
    // 46, from boxes 4 and 16.
    tick(4);
    press("Next");
    press("OK");
    tick(16);
    press("Next");
    expect(text("#help_dialog")).toContain("Take away 50");
    const { quiz_nid } = screen();
    await reopenApp();
    beginQuiz(quiz_nid, "practice");
    await shown("9/12");
    // Only the second digit is ticked, so the 47 stored below also shows that the 4 came back
    // after the restart.
    tick(17);
    await move("Next");
    expect(stored(8)).toMatchObject({ user_answer: "46", userattemptdata: { user_answer: "47" } });
  });

  test("a mark is contested in the solution's dialog, and the contest taken back there", async () => {
    await begin(PRACTICE);
    await jump(1);
    // An untouched sequence counts as an answer and is never dealt right, so this is a wrong
    // answer, and the solution is offered.
    press("Next");
    const contests = () => [text(".contest_wrapper:not(.hidden)"), Platform.getObjectsOfType("contest")];
    const before = contests();
    press("Show Solution");
    press("I Contest");
    expect(message()).toContain("Your contest is recorded.");
    expect(contests()).toEqual(["Contested", expect.stringContaining('"resultid":"temp_quiz_')]);
    press("OK");
    press("Show Solution");
    press("Remove Contest");
    expect(contests()).toEqual(before);
  });

  test("a contest that comes before the first answer is kept is there after a restart", async () => {
    const contested = () =>
      ({ question: screen().allQuestions.questions[0], quizAttrs: screen().allQuestions }) as Contested;
    await begin(PRACTICE);
    raiseContest(contested());
    await reopenApp();
    await begin(PRACTICE);
    // A contest is found through its attempt's id, so this holds only if the same attempt is taken
    // up again.
    expect(contestOf(contested())).toBeDefined();
  });

  test("a long answer needs its length, and the portal gets it as it was left", async () => {
    await begin(PRACTICE);
    await jump(11);
    // No limit.
    screen().allQuestions.questions[11].max_characters = "0";
    // Has 21 characters with its outer spaces but 19 once trimmed, one short of the minimum.
    type(` ${"x".repeat(19)} `);
    press("Next");
    expect(message()).toBe("Answer should contain minimum 20 characters.");
    press("OK");
    type("A first go at the answer.");
    await move("Previous");
    type("A door");
    await move("Next");
    expect(field().value).toBe("A first go at the answer.");
    type(ESSAY);
    press("Next");
    await vi.waitFor(() => expect(storedAttempts(screen().quiz_nid).at(-1)?.result_id).toMatch(/^\d+$/));
    const sent = screen().quiz.getQuizResultFromResultId(storedAttempts(screen().quiz_nid).at(-1)?.result_id ?? "");
    expect(typeof sent === "object" && answersOf(sent).at(-1)?.[1].user_answer).toBe(ESSAY);
  });
});

test("a sequence that was sorted and left twice stays, unless it has to be put right", async () => {
  await begin(PRACTICE, { repeat_until_correct: "0" });
  pair("90°");
  await move("Next");
  // After the first leaving the items can still be sorted; after the second they can't.
  for (const _ of [1, 2]) {
    expect(all(".sortable")).toHaveLength(1);
    sort(...FRACTIONS.toReversed());
    await move("Next");
    await move("Previous");
  }
  expect(all(".sortable")).toEqual([]);
});
