import { getSyncedServerTime } from "../../core/clock";
import { all } from "../../core/dom";
import { guarded } from "../../core/log";
import { state } from "../../core/state";
import { ERROR_MESSAGE, USER_LOGOUT_ERROR } from "../../edition/messages";
import { OBJECT_QUIZ, PRACTICE } from "../../edition/words";
import { ANSWER, answersOf, isEmptyAnswer, isMarkedByHand, PORTAL_ANSWER } from "../../services/quiz/answers";
import { begunAttempts, heldAttempts, isTemporary, QUIZ_RESULT, saveAttempt } from "../../services/quiz/attempt-calls";
import type { QuestionResult, QuizResultRecord } from "../../services/quiz/records";
import { isOfSeries, quizFooter } from "../../shell/quiz-place";
import { checkOnlineQuizResponse } from "./leave";
import type { QuizView } from "./quiz-view";

/** A new attempt. Live challenges and test series ask the portal for its id, which arrives later. */
function generate_results(screen: QuizView): QuizResultRecord {
  const { nid, vid } = screen.allQuestions;
  const temporary = `temp_quiz_${nid}_${getSyncedServerTime()}`;
  if (screen.gameMode || isOfSeries()) {
    screen.quiz.createResultId(nid, temporary, screen.gameMode ? "false" : "true", (id) => updateResultId(screen, id));
  }
  return {
    result_id: temporary,
    nid,
    vid,
    uid: state.OBJECT_USER_ID,
    time_start: getSyncedServerTime(),
    time_end: "",
    score: "",
    is_invalid: "",
    is_evaluated: "",
    time_left: "",
  };
}

/** The portal has given the attempt an id, or a text tells why it hasn't: that ends the quiz. */
function updateResultId(screen: QuizView, resultid: string): void {
  const { quiz_result: attempt, isSubmitted } = screen.allQuestions;
  if (!checkOnlineQuizResponse(screen, resultid) || !attempt || attempt.result_id === resultid) return;
  // It has been handed in under its own id, and would count twice.
  if (isSubmitted) return;
  forget(attempt);
  attempt.result_id = resultid;
  keepAttempt(screen);
  // Answers that were faster than the id would be missing when the attempt is taken up again.
  for (const position of screen.unsent) sendAnswer(screen, position);
}

/** Drops what was saved under the attempt's present id. */
export function forget({ result_id, nid }: QuizResultRecord): void {
  Platform.removeObject(QUIZ_RESULT, result_id);
  Platform.removeRelation(OBJECT_QUIZ, nid, QUIZ_RESULT, result_id);
}

/**
 * Keeps the answer to the question on screen, on the phone and, when the portal knows the attempt, there too.
 * `callback` gets the portal's outcome, or nothing when nothing was sent.
 */
export function questionResultSave(
  screen: QuizView,
  question_result: QuestionResult,
  callback?: (outcome?: unknown) => void,
): void {
  guarded("questionResultSave", () => {
    const { questions, quiz_result: attempt, type } = screen.allQuestions;
    const question = questions[screen.currentQuestionIndex];
    // After Next, the question before stands there until the next one has come.
    if (!question || !attempt || question.nid !== question_result.nid) return;
    const stored = attempt[screen.currentQuestionIndex]?.question_result;
    // A teacher shall read the text as it was left.
    const keepsFirst = type === PRACTICE && !isMarkedByHand(question);
    const kept = keepsFirst ? keptResult(question_result, stored) : question_result;
    question.question_result = kept;
    attempt[screen.currentQuestionIndex] = { question_result: kept };
    attempt.draft = undefined;
    keepAttempt(screen);
    sendAnswer(screen, screen.currentQuestionIndex, callback);
  });
}

/** Saves the attempt, so that it can go on as it stands: in its language and time. One without a word isn't kept. */
export function keepAttempt(screen: QuizView): void {
  const { allQuestions, activeQuizLanguage, MAX_TIME } = screen;
  const { quiz_result: attempt } = allQuestions;
  if (!attempt) return;
  screen.handedIn = undefined;
  if (answersOf(attempt).length === 0 && !attempt.draft) {
    forget(attempt);
    return;
  }
  if (MAX_TIME) attempt.time_left = MAX_TIME;
  if (activeQuizLanguage) attempt.language = activeQuizLanguage;
  saveAttempt(attempt);
}

