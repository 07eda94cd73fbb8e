import { sameId } from "../../core/ids";
import type { QuestionResult, QuizResultRecord, TakenQuiz } from "./records";

/** Nothing given: an empty text or list, or a choice of "0" in every row. */
export function isEmptyAnswer(answer: QuestionResult["user_answer"]): boolean {
  if (answer === undefined || answer === null) return true;
  if (typeof answer === "string" || Array.isArray(answer)) return answer.length === 0;
  return Object.values(answer).every((choice) => sameId(choice, 0));
}

/** The answers of an attempt with their questions' places in the quiz, in order. */
export function answersOf(attempt: QuizResultRecord): [position: number, answer: QuestionResult][] {
  return Object.entries(attempt).flatMap(([key, entry]) =>
    /^\d+$/.test(key) && entry?.question_result ? [[Number(key), entry.question_result]] : [],
  );
}

/** Makes an earlier attempt the one on screen: its answers go to their questions. */
export function showAttempt(quiz: TakenQuiz, attempt: QuizResultRecord): void {
  quiz.quiz_result = attempt;
  for (const [, answer] of answersOf(attempt)) {
    const question = quiz.questions.find(({ nid }) => sameId(nid, answer.nid));
    if (question) question.question_result = answer;
  }
}
