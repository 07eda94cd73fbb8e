import { type Account, award } from "./accounts";
import { type Catalog, marksOf } from "./catalog";
import { isMarkedByHand, pastAnswer } from "./past-answers";
import type { Question, User } from "./school/types";

/** An answer as the app stores and sends it. */
interface QuestionResult {
  nid: string;
  is_correct: number;
  is_skipped: number;
  points_awarded: number | string;
  [field: string]: unknown;
}

/** An attempt at a quiz: the answers stand under "0", "1" … by the question's place in the quiz. */
export interface QuizAttempt {
  result_id: string;
  nid: string;
  vid: string;
  uid: string;
  /** Seconds when the portal made it, milliseconds when a phone did. */
  time_start: number;
  time_end: number | string;
  score: number | string;
  total_score?: number | string;
  is_evaluated: number | string;
  [field: string]: unknown;
}

/** The codes of `is_skipped` in a finished attempt; the app has the same ones. */
export const ANSWER = { given: 0, missing: 1 } as const;

/** Those of an open attempt. "Later": marked so by the student. */
const OPEN_ANSWER = { given: 0, givenLater: 1, missing: 2, missingLater: 3 } as const;

/** Points that a finished attempt earns. */
export const POINTS_FOR_ATTEMPT = 5;

export function isFinished({ is_evaluated }: QuizAttempt): boolean {
  return Number(is_evaluated) === 1;
}

/** Phones store milliseconds, the portal seconds; 0 for no time, or for one that no calendar has. */
export function seconds(time: number | string): number {
  const value = Number(time);
  if (!(Math.abs(value) < 1e14)) return 0;
  return value > 1e11 ? Math.floor(value / 1000) : value;
}

/** Points, per cent or seconds that a phone has handed in. What no student can reach counts as 0. */
export function figure(value: unknown): number {
  const number = Number(value);
  return Math.abs(number) < 1e6 ? number : 0;
}

/** Ends an open attempt with the answers that it has, at a time in Unix seconds. */
export function closeAttempt(
  account: Account,
  attempt: QuizAttempt,
  questions: readonly Question[],
  time: number,
): void {
  if (isFinished(attempt)) return;
  attempt.is_evaluated = 1;
  attempt.time_end = time;
  settleSkips(attempt, questions);
  attempt.score = scoreOf(attempt, questions);
  attempt.total_score = attempt.score;
  award(account, POINTS_FOR_ATTEMPT);
}

/** Takes back attempts and what they earned. */
export function takeBack(account: Account, ids: readonly string[]): void {
  const gone = account.results.filter(({ result_id }) => ids.includes(result_id));
  account.results = account.results.filter((attempt) => !gone.includes(attempt));
  award(account, -POINTS_FOR_ATTEMPT * gone.filter(isFinished).length);
}

/** Per cent of a quiz's marks, as the app counts them. */
function scoreOf(attempt: QuizAttempt, questions: readonly Question[]): number {
  const whole = questions.reduce((sum, question) => sum + Math.floor(Number(question.max_score)), 0);
  const total = whole || marksOf(questions);
  const points = questions.reduce((sum, _question, at) => sum + figure(answerAt(attempt, at)?.points_awarded), 0);
  return total ? Math.min(100, Math.max(0, (points / total) * 100)) : 0;
}

/** Phones hand in what they like: an answer that is no record counts as none. */
export function answerAt(attempt: QuizAttempt, at: number): QuestionResult | undefined {
  const answer = (attempt[String(at)] as { question_result?: unknown } | null | undefined)?.question_result;
  return typeof answer === "object" && answer !== null ? (answer as QuestionResult) : undefined;
}

function settleSkips(attempt: QuizAttempt, questions: readonly Question[]): void {
  for (const at of questions.keys()) {
    const given = answerAt(attempt, at);
    if (given) given.is_skipped = Number(given.is_skipped) >= OPEN_ANSWER.missing ? ANSWER.missing : ANSWER.given;
  }
}

/** The attempt holds a text that has to be marked by hand. */
export function waitsForTeacher(attempt: QuizAttempt, questions: readonly Question[]): boolean {
  return questions.some((question, at) => isMarkedByHand(question) && answerAt(attempt, at)?.user_answer);
}

/** An attempt that the school says a student has made. */
export function pastAttempt(
  catalog: Catalog,
  uid: string,
  past: User["attempts"][number],
  id: string,
): QuizAttempt | undefined {
  const activity = catalog.activity(past.nid);
  if (!activity) return undefined;
  const attempt: QuizAttempt = {
    result_id: id,
    nid: activity.nid,
    vid: activity.vid,
    uid,
    time_start: past.time_start,
    time_end: past.time_end,
    score: "",
    is_invalid: "",
    is_evaluated: 1,
    time_left: "",
  };
  activity.questions.forEach((question, at) => {
    const skipped = past.skipped?.includes(question.nid) ?? false;
    const outcome = past.wrong?.includes(question.nid) ? "wrong" : "right";
    const question_result: QuestionResult = {
      nid: question.nid,
      is_skipped: skipped ? ANSWER.missing : ANSWER.given,
      answer_timestamp: past.time_end * 1000,
      ...pastAnswer(question, skipped ? "skipped" : outcome),
      questiontype: question.type === "multichoice" ? "mcq" : question.type,
      time_taken: past.seconds?.[at] ?? 20,
    };
    attempt[String(at)] = { question_result };
  });
  attempt.score = scoreOf(attempt, activity.questions);
  attempt.total_score = attempt.score;
  return attempt;
}
