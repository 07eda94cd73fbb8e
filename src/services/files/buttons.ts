import { CONTROLLER } from "../../core/controller";
import { guarded } from "../../core/log";
import type { DownloadItem } from "../../core/records";
import { CERTIFICATE, OBJECT_QUIZ, PRACTICE } from "../../edition/words";
import type { Id } from "../../host/contract";
import { activityOf, fileOf } from "./activities";
import {
  checkResourceDownloadStatus,
  DOWNLOADED,
  type DownloadStatus,
  MISSING,
  OUTDATED,
  RUNNING,
} from "./availability";
import {
  hideDownloadMessage,
  showDownloadMessage,
  showInProgressMessage,
  showNewFileAvailable,
  showRemoveMessage,
} from "./display";
import { type Item, isActivity } from "./kinds";
import { canBeDownloaded } from "./paths";

/** Sets the download button of every item of a list that has just been drawn. `type` is the items' store type. */
export function checkDownloadStatus(items: readonly DownloadItem[], type: string, courseid?: Id): void {
  for (const item of items) {
    guarded("checkDownloadStatus", () => {
      if (!canBeDownloaded(item)) return hideDownloadMessage(item.nid);
      const status = downloadStatusOf(item, type, courseid);
      if (status !== undefined) SHOW[status](item);
    });
  }
}

const SHOW: Record<DownloadStatus, (item: DownloadItem) => void> = {
  [MISSING]: ({ nid }) => showDownloadMessage(nid),
  [DOWNLOADED]: ({ nid }) => showRemoveMessage(nid),
  [RUNNING]: showInProgressMessage,
  [OUTDATED]: ({ nid }) => showNewFileAvailable(nid),
};

/** Where the download of an item stands; of an assessment, that of its activity, if that can be had. */
export function downloadStatusOf(item: Item, type: string, courseid?: Id): DownloadStatus | undefined {
  // The list of all quizzes comes from the portal: the phone may not hold their records yet.
  const isListed = CONTROLLER.getVariable("listallquizzes") === "true" && [PRACTICE, CERTIFICATE].includes(item.type);
  const file = isListed ? activityOf(item.nid) : fileOf(item);
  if (!file) return undefined;
  return isActivity(file)
    ? checkResourceDownloadStatus(file.nid, OBJECT_QUIZ, courseid, file.changed)
    : checkResourceDownloadStatus(file.nid, type, courseid);
}
