/*
 * Draws questions as a student sees them when looking back at a quiz, and checks the page that
 * results. Each test builds a bare question record, sends it through review(), which runs a view's
 * three steps in their fixed order, and then reads the marks and texts from the page. Several
 * reviews may follow one another in a test, each taking the place of the one before, so every
 * expectation concerns the latest call.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { startSignedIn } from "../../../test/app";
import { tap, text } from "../../../test/page";
import { CONTROLLER } from "../../core/controller";
import { all } from "../../core/dom";
import type { QuestionRecord, QuestionResult, TakenQuiz } from "../../services/quiz/records";
import { LongAnswerView } from "./long-answer-view";
import { MatchView } from "./match-view";
import type { QuestionView } from "./question-view";
import { ShortAnswerView } from "./short-answer-view";

beforeEach(() => startSignedIn());

function review(view: QuestionView, asked: Partial<QuestionRecord>, given?: Partial<QuestionResult>, passrate = 60) {
  // Without given, question_result stays undefined, which stands for a question never answered.
  // With it, the answer counts as wrong unless the test says otherwise, since given is spread
  // last.
  const quiz = { nid: "1", ...asked, question_result: given && { is_correct: 0, ...given } } as QuestionRecord;
  const quizAttrs = { type: "practice" } as TakenQuiz;
  // The index counts from 0, so 1 is the second question: hence the labels Q:2.1 to Q:2.3 below.
  const place = { replace_item: "#content_wrapper", replace: true, index: 1, total_questions: 2 } as const;
  view.renderContent({ ...place, quiz, quizAttrs, type: "practice", mode: "review" });
  view.setPreviousData(quiz, passrate);
  view.showCorrectOptions();
}

/** The mark and the boxes of each of the student's answers. */
const answers = () =>
  all(".user_answer").map((line) => [
    line.querySelector(".status")?.getAttribute("aria-label"),
    ...all(".answer_box", line).map(({ textContent }) => textContent),
  ]);

const match = ["a", "b", "c"].map((answer, at) => ({ match_id: `${at + 1}`, question: answer.toUpperCase(), answer }));

test("rows show the key beside the stored answer, with feedback and hints", () => {
  const hints = [{ value: "<b>Look</b>" }, { value: "null" }];
  // Keys are rows and values are the match_id chosen: row 2 got 3, so it shows "c" and is wrong,
  // and "0" chose nothing, so its box is empty.
  const given = { user_answer: { 1: "1", 2: "3", 3: "0" } };
  review(new MatchView(), { match, hints, feedback: "Small letters" }, given);
  expect(answers()).toEqual([
    ["correct", "a"],
    ["wrong", "c"],
    ["wrong", ""],
  ]);
  expect(text(".match_question")).toBe("Q:2.1 A; Q:2.2 B; Q:2.3 C");
  expect(text(".correct_answer .answer_box")).toBe("a; b; c");
  expect(all(".answer_feedback")).toHaveLength(3);
  expect(text("#hint_1")).toBe("Hint: Look");

  // With a pass rate of 0 the same answers all count as correct, and no key is left visible. A
  // sequence shows the question texts, so the boxes hold capitals.
  review(new MatchView(), { match, match_type: "sequence" }, given, 0);
  expect(answers()).toEqual([
    ["correct", "A"],
    ["correct", "C"],
    ["correct", ""],
  ]);
  expect(all(".correct_answer:not(.hidden)")).toEqual([]);

  review(new MatchView(), { match });
  expect(answers()).toEqual([]);
});

test("a grid marks each line, and nothing without an answer", () => {
  // Each entry is row|column. Row 2 needs columns 2 and 3, so ticking only 2 is wrong, while row 3
  // has no tick and counts as skipped.
  const grid = { match, match_type: "matrix", matrix_answers: ["1|1", "1|2", "2|2", "2|3", "3|3"] };
  review(new MatchView(), grid, { user_answer: ["1|1", "1|2", "2|2"] });
  expect(answers()).toEqual([
    ["correct", "a", "b"],
    ["wrong", "b"],
    ["skipped", ""],
  ]);
  review(new MatchView(), grid);
  expect(answers()).toEqual([["skipped"], ["skipped"], ["skipped"]]);
});

test("typed answers stay text", () => {
  const user_answer = "<img src=x onerror=alert(1)> a < b";
  // The key is markup, so its sup becomes an element, whereas the student's text must come back
  // character for character.
  review(new ShortAnswerView(), { correct_answer: "x<sup>2</sup>" }, { user_answer });
  expect([text(".correct_answer sup"), answers()]).toEqual(["2", [["wrong", user_answer]]]);
  review(new LongAnswerView(), {}, { user_answer });
  expect([text(".typed_answer"), all(".question :is(img, textarea, button:not(.hidden))")]).toEqual([user_answer, []]);
  review(new ShortAnswerView(), { correct_answer_evaluation: 3 }, { user_answer });
  expect([text(".message-note"), answers()]).toEqual([expect.stringContaining("not yet been scored"), []]);
});

test("a solution's link opens its item as what the phone holds it", () => {
  // The mock keeps the call but runs nothing, so the callback that would render the screen is
  // called by hand further down.
  const opened = vi.spyOn(CONTROLLER, "loadChildView").mockImplementation(() => {});
  const render = vi.fn();
  Platform.saveObject("supportdocs", "77", "content", "{}");
  // The phone holds no item called "unknown", so that tap must open nothing. Only 77 does, under
  // the type it was saved with, not the solution's own "Document".
  for (const clipping_nid of ["unknown", "77"]) {
    review(new LongAnswerView(), { solution: { type: "Document", clipping_nid } });
    tap("#solution_text_wrapper");
  }
  expect(opened).toHaveBeenCalledOnce();
  opened.mock.calls[0]?.[1]({ render } as never);
  expect(render).toHaveBeenCalledWith(expect.objectContaining({ resourceid: "77", type: "supportdocs" }));
  opened.mockRestore();
});
