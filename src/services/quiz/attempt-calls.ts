import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { readJson } from "../../core/json";
import { guarded } from "../../core/log";
import {
  AUTH_ENABLED,
  doneReply,
  type PortalAnswer,
  portalGet,
  portalGetInBackground,
  portalPost,
  portalPostInBackground,
} from "../../core/portal";
import { onAccessDenied, orSignIn } from "../../core/session";
import { state } from "../../core/state";
import { ERROR_MESSAGE, INTERNET_ERROR, USER_LOGOUT_ERROR } from "../../edition/messages";
import { OBJECT_COURSE, OBJECT_QUIZ, OBJECT_TEST_COLLECTION } from "../../edition/words";
import type { Id } from "../../host/contract";
import type { QuestionResult, QuizAttemptsReply, QuizResultRecord, TakenQuiz } from "./records";

/** The store type of attempts. */
export const QUIZ_RESULT = "quiz_result";

/** The attempt still has the id that the phone gave it. */
export function isTemporary(result_id: string): boolean {
  return result_id.includes("temp_");
}

export function isFinished({ is_evaluated }: Pick<QuizResultRecord, "is_evaluated">): boolean {
  return Number(is_evaluated) === 1;
}

/** Of an attempt that the portal lists: it can be taken up again. */
export function isLeftOpen(attempt: Pick<QuizResultRecord, "is_evaluated" | "time_end">): boolean {
  return !isFinished(attempt) && Number(attempt.time_end) === 0;
}

/** The user's attempts at a quiz that the portal knows, with those that are on their way to it in the count. */
export function getQuizAttempts(nid: Id): { attempts: QuizAttemptsReply } | typeof ERROR_MESSAGE | undefined {
  return guarded("getQuizAttempts", () => {
    if (!Platform.getNetworkState()) return ERROR_MESSAGE;
    const body = { uid: state.OBJECT_USER_ID, quizid: nid };
    const { status, data } = portalPost<QuizAttemptsReply>("/api/getquizattempts", { auth: AUTH_ENABLED }, body);
    // It doesn't tell: the phone's count holds.
    if (status !== 200 || !data)
      return { attempts: { total_attempts: getQuizAttemptsinOffline(nid), quiz_attempt_data: [] } };
    // It may have one whose receipt got lost.
    const known = (data.quiz_attempt_data ?? []).map(({ time_start }) => Number(time_start));
    const unsent = heldAttempts(nid).filter(
      (attempt) =>
        isFinished(attempt) &&
        isTemporary(attempt.result_id) &&
        !known.includes(Math.floor(Number(attempt.time_start) / 1000)),
    );
    return { attempts: { ...data, total_attempts: (Number(data.total_attempts) || 0) + unsent.length } };
  });
}

/** How many attempts at a quiz the phone knows as submitted. */
export function getQuizAttemptsinOffline(nid: Id): number {
  const stored = getQuizResult(nid);
  return stored ? stored.quiz_result.filter(isFinished).length : 0;
}

/** The user's attempts at a quiz, the latest last: the phone's, or else the portal's, which the phone keeps then. */
export function getQuizResult(quiz_id: Id): { quiz_result: QuizResultRecord[] } | "" | undefined {
  return guarded("getQuizResult", () => {
    // The portal's record would take a draft's place.
    if (heldAttempts(quiz_id).length || !Platform.getNetworkState()) return { quiz_result: storedAttempts(quiz_id) };
    const { status, data } = portalGet<QuizResultRecord[]>("/api/getquizresults", {
      quiz_id,
      uid: state.OBJECT_USER_ID,
    });
    if (status !== 200 || !data) return { quiz_result: [] };
    for (const attempt of data) saveAttempt(attempt);
    return data.length ? { quiz_result: data } : "";
  });
}

/** The user's attempts at a quiz that the phone holds, the latest last. A draft alone is none. */
export function storedAttempts(quiz_id: Id): QuizResultRecord[] {
  const hasAnswer = (attempt: QuizResultRecord) => Object.keys(attempt).some((key) => /^\d+$/.test(key));
  return heldAttempts(quiz_id).filter((attempt) => !attempt.draft || hasAnswer(attempt));
}

/** Those that only this phone knows and that aren't handed in, be it a draft: their quiz goes on when it is opened. */
export function begunAttempts(quiz_id: Id): QuizResultRecord[] {
  return heldAttempts(quiz_id).filter((attempt) => !isFinished(attempt) && isTemporary(attempt.result_id));
}

/** Whatever the phone holds, drafts included. */
export function heldAttempts(quiz_id: Id): QuizResultRecord[] {
  const text = Platform.getQuizResultsByUid(quiz_id, state.OBJECT_USER_ID);
  return readJson<{ quiz_result: QuizResultRecord[] }>(text).quiz_result;
}

/**
 * The phone's record of the attempt that a quiz is shown with, which changes its id when the portal gets it; of a quiz
 * without one, the latest.
 */
export function storedAttempt({ nid, quiz_result }: Pick<TakenQuiz, "nid" | "quiz_result">) {
  const stored = storedAttempts(nid);
  if (!quiz_result) return stored.at(-1);
  const { result_id, time_start } = quiz_result;
  return stored.find((one) => one.result_id === result_id || Number(one.time_start) === Number(time_start));
}

/** The user's attempts that were made on this phone within a collection of tests. */
export function getTestCollectionQuizResult(collection: Id): { quiz_result: QuizResultRecord[] } {
  const text = Platform.getRelatedObjects(OBJECT_TEST_COLLECTION, collection, QUIZ_RESULT);
  const { quiz_result } = readJson<{ quiz_result: QuizResultRecord[] }>(text);
  return { quiz_result: quiz_result.filter(({ uid }) => uid === state.OBJECT_USER_ID) };
}

