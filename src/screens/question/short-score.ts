import { CHECK, checkMode } from "../../services/quiz/answers";
import type { QuestionRecord } from "../../services/quiz/records";
import { NO_MARKS, rightAnswer, type Score, wrongAnswer } from "./choice-score";

/** Texts are compared as they are: nothing is trimmed, and "05" is not "5". */
export function checkUserCorrectAnswer(question: QuestionRecord, text: string): Score {
  const mode = checkMode(question);
  if (text === "" || mode === CHECK.byHand) return NO_MARKS;
  return matches(mode, text, String(question.correct_answer ?? "")) ? rightAnswer(question) : wrongAnswer(question);
}

function matches(mode: number, text: string, key: string): boolean {
  if (mode === CHECK.exact) return text.localeCompare(key) === 0;
  if (mode >= CHECK.range && mode <= CHECK.digits) return text === key;
  return text.toLowerCase() === key.toLowerCase();
}
