import type { Id } from "../../host/contract";
import type { MatchRow, QuestionRecord, UserAnswer } from "../../services/quiz/records";
import { shuffleArray } from "./random";

/** What a row without a choice stores. */
export const NO_CHOICE = "0";

export type MatchKind = "matching" | "sequence" | "matrix" | "multimatching";

export function kindOf({ match_type }: QuestionRecord): MatchKind {
  return match_type === "sequence" || match_type === "matrix" || match_type === "multimatching"
    ? match_type
    : "matching";
}

/** Answered by ticks in a grid, not row by row. */
export function isGrid(question: QuestionRecord): boolean {
  return ["matrix", "multimatching"].includes(kindOf(question));
}

/** The rows in their right order. In a sequence each item is its own answer. */
function rowsOf(question: QuestionRecord): MatchRow[] {
  const { match = [] } = question;
  return kindOf(question) === "sequence" ? match.map((row) => ({ ...row, answer: row.question })) : match;
}

export function rowIds(question: QuestionRecord): string[] {
  return rowsOf(question).map(({ match_id }) => match_id);
}

/** Whether each row got its answer. Answers that read the same are the same. */
export function rightRows(question: QuestionRecord, values: readonly string[]): boolean[] {
  const rows = rowsOf(question);
  return rows.map(({ answer }, index) => {
    const chosen = rows.find(({ match_id }) => match_id === values[index]);
    return chosen !== undefined && chosen.answer === answer;
  });
}

/** An answer to choose, or an item to put in its place. */
interface MatchEntry {
  match_id: Id;
  body: string;
}

/** The rows' answers in a random order. An untouched sequence counts as an answer, so it is never dealt right. */
export function deal(question: QuestionRecord): MatchEntry[] {
  const entries = rowsOf(question).map(({ match_id, answer }) => ({ match_id, body: answer }));
  const dealt = shuffleArray(entries);
  const isGivenAway = kindOf(question) === "sequence" && dealt.every(({ body }, index) => body === entries[index].body);
  // Turned over, a row such as A B A would still be right.
  return isGivenAway ? [...dealt.slice(1), ...dealt.slice(0, 1)] : dealt;
}

/** What a stored answer holds: the ticked pairs of a grid, else the chosen id of every row in order. */
export function valuesOf(question: QuestionRecord, answer: UserAnswer | null | undefined): string[] {
  if (isGrid(question)) return Array.isArray(answer) ? answer : [];
  const byRow = answer && typeof answer === "object" && !Array.isArray(answer) ? answer : {};
  return rowIds(question).map((id) => String(byRow[id] ?? NO_CHOICE));
}

/** The rows as the template `match_answers` shows them, each with the id that was chosen for it, its own when right. */
export function answeredRows(question: QuestionRecord, values: readonly string[] = []) {
  const isRight = rightRows(question, values);
  return rowsOf(question).map((row, index) => ({
    ...row,
    place: index + 1,
    chosen: isRight[index] ? row.match_id : values[index],
    feedback: row.feedback || question.feedback,
  }));
}