const NOT_SENT: unknown[] = [undefined, ERROR_MESSAGE, USER_LOGOUT_ERROR];

/** Sends one answer to the portal, if that knows the attempt, and remembers one that didn't arrive. */
export function sendAnswer(screen: QuizView, position: number, callback?: (outcome?: unknown) => void): void {
  const { quiz_result: attempt, nid } = screen.allQuestions;
  const answer = attempt?.[position]?.question_result;
  if (!attempt || !answer) return;
  screen.unsent.add(position);
  const done = (outcome?: unknown): void => {
    if (!NOT_SENT.includes(outcome)) screen.unsent.delete(position);
    noteUnsent(screen, attempt);
    callback?.(outcome);
  };
  const text = JSON.stringify(forPortal(answer));
  if (callback) screen.quiz.saveQuestionResult(attempt.result_id, nid, text, done);
  else done(screen.quiz.saveQuestionResult(attempt.result_id, nid, text));
}

/** The phone then asks before a reset deletes answers that are only there. */
function noteUnsent({ unsent }: QuizView, attempt: QuizResultRecord): void {
  const is_unsent = !isTemporary(attempt.result_id) && unsent.size > 0;
  if (is_unsent === Boolean(attempt.is_unsent)) return;
  attempt.is_unsent = is_unsent;
  saveAttempt(attempt);
}

/** The first answer to a practice question counts; the latest stands beside it. */
function keptResult(latest: QuestionResult, stored: QuestionResult | undefined): QuestionResult {
  const first = stored?.userattemptdata ? stored : latest.user_first_attempt;
  return first ? { ...first, userattemptdata: structuredClone(latest) } : latest;
}

/** With the portal's code. */
export function forPortal(result: QuestionResult): QuestionResult {
  const isEmpty = isEmptyAnswer(result.user_answer);
  const { givenLater, missing, missingLater } = PORTAL_ANSWER;
  if (result.is_skipped === ANSWER.later) return { ...result, is_skipped: isEmpty ? missingLater : givenLater };
  return { ...result, is_skipped: result.is_skipped === ANSWER.missing && isEmpty ? missing : result.is_skipped };
}

/** An open attempt of the portal with the screens' codes. */
export function fixIsSkippedState(record: QuizResultRecord): QuizResultRecord {
  if (!isOpen(record)) return record;
  for (const [, answer] of answersOf(record)) {
    const isEmpty = isEmptyAnswer(answer.user_answer);
    if (answer.is_skipped === PORTAL_ANSWER.missing && isEmpty) answer.is_skipped = ANSWER.missing;
    else if (answer.is_skipped === PORTAL_ANSWER.missingLater && isEmpty) answer.is_skipped = ANSWER.later;
    else if (answer.is_skipped === PORTAL_ANSWER.givenLater && !isEmpty) answer.is_skipped = ANSWER.later;
  }
  return record;
}

/**
 * Starts the attempt and takes up what this phone holds of an unfinished one, and the portal's attempt of the given id.
 * True when there was something to take up; nothing when the session is over.
 */
export function QuizResume(screen: QuizView, quiz_result_id = ""): boolean | undefined {
  return guarded("QuizResume", () => {
    const { nid } = screen.allQuestions;
    // A phone that has none of his attempts gets the portal's: without a network they count.
    screen.quiz.getQuizResult(nid);
    const own = begunAttempts(nid);
    const handedIn = heldAttempts(nid).find(({ result_id, time_end }) => result_id === quiz_result_id && time_end);
    const candidates = quiz_result_id && Platform.getNetworkState() ? fromPortal(screen, quiz_result_id, own) : own;
    if (!candidates) {
      for (const footer of all(quizFooter())) footer.replaceChildren();
      return undefined;
    }
    screen.currentQuestionIndex = 0;
    const attempt = generate_results(screen);
    screen.allQuestions.quiz_result = attempt;
    const resumed = candidates.map((candidate) => takeUp(screen, attempt, candidate));
    const isWriting = takeUpDraft(screen, attempt, candidates.findLast(({ draft }) => draft)?.draft);
    keepAttempt(screen);
    screen.handedIn = handedIn;
    // Several unfinished attempts become one.
    own.filter(({ result_id }) => result_id !== attempt.result_id).forEach(forget);
    for (const position of screen.unsent) sendAnswer(screen, position);
    return isWriting || resumed.includes(true);
  });
}

