import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { withProgress } from "../../core/progress";
import type { WorkoutRecord } from "../../core/records";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import {
  ERROR_MESSAGE,
  FILE_DOWNLOAD_IN_PROGRESS,
  FILE_NOT_AVAILABLE_AND_DOWNLOAD,
  INTERNET_ERROR,
  RESOURCE_ERROR,
} from "../../edition/messages";
import { OBJECT_BOOK, RESOURCE_TYPE_ASSESSMENT, RESOURCE_TYPE_QUIZ } from "../../edition/words";
import type { Id } from "../../host/contract";
import { getBatchScheduleOfCourse } from "../../services/catalog/schedule";
import { isArriving, isFileAvailable, itemRecord } from "../../services/files/availability";
import { isPackage, isPage, isPdf, isStreamed, versionOf } from "../../services/files/kinds";
import { admit } from "../../shell/assessment";
import { showDownloadDialog } from "../../shell/download-dialogs";
import { isResourcePlayable } from "../../shell/playable";
import { checkScheduleOfChaptersInCourse } from "../../shell/schedule";
import { isVideoViewable } from "../../shell/sequence";

/** A sub-skill, and the skill and group in which it was chosen. */
export interface SubskillPlace {
  catid: Id;
  groupid: Id;
  courseid: Id;
}

/** An item and where it stands in the content tree. The screen "Resource" is opened with it. */
export interface WorkoutPlace extends SubskillPlace {
  chapterid: Id;
  resourceid: Id;
  /** Store type of the item; "workout" when absent. */
  type?: string;
}

/** Opens a workout, or tells why it can't be opened now. */
export async function openWorkout(place: WorkoutPlace): Promise<void> {
  if (!passesGates(place)) return;
  await withProgress("Loading...", () => openByType(itemRecord(place.resourceid, place.type), place));
}

/** Notes that the student has chosen the workout. False after telling that it isn't its turn or its day. */
export function passesGates(place: WorkoutPlace): boolean {
  // What a notification has opened before is over.
  CONTROLLER.setVariables({
    activechapterid: place.chapterid,
    activeresourceid: place.resourceid,
    notificationType: "",
  });
  return isVideoViewable(place) !== false && isScheduled(place);
}

/** Whether the module is open today; tells when it is otherwise. */
export function isScheduled({ groupid, courseid, chapterid }: WorkoutPlace): boolean {
  return checkScheduleOfChaptersInCourse(getBatchScheduleOfCourse(groupid, courseid), chapterid, true);
}

/** The user streams everything, and can't now. */
export function lacksNetwork(): boolean {
  return state.USER_PRODUCT_TYPE === "online" && !Platform.getNetworkState();
}

/** Opens it past the gates of order and schedule. */
export function openByType(workout: WorkoutRecord, place: WorkoutPlace): void {
  const { type: kind, description } = workout;
  const isTest = kind === RESOURCE_TYPE_ASSESSMENT || kind === edition.RESOURCE_TYPE_TEST_COLLECTION;
  if (kind === RESOURCE_TYPE_QUIZ) openFlash(place);
  else if (isPage(kind) && !description) alert(RESOURCE_ERROR);
  else if (isTest || isPage(kind) || isPackage(kind) || kind === "Video" || isStreamed(workout)) {
    const opening = admit(workout, place);
    if (opening) CONTROLLER.loadView("Resource", opening);
  } else {
    // What only a portal knows comes here too, and ends in a message unless it has a file.
    kind satisfies "Document" | "Assignment" | "Test Collection";
    openDocument(workout, place);
  }
}

export function isAllowed(place: WorkoutPlace, type: string): boolean {
  const { resourceid, courseid, catid } = place;
  return isResourcePlayable(resourceid, courseid, place.type ?? type, { catid, params: place }) !== false;
}

function openFlash(place: WorkoutPlace): void {
  if (lacksNetwork()) alert(INTERNET_ERROR);
  else CONTROLLER.loadView("Resource", { ...place, type: RESOURCE_TYPE_QUIZ });
}

function openDocument(document: WorkoutRecord, place: WorkoutPlace): void {
  const { courseid, chapterid, catid: searchcatid } = place;
  const file = isFileAvailable(document.nid, versionOf(document), courseid, "ebook");
  if (state.USER_PRODUCT_TYPE === "offline" && file?.filestatus === "Not Available") {
    showDownloadDialog(FILE_NOT_AVAILABLE_AND_DOWNLOAD, document, { type: OBJECT_BOOK, courseid });
  } else if (state.USER_PRODUCT_TYPE === "hybrid" && isArriving(file) && !Platform.getNetworkState()) {
    alert(FILE_DOWNLOAD_IN_PROGRESS);
  } else if (isAllowed(place, OBJECT_BOOK)) {
    if (isPdf(document)) CONTROLLER.loadView("BookItem", { ...document, courseid, chapterid, searchcatid });
    else if (CONTROLLER.getVariable("activeresourcepath")) CONTROLLER.loadView("Resource", place);
    else alert(ERROR_MESSAGE);
  }
}
