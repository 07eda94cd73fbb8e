/*
 * Asks the portal for test collections, the four lists of tests and the reports on an attempt.
 * `list` and `report` build most of the exported functions from a path word, a handler name and a
 * reader, and `request` then fetches either directly or in the background. The readers `bare`,
 * `wrapped` and `explained` decide what a caller sees of the same answer: the plain data, the data
 * under `quiz`, or also the portal's reason for having none.
 */
import {
  AUTH_ENABLED,
  type PortalAnswer,
  portalGet,
  portalGetInBackground,
  portalPost,
  type Query,
} from "../../core/portal";
import { orSignIn } from "../../core/session";
import { state } from "../../core/state";
import { ERROR_MESSAGE, INTERNET_ERROR } from "../../edition/messages";
import { OBJECT_QUIZ } from "../../edition/words";
import type { Id, Numeric } from "../../host/contract";
import type {
  AccuracyReport,
  ComparisonReport,
  LevelRow,
  ListKind,
  QuestionFigures,
  ScoreCard,
  TestCollectionRecord,
  TestSeriesCounts,
  TestSeriesQuizEntry,
  TimeReport,
  TopicRow,
} from "./series-records";

/** 401: not subscribed. */
export type Refusal = 401 | typeof ERROR_MESSAGE;

/** The portal has no report to give. `data` is JSON text that says why. */
export interface NoReport {
  status: 201;
  data: string;
}

export type TestSeriesReportReply<T> = { quiz: T } | NoReport | Refusal;

type Groups = Id | Id[];
type Callback<R> = (result: R) => void;
/** Optional values; a function among them gets the result later, and the call itself gives nothing then. */
type More<R> = (Numeric | Callback<R> | undefined)[];

/**
 * Status 200 alone is not enough: data that is null or no object becomes ERROR_MESSAGE. An empty
 * array is an object, so an empty list comes through as `{ quiz: [] }`. Apart from that only 401
 * keeps its number.
 */
function wrapped<T>(answer: PortalAnswer<T>): { quiz: T } | Refusal {
  const { status, data } = orSignIn(answer);
  if (status === 200 && typeof data === "object" && data) return { quiz: data };
  return status === 401 ? status : ERROR_MESSAGE;
}

/**
 * Works for lists as well, because the refusals are a number and a string and so never objects.
 */
function bare<T>(answer: PortalAnswer<T>): T | Refusal {
  const reply = wrapped(answer);
  return typeof reply === "object" ? reply.quiz : reply;
}

/**
 * Status 201 has to be caught before `wrapped`, which would reduce it to ERROR_MESSAGE. The reason
 * is handed on as unparsed text.
 */
function explained<T>(answer: PortalAnswer<T>): TestSeriesReportReply<T> {
  return answer.status === 201 ? { status: 201, data: answer.text } : wrapped(answer);
}

function request<T, R>(
  handler: string,
  path: string,
  query: Query,
  read: (answer: PortalAnswer<T>) => R,
  more: More<R>,
) {
  // The callback may stand at any place among the values; if there are several functions, the last
  // one is used.
  const callback = more.findLast((value) => typeof value === "function");
  if (!callback) return read(portalGet<T>(path, query));
  // The reader runs before the callback, so a background caller gets the same shapes as a direct
  // one.
  portalGetInBackground<T>(handler, path, query, (answer) => callback(read(answer)));
  return undefined;
}

/**
 * A function leaves undefined in its place instead of being removed, so the other values keep
 * their positions: (callback, 2) gives [undefined, 2], and 2 is still the limit.
 */
function valuesOf<R>(more: More<R>): (Numeric | undefined)[] {
  return more.map((value) => (typeof value === "function" ? undefined : value));
}

/**
 * Several groups are joined by commas, so ["11", "12"] is sent as 11,12. A missing `nid` stays
 * undefined and does not appear in the address.
 */
function ofUser(groups: Groups, nid?: Id): Query {
  return { auth: AUTH_ENABLED, uid: state.OBJECT_USER_ID, nid, groups: String(groups) };
}

export function getTestCollection(groups: Groups, callback?: Callback<TestCollectionRecord[] | Refusal>) {
  const read = bare<TestCollectionRecord[]>;
  // Without a callback the list holds only undefined, and `request` answers directly.
  return request("onAsyncGetTestCollectionComplete", "/api/getalltest_collection", ofUser(groups), read, [callback]);
}

