/*
 * Builds the record of an answer given in the past, so that it fits a wanted outcome: right, wrong
 * or skipped. pastAnswer adds the marks to what given makes up for the question's type; given
 * leaves matching and written answers to helpers. The wrong answers are derived from the
 * question's own key, so the same question and outcome give the same record.
 */
import type { MatchQuestion, Question, TextQuestion } from "./school/types";

/** What the school says of an answer that a student gave before. */
type Outcome = "right" | "wrong" | "skipped";

export function isMarkedByHand(question: Question): boolean {
  return (
    question.type === "long_answer" || (question.type === "short_answer" && question.correct_answer_evaluation === "3")
  );
}

/** An answer with this outcome, as the app would have stored it. A wrong one is wrong throughout. */
export function pastAnswer(question: Question, outcome: Outcome) {
  // An answer marked by hand gets no marks here and is_correct 0, even when the outcome is
  // "right".
  const isScored = outcome !== "skipped" && !isMarkedByHand(question);
  // Subtracting from 0 rather than negating keeps a missing penalty at 0 instead of -0; a
  // negative_score of "1" gives -1.
  const marks = outcome === "right" ? Number(question.max_score) : 0 - Number(question.negative_score ?? 0);
  return {
    ...given(question, outcome),
    is_correct: isScored && outcome === "right" ? 1 : 0,
    points_awarded: isScored ? marks : 0,
  };
}

function given(question: Question, outcome: Outcome) {
  const right = outcome === "right";
  const chosen = (ids: string[]) => ({ answer: right ? ids : [], user_answer: outcome === "skipped" ? [] : ids });
  switch (question.type) {
    case "truefalse":
      // With "0" as the correct answer, a wrong outcome compares false with false and picks "1".
      // For a skipped one, chosen drops the pick.
      return chosen([right === (question.correct_answer === "1") ? "1" : "0"]);
    case "multichoice": {
      const fitting = question.alternatives.filter(({ score_if_chosen }) => (score_if_chosen === "1") === right);
      // A right answer needs all fitting alternatives, a wrong one just the first that doesn't
      // score.
      return chosen((right ? fitting : fitting.slice(0, 1)).map(({ id }) => id));
    }
    case "matching":
      return question.matrix_answers ? { ...chosen(ticks(question, right)), answer: [] } : rows(question, outcome);
    default: {
      const text = outcome === "skipped" ? "" : textOf(question, right);
      return { answer: question.correct_answer, user_answer: text, answer_charlength: text.length };
    }
  }
}

/** In a wrong answer each row has the next one's. */
function rows({ match }: MatchQuestion, outcome: Outcome) {
  const ids = match.map(({ match_id }) => match_id);
  // The remainder wraps the last row to the first: ids a, b, c become b, c, a. A single row would
  // get its own id, even for "wrong".
  const choice = (at: number) => ({ right: ids[at], wrong: ids[(at + 1) % ids.length], skipped: "0" })[outcome];
  return { answer: ids, user_answer: Object.fromEntries(ids.map((id, at) => [id, choice(at)])) };
}

/** In a wrong answer each line has the first tick that doesn't belong there. */
function ticks({ match, matrix_answers = [] }: MatchQuestion, right: boolean): string[] {
  if (right) return matrix_answers;
  const side = (name: "question" | "answer") => match.flatMap((row) => (row[name] ? row.match_id : []));
  const pairsOf = (line: string) => side("answer").map((column) => `${line}|${column}`);
  // A line whose pairs are all correct has no wrong tick to offer and adds nothing, since flatMap
  // drops the empty array.
  return side("question").flatMap((line) => pairsOf(line).find((pair) => !matrix_answers.includes(pair)) ?? []);
}

function textOf(question: TextQuestion, right: boolean): string {
  const { correct_answer: key = "", answer_list } = question;
  if (isMarkedByHand(question)) return "I worked it out with a drawing.";
  if (right) return key;
  if (answer_list) return answer_list.find((entry) => entry !== key) ?? "";
  // A numeric key goes up by one and keeps its width, so "007" becomes "008"; other keys get a
  // fixed sentence.
  return Number.isNaN(Number(key)) ? "I am not sure" : String(Number(key) + 1).padStart(key.length, "0");
}
