import type { QuestionRecord } from "../../services/quiz/records";

/** Right or wrong, and the marks for it. */
export interface Score {
  is_correct: 0 | 1;
  points_awarded: number;
}

export const NO_MARKS: Score = { is_correct: 0, points_awarded: 0 };

/** Ids of the right options. */
export function rightOptions({ alternatives = [] }: QuestionRecord): string[] {
  return alternatives.filter(({ score_if_chosen }) => Number(score_if_chosen) === 1).map(({ id }) => id);
}

export function isMultiple({ choice_multi }: QuestionRecord): boolean {
  return Number(choice_multi) === 1;
}

/** Several right options are all needed. Some of them bring a part of the marks, unless the question takes all or nothing. */
export function scoreChoice(question: QuestionRecord, chosen: readonly string[]): Score {
  const right = rightOptions(question);
  const isAllOrNothing = isMultiple(question) && Number(question.choice_boolean) === 1;
  const isIncomplete = right.some((id) => !chosen.includes(id));
  const isAnswered = chosen.length > 0 && (isMultiple(question) || right.length > 0);
  if (!isAnswered) return NO_MARKS;
  if (chosen.some((id) => !right.includes(id)) || (isAllOrNothing && isIncomplete)) return wrongAnswer(question);
  if (!isIncomplete) return rightAnswer(question);
  if (!isMultiple(question)) return NO_MARKS;
  const marks = chosen.length * (positive(question.partial_positive_score) || 1);
  return { is_correct: 0, points_awarded: Math.min(marks, marksOf(question)) };
}

/** What a right answer brings. */
export function marksOf({ max_score = 0 }: QuestionRecord): number {
  return Number(max_score);
}

export function rightAnswer(question: QuestionRecord): Score {
  return { is_correct: 1, points_awarded: marksOf(question) };
}

/** A wrong answer costs marks where the question says so. */
export function wrongAnswer({ negative_score }: QuestionRecord): Score {
  return { is_correct: 0, points_awarded: 0 - positive(negative_score) };
}

function positive(value: QuestionRecord["negative_score"]): number {
  return Math.max(0, Number.parseFloat(String(value)) || 0);
}
