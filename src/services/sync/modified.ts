/*
 * Applies a list of changes entry by entry, two seconds apart, once the lists begun before it have
 * ended. The type of an entry picks a function that either requests the new record or removes the
 * stored one, often with its file and view history. A requested record isn't stored here, as it
 * comes back as an event of its own. Behind the last entry the event is removed and a new poll
 * starts from the list's last time.
 */
import { CONTROLLER } from "../../core/controller";
import { guarded } from "../../core/log";
import { portalAddress } from "../../core/portal";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { switches } from "../../edition/switches";
import {
  API_VERSION,
  OBJECT_BOOK,
  OBJECT_CATEGORY_TYPE,
  OBJECT_CHAPTER,
  OBJECT_COURSE,
  OBJECT_QUIZ,
  OBJECT_SUPPORT_DOCS,
  OBJECT_TEST_COLLECTION,
  OBJECT_VIDEO,
} from "../../edition/words";
import type { Id, PendingEvent } from "../../host/contract";
import type { ModifiedObjectItem } from "../../host/exchange";
import { isGone, isNews } from "../files/changes";
import { getTestCollectionQuizResult } from "../quiz/attempt-calls";
import { deleteModifiedFolder } from "./extras";
import { deleteResource } from "./item-files";
import { afterOlderLists, applyInTurn, removePendingEvent } from "./pending";
import { removeObject } from "./relations";
import * as requests from "./requests";

/** Milliseconds between two entries. */
const PAUSE = 2000;
/**
 * The user's id is appended when the poll is registered, so polls are found by this part of their
 * id.
 */
const POLL = "objectsmodified";

/** What an entry leads to, by its `type`. What has changed is asked for, and comes back as an event of its own. */
const ACTIONS: Record<string, ((entry: ModifiedObjectItem) => void) | undefined> = {
  [OBJECT_CATEGORY_TYPE]: (entry) => CONTROLLER.getService("Category").downloadModifiedCategory(entry),
  [OBJECT_COURSE]: followSubskill,
  [OBJECT_CHAPTER]: followModule,
  [OBJECT_VIDEO]: followItem,
  faq(entry) {
    if (isWithdrawn(entry)) removeObject("faq", entry.nid);
    else if (isWanted(entry)) requests.downloadSingleFAQ(entry.nid, entry.changed);
  },
  quiz(entry) {
    if (isWithdrawn(entry)) {
      // The file goes before the record, because deleteResource looks the record up and does
      // nothing without it.
      deleteResource(entry.nid, OBJECT_QUIZ);
      removeObject(OBJECT_QUIZ, entry.nid);
    } else if (isWanted(entry)) requests.downloadQuiz(entry.nid);
  },
  product(entry) {
    const products = CONTROLLER.getService("Settings").getUserProducts(state.OBJECT_USER_ID) || [];
    // The stored ids are compared as texts, so the entry's id is made one first. A product that
    // the user doesn't have causes no request.
    if (isNews(entry) && products.some(({ nid }) => nid === String(entry.nid))) requests.downloadUserProducts();
  },
  folder: followFolder,
  command({ operation, command, param1 }) {
    if (operation === "delete" && command === "video_view_history_delete" && param1) resetSubskill(param1);
  },
};

/** Applies the portal's list of what has changed. It waits for older lists, which would bring back what it removes. */
export function downloadModifiedObjects(list: ModifiedObjectItem[], event: PendingEvent): void {
  // Three entries are applied after 0, 2000 and 4000 milliseconds, and then the poll is replaced.
  // If the user changes in between, that last step isn't reached and the event stays.
  afterOlderLists(() =>
    applyInTurn(list, event, PAUSE, objectsModifiedTimeOut, () => removeObjectsModifiedPendingEvent(event, list)),
  );
}

function objectsModifiedTimeOut(entry: ModifiedObjectItem): void {
  // A type without an action is passed over, and the list goes on.
  ACTIONS[entry.type]?.(entry);
}

/** One poll for the user goes on behind the list's last entry, in place of all earlier ones. */
function removeObjectsModifiedPendingEvent(event: PendingEvent, list: ModifiedObjectItem[]): void {
  // This comes before the search for a time, so that a list without one still loses its event.
  removePendingEvent(event.id);
  guarded("removeObjectsModifiedPendingEvent", () => {
    // The last entry with a time counts, not the highest time: 100, 200 and an entry without one
    // give 200. The list must therefore come oldest first.
    const timestamp = list.findLast((entry) => entry?.changed)?.changed;
    // The polls that are registered stay as they are.
    if (!timestamp) return;
    const polls: { id: string }[] = JSON.parse(Platform.getAllCronJobs() || "[]");
    // The polls of other users end too: "objectsmodified-7" and "objectsmodified-9" both go, while
    // "notifications" stays.
    for (const { id } of polls) if (id.includes(POLL)) Platform.unregisterCronJob(id);
    const uid = state.OBJECT_USER_ID;
    const address = portalAddress("/api/getobjectsmodified", { timestamp, uid, version: API_VERSION });
    Platform.registerCronJob(address, 1, `${POLL}-${uid}`);
  });
}

