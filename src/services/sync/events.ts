import { logFailure } from "../../core/log";
import { OBJECT_CATEGORY, OBJECT_CHAPTER, OBJECT_COURSE, OBJECT_VIDEO } from "../../edition/words";
import type { PendingEvent } from "../../host/contract";
import * as extras from "./extras";
import * as items from "./items";
import { downloadModifiedObjects } from "./modified";
import { downloadNotifications } from "./notifications";
import { removePendingEvent } from "./pending";
import * as tree from "./tree";

/** `id` is the second part of the event's name. What the records are, each handler says for itself. */
type Handler = (records: never[], event: PendingEvent, id?: string) => void;

/** For events whose id names the record itself, and not its parent. */
function withoutParent(handler: Handler): Handler {
  return (records, event) => handler(records, event);
}

/** By the first part of an event's name. */
const HANDLERS: Record<string, Handler> = {
  [OBJECT_CATEGORY]: tree.downloadPendingCategories,
  [OBJECT_COURSE]: tree.downloadPendingCoursesforCategory,
  [`${OBJECT_COURSE}order`]: tree.downloadPendingCoursesforCategoryWithOrder,
  [OBJECT_CHAPTER]: tree.downloadPendingChaptersforCourse,
  [`${OBJECT_CHAPTER}order`]: tree.downloadPendingChaptersforCourseWithOrder,
  [OBJECT_VIDEO]: withoutParent(items.downloadPendingResourcesforChapters),
  content: withoutParent(items.downloadPendingResourcesforChapters),
  resourcesforchapter: items.downloadPendingResourcesforChapters,
  resourcecontent: items.downloadPendingResourceContentMeta,
  book: withoutParent(items.downloadPendingBooksforCourse),
  booksforcourse: items.downloadPendingBooksforCourse,
  supportdoc: withoutParent(items.downloadPendingSupportDocsforChapter),
  supportdocsforchapter: items.downloadPendingSupportDocsforChapter,
  quiz: items.downloadPendingquiz,
  quizofcourse: items.downloadPendingQuizOfCourse,
  product: extras.downloadPendingUserProducts,
  faq: extras.downloadPendingFAQ,
  folder: extras.downloadModifiedFolder,
  objectsmodified: downloadModifiedObjects,
  notifications: downloadNotifications,
};

/** Runs the event's handler, which removes it when it is done. An event of an unknown kind stays with the phone. */
export function applyEvent(event: PendingEvent): void {
  const [kind, id] = event.name.split("-");
  const data = event.event_data;
  if (kind === "videoindex") items.downloadPendingVideoIndex(Object(data), event);
  else if (!Object.hasOwn(HANDLERS, kind)) return;
  else if (Array.isArray(data)) HANDLERS[kind](data as never[], event, id);
  else {
    logFailure(event.name, "the reply is no list");
    removePendingEvent(event.id);
  }
}