export function getTestSeriesCount(nid: Id, groups: Groups): TestSeriesCounts | Refusal {
  return bare(portalGet<TestSeriesCounts>("/api/test_collection/getcount", ofUser(groups, nid)));
}

/** `more`: the page and its size. */
function list(kind: ListKind, handler: string) {
  return (nid: Id, groups: Groups, ...more: More<{ quiz: TestSeriesQuizEntry[] } | Refusal>) => {
    // The first value is the page and the second its size. Page 0 is passed on as it is and
    // reaches the address.
    const [page, limit] = valuesOf(more);
    const query = { ...ofUser(groups, nid), page, limit };
    return request(handler, `/api/test_collection/${kind}${OBJECT_QUIZ}`, query, wrapped<TestSeriesQuizEntry[]>, more);
  };
}

export const getActiveQuizzes = list("active", "onAsyncGetActiveQuizzesComplete");
export const getUpcomingQuizzes = list("upcoming", "onAsyncGetUpcomingQuizzesComplete");
export const getAttemptedQuizzes = list("attempted", "onAsyncGetAttemptedQuizzesComplete");
export const getMissedQuizzes = list("missed", "onAsyncGetMissedQuizzesComplete");

const RESULTS = "/api/test_collection/result/";

/** Without a result id the portal takes the latest attempt. */
function ofAttempt(quiznid: Id, resultid?: Numeric): Query {
  // `||` drops an empty string and the number 0 as well as undefined, so none of them is sent as a
  // result id.
  return { quiznid, resultid: resultid || undefined };
}

/** `more`: the result id. */
function report<T>(word: string, handler: string, read: (answer: PortalAnswer<T>) => TestSeriesReportReply<T>) {
  // Only the first value is read as the result id; later ones serve at most as the callback.
  return (quiz_nid: Id, ...more: More<TestSeriesReportReply<T>>) =>
    request(handler, RESULTS + word, ofAttempt(quiz_nid, valuesOf(more)[0]), read, more);
}

export const getQuizzesComparisonChart = report<ComparisonReport>(
  "comparisonchart",
  "onAsyncGetQuizzesComparisonChartComplete",
  explained,
);
export const getQuizzesAccuracyManagementChart = report<AccuracyReport>(
  "accuracymanagement",
  "onAsyncGetQuizzesAccuracyManagementChartComplete",
  explained,
);
export const getQuizzesTimeManagementChart = report<TimeReport>(
  "timemanagement",
  "onAsyncGetQuizzesTimeManagementChartComplete",
  explained,
);
/**
 * This and the next report use `wrapped`, so for a test that was not taken the caller gets
 * ERROR_MESSAGE without a reason.
 */
export const getTopicWiseReport = report<TopicRow[]>("topicwisereport", "onAsyncGetTopicWiseReportComplete", wrapped);
export const getLevelWiseReport = report<Record<string, LevelRow>>(
  "levelwisereport",
  "onAsyncGetLevelWiseReportComplete",
  wrapped,
);

export function getAttemptedQuizzesScorecard(quiz_nid: Id, resultid?: Id): TestSeriesReportReply<ScoreCard> {
  return explained(portalGet<ScoreCard>(`${RESULTS}scorecard`, ofAttempt(quiz_nid, resultid)));
}

export function getQuestionsResultData(
  nid: Id,
  resultid: Id | undefined,
  group: Id,
): { result_data: QuestionFigures[] } | NoReport | typeof ERROR_MESSAGE | typeof INTERNET_ERROR {
  // Checked before the request, so that being offline has its own message and is not lost in
  // ERROR_MESSAGE below.
  if (!Platform.getNetworkState()) return INTERNET_ERROR;
  const query = { ...ofAttempt(nid, resultid), group };
  const reply = explained(portalPost<QuestionFigures[]>(`${RESULTS}questionslist`, query));
  // A 401 ends here too: callers of this function cannot tell a missing subscription from other
  // failures.
  if (typeof reply !== "object") return ERROR_MESSAGE;
  // Only a successful reply has `quiz`, which is renamed for the caller; a 201 reply goes on
  // unchanged.
  return "quiz" in reply ? { result_data: reply.quiz } : reply;
}
