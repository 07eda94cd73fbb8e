import { readJson } from "../../core/json";
import { guarded } from "../../core/log";
import { AUTH_ENABLED, type PortalAnswer, portalAddress, portalGet, portalGetInBackground } from "../../core/portal";
import { orSignIn } from "../../core/session";
import { state } from "../../core/state";
import { switches } from "../../edition/switches";
import { OBJECT_GROUP, OBJECT_QUIZ } from "../../edition/words";
import type { DownloadRequest, Id, Numeric } from "../../host/contract";
import { showInProgressMessage, showProgressBar } from "../files/display";
import type { QuizRecord } from "./records";

type QuizList = { quiz: QuizRecord[] } | "";

/** The quizzes of a group; from the portal when the phone has none or `forceOnlineCall` is true. */
export function getQuizByGroup(groupid: Id, forceOnlineCall = false): { activity: QuizRecord[] } | undefined {
  return guarded("getQuizByGroup", () => {
    const text = forceOnlineCall ? "" : Platform.getRelatedObjects(OBJECT_GROUP, groupid, OBJECT_QUIZ);
    const stored: { activity?: QuizRecord[] } = text ? readJson(text) : {};
    if (stored.activity?.length) return { activity: stored.activity };
    const query = { uid: state.OBJECT_USER_ID, groups: groupid };
    const { status, data } = orSignIn(portalGet<QuizRecord[]>(`/api/getall${OBJECT_QUIZ}`, query));
    return { activity: (status === 200 && data) || [] };
  });
}

type ListCallback = (quizzes: QuizList) => void;

/**
 * The quizzes of one type for the given groups, or "". `more` are, as far as given, the size of a page, its number and
 * the text to search for; a function at the end gets the list later.
 */
export function getAllQuizzes(
  groups: Id[] | Id,
  type: string,
  always_available: boolean | string,
  ...more: (Numeric | ListCallback | undefined)[]
): QuizList | undefined {
  return guarded("getAllQuizzes", () => {
    const callback = more.find((value) => typeof value === "function");
    const [limit, page, search_text] = more.map((value) => (typeof value === "function" ? undefined : value));
    const path = `/api/getall${OBJECT_QUIZ}`;
    const query = {
      uid: state.OBJECT_USER_ID,
      groups: String(groups),
      type,
      always_available,
      limit,
      page,
      search_text: search_text || undefined,
    };
    if (!callback) return listOf(portalGet<QuizRecord[]>(path, query));
    portalGetInBackground<QuizRecord[]>("onAsyncGetAllQuizzesComplete", path, query, (answer) =>
      callback(listOf(answer)),
    );
    return undefined;
  });
}

/** A quiz with how often the user has taken it. */
export type ListedQuiz = QuizRecord & { attempts_count?: Numeric };

/** The user's quizzes by sub-skill, or "". */
export function getAllModuleQuizzes(): { quiz: { course_title?: string; quizes?: ListedQuiz[] }[] } | "" | undefined {
  return guarded("getAllModuleQuizzes", () =>
    listOf(
      portalGet<{ course_title?: string; quizes?: ListedQuiz[] }[]>(`/api/getallsubskill${OBJECT_QUIZ}`, {
        uid: state.OBJECT_USER_ID,
      }),
    ),
  );
}

function listOf<T>(answer: PortalAnswer<T[]>): { quiz: T[] } | "" {
  const { status, data } = orSignIn(answer);
  return status === 200 && data ? { quiz: data } : "";
}

/** What the phone stores under the type "quiz"; quizzes themselves are activities. */
export function getAllQuiz(): { quiz: QuizRecord[] } | undefined {
  return guarded("getAllQuiz", () => readJson(Platform.getObjectsOfType("quiz") || `{"quiz":[]}`));
}

/** Queues the package of a quiz and shows its progress in the list. */
export function downloadQuiz(quizdata: QuizRecord, _download_complete_url: string, downloadmessage: string): void {
  guarded("downloadQuiz", () => {
    const { nid, changed } = quizdata;
    const request: DownloadRequest = {
      objectid: nid,
      objecttype: "resource",
      serverurl: portalAddress(`/api/download${OBJECT_QUIZ}`, { quizid: nid, auth: AUTH_ENABLED }),
      localurl: `video/${nid}/${nid}_${changed}.zip`,
      message: downloadmessage,
      sync: switches.FILE_DOWNLOAD_ASYNC,
      onComplete: "",
      format: "",
      youtubeid: changed,
      type: "content",
    };
    Platform.downloadFile(JSON.stringify(request));
    showProgressBar(nid);
    showInProgressMessage(quizdata);
  });
}
