import type { ActivityRecord, WorkoutRecord } from "../../core/records";
import { storedAsSent } from "../../core/store";
import { switches } from "../../edition/switches";
import {
  OBJECT_BOOK,
  OBJECT_CHAPTER,
  OBJECT_COURSE,
  OBJECT_QUIZ,
  OBJECT_SUPPORT_DOCS,
  OBJECT_VIDEO,
  OBJECT_VIDEO_INDEX,
  RESOURCE_TYPE_LINK,
} from "../../edition/words";
import type { PendingEvent } from "../../host/contract";
import { saveTrimmed } from "../catalog/trim";
import { isPackage } from "../files/kinds";
import { getResourceLocalPath } from "../files/paths";
import { deletePoster, downloadResourcePosterImage } from "../files/posters";
import { saveActivity, saveBook, saveItem } from "./bootstrap";
import { downloadResourceAsync, getResourcePathFromUrl, type ItemType, refreshFile } from "./item-files";
import { applyAtOnce } from "./pending";
import { leaveGroups } from "./relations";

// What has a file: workouts, supporting documents, books and activities. With a parent's id the list is all that the
// parent has; without one the records stay where they hang.

export function downloadPendingResourcesforChapters(
  workouts: WorkoutRecord[],
  event: PendingEvent,
  moduleId?: string,
): void {
  applyAtOnce(workouts, event, (workout) =>
    replaceItem(OBJECT_VIDEO, workout, (item) => saveItem(OBJECT_VIDEO, item, moduleId)),
  );
}

/** A workout that has changed itself. */
export function downloadPendingResourceContentMeta(workouts: WorkoutRecord[], event: PendingEvent): void {
  applyAtOnce(workouts, event, (workout) => {
    const stored = replaceItem(OBJECT_VIDEO, workout, (item) => saveItem(OBJECT_VIDEO, item));
    if (switches.DOWNLOAD_CONTENT_THROUGH_SYNC === "true") {
      const isThere = stored && Platform.isFilePresentInDocRoot(getResourceLocalPath(stored) ?? "");
      downloadResourceAsync(workout.nid, (isThere ? stored : workout).youtube_id, isThere ? "modified" : "created");
    }
    if (switches.DELETE_DOC_THROUGH_SYNC === "true" && stored?.type === "Document" && stored.source === "Upload") {
      if (stored.url) Platform.deleteFileFromInternalMemory(stored.nid);
      else console.log(`The document ${stored.nid} has no file to delete.`);
    }
  });
}

export function downloadPendingSupportDocsforChapter(
  documents: WorkoutRecord[],
  event: PendingEvent,
  moduleId?: string,
): void {
  if (moduleId) Platform.removeRelationOfType(OBJECT_CHAPTER, moduleId, OBJECT_SUPPORT_DOCS);
  applyAtOnce(documents, event, (document) =>
    replaceItem(OBJECT_SUPPORT_DOCS, document, (item) => saveItem(OBJECT_SUPPORT_DOCS, item, moduleId)),
  );
}

export function downloadPendingBooksforCourse(books: WorkoutRecord[], event: PendingEvent, subskillId?: string): void {
  if (subskillId) Platform.removeRelationOfType(OBJECT_COURSE, subskillId, OBJECT_BOOK);
  applyAtOnce(books, event, (book, position) =>
    replaceItem(OBJECT_BOOK, book, (item) => saveBook(item, subskillId, position)),
  );
}

export function downloadPendingquiz(activities: ActivityRecord[], event: PendingEvent): void {
  downloadPendingQuizOfCourse(activities, event);
}

export function downloadPendingQuizOfCourse(
  activities: ActivityRecord[],
  event: PendingEvent,
  subskillId?: string,
): void {
  if (subskillId) Platform.removeRelationOfType(OBJECT_COURSE, subskillId, OBJECT_QUIZ);
  applyAtOnce(activities, event, (activity, position) => {
    const stored = storedAsSent(OBJECT_QUIZ, activity.nid);
    if (stored) refreshFile(stored.nid, stored.changed, activity.changed, OBJECT_QUIZ);
    leaveGroups(OBJECT_QUIZ, activity.nid, stored?.groups, activity.groups);
    saveActivity(activity, subskillId, position);
  });
}

/** The sections of one video. */
export function downloadPendingVideoIndex(index: { nid: string; clipping_nid: string }, event: PendingEvent): void {
  applyAtOnce([index], event, ({ nid, clipping_nid }) => {
    saveTrimmed(OBJECT_VIDEO_INDEX, nid, index);
    Platform.addRelation(OBJECT_VIDEO, clipping_nid, OBJECT_VIDEO_INDEX, nid, "");
  });
}

/** Drops what only the stored record had, and has the new one saved in its place. Gives the one that was stored. */
function replaceItem(
  type: ItemType,
  item: WorkoutRecord,
  save: (item: WorkoutRecord) => void,
): WorkoutRecord | undefined {
  const { nid } = item;
  const stored: WorkoutRecord | undefined = storedAsSent(type, nid);
  if (stored) {
    if (stored.thumbnail_id !== item.thumbnail_id) deletePoster(nid);
    const isBook = type === OBJECT_BOOK || (type === OBJECT_SUPPORT_DOCS && stored.type === "Document");
    refreshFile(nid, stored.youtube_id, item.youtube_id, isBook ? "ebook" : "video");
    leaveGroups(type, nid, stored.group, item.group);
    Platform.removeRelationOfType(OBJECT_VIDEO, nid, "clipping_caption");
  }
  save(withFilePath(item));
  downloadResourcePosterImage(nid, item.filetype);
  return stored;
}

/** Where the portal doesn't tell the file's path, the item keeps the address that it came with. */
function withFilePath(item: WorkoutRecord): WorkoutRecord {
  // For these the portal would name a page that shows them.
  const isShownByPage = item.filetype === "html" || item.source === RESOURCE_TYPE_LINK || isPackage(item.type);
  // An activity's address is the id of its quiz, be it a text or a number.
  if (isShownByPage || !String(item.url).includes("sites/default")) return item;
  return { ...item, url: getResourcePathFromUrl(item.nid, item.filetype) || item.url };
}