function followSubskill(entry: ModifiedObjectItem): void {
  const { nid, changed, operation } = entry;
  const isOrdered = switches.CHAPTER_ORDER_REQUIRED;
  if (isWanted(entry)) requests.downloadSingleCourse(nid, changed, isOrdered && operation === "created");
  if (!isGone(entry)) return;
  const stored = isOrdered && storedRecord(OBJECT_COURSE, nid);
  if (stored) {
    // Its neighbours move up.
    for (const group of stored.group ?? []) {
      // Each pair of group and skill is one request, so two groups and three skills make six.
      for (const skill of stored.skill ?? []) requests.downloadCoursesForCategoryAsync(skill, group, changed);
    }
    removeObject(OBJECT_COURSE, nid);
  }
  Platform.deleteVideoViewHistoryByType(nid, "course");
}

/**
 * A module is either requested or removed, never both, since isWanted rules out what is gone.
 */
function followModule(entry: ModifiedObjectItem): void {
  if (isWanted(entry)) CONTROLLER.getService("Chapter").downloadSingleChapter(entry.nid, entry.changed);
  if (!isGone(entry)) return;
  removeObject(OBJECT_CHAPTER, entry.nid);
  Platform.deleteVideoViewHistoryByType(entry.nid, "chapter");
}

function followItem(entry: ModifiedObjectItem): void {
  const { nid, changed, content_type } = entry;
  if (isWanted(entry)) {
    const other = content_type?.includes("ebook") ? OBJECT_BOOK : OBJECT_VIDEO;
    // Supporting documents win: a content type that contains both words is requested as one of
    // them, not as a book.
    const type = content_type?.includes("supporting doc") ? OBJECT_SUPPORT_DOCS : other;
    requests.downloadSingleResourceMeta(nid, changed, type);
  }
  // For removal the phone is asked for the type under which it holds the item, and the entry's
  // content type isn't used. An item it doesn't know ends here.
  const stored = isGone(entry) && Platform.getObjectType(nid);
  if (!stored) return;
  // Whatever is neither a supporting document nor a book is handled as a video.
  const type = stored === OBJECT_SUPPORT_DOCS || stored === OBJECT_BOOK ? stored : OBJECT_VIDEO;
  deleteResource(nid, type);
  removeObject(type, nid);
  if (type !== OBJECT_BOOK) Platform.deleteVideoViewHistoryByType(nid, "resource");
}

function followFolder(entry: ModifiedObjectItem): void {
  const { nid, changed, operation } = entry;
  if (isNews(entry)) requests.downloadSingleFolder(nid, changed);
  // The path of the file stands only in the stored record, so this must run before the record is
  // removed below. A folder that was never stored is passed over.
  if (operation === "modified" || operation === "delete") deleteModifiedFolder(storedRecord("folder", nid));
  if (operation === "delete") removeObject("folder", nid);
}

/** The student begins the sub-skill afresh: nothing seen, and no attempt made in its collections of tests. */
function resetSubskill(nid: Id): void {
  Platform.deleteVideoViewHistoryByType(nid, OBJECT_COURSE);
  const linked = JSON.parse(Platform.getRelatedObjects(OBJECT_COURSE, nid, OBJECT_TEST_COLLECTION));
  // The ids come from the links, so they are read before the links are removed below.
  const collections: Id[] = linked[OBJECT_TEST_COLLECTION] ?? [];
  for (const id of collections) {
    // The attempts are found through their collection, so they go before it does.
    for (const { result_id } of getTestCollectionQuizResult(id).quiz_result) removeObject("quiz_result", result_id);
  }
  Platform.removeRelationOfType(OBJECT_COURSE, nid, OBJECT_TEST_COLLECTION);
  for (const id of collections) removeObject(OBJECT_TEST_COLLECTION, id);
}

function isWanted(entry: ModifiedObjectItem): boolean {
  return isNews(entry) && !isGone(entry);
}

/** Of a FAQ entry or an activity that is created, but not for phones, nothing is removed. */
function isWithdrawn({ operation, offline }: ModifiedObjectItem): boolean {
  // The comparison is with the text "0": a modified entry without the field, or with "1", isn't
  // withdrawn.
  return operation === "delete" || (operation === "modified" && offline === "0");
}
