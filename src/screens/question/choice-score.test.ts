import { expect, test } from "vitest";
import type { QuestionRecord } from "../../services/quiz/records";
import { scoreChoice } from "./choice-score";

/** A question whose options from "a" on are right where the pattern has a star. */
function question(pattern: string, rules: Partial<QuestionRecord>): QuestionRecord {
  const alternatives = [...pattern].map((sign, index) => ({
    id: "abcdef"[index] ?? "",
    answer: "",
    score_if_chosen: sign === "*" ? "1" : "0",
  }));
  return { nid: "1", type: "multichoice", language: [], max_score: "2", alternatives, ...rules };
}

const several = { choice_multi: "1", negative_score: "1" };
const partly = { ...several, partial_positive_score: "0.5" };

test.each([
  ["every right option", question("**--", partly), "ab", 1, 2],
  ["a part of them", question("**--", partly), "a", 0, 0.5],
  ["a wrong one among them", question("**--", partly), "ac", 0, -1],
  ["nothing", question("**--", partly), "", 0, 0],
  ["a part, one mark each", question("**--", several), "a", 0, 1],
  ["a part where all are needed", question("**--", { ...partly, choice_boolean: "1" }), "a", 0, -1],
  ["a part worth more than the whole", question("****", { ...several, partial_positive_score: "3" }), "ab", 0, 2],
  ["the one right option", question("-*-", { max_score: "2.5" }), "b", 1, 2.5],
  ["the right one of a question without marks", question("-*-", { max_score: undefined }), "b", 1, 0],
  ["a wrong one without a penalty", question("-*-", { negative_score: "0" }), "a", 0, 0],
  ["a wrong one with a penalty", question("-*-", { negative_score: "0.25" }), "a", 0, -0.25],
  ["one of two right options where one can be chosen", question("**-", {}), "a", 0, 0],
  ["an option where none is right", question("---", { negative_score: "1" }), "a", 0, 0],
])("marks for %s", (_, asked, chosen, is_correct, points_awarded) => {
  expect(scoreChoice(asked, [...chosen])).toEqual({ is_correct, points_awarded });
});
