import { getTotalMarks, isMissing } from "../../services/quiz/answers";
import type { QuestionResult, TakenQuiz } from "../../services/quiz/records";

/** What a report tells of an attempt. */
export interface ReportCounts {
  correct: number;
  wrong: number;
  skip: number;
  /** The student's marks, such as "7" or "6.50". */
  user_correct: string;
  /** Questions. */
  total: number;
  /** Marks that can be had. */
  total_score: string;
  /** Per cent, as the attempt was scored; "" when it wasn't. */
  perc: string;
  /** Per cent of the way that the score's bars fill; never too little to hold their text. */
  perc_width: number;
}

const NARROWEST_BAR = 20;

export function rendercalculatePercentage({ questions, quiz_result }: TakenQuiz): ReportCounts {
  const counts = { correct: 0, wrong: 0, skip: 0 };
  let marks = 0;
  for (const { question_result } of questions) {
    const outcome = outcomeOf(question_result);
    counts[outcome]++;
    if (outcome !== "skip") marks += Number(question_result?.points_awarded) || 0;
  }
  const score = quiz_result?.score ?? "";
  return {
    ...counts,
    user_correct: inMarks(marks),
    total: questions.length,
    total_score: inMarks(getTotalMarks(questions)),
    perc: score === "" ? "" : inMarks(Number(score)),
    perc_width: Math.max(NARROWEST_BAR, Math.round(Number(score) || 0)),
  };
}

export function outcomeOf(result: QuestionResult | undefined): "correct" | "wrong" | "skip" {
  if (!result) return "skip";
  if (Number(result.is_correct) === 1) return "correct";
  return isMissing(result) ? "skip" : "wrong";
}

/** Two decimals, but none for a whole number. */
function inMarks(value: number): string {
  return value.toFixed(2).replace(/\.00$/, "");
}