/** Keeps an attempt on the phone, below its quiz and the collection of tests that it belongs to. */
export function saveAttempt(attempt: QuizResultRecord, testCollectionId?: Id): void {
  quizResultSave(attempt.result_id, attempt.nid, JSON.stringify(attempt), testCollectionId);
}

/** The same for an attempt in its stored form, which may go under another id. */
export function quizResultSave(result_id: Id, quiz_id: Id, quiz_result: string, testCollectionId?: Id): void {
  guarded("quizResultSave", () => {
    Platform.saveObject(QUIZ_RESULT, result_id, "content", quiz_result);
    Platform.addRelation(OBJECT_QUIZ, quiz_id, QUIZ_RESULT, result_id);
    if (!testCollectionId) return;
    const course = CONTROLLER.getVariable("activecourseid") ?? "";
    Platform.addRelation(OBJECT_COURSE, course, OBJECT_TEST_COLLECTION, testCollectionId);
    Platform.addRelation(OBJECT_TEST_COLLECTION, testCollectionId, QUIZ_RESULT, result_id);
  });
}

/** One attempt as the portal has it; false when the session is over. */
export function getQuizResultFromResultId(
  quiz_result_id: Id,
): QuizResultRecord | typeof ERROR_MESSAGE | ReturnType<typeof onAccessDenied> {
  return guarded("getQuizResultFromResultId", () => {
    if (!Platform.getNetworkState()) return undefined;
    const query = { resultid: quiz_result_id, uid: state.OBJECT_USER_ID };
    const { status, data } = portalGet<QuizResultRecord>("/api/getquizresultfromid", query);
    if (status === 403) return onAccessDenied();
    return status === 200 ? data : ERROR_MESSAGE;
  });
}

/**
 * Starts an attempt on the portal, or takes up the open one when `resume` is "true". The result is its id or the text
 * of what went wrong; without a network `temp_result_id`.
 */
export function createResultId(
  nid: Id,
  temp_result_id: string,
  resume: "true" | "false",
  callback?: (outcome: string) => void,
): string | undefined {
  return guarded("createResultId", () => {
    if (!Platform.getNetworkState()) return handOver(temp_result_id, callback);
    const path = `/api/${OBJECT_QUIZ}/start`;
    const query = { quizid: nid, resume, uid: state.OBJECT_USER_ID };
    const idOf = (answer: PortalAnswer<{ resultid?: Id }>): string => {
      const started = outcomeOf(answer);
      return typeof started === "string" ? started : (started?.resultid ?? ERROR_MESSAGE);
    };
    if (!callback) return idOf(portalGet(path, query));
    portalGetInBackground<{ resultid?: Id }>("onCreateResultIdComplete", path, query, (answer) =>
      callback(idOf(answer)),
    );
    return undefined;
  });
}

function handOver(outcome: string, callback?: (outcome: string) => void): string | undefined {
  if (!callback) return outcome;
  callback(outcome);
  return undefined;
}

function outcomeOf<T extends object>(answer: PortalAnswer<T>): T | null | string {
  if (answer.status === 403) return USER_LOGOUT_ERROR;
  const reply = doneReply(answer);
  return reply === undefined ? ERROR_MESSAGE : reply;
}

/**
 * Sends one answer of an attempt that the portal knows. The outcome is its reply or the text of what went wrong, nothing
 * when nothing was sent; with a `callback` that gets it later.
 */
export function saveQuestionResult(
  result_id: string,
  quiz_id: Id,
  questResult: string,
  callback?: (outcome?: unknown) => void,
): unknown {
  return guarded("saveQuestionResult", () => {
    if (!Platform.getNetworkState() || isTemporary(result_id)) return callback?.();
    const path = `/api/${OBJECT_QUIZ}/updateresult`;
    const query = { quizid: quiz_id, resultid: result_id, uid: state.OBJECT_USER_ID };
    const body: QuestionResult = JSON.parse(questResult);
    if (!callback) return outcomeOf(portalPost<object>(path, query, body));
    portalPostInBackground<object>("onQuizResultSaveComplete", path, query, body, (answer) =>
      callback(outcomeOf(answer)),
    );
    return undefined;
  });
}

/** Closes an attempt on the portal; false when that failed. */
export function finishQuiz(quiz_id: Id, result_id: string): { eval_completed?: string } | false | undefined {
  return guarded("finishQuiz", () => {
    if (!Platform.getNetworkState() || isTemporary(result_id)) return undefined;
    const query = { quizid: quiz_id, resultid: result_id, uid: state.OBJECT_USER_ID };
    return doneReply(orSignIn(portalGet<{ eval_completed?: string }>(`/api/${OBJECT_QUIZ}/finish`, query))) || false;
  });
}

/** Takes attempts back on the portal; several ids are joined by commas. 200 when it did. */
export function deleteQuizAttempt(resultids: string): 200 | typeof ERROR_MESSAGE | undefined {
  return guarded("deleteQuizAttempt", () => {
    if (!Platform.getNetworkState()) {
      alert(INTERNET_ERROR);
      return undefined;
    }
    const path = `/api/delete${OBJECT_QUIZ}results`;
    const { status } = orSignIn(portalPost(path, { auth: AUTH_ENABLED }, { resultid: resultids }));
    return status === 200 ? 200 : ERROR_MESSAGE;
  });
}

/** What the portal's teacher has noted on an attempt. */
export function getQuizReview(result_id: Id): PortalAnswer<unknown> | undefined {
  return guarded("getQuizReview", () => {
    if (!Platform.getNetworkState()) {
      alert(INTERNET_ERROR);
      return undefined;
    }
    return portalGet(`/api/get${OBJECT_QUIZ}review`, { result_id });
  });
}
