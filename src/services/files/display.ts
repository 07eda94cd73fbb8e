import "./download.css";
import { all } from "../../core/dom";
import { guarded } from "../../core/log";
import type { DownloadItem } from "../../core/records";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import type { Id } from "../../host/contract";
import { fileOf } from "./activities";
import { versionOf } from "./kinds";
import { getResourceLocalPath } from "./paths";

// Every row of a downloadable item holds the template "download"; these operations find it by the item's id.

/** The item isn't on the phone, or not on its way any more. */
export function showDownloadMessage(nid: Id): void {
  guarded("showDownloadMessage", () => {
    forget(nid);
    setButton(nid, "download", "Download");
    showPart(nid, ".download_status_wrapper", false);
    for (const text of parts(nid, ".download_status")) text.textContent = "";
    // An update that was given up is offered again.
    for (const text of parts(nid, ".new_version_inprogress")) text.classList.remove("new_version_inprogress", "hidden");
  });
}

/** The item is on the phone. */
export function showRemoveMessage(nid: Id): void {
  guarded("showRemoveMessage", () => {
    forget(nid);
    // What lies on a card was never downloaded.
    setButton(nid, state.USER_PRODUCT_TYPE === "offline" ? "delete unmarked" : "delete", "Downloaded");
    showPart(nid, ".download_status_wrapper", false);
  });
}

/** Only an earlier version of the item is on the phone. */
export function showNewFileAvailable(nid: Id): void {
  guarded("showNewFileAvailable", () => {
    forget(nid);
    setButton(nid, "download", "Download the new version");
    showPart(nid, ".download_status_wrapper", false);
    showPart(nid, ".new_version_text");
  });
}

/** The item can't be downloaded. */
export function hideDownloadMessage(nid: Id): void {
  guarded("hideDownloadMessage", () => showPart(nid, ".download_button", false));
}

/** The item is on its way; from now on its percentage is kept up to date. */
export function showInProgressMessage(item: DownloadItem): void {
  guarded("showInProgressMessage", () => {
    const row = rowOf(item);
    const isPaused = getFilePauseState(fileOf(item)?.nid ?? item.nid) !== false;
    setButton(row, isPaused ? "inprogress paused" : "inprogress", isPaused ? "Download paused" : "Downloading");
    for (const text of parts(row, ".new_version_text:not(.hidden)"))
      text.classList.add("new_version_inprogress", "hidden");
    if (!state.DOWNLOAD_FILES_IN_PROGRESS.some((other) => rowOf(other) === row)) {
      state.DOWNLOAD_FILES_IN_PROGRESS.push(item);
    }
    displayProgress(item);
  });
}

export function showProgressBar(nid: Id): void {
  showPart(nid, ".download_status_wrapper");
}

/** False only while the item's download runs. */
export function getFilePauseState(nid: Id): boolean | undefined {
  return guarded("getFilePauseState", () => Platform.getFilePauseState(nid));
}

/** Draws how much of an item has arrived, if its row is on the screen. */
export function displayProgress(item: DownloadItem): void {
  guarded("displayProgress", () => {
    const row = rowOf(item);
    const texts = parts(row, ".download_status");
    const file = texts.length > 0 ? fileOf(item) : undefined;
    const path = file && getResourceLocalPath(file);
    if (!path) return;

    const percent = percentOf(Platform.getDownloadFileProgress(path, file.nid, versionOf(file)));
    if (percent === 100) {
      finish(row);
    } else if (Platform.getFileDownloadStatus(path) === -1) {
      // The portal has refused the file, or its download was cancelled.
      showDownloadMessage(row);
    } else {
      for (const text of texts) {
        const wasNearlyDone = Number.parseInt(text.textContent ?? "", 10) >= 90;
        text.textContent = percent === 0 && wasNearlyDone ? "99%" : `${percent}%`;
      }
      if (edition.PROJECT_TITLE === "Pimbrel") drawCircle(row, percent);
      showProgressBar(row);
    }
  });
}

/** The percentage once more, as a ring around an arrow. It comes and goes with the number. */
function drawCircle(row: string, percent: number): void {
  for (const circle of parts(row, ".progress_img")) circle.remove();
  const ring = `<span class="ring ko-progress-circle" data-progress="${percent}" style="--done: ${percent}"><i class="icon down_arrow_img"></i></span>`;
  for (const status of parts(row, ".download_status_wrapper"))
    status.insertAdjacentHTML("afterbegin", `<span class="progress_img">${ring}</span>`);
}

function finish(row: string): void {
  showRemoveMessage(row);
  for (const text of parts(row, ".download_status")) text.textContent = "0%";
  for (const text of parts(row, ".new_version_inprogress")) text.classList.remove("new_version_inprogress");
}

/** "done-total" as a whole percentage. 99.5 counts as complete. */
function percentOf(progress: string): number {
  const [done = 0, total = 0] = progress.split("-").map((part) => Number.parseInt(part, 10) || 0);
  const percent = done === 0 ? 0 : Math.round((done / total) * 100);
  return percent > 100 ? 99 : percent;
}

/** An activity that is offered through a workout stands in the workout's row. */
export function rowOf(item: DownloadItem): string {
  return item.contentid ?? item.nid;
}

function forget(nid: Id): void {
  const list = state.DOWNLOAD_FILES_IN_PROGRESS;
  state.DOWNLOAD_FILES_IN_PROGRESS = list.filter((item) => rowOf(item) !== nid);
}

function setButton(nid: Id, classes: string, label: string): void {
  for (const button of parts(nid, ".download_button")) {
    button.className = `icon_button download_button ${classes}`;
    button.ariaLabel = label;
  }
}

function showPart(nid: Id, selector: string, visible = true): void {
  for (const part of parts(nid, selector)) part.classList.toggle("hidden", !visible);
}

function parts(nid: Id, selector: string): HTMLElement[] {
  return all(`.download_wrapper[nid="${CSS.escape(nid)}"] ${selector}`);
}
