import type { QuestionRecord } from "../../services/quiz/records";
import { marksOf, NO_MARKS, rightAnswer, type Score, wrongAnswer } from "./choice-score";
import { isGrid, NO_CHOICE, rightRows } from "./match-rows";
import { getMatrixOptions } from "./matrix";

/** `values`: the chosen id of every row, the items of a sequence in their order, or the ticked pairs of a grid. */
export function checkUserCorrectAnswer(question: QuestionRecord, values: readonly string[]): Score {
  if (values.every((value) => value === NO_CHOICE)) return NO_MARKS;
  return isGrid(question) ? scoreGrid(question, values) : scoreRows(question, values);
}

/** Each right row brings marks; wrong and open ones cost none. */
function scoreRows(question: QuestionRecord, values: readonly string[]): Score {
  const rows = rightRows(question, values);
  const right = rows.filter(Boolean).length;
  const isRight = right === rows.length;
  if (isAllOrNothing(question)) return isRight ? rightAnswer(question) : wrongAnswer(question);
  const marks = right * (setting(question.partial_positive_score) ?? 1);
  if (marks < 0) return { is_correct: 0, points_awarded: wrongAnswer(question).points_awarded || marks };
  return { is_correct: isRight ? 1 : 0, points_awarded: Math.min(marks, marksOf(question)) };
}

/** Each right line brings marks and each wrong one may cost some; untouched lines count neither way. */
function scoreGrid(question: QuestionRecord, pairs: readonly string[]): Score {
  const lines = getMatrixOptions(question, pairs);
  const right = lines.filter(({ status }) => status === "correct").length;
  const wrong = lines.filter(({ status }) => status === "wrong").length;
  const isFaultless = right > 0 && wrong === 0;
  const isRight = isFaultless && pairs.length === question.matrix_answers?.length;
  if (isAllOrNothing(question)) return isRight ? rightAnswer(question) : wrongAnswer(question);

  const credit = setting(question.partial_positive_score);
  const cost = setting(question.partial_negative_score) ?? 0;
  const marks = credit === undefined ? right : right * credit - wrong * cost;
  if (marks < 0 && marks < -cost) return cost > 0 ? wrongAnswer(question) : NO_MARKS;
  if (marks < -Number.parseFloat(String(question.negative_score))) return wrongAnswer(question);
  const most = marksOf(question);
  // More marks than the question has make up for lines that were left out.
  if (marks > most) return { is_correct: isFaultless ? 1 : 0, points_awarded: most };
  return { is_correct: isRight ? 1 : 0, points_awarded: marks };
}

function isAllOrNothing({ choice_boolean }: QuestionRecord): boolean {
  return Number(choice_boolean) === 1;
}

/** The text "0" is a setting, the number 0 and the empty text are none. */
function setting(value: QuestionRecord["partial_positive_score"]): number | undefined {
  return value ? Number.parseFloat(String(value)) || 0 : undefined;
}
