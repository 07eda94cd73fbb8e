import { guarded } from "../../core/log";
import type { ProductType, WorkoutRecord } from "../../core/records";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { switches } from "../../edition/switches";
import {
  OBJECT_BOOK,
  OBJECT_QUIZ,
  OBJECT_SUPPORT_DOCS,
  OBJECT_VIDEO,
  RESOURCE_FORMAT,
  RESOURCE_TYPE_ASSESSMENT,
} from "../../edition/words";
import type { FileStatus, Id } from "../../host/contract";
import { kindOf } from "./kinds";
import { checkContentAvailableInToc, dependsOnCards } from "./sd-cards";

const NOT_AVAILABLE: FileStatus = { filestatus: "Not Available", version: "", youtubeid: "" };

/** The state of an item's file, as far as this user takes content from the phone. */
export function isFileAvailable(nid: Id, version: Id, courseid: Id, kind: string, catid?: Id): FileStatus | undefined {
  return guarded("isFileAvailable", () => {
    const product = state.USER_PRODUCT_TYPE;
    const isElsewhere = product === "online" || (dependsOnCards() && !checkContentAvailableInToc(courseid, catid));
    return isElsewhere ? NOT_AVAILABLE : contentAvailable(nid, version, kind, product);
  });
}

/** The state of an item's file as the phone tells it. Of an activity any version will do. */
export function contentAvailable(nid: Id, version: Id, kind: string, product: ProductType): FileStatus | undefined {
  return guarded("contentAvailable", () => {
    const isQuiz = kind === OBJECT_QUIZ || kind === "quiz";
    const access = switches.CHECK_SDCARD_CONTENT ?? product;
    const ask = (wanted: Id): FileStatus =>
      JSON.parse(Platform.isContentAvailable(nid, wanted, RESOURCE_FORMAT, access, isQuiz ? OBJECT_QUIZ : kind));
    const status = ask(version);
    return isQuiz && status.filestatus === "Not Available" ? ask("") : status;
  });
}

/** On its way, and no earlier version is there. */
export function isArriving(file: FileStatus | undefined): boolean {
  return file?.filestatus === "In Progress" && file.version !== "old";
}

export const MISSING = 0;
export const DOWNLOADED = 1;
export const RUNNING = 2;
/** An earlier version is on the phone, and the new one is not on its way. */
export const OUTDATED = 3;
export type DownloadStatus = typeof MISSING | typeof DOWNLOADED | typeof RUNNING | typeof OUTDATED;

/** Where the download of an item stands. `version` is used for activities; other items have it in their record. */
export function checkResourceDownloadStatus(nid: Id, type: string, _courseid?: Id, version: Id = ""): DownloadStatus {
  const file =
    type === OBJECT_QUIZ || type === RESOURCE_TYPE_ASSESSMENT
      ? contentAvailable(nid, version, OBJECT_QUIZ, state.USER_PRODUCT_TYPE)
      : itemFile(itemRecord(nid, type));
  if (!file) throw new Error(`the phone gives no file status for ${type} ${nid}`);
  if (file.filestatus === "In Progress") return RUNNING;
  if (file.filestatus === "Not Available") return MISSING;
  return file.version === "old" ? OUTDATED : DOWNLOADED;
}

function itemFile(item: WorkoutRecord): FileStatus | undefined {
  return contentAvailable(item.nid, item.youtube_id ?? "", kindOf(item) || "video", state.USER_PRODUCT_TYPE);
}

/**
 * The stored record of a workout, or of whatever else is named: a supporting document, a book, or an activity, which has
 * fewer fields.
 */
export function itemRecord(nid: Id, type?: string): WorkoutRecord {
  const store = type === OBJECT_SUPPORT_DOCS || type === OBJECT_BOOK || type === OBJECT_QUIZ ? type : OBJECT_VIDEO;
  const record = storedRecord(store, nid);
  if (!record) throw new Error(`no ${store} ${nid}`);
  return record as WorkoutRecord;
}
