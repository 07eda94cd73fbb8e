import { CONTROLLER } from "../core/controller";
import { alert } from "../core/dialogs";
import type { WorkoutRecord } from "../core/records";
import { state } from "../core/state";
import { storedRecord } from "../core/store";
import {
  FILE_DOWNLOAD_IN_PROGRESS,
  FILE_NOT_AVAILABLE_AND_DOWNLOAD,
  INTERNET_ERROR,
  OPERATION_ERROR,
  PROBLEM_STARTING_QUIZ_MSG,
  QUIZ_END_DATE_ERROR_MESSAGE,
} from "../edition/messages";
import { OBJECT_BOOK, OBJECT_VIDEO, RESOURCE_TYPE_HTML, RESOURCE_TYPE_QUIZ } from "../edition/words";
import type { Id, Numeric } from "../host/contract";
import { isArriving, isFileAvailable } from "../services/files/availability";
import { isPdf, isStreamed, versionOf } from "../services/files/kinds";
import { getQuestionsForQuiz, getQuiz } from "../services/quiz/quiz-data";
import { admit } from "./assessment";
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
  task_status: Numeric;
}

type TaskOpening = WatchTask & { catid?: Id; groupid?: Id; mode: "task" };

/** Whether a task's video may be played; false after telling why not. */
export type VideoGate = (params: TaskOpening) => boolean | undefined;

const asInLesson: VideoGate = (params) =>
  isResourcePlayable(params.resourceid, params.courseid, OBJECT_VIDEO, { catid: params.catid, params });

// The screen that shows a task's item or quiz reports the task to the portal. Each has its own names for id and status.

/** Opens the workout that a teacher has set, whatever its turn in the sub-skill. */
export function watchContent(task: WatchTask, mayPlay = asInLesson): void {
  const workout = storedRecord(OBJECT_VIDEO, task.resourceid);
  if (!workout) {
    alert(OPERATION_ERROR);
    return;
  }
  if (workout.type === "Document" && isPdf(workout) && !isStreamed(workout)) {
    openDocument(workout, task);
    return;
  }
  const catid = CONTROLLER.getVariable("activecatid");
  const groupid = CONTROLLER.getVariable("activegroupid");
  const opening = admitTask(workout, { ...task, catid, groupid, mode: "task" }, mayPlay);
  if (opening) CONTROLLER.loadView("Resource", opening);
}

/** What the viewer is opened with; nothing after telling why not. */
function admitTask(workout: WorkoutRecord, params: TaskOpening, mayPlay: VideoGate): ReturnType<typeof admit> {
  const { type } = workout;
  if (type === "Video") return mayPlay(params) === false ? undefined : params;
  const isFlash = type === RESOURCE_TYPE_QUIZ;
  const onlyNeedsNetwork = isFlash || type === RESOURCE_TYPE_HTML || isStreamed(workout);
  if (!onlyNeedsNetwork) return admit(workout, params);
  if (state.USER_PRODUCT_TYPE !== "offline" && !Platform.getNetworkState()) {
    alert(INTERNET_ERROR);
    return undefined;
  }
  return isFlash ? { ...params, type } : params;
}

function openDocument(workout: WorkoutRecord, { courseid, taskid, task_status }: WatchTask): void {
  const file = isFileAvailable(workout.nid, versionOf(workout), courseid, "ebook");
  const isMissing = file?.filestatus === "Not Available";
  if (isMissing && state.USER_PRODUCT_TYPE === "offline") {
    showDownloadDialog(FILE_NOT_AVAILABLE_AND_DOWNLOAD, workout, { type: OBJECT_BOOK, courseid });
  } else if (isMissing && !Platform.getNetworkState()) alert(INTERNET_ERROR);
  else if (isArriving(file)) alert(FILE_DOWNLOAD_IN_PROGRESS);
  else {
    const task = { mode: "task", task_id: taskid, task_status, updateVideoViewHistory: "false" } as const;
    CONTROLLER.loadView("BookItem", { ...workout, courseid, ...task });
  }
}

/** Starts the quiz that a teacher has set, or tells why it can't be taken. */
export function takeQuiz(nid: Id, task_id: Id, status: Numeric): void {
  const quiz = getQuiz(nid);
  if (!quiz) return;
  if (typeof quiz !== "object" || !getQuestionsForQuiz(nid, quiz.changed)) alert(PROBLEM_STARTING_QUIZ_MSG);
  else if (isOutsideItsTime(quiz)) alert(QUIZ_END_DATE_ERROR_MESSAGE);
  else {
    makeRoomForQuiz();
    CONTROLLER.loadView(quizScreen(quiz.type), { nid, embed: false, task_id, status });
  }
}