/** The portal's attempt with the answers that have only reached this phone; nothing when the session is over. */
function fromPortal(screen: QuizView, id: string, own: QuizResultRecord[]): QuizResultRecord[] | undefined {
  const record = screen.quiz.getQuizResultFromResultId(id);
  if (record === false) return undefined;
  if (typeof record !== "object" || !isOpen(record)) return own;
  const attempt = fixIsSkippedState(record);
  const kept = heldAttempts(attempt.nid).filter(({ result_id }) => result_id === id);
  for (const one of [...kept, ...own]) {
    attempt.language ??= one.language;
    attempt.draft ??= one.draft;
    for (const [position, answer] of answersOf(one)) {
      const known = attempt[position]?.question_result;
      if (known && known.answer_timestamp >= answer.answer_timestamp) continue;
      attempt[position] = { question_result: answer };
      screen.unsent.add(position);
    }
  }
  return [attempt];
}

function isOpen({ is_evaluated }: QuizResultRecord): boolean {
  return Number(is_evaluated) === 0;
}

/** Copies the answers of an earlier attempt into the present one, which takes its place. */
export function takeUp(screen: QuizView, attempt: QuizResultRecord, earlier: QuizResultRecord): boolean {
  const { questions, type, time_limit } = screen.allQuestions;
  let seconds = 0;
  let isResumed = false;
  for (const [, answer] of answersOf(earlier)) {
    const index = questions.findIndex(({ nid }) => nid === answer.nid);
    const question = questions[index];
    // The quiz has changed since.
    if (!question) continue;
    const taken = Number.parseInt(String(answer.time_taken), 10);
    answer.time_taken = Number.isNaN(taken) ? null : taken;
    seconds += answer.time_taken ?? 0;
    question.question_result = answer;
    attempt[index] = { question_result: answer };
    if (isTemporary(earlier.result_id)) screen.unsent.add(index);
    const isStillWrong = type === PRACTICE && answer.userattemptdata?.is_correct === 0;
    screen.currentQuestionIndex = isStillWrong ? index : index + 1;
    isResumed = true;
  }
  if (earlier.language) screen.activeQuizLanguage = earlier.language;
  attempt.result_id = earlier.result_id;
  attempt.time_start = Number.parseInt(String(earlier.time_start), 10);
  if (screen.MAX_TIME) screen.MAX_TIME = Number(earlier.time_left) || Number(time_limit) - seconds;
  return isResumed;
}

/** The quiz goes on at the question whose answer was being written. */
function takeUpDraft(screen: QuizView, attempt: QuizResultRecord, draft: QuestionResult | undefined): boolean {
  const place = screen.allQuestions.questions.findIndex(({ nid }) => nid === draft?.nid);
  const answer = attempt[place]?.question_result;
  // Another phone may have taken a later answer.
  if (!draft || place < 0 || (answer && answer.answer_timestamp > draft.answer_timestamp)) return false;
  screen.draft = attempt.draft = draft;
  screen.currentQuestionIndex = place;
  return true;
}

/** A live challenge gets its portal id: that of the attempt which goes on, or a new one. */
export function QuizGameResume(screen: QuizView): void {
  screen.createResultIdCalled = true;
  const { nid, quiz_result: attempt } = screen.allQuestions;
  if (attempt && Object.keys(attempt).length > 0) {
    const temporary = `temp_quiz_${nid}_${attempt.time_start}`;
    screen.quiz.createResultId(nid, temporary, screen.resumedGame, (id) => updateResultId(screen, id));
  } else {
    screen.allQuestions.quiz_result = generate_results(screen);
  }
}
