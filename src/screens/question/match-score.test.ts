/*
 * Checks how matching and short answers are marked and how sequences are dealt. For matching,
 * `answered` draws a real `MatchView`, works its controls and returns the score read from them, so
 * drawing and reading are tested along with the marking. Short answers and dealing are tested by
 * calling their functions directly. The questions are built from `base` by spreading, each adding
 * or changing the few fields that matter to its cases.
 */
import { expect, test } from "vitest";
import { all, byId } from "../../core/dom";
import type { QuestionRecord, TakenQuiz } from "../../services/quiz/records";
import { deal } from "./match-rows";
import { MatchView } from "./match-view";
import { checkUserCorrectAnswer } from "./short-score";

const base = { nid: "1", type: "matching" as const, language: [], max_score: "2" };
/**
 * Ids start at 1 because "0" stands for a row without a choice; the texts count from 0.
 */
const rows = (count: number) =>
  Array.from({ length: count }, (_, at) => ({ match_id: `${at + 1}`, question: `Q${at}`, answer: `A${at}` }));

/**
 * Four rows but at most 2 marks, so three right rows already reach the cap.
 */
const pairs: QuestionRecord = { ...base, match: rows(4) };
const allPairs = { ...pairs, choice_boolean: 1, max_score: "4", negative_score: "1" };
const sequence = { ...base, match_type: "sequence", match: rows(3), partial_positive_score: "1", max_score: "3" };
const grid: QuestionRecord = {
  ...sequence,
  match_type: "matrix",
  matrix_answers: ["1|1", "2|2", "2|3", "3|3"],
  partial_negative_score: "0.5",
  negative_score: "1",
};
/**
 * Rows 1 and 3 read the same, so either id is right for both.
 */
const twice = ["A", "B", "A"].map((text, at) => ({ match_id: `${at + 1}`, question: text, answer: text }));
const wholeGrid = { ...grid, match_type: "multimatching", choice_boolean: "1" };

/** Shows the question, and chooses these ids row by row, lays the items in this order or ticks these pairs. */
function answered(quiz: QuestionRecord, values: string[]) {
  document.body.innerHTML = `<div id="quiz_wrapper"></div>`;
  const view = new MatchView();
  const place = { replace_item: "#quiz_wrapper", replace: true, index: 0, total_questions: 1 } as const;
  view.renderContent({ ...place, quiz, quizAttrs: {} as TakenQuiz, type: "certificate", mode: "all" });
  // One loop serves the three kinds of control, as selectors that don't fit find nothing. The id
  // "0" has no option and leaves its row open.
  for (const [row, value] of values.entries()) {
    all(`#match_options_${row + 1} [data-id="${value}"], input[value="${value}"]`)[0]?.click();
    // Appending an item that is already in the list moves it to the end, so after the loop the
    // items stand in the order of `values`.
    byId("sortable")?.append(...document.querySelectorAll(`.slide[data-id="${value}"]`));
  }
  return view.checkUserScore().user_result_answer;
}

test.each<[string, QuestionRecord, string, number, number]>([
  ["half a mark a row", { ...pairs, partial_positive_score: "0.5" }, "1 2 3 1", 1.5, 0],
  ["an open row, at the cap", pairs, "1 2 3 0", 2, 0],
  ["wrong rows cost nothing", { ...pairs, negative_score: "1" }, "2 1 0 0", 0, 0],
  ["all or nothing, right", allPairs, "1 2 3 4", 4, 1],
  ["all or nothing, one wrong", allPairs, "1 2 3 1", -1, 0],
  ["all or nothing, one open", allPairs, "1 2 3 0", -1, 0],
  ["all or nothing, untouched", allPairs, "0 0 0 0", 0, 0],
  ["an answer that reads the same", { ...pairs, match: twice, max_score: "3" }, "1 2 1", 3, 1],
  ["an item that reads the same", { ...sequence, match: twice }, "3 2 1", 3, 1],
  ["a sequence upside down", sequence, "3 2 1", 1, 0],
  ["no rows", { ...allPairs, match: [] }, "", 0, 0],
  ["a grid, right", grid, "1|1 2|2 2|3 3|3", 3, 1],
  ["a line half ticked", grid, "1|1 2|2 3|3", 1.5, 0],
  ["a line left out", grid, "1|1 3|3", 2, 0],
  ["a line left out, above the cap", { ...grid, max_score: "1" }, "1|1 3|3", 1, 1],
  ["one wrong line", grid, "1|2", -0.5, 0],
  ["two wrong lines", grid, "1|2 2|1", -1, 0],
  ["three wrong lines, at the floor", grid, "1|2 2|1 3|1", -1, 0],
  ["a floor of 0", { ...grid, negative_score: "0" }, "1|2", 0, 0],
  ["wrong lines without a floor", { ...grid, negative_score: undefined }, "1|2 2|1", 0, 0],
  ["the whole grid", wholeGrid, "1|1 2|2 2|3 3|3", 3, 1],
  ["the whole grid and one more", wholeGrid, "1|1 1|2 2|2 2|3 3|3", -1, 0],
])("matching: %s", (_, question, values, points_awarded, is_correct) => {
  expect(answered(question, values.split(" "))).toMatchObject({ points_awarded, is_correct });
});

// Each case gives the way of checking, the right answer, the typed text and the points: 2 when
// right, -0.5 when wrong, 0 when blank. Way 3 brings 0 even for the same text.
test.each([
  ["0", "Paris", "paris", -0.5],
  ["1", "Paris", "paris", 2],
  [undefined, "Paris", "PARIS", 2],
  ["0", "New\u00a0York", " New  York ", 2],
  ["0", "the dog’s “bone”", 'the dog\'s "bone"', 2],
  ["0", "12", "१२", 2],
  ["0", "५ सेमी", "5 सेमी", 2],
  ["0", "1.5", "15", -0.5],
  ["0", "5", "05", -0.5],
  ["0", "café", "cafe", -0.5],
  ["1", "Don't", "don’t", 2],
  ["1", "co-operate", "co\u2011operate", 2],
  ["1", "hexa\u00adgon", "hexagon", 2],
  ["1", "\u095c", "\u0921\u093c", 2],
  ["1", "m²", "m2", -0.5],
  ["4", "7", "07", -0.5],
  ["5", "New\u00a0Delhi", "New Delhi", 2],
  ["6", " 47", "47", 2],
  ["7", "0.5", ".5", -0.5],
  ["7", "−5", "-5", 2],
  ["1", "5", " ", 0],
  ["1", "5", "", 0],
  ["3", "5", "5", 0],
])("a short answer checked in way %s: for %j, %j brings %d", (mode, correct_answer, text, points) => {
  const question = { ...base, correct_answer_evaluation: mode, correct_answer, negative_score: "0.5" };
  expect(checkUserCorrectAnswer(question, text)).toEqual({ points_awarded: points, is_correct: points === 2 ? 1 : 0 });
});

test("a sequence is dealt in every order but the right one", () => {
  const dealt = () => deal(sequence).map(({ match_id }) => match_id);
  // Three items have six orders, and without the right one five remain. A shuffle that ends in 123
  // is turned into 231. With 500 deals it is most unlikely that one of the five is missed.
  const orders = new Set(Array.from({ length: 500 }, () => dealt().join("")));
  expect([...orders].sort()).toEqual(["132", "213", "231", "312", "321"]);
  // Compares texts, not ids, because 321 would read A B A here just as 123 does.
  const texts = Array.from({ length: 50 }, () => deal({ ...sequence, match: twice }).map(({ body }) => body));
  expect(texts).not.toContainEqual(["A", "B", "A"]);
});
