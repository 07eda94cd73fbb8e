import { CONTROLLER } from "../core/controller";
import { alert } from "../core/dialogs";
import { byId } from "../core/dom";
import type { WorkoutRecord } from "../core/records";
import { state } from "../core/state";
import { storedRecord } from "../core/store";
import {
  FILE_DOWNLOAD_IN_PROGRESS,
  FILE_NOT_AVAILABLE_AND_DOWNLOAD,
  INTERNET_ERROR,
  PROBLEM_STARTING_QUIZ_MSG,
  QUIZ_END_DATE_ERROR_MESSAGE,
  TRY_LATER_ERROR,
} from "../edition/messages";
import {
  OBJECT_BOOK,
  OBJECT_VIDEO,
  RESOURCE_TYPE_HTML,
  RESOURCE_TYPE_LINK,
  RESOURCE_TYPE_QUIZ,
} from "../edition/words";
import type { Id } from "../host/contract";
import { isFileAvailable } from "../services/files/availability";
import { versionOf } from "../services/files/kinds";
import { getQuestionsForQuiz, getQuiz } from "../services/quiz/quiz-data";
import { makeRoomForQuiz, quizScreen } from "./begin-quiz";
import { showDownloadDialog } from "./download-dialogs";
import { isResourcePlayable } from "./playable";
import { isOutsideItsTime } from "./quiz-gate";

/** A task that asks for a workout. */
interface WatchTask {
  resourceid: Id;
  courseid: Id;
  chapterid?: Id;
  taskid: Id;
  task_status: Id;
}

/** Opens the workout that a teacher has set, whatever its turn in the sub-skill. */
export function watchContent(task: WatchTask): void {
  const workout = storedRecord(OBJECT_VIDEO, task.resourceid);
  const catid = CONTROLLER.getVariable("activecatid");
  const params = { ...task, catid, groupid: CONTROLLER.getVariable("activegroupid"), mode: "task" as const };
  if (!workout) {
    alert(TRY_LATER_ERROR);
  } else if (workout.type === "Video") {
    if (isResourcePlayable(workout.nid, task.courseid, OBJECT_VIDEO, { catid, params }) === false) return;
    state.SCROLL_POSITION = byId("content_wrapper")?.scrollTop ?? "";
    CONTROLLER.loadView("Resource", params);
  } else if (
    ![RESOURCE_TYPE_QUIZ, RESOURCE_TYPE_HTML].includes(workout.type) &&
    workout.source !== RESOURCE_TYPE_LINK
  ) {
    openDocument(workout, task);
  } else if (state.USER_PRODUCT_TYPE !== "offline" && !Platform.getNetworkState()) {
    alert(INTERNET_ERROR);
  } else {
    CONTROLLER.loadView("Resource", workout.type === RESOURCE_TYPE_QUIZ ? { ...params, type: workout.type } : params);
  }
}

function openDocument(workout: WorkoutRecord, { courseid, taskid, task_status }: WatchTask): void {
  const file = isFileAvailable(workout.nid, versionOf(workout), courseid, "ebook");
  const isMissing = file?.filestatus === "Not Available";
  if (isMissing && state.USER_PRODUCT_TYPE === "offline") {
    showDownloadDialog(FILE_NOT_AVAILABLE_AND_DOWNLOAD, workout, { type: OBJECT_BOOK, courseid });
  } else if (isMissing && state.USER_PRODUCT_TYPE === "hybrid" && !Platform.getNetworkState()) {
    alert(INTERNET_ERROR);
  } else if (file?.filestatus === "In Progress" && file.version !== "old") {
    alert(FILE_DOWNLOAD_IN_PROGRESS);
  } else {
    const task = { mode: "task", task_id: taskid, task_status, updateVideoViewHistory: "false" } as const;
    CONTROLLER.loadView("BookItem", { ...workout, courseid, ...task });
  }
}

/** Starts the quiz that a teacher has set, or tells why it can't be taken. */
export function takeQuiz(nid: Id, task_id: Id, status: Id): void {
  const quiz = getQuiz(nid);
  if (typeof quiz !== "object" || !getQuestionsForQuiz(nid, quiz.changed)) {
    alert(PROBLEM_STARTING_QUIZ_MSG);
  } else if (isOutsideItsTime(quiz)) {
    alert(QUIZ_END_DATE_ERROR_MESSAGE);
  } else {
    makeRoomForQuiz();
    CONTROLLER.loadView(quizScreen(quiz.type), { nid, embed: false, task_id, status });
  }
}
