import { CONTROLLER } from "../../core/controller";
import { guarded } from "../../core/log";
import type { DownloadItem } from "../../core/records";
import { OBJECT_BOOK, OBJECT_QUIZ, OBJECT_SUPPORT_DOCS, OBJECT_VIDEO } from "../../edition/words";
import type { Id } from "../../host/contract";
import { getResourcesForChapter, getSupportDocsForChapter } from "../catalog/modules";
import { getCoursesForCategory } from "../catalog/skills";
import { getChaptersForCourse, getEbooksForCourse, getQuizForCourse } from "../catalog/subskills";
import { fileOf } from "./activities";
import { type DownloadStatus, MISSING, RUNNING } from "./availability";
import { downloadStatusOf } from "./buttons";
import { showInProgressMessage } from "./display";
import { downloadItem } from "./downloads";
import type { Item } from "./kinds";
import { canBeDownloaded } from "./paths";

interface Listed {
  item: DownloadItem;
  /** Store type of the item. */
  type: string;
}

/** Downloads what a sub-skill holds, its books aside, without a toast for each file. */
export function downloadAllResourcesOfCourse(courseid: Id): void {
  CONTROLLER.setVariable("courseleveldownload", "true");
  try {
    download(contents(courseid), courseid);
  } finally {
    CONTROLLER.setVariable("courseleveldownload", "");
  }
}

export function downloadAllBooksOfCourse(courseid: Id): void {
  download(books(courseid), courseid);
}

/** The same for every sub-skill of a skill. */
export function downloadAllResourcesOfCategory(catid: Id): void {
  for (const { nid } of getCoursesForCategory(catid)?.subskill ?? []) downloadAllResourcesOfCourse(nid);
}

export function pauseAllDownloadsOfCourse(courseid: Id): void {
  forEachFile(everything(courseid), courseid, ({ nid }, status) => {
    if (status === RUNNING) Platform.pauseDownload(nid);
  });
}

export function resumeAllDownloadsOfCourse(courseid: Id): void {
  forEachFile(everything(courseid), courseid, ({ nid }, status) => {
    if (status === RUNNING) Platform.resumeDownload(nid);
  });
}

/** Deletes the files of a sub-skill, those on their way included. */
export function deleteAllDownloadsOfCourse(courseid: Id): void {
  forEachFile(everything(courseid), courseid, ({ nid }, status) => {
    if (status === RUNNING) Platform.cancelDownloads(nid);
    if (status !== MISSING) Platform.deleteFileFromInternalMemory(nid);
  });
}

function download(list: Listed[], courseid: Id): void {
  const catid = CONTROLLER.getVariable("catid_addedfor_download") || CONTROLLER.getVariable("activecatid");
  forEachFile(list, courseid, (_file, status, { item, type }) => {
    if (status === MISSING) downloadItem(item, { type, courseid, catid });
    // An activity may stand among the activities and be a workout too: both rows show its download.
    if (status === RUNNING) showInProgressMessage(item);
  });
}

/** Runs for every item that has a file. One that fails doesn't keep the others from their turn. */
function forEachFile(
  list: Listed[],
  courseid: Id,
  run: (file: Item, status: DownloadStatus, listed: Listed) => void,
): void {
  for (const listed of list) {
    guarded("downloads of a sub-skill", () => {
      const { item, type } = listed;
      if (!canBeDownloaded(item)) return;
      const status = downloadStatusOf(item, type, courseid);
      const file = fileOf(item);
      if (status !== undefined && file) run(file, status, listed);
    });
  }
}

/** Activities first, then module by module its supporting documents and workouts. */
function contents(courseid: Id): Listed[] {
  const activities = getQuizForCourse(courseid)?.activity ?? [];
  const modules = getChaptersForCourse(courseid)?.module ?? [];
  return [
    ...listed(activities, OBJECT_QUIZ),
    ...modules.flatMap(({ nid }) => [
      ...listed(getSupportDocsForChapter(nid).supportdocs, OBJECT_SUPPORT_DOCS),
      ...listed(getResourcesForChapter(nid)?.workout ?? [], OBJECT_VIDEO),
    ]),
  ];
}

function books(courseid: Id): Listed[] {
  return listed(getEbooksForCourse(courseid).book, OBJECT_BOOK);
}

function everything(courseid: Id): Listed[] {
  return [...contents(courseid), ...books(courseid)];
}

function listed(items: DownloadItem[], type: string): Listed[] {
  return items.map((item) => ({ item, type }));
}
