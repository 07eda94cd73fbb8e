import { CONTROLLER } from "../core/controller";
import { type DialogButton, openDialog } from "../core/dialogs";
import { cleanStrictly } from "../core/markup";
import { whenOnline } from "../core/online";
import { withProgress } from "../core/progress";
import type { DownloadItem } from "../core/records";
import { storedRecord } from "../core/store";
import { USER_SUBSCRIPTION_ERROR } from "../edition/messages";
import { OBJECT_CATEGORY, OBJECT_COURSE, UPDATE_STATUS } from "../edition/words";
import type { Id } from "../host/contract";
import { activeGroup } from "../services/catalog/groups";
import { ownPlace } from "../services/catalog/place";
import { getCoursesForCategory } from "../services/catalog/skills";
import { fileOf } from "../services/files/activities";
import {
  deleteAllDownloadsOfCourse,
  downloadAllBooksOfCourse,
  downloadAllResourcesOfCourse,
  pauseAllDownloadsOfCourse,
  resumeAllDownloadsOfCourse,
} from "../services/files/bulk";
import { showDownloadProgressForCategory, showDownloadProgressForCourse } from "../services/files/counters";
import { getFilePauseState, rowOf, showDownloadMessage, showInProgressMessage } from "../services/files/display";
import { downloadItem, type ItemPlace } from "../services/files/downloads";

/** The first choice leads. Every dialog ends with a way out. Back closes it too and stays on the screen. */
export function askAboutFiles(text: string, buttons: DialogButton[]): void {
  openDialog({
    id: "download_dialog",
    content: cleanStrictly(text),
    buttons: [...buttons.map((button, at) => ({ ...button, quiet: at > 0 })), { text: "Cancel", quiet: true }],
    closable: true,
  });
}

const ADDING = "Adding files for download. This might take a few minutes. Please Wait...";
const PAUSING = "Pausing all downloads. This might take a few minutes. Please Wait...";
const RESUMING = "Resuming all downloads. This might take a few minutes. Please Wait...";

/** What to do with all files of a sub-skill, or of a skill when `type` says so. */
export function downloadAllResourcesDialog(text: string, type: string, id: Id): void {
  const subskills = () => subskillsOf(type, id);
  askAboutFiles(text, [
    downloadAllChoice(type, id),
    { text: "Pause All", run: act(PAUSING, () => subskills().forEach(pauseAllDownloadsOfCourse)) },
    { text: "Resume All", run: act(RESUMING, () => subskills().forEach(resumeAllDownloadsOfCourse)) },
    // Without a network the copies that go would be the only ones.
    { text: "Re-Download All", run: whenOnline(act(ADDING, () => downloadAll(type, id, deleteAllDownloadsOfCourse))) },
  ]);
}

export function downloadAllChoice(type: string, id: Id): DialogButton {
  return { text: "Download All", run: act(ADDING, () => downloadAll(type, id)) };
}

function act(progress: string, run: () => void): () => void {
  return () => void withProgress(progress, run);
}

function subskillsOf(type: string, id: Id): string[] {
  if (type !== OBJECT_CATEGORY) return [id];
  return (getCoursesForCategory(id, activeGroup())?.subskill ?? []).map(({ nid }) => nid);
}

function downloadAll(type: string, id: Id, prepare?: (courseid: string) => void): void {
  const isSkill = type === OBJECT_CATEGORY;
  if (isSkill) Platform.addOrUpdateCategoryDownloadStatus(activeGroup(), id, UPDATE_STATUS);
  else Platform.addOrUpdateCourseDownloadStatus(id, UPDATE_STATUS);
  // The files count under their own skill, whichever is open.
  const skill = isSkill ? id : ownPlace(storedRecord(OBJECT_COURSE, id)).catid;
  CONTROLLER.setVariable("catid_addedfor_download", skill);
  try {
    for (const courseid of subskillsOf(type, id)) {
      prepare?.(courseid);
      downloadAllResourcesOfCourse(courseid);
      downloadAllBooksOfCourse(courseid);
      if (isSkill) showDownloadProgressForCategory();
      else showDownloadProgressForCourse();
    }
  } finally {
    CONTROLLER.setVariable("catid_addedfor_download", "");
  }
}

/** Offers the download of a file that is missing. */
export function showDownloadDialog(text: string, item: DownloadItem, place: ItemPlace): void {
  askAboutFiles(text, [{ text: "Download", run: () => downloadItem(item, place) }]);
}

/** What to do with a file that is on the phone. */
export function reDownloadAndDeleteDialog(text: string, item: DownloadItem, place?: ItemPlace): void {
  const file = fileOf(item);
  if (!file) return;
  askAboutFiles(text, [
    {
      text: "Re-Download",
      // Without a network the copy that goes would be the only one.
      run: whenOnline(() => {
        Platform.deleteFileFromInternalMemory(file.nid);
        downloadItem(item, place);
      }),
    },
    {
      text: "Delete",
      danger: true,
      run() {
        Platform.deleteFileFromInternalMemory(file.nid);
        showDownloadMessage(rowOf(item));
      },
    },
  ]);
}

/** What to do with a file that is on its way. `resnid` is the workout through which an activity is offered. */
export function showDownloadActionDialog(item: DownloadItem, resnid = item.contentid): void {
  const { nid, title, type } = item;
  const row = { ...item, contentid: resnid };
  const done = (what: string) => Platform.showMessage(`${title} download ${what}`);
  const resume = () => {
    Platform.resumeDownload(nid);
    done("resumed");
    showInProgressMessage(row);
  };
  const pause = () => {
    Platform.pauseDownload(nid);
    done("paused");
    showInProgressMessage(row);
  };
  const cancel = () => {
    // It may have arrived while the dialog was open.
    if (Platform.isFileAddedForDownload(nid)) Platform.cancelDownloads(nid);
    else Platform.deleteFileFromInternalMemory(nid);
    Platform.removeObject("resource", nid);
    done("deleted");
    showDownloadMessage(rowOf(row));
  };
  const isRunning = getFilePauseState(nid) === false;
  askAboutFiles(`Downloading ${type === "Video" ? "video" : "File"}.<br/>What do you want to do?`, [
    isRunning ? { text: "Pause", run: pause } : { text: "Resume", run: resume },
    { text: "Delete", danger: true, run: cancel },
  ]);
}

/** The item lies outside what the user has subscribed to. */
export function showUserSubscriptionError(): void {
  askAboutFiles(USER_SUBSCRIPTION_ERROR, []);
}
