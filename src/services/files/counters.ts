import { CONTROLLER } from "../../core/controller";
import { all, byId } from "../../core/dom";
import { readJson } from "../../core/json";
import { state } from "../../core/state";
import type { DownloadCounter, Id } from "../../host/contract";
import { displayProgress } from "./display";

const REDRAW = 10_000;

/** Keeps the percentages and counters on the screen up to date from now on. */
export function filedownloadprogresstimer(): void {
  setInterval(() => {
    // A finished item leaves the list, which is then a new one.
    for (const item of state.DOWNLOAD_FILES_IN_PROGRESS) displayProgress(item);
    filedownloadProgressTimerForCategory();
    filedownloadProgressTimerForCourse();
  }, REDRAW);
}

export function filedownloadProgressTimerForCategory(): void {
  if (state.DOWNLOAD_FILES_UNDER_CATEGORY_IN_PROGRESS.some(isRunning)) showDownloadProgressForCategory();
}

export function filedownloadProgressTimerForCourse(): void {
  if (state.DOWNLOAD_FILES_UNDER_COURSE_IN_PROGRESS.some(isRunning)) showDownloadProgressForCourse();
}

/** Writes "finished/queued" on the skills whose files are downloaded together. */
export function showDownloadProgressForCategory(): void {
  if (all(".cat_downloaded_content_status").length === 0) return;
  const counters = read(Platform.getAllDownloadStatusByCategory());
  if (counters) state.DOWNLOAD_FILES_UNDER_CATEGORY_IN_PROGRESS = counters;
  for (const counter of state.DOWNLOAD_FILES_UNDER_CATEGORY_IN_PROGRESS) {
    if (counter.groupid === CONTROLLER.getVariable("activegroupid")) draw(counter.categoryid, counter);
  }
}

/** The same on sub-skills. */
export function showDownloadProgressForCourse(): void {
  if (all(".downloaded_content_status").length === 0) return;
  const counters = read(Platform.getAllDownloadStatusByCourse());
  if (counters) state.DOWNLOAD_FILES_UNDER_COURSE_IN_PROGRESS = counters;
  for (const counter of state.DOWNLOAD_FILES_UNDER_COURSE_IN_PROGRESS) draw(counter.courseid, counter);
}

function read(text: string): DownloadCounter[] | undefined {
  return text ? readJson(text) : undefined;
}

function isRunning({ totalfiledownloaded, totalfileAdded }: DownloadCounter): boolean {
  return totalfiledownloaded !== totalfileAdded;
}

/** Where nothing was queued, or all of it was withdrawn, there is nothing to count. */
function draw(nid: Id | undefined, { totalfiledownloaded, totalfileAdded }: DownloadCounter): void {
  const element = byId(`content_status_${nid}`);
  if (element) element.textContent = totalfileAdded > 0 ? `${totalfiledownloaded}/${totalfileAdded}` : "";
}
