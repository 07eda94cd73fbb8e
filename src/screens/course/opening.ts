import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { withProgress } from "../../core/progress";
import type { WorkoutRecord } from "../../core/records";
import { state } from "../../core/state";
import { ERROR_MESSAGE, FILE_NOT_AVAILABLE_AND_DOWNLOAD, INTERNET_ERROR, RESOURCE_ERROR } from "../../edition/messages";
import {
  OBJECT_BOOK,
  OBJECT_VIDEO,
  RESOURCE_TYPE_ASSESSMENT,
  RESOURCE_TYPE_LINK,
  RESOURCE_TYPE_QUIZ,
} from "../../edition/words";
import type { Id } from "../../host/contract";
import { getBatchScheduleOfCourse } from "../../services/catalog/schedule";
import { isFileAvailable, itemRecord } from "../../services/files/availability";
import { isPackage, isPdf, versionOf } from "../../services/files/kinds";
import { hasQuestions, quizToTake } from "../../shell/assessment";
import { showDownloadDialog } from "../../shell/download-dialogs";
import { isResourcePlayable } from "../../shell/playable";
import { checkScheduleOfChaptersInCourse } from "../../shell/schedule";
import { isVideoViewable } from "../../shell/sequence";

/** An item and where it stands in the content tree. The screen "Resource" is opened with it. */
export interface WorkoutPlace {
  catid: Id;
  groupid: Id;
  courseid: Id;
  chapterid: Id;
  resourceid: Id;
  /** Store type of the item; "workout" when absent. */
  type?: string;
}

/** Opens a workout, or tells why it can't be opened now. */
export async function openWorkout(place: WorkoutPlace): Promise<void> {
  const { groupid, courseid, chapterid, resourceid } = place;
  CONTROLLER.setVariable("activechapterid", chapterid);
  CONTROLLER.setVariable("activeresourceid", resourceid);
  // What a notification has opened before is over.
  CONTROLLER.setVariable("notificationType", "");
  if (isVideoViewable(place) === false) return;
  if (!checkScheduleOfChaptersInCourse(getBatchScheduleOfCourse(groupid, courseid), chapterid, true)) return;
  await withProgress("Loading...", () => openByType(itemRecord(resourceid, place.type), place));
}

function openByType(workout: WorkoutRecord, place: WorkoutPlace): void {
  const { type, source, description } = workout;
  const isPage = type.toLowerCase() === "html";
  if (type === RESOURCE_TYPE_ASSESSMENT) openAssessment(workout, place);
  else if (type === RESOURCE_TYPE_QUIZ) openFlash(place);
  else if (isPage && !description) alert(RESOURCE_ERROR);
  else if (isPage || type === "Video" || source === RESOURCE_TYPE_LINK || isPackage(workout)) {
    if (isAllowed(place, OBJECT_VIDEO)) CONTROLLER.loadView("Resource", place);
  } else openDocument(workout, place);
}

function isAllowed(place: WorkoutPlace, type: string): boolean {
  const { resourceid, courseid, catid } = place;
  return isResourcePlayable(resourceid, courseid, place.type ?? type, { catid, params: place }) !== false;
}

function openAssessment(workout: WorkoutRecord, place: WorkoutPlace): void {
  const quiz = quizToTake(workout, place.courseid);
  if (quiz && hasQuestions(quiz)) CONTROLLER.loadView("Resource", place);
}

function openFlash(place: WorkoutPlace): void {
  if (state.USER_PRODUCT_TYPE === "online" && !Platform.getNetworkState()) alert(INTERNET_ERROR);
  else CONTROLLER.loadView("Resource", { ...place, type: RESOURCE_TYPE_QUIZ });
}

function openDocument(document: WorkoutRecord, place: WorkoutPlace): void {
  const { courseid, chapterid } = place;
  if (mustBeDownloaded(document, courseid)) {
    showDownloadDialog(FILE_NOT_AVAILABLE_AND_DOWNLOAD, document, { type: OBJECT_BOOK, courseid });
  } else if (isAllowed(place, OBJECT_BOOK)) {
    if (isPdf(document)) CONTROLLER.loadView("BookItem", { ...document, courseid, chapterid });
    else if (CONTROLLER.getVariable("activeresourcepath")) CONTROLLER.loadView("Resource", place);
    else alert(ERROR_MESSAGE);
  }
}

function mustBeDownloaded(document: WorkoutRecord, courseid: Id): boolean {
  if (state.USER_PRODUCT_TYPE !== "offline") return false;
  return isFileAvailable(document.nid, versionOf(document), courseid, "ebook")?.filestatus === "Not Available";
}
