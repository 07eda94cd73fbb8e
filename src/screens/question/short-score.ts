import { CHECK, checkMode } from "../../services/quiz/answers";
import type { QuestionRecord } from "../../services/quiz/records";
import { NO_MARKS, rightAnswer, type Score, wrongAnswer } from "./choice-score";

/** Answer and key count as they read. Otherwise they are compared as they are: "05" is not "5". */
export function checkUserCorrectAnswer(question: QuestionRecord, text: string): Score {
  const mode = checkMode(question);
  const answer = asRead(text);
  if (answer === "" || mode === CHECK.byHand) return NO_MARKS;
  return matches(mode, answer, asRead(String(question.correct_answer ?? "")))
    ? rightAnswer(question)
    : wrongAnswer(question);
}

/** Texts that read the same become the same text, whatever keyboards and word processors have made of them. */
export function asRead(text: string): string {
  return text
    .replace(/\p{Format}/gu, "") // Invisible, such as a soft hyphen.
    .normalize()
    .replace(/\s+/g, " ")
    .trim()
    .replace(/[‘’‚‛ʻʼʽ′`´＇]/g, "'")
    .replace(/(?!')\p{Quotation_Mark}|″/gu, '"')
    .replace(/\p{Dash}/gu, "-");
}

function matches(mode: number, answer: string, key: string): boolean {
  // Digits may be those of another script. By the phone's own language "1.5" can be "15".
  if (mode === CHECK.exact) return answer.localeCompare(key, "en") === 0;
  const isChosen = mode >= CHECK.range && mode <= CHECK.digits;
  return isChosen ? answer === key : answer.toLowerCase() === key.toLowerCase();
}
