import { MAX_CHARACTERS, MIN_CHARACTERS, SHORT_ANSWER_TYPE_RADIO_ERROR_MESSAGE } from "../../edition/messages";
import type { QuestionRecord, QuestionResult, QuizResultRecord, TakenQuiz } from "./records";

/** The codes of `is_skipped`. An answer that is marked for later may be given or missing. */
export const ANSWER = { given: 0, missing: 1, later: 2 } as const;

/** The portal's codes of `is_skipped`, until the attempt is submitted. */
export const PORTAL_ANSWER = { given: 0, givenLater: 1, missing: 2, missingLater: 3 } as const;

/** Nothing given: an empty text or list, or a choice of "0" in every row. */
export function isEmptyAnswer(answer: QuestionResult["user_answer"]): boolean {
  if (answer === undefined || answer === null) return true;
  if (typeof answer === "string" || Array.isArray(answer)) return answer.length === 0;
  return Object.values(answer).every((choice) => Number(choice) === 0);
}

/** The question was left without an answer, be it marked for later or not. */
export function isMissing({ is_skipped, user_answer }: QuestionResult): boolean {
  const code = Number(is_skipped);
  return code === ANSWER.missing || (code === ANSWER.later && isEmptyAnswer(user_answer));
}

/** The ways in which a short answer is given and checked. Any other number is a text in either case. */
export const CHECK = { exact: 0, anyCase: 1, byHand: 3, range: 4, list: 5, digits: 6, keypad: 7 } as const;

export function checkMode({ correct_answer_evaluation }: QuestionRecord): number {
  const mode = Number.parseInt(String(correct_answer_evaluation), 10);
  return Number.isNaN(mode) ? CHECK.anyCase : mode;
}

/** The answer is chosen as tens and units. */
export function hasTwoDigits(question: QuestionRecord): boolean {
  return checkMode(question) === CHECK.digits && Number(question.answer_range_end) > 9;
}

/** A teacher gives the marks, later. */
export function isMarkedByHand(question: QuestionRecord): boolean {
  return question.type === "long_answer" || (question.type === "short_answer" && checkMode(question) === CHECK.byHand);
}

/** Why a typed answer can't be taken: it is too short or too long, or a digit is missing. One that isn't given has no fault. */
export function textFault(question: QuestionRecord, answer: QuestionResult): string | undefined {
  const { type, min_characters, max_characters } = question;
  if (!["long_answer", "short_answer"].includes(type) || isEmptyAnswer(answer.user_answer)) return undefined;
  if (hasTwoDigits(question) && String(answer.user_answer).length === 1) return SHORT_ANSWER_TYPE_RADIO_ERROR_MESSAGE;
  const mode = checkMode(question);
  // These are chosen, not typed.
  if (mode >= CHECK.range && mode <= CHECK.digits) return undefined;
  const length = answer.answer_charlength ?? 0;
  if (length < Number(min_characters || 0)) return `${MIN_CHARACTERS}${min_characters} characters.`;
  if (length > (Number(max_characters) || Infinity)) return `${MAX_CHARACTERS}${max_characters} characters.`;
  return undefined;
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
    const question = quiz.questions.find(({ nid }) => nid === answer.nid);
    if (question) question.question_result = answer;
  }
}

/** The marks that the questions can bring, fractions included. Its namesake for scores adds whole marks only. */
export function getTotalMarks(questions: readonly QuestionRecord[]): number {
  return questions.reduce((sum, { max_score }) => sum + (Number(max_score) || 0), 0);
}
