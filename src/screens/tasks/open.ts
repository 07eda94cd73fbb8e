import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import type { WorkoutRecord } from "../../core/records";
import { onAccessDenied } from "../../core/session";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import {
  FILE_DOWNLOAD_IN_PROGRESS,
  FILE_NOT_AVAILABLE_AND_DOWNLOAD,
  INTERNET_ERROR,
  OPERATION_ERROR,
  PROBLEM_STARTING_QUIZ_MSG,
  QUIZ_END_DATE_ERROR_MESSAGE,
  RESOURCE_ERROR,
} from "../../edition/messages";
import {
  OBJECT_BOOK,
  OBJECT_VIDEO,
  RESOURCE_TYPE_HTML,
  RESOURCE_TYPE_LINK,
  RESOURCE_TYPE_QUIZ,
} from "../../edition/words";
import type { Id } from "../../host/contract";
import { isFileAvailable } from "../../services/files/availability";
import { versionOf } from "../../services/files/kinds";
import { getQuestionsForQuiz, getQuiz } from "../../services/quiz/quiz-data";
import { makeRoomForQuiz, quizScreen } from "../../shell/begin-quiz";
import { showDownloadDialog, showUserSubscriptionError } from "../../shell/download-dialogs";
import { isOutsideItsTime } from "../../shell/quiz-gate";
import { isArriving, isSourcePlayable } from "../../shell/source-gate";

// The screen that shows a task's item or quiz reports the task to the portal. Each has its own names for id and status.

export function takeQuiz(nid: Id, task_id: string, status: string): void {
  const quiz = getQuiz(nid);
  if (!quiz) return;
  if (typeof quiz !== "object" || !getQuestionsForQuiz(nid)) {
    alert(PROBLEM_STARTING_QUIZ_MSG);
  } else if (isOutsideItsTime(quiz)) {
    alert(QUIZ_END_DATE_ERROR_MESSAGE);
  } else {
    state.TASK_MODE = "true";
    makeRoomForQuiz();
    CONTROLLER.loadView(quizScreen(quiz.type), { nid, embed: false, task_id, status });
  }
}

export function watchContent(resourceid: Id, taskid: string, task_status: string): void {
  const item = storedRecord(OBJECT_VIDEO, resourceid);
  if (!item) {
    alert(OPERATION_ERROR);
    return;
  }
  const catid = CONTROLLER.getVariable("activecatid");
  const courseid = CONTROLLER.getVariable("activecourseid") ?? "";
  const groupid = CONTROLLER.getVariable("activegroupid");
  const task = { courseid, mode: "task", task_status } as const;
  const params = { ...task, catid, groupid, resourceid, taskid };
  const isFlash = item.type === RESOURCE_TYPE_QUIZ;

  if (item.type === "Video") {
    const preview = () => CONTROLLER.loadView("UnsubscribedResource", params);
    const opening = { resourceid, courseid, catid, type: OBJECT_VIDEO };
    if (isSourcePlayable(opening, (status) => checkResourceStatus(status, preview)) === false) return;
    CONTROLLER.loadView("Resource", params);
  } else if (isFlash || item.type === RESOURCE_TYPE_HTML || item.source === RESOURCE_TYPE_LINK) {
    CONTROLLER.loadView("Resource", isFlash ? { ...params, type: RESOURCE_TYPE_QUIZ } : params);
  } else {
    if (!isReadable(item, courseid)) return;
    const book = { ...item, ...task, task_id: taskid, updateVideoViewHistory: "false" };
    CONTROLLER.loadView("BookItem", book);
  }
  state.TASK_MODE = "true";
}

/** Unlike a lesson, a task tries no new sign-in, and a missing file refuses it. `preview`: what a video shows instead. */
function checkResourceStatus(status: number | undefined, preview = showUserSubscriptionError): boolean {
  if (status === 403) onAccessDenied();
  else if (status === 401) preview();
  else if (status !== 200) alert(RESOURCE_ERROR);
  return status === 200;
}

function isReadable(item: WorkoutRecord, courseid: Id): boolean {
  const file = isFileAvailable(item.nid, versionOf(item), courseid, "ebook");
  const isMissing = file?.filestatus === "Not Available";
  if (isMissing && state.USER_PRODUCT_TYPE === "offline")
    showDownloadDialog(FILE_NOT_AVAILABLE_AND_DOWNLOAD, item, { type: OBJECT_BOOK, courseid });
  else if (isMissing && !Platform.getNetworkState()) alert(INTERNET_ERROR);
  else if (isArriving(file)) alert(FILE_DOWNLOAD_IN_PROGRESS);
  else return true;
  return false;
}
