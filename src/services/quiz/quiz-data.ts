import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { byId } from "../../core/dom";
import { readJson } from "../../core/json";
import { guarded } from "../../core/log";
import { AUTH_ENABLED, asSent, portalGet, portalPost } from "../../core/portal";
import { orSignIn } from "../../core/session";
import { state } from "../../core/state";
import { saveRecord } from "../../core/store";
import { edition } from "../../edition/edition";
import { ERROR_MESSAGE, INTERNET_ERROR, NO_QOTD_ERROR } from "../../edition/messages";
import { switches } from "../../edition/switches";
import { OBJECT_QUESTION, OBJECT_QUIZ } from "../../edition/words";
import type { FileStatus, Id } from "../../host/contract";
import { isFileAvailable } from "../files/availability";
import { updateQuestionLocale, updateQuizLocale } from "./languages";
import { withLocalFiles } from "./local-files";
import type { QuestionRecord, QuizRecord } from "./records";

type QuestionList = { question: QuestionRecord[] };

/**
 * A quiz as the phone has it, else from the portal; with `newquiz` always from the portal. "error" when the portal
 * refuses, nothing when there is no such quiz.
 */
export function getQuiz(quiz_nid: Id, newquiz = false): QuizRecord | typeof INTERNET_ERROR | "error" | undefined {
  return guarded("getQuiz", () => {
    const text = newquiz ? "" : Platform.getObjectProperty(OBJECT_QUIZ, quiz_nid, "content");
    const found = text ? [readJson<QuizRecord | QuizRecord[]>(text)].flat() : fetchQuiz(quiz_nid);
    if (typeof found === "string") return found;
    const quiz: QuizRecord | undefined = found[0];
    if (!quiz) return undefined;
    const isOnPhone = fileOfQuiz(quiz_nid, quiz.changed)?.filestatus === "Available";
    return updateQuizLocale(isOnPhone ? JSON.parse(withLocalFiles(JSON.stringify(quiz), quiz_nid)) : quiz);
  });
}

function fetchQuiz(nid: Id): QuizRecord[] | typeof INTERNET_ERROR | "error" {
  if (!Platform.getNetworkState()) return INTERNET_ERROR;
  const isOfTheDay = CONTROLLER.getVariable("quizoftheday") === "true";
  const answer = isOfTheDay ? quizOfTheDay() : portalGet<QuizRecord[]>(`/api/get${OBJECT_QUIZ}fromid`, { nid });
  if (needed(answer).status !== 200) return "error";
  if (answer.data?.[0] && !isOfTheDay) saveRecord(OBJECT_QUIZ, nid, asSent(answer)[0]);
  return answer.data ?? [];
}

/** Without its quiz a tap leads nowhere, but a video goes on when a break can't be had. */
function needed<A extends { status: number }>(answer: A): A {
  return state.BREAK_MODE === "true" ? answer : orSignIn(answer);
}

function quizOfTheDay() {
  return portalGet<QuizRecord[]>(`/api/get${OBJECT_QUIZ}ofday`, { auth: AUTH_ENABLED, uid: state.OBJECT_USER_ID });
}

/** Today's quiz, 403 when the session is over, or the text of what went wrong. */
export function getQuizOfTheDay(): QuizRecord | 403 | string | undefined {
  return guarded("getQuizOfTheDay", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    const { status, data } = quizOfTheDay();
    if (status === 200 && data) return data[0] ?? NO_QOTD_ERROR;
    return status === 403 ? 403 : ERROR_MESSAGE;
  });
}

/** The questions of a quiz: from its package on the phone, else from the portal. "" when they can't be had. */
export function getQuestionsForQuiz(quiz_nid: Id, quiz_changed = ""): QuestionList | "" | undefined {
  return guarded("getQuestionsForQuiz", () => {
    const file = fileOfQuiz(quiz_nid, quiz_changed);
    // The list of quizzes dims the entry that was tapped.
    byId(`quiz_nid${quiz_nid}`)?.style.removeProperty("opacity");
    if (file?.filestatus === "Available") {
      CONTROLLER.setVariable("resourcevvhmode", 0);
      return readQuestions(quiz_nid, file, quiz_changed);
    }
    if (state.USER_PRODUCT_TYPE === "offline") return "";
    if (!Platform.getNetworkState()) {
      alert(INTERNET_ERROR);
      return "";
    }
    CONTROLLER.setVariable("resourcevvhmode", 1);
    return fetchQuestions(quiz_nid, `video/${quiz_nid}/${quiz_nid}.quiz`);
  });
}

function fileOfQuiz(nid: Id, version: string): FileStatus | undefined {
  return isFileAvailable(nid, version, "", "quiz");
}

function readQuestions(nid: Id, { version, youtubeid }: FileStatus, changed: string): QuestionList | "" {
  const text = edition.PLATFORM_VERSION >= 4 ? storedText(nid, youtubeid) : olderText(nid, version, youtubeid, changed);
  if (!text) return "";
  // The list stands in its file as a JSON string, in some files once more.
  let questions: unknown = text;
  for (let wrap = 0; wrap < 3 && typeof questions === "string"; wrap++) questions = JSON.parse(questions);
  if (!Array.isArray(questions)) throw new Error(`the file of quiz ${nid} holds no questions`);
  if (questions.length === 0) return "";
  return updateQuestionLocale({ question: readJson(withLocalFiles(JSON.stringify(questions), nid)) });
}

function storedText(nid: Id, stamp: string): string {
  const path = `/video/${nid}/${nid}_${stamp}.quiz`;
  const text =
    switches.GET_DATA_FROMFILESYSTEM === "true"
      ? Platform.getDataFromFileSystem(path)
      : Platform.getDataFromInternalFileSystem(path);
  if (!text) {
    Client.closeProgressBar();
    alert("Something went wrong");
  }
  return text;
}

/** Older phones name the file after the version that was asked for. */
function olderText(nid: Id, version: FileStatus["version"], stamp: string, changed: string): string {
  const suffix = stamp && `_${version === "new" ? changed : stamp}`;
  return Platform.getDataFromFileSystem(`video/${nid}/${nid}${suffix}.quiz`);
}

function fetchQuestions(nid: Id, path: string): QuestionList | "" {
  const { status, data, text } = needed(
    portalGet<QuestionRecord[]>(`/api/get${OBJECT_QUESTION}sfor${OBJECT_QUIZ}`, { nid }),
  );
  if (status !== 200) return "";
  if (!data) throw new Error(`the questions of quiz ${nid} can't be read`);
  Platform.saveDataToFileSystem(path, text);
  return updateQuestionLocale({ question: data });
}

/** Keeps the question lists of several quizzes on the phone. */
export function downloadQuestionsOfQuiz(quiz_nids: Id[]): void {
  for (const nid of quiz_nids)
    guarded("downloadQuestionsOfQuiz", () => fetchQuestions(nid, `video1/${nid}/${nid}.quiz`));
}

/** One question, as a video's break asks it. */
export function getQuestionFromId(nid: Id): { questiondata: QuestionRecord[] } | string | undefined {
  return guarded("getQuestionFromId", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    const { status, data } = portalPost<QuestionRecord[]>("/api/getQuestionFromId", { nid });
    return status === 200 && data ? { questiondata: data } : ERROR_MESSAGE;
  });
}
