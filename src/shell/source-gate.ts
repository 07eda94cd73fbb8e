import { alert } from "../core/dialogs";
import { guarded } from "../core/log";
import { state } from "../core/state";
import { FILE_DOWNLOAD_IN_PROGRESS, FILE_NOT_AVAILABLE_AND_DOWNLOAD, INTERNET_ERROR } from "../edition/messages";
import type { Id } from "../host/contract";
import { isArriving, isFileAvailable, itemRecord } from "../services/files/availability";
import { versionOf } from "../services/files/kinds";
import { getResourcePath } from "../services/files/playback";
import { getResourceStatus, skillTid } from "../services/files/portal-files";
import { showDownloadDialog } from "./download-dialogs";

interface Opening {
  resourceid: Id;
  courseid: Id;
  /** The item's store type. */
  type: string;
  catid?: Id;
}

/**
 * The gate of tasks and test series, which treats every kind of item alike: a file on the phone opens, else the portal
 * is asked and `checkResourceStatus` judges its status. False after telling why not; nothing when the gate has failed,
 * which stops nobody.
 */
export function isSourcePlayable(
  { resourceid, courseid, type, catid }: Opening,
  checkResourceStatus: (status: number | undefined) => boolean,
): boolean | undefined {
  return guarded("isResourcePlayable", () => {
    const item = itemRecord(resourceid, type);
    const product = state.USER_PRODUCT_TYPE;
    const source = product === "online" ? "online" : getResourcePath(resourceid, courseid, catid, type)?.[0];
    if (source === undefined) return undefined;
    if (source === "offline") return true;
    if (product !== "offline" && !Platform.getNetworkState()) {
      alert(INTERNET_ERROR);
      return false;
    }
    if (source === "online")
      return checkResourceStatus(getResourceStatus(item.nid, item.type, courseid, "", skillTid(catid)));

    const file = isFileAvailable(item.nid, versionOf(item), courseid, "video", catid);
    if (file?.filestatus === "Not Available")
      showDownloadDialog(FILE_NOT_AVAILABLE_AND_DOWNLOAD, item, { type, courseid });
    else if (isArriving(file)) alert(FILE_DOWNLOAD_IN_PROGRESS);
    return false;
  });
}
