import type { QuestionRecord } from "../../services/quiz/records";

/** An entry of either column; `place` counts from 1. */
interface MatrixEntry {
  id: string;
  body: string;
  place: number;
}

/** An entry of the first column. What tells of the student's ticks is there only with an answer. */
interface MatrixLine extends MatrixEntry {
  /** Its pair with each entry of the second column, such as "3|5". */
  options: string[];
  correct_answers: string[];
  user_answers?: string[];
  status?: "correct" | "wrong" | "skipped";
}

/** The first column is made of the rows' questions, the second of their answers. */
export function column({ match = [] }: QuestionRecord, side: "question" | "answer"): MatrixEntry[] {
  return match
    .filter((row) => row[side])
    .map((row, index) => ({ id: row.match_id, body: row[side], place: index + 1 }));
}

/** The lines of the grid, marked against the ticked pairs. Entries with the same text count as the same answer. */
export function getMatrixOptions(question: QuestionRecord, user_answer?: readonly string[]): MatrixLine[] {
  const answers = column(question, "answer");
  return column(question, "question").map((entry) => {
    const texts = new Map(answers.map(({ id, body }) => [`${entry.id}|${id}`, body]));
    const textsOf = (pairs: readonly string[]) => pairs.flatMap((pair) => texts.get(pair) ?? []);
    const options = [...texts.keys()];
    const correct_answers = textsOf(options.filter((pair) => question.matrix_answers?.includes(pair)));
    if (!user_answer) return { ...entry, options, correct_answers };
    const user_answers = textsOf(user_answer);
    return { ...entry, options, correct_answers, user_answers, status: statusOf(user_answers, correct_answers) };
  });
}

function statusOf(given: string[], right: string[]): MatrixLine["status"] {
  if (given.length === 0) return "skipped";
  return given.length === right.length && given.every((text) => right.includes(text)) ? "correct" : "wrong";
}
