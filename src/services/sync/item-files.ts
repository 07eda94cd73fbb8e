import { guarded } from "../../core/log";
import type { ProductType } from "../../core/records";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { OBJECT_DATA_FOLDER } from "../../edition/addresses";
import { switches } from "../../edition/switches";
import { OBJECT_VIDEO, RESOURCE_FORMAT, RESOURCE_TYPE_LINK } from "../../edition/words";
import type { DownloadRequest, FileKind, Id } from "../../host/contract";
import { contentAvailable } from "../files/availability";
import { fileAddress } from "../files/downloads";
import { getResourceLocalPath, pathOfAddress } from "../files/paths";
import { getResourcePathFromUrl as addressOnPortal } from "../files/portal-files";

export type ItemType = "workout" | "supportdocs" | "book";

function getUserProductType(): ProductType {
  return switches.CHECK_SDCARD_CONTENT ?? state.USER_PRODUCT_TYPE;
}

/** The path of an item's file on the portal. The rest of its address holds a token, which is not to be stored. */
export function getResourcePathFromUrl(nid: Id, filetype: string | undefined): string | undefined {
  const address = guarded("getResourcePathFromUrl", () => addressOnPortal(nid, filetype));
  return address && pathOfAddress(address);
}

/** Tells the phone that its file of an item is out of date. It may just drop the file, so the version must differ. */
export function refreshFile(
  nid: Id,
  version: string | undefined,
  newVersion: string | undefined,
  kind: FileKind,
): void {
  if (String(version) === String(newVersion)) return;
  const file = contentAvailable(nid, version ?? "", kind, getUserProductType());
  if (file?.filestatus !== "Available" || Platform.isFileAddedForDownload(nid)) return;
  queue(nid, version, {
    serverurl: OBJECT_DATA_FOLDER,
    localurl: OBJECT_DATA_FOLDER,
    message: "",
    onComplete: "",
    remove_file_entry: "true",
  });
}

/** Queues an item's file without a student's asking. `onComplete` names a global function. */
export function downloadResourceAsync(
  resourceId: Id,
  versionId: string | undefined,
  operation: "created" | "modified",
  onComplete?: string,
  subskillId?: Id,
  type: ItemType = OBJECT_VIDEO,
): void {
  guarded("downloadResourceAsync", () => {
    const item = storedRecord(type, resourceId);
    if (!item || item.source === RESOURCE_TYPE_LINK || item.filetype === "html") return;
    queue(resourceId, versionId, {
      serverurl: fileAddress({ ...item, youtube_id: versionId }, operation === "modified", subskillId),
      localurl: getResourceLocalPath(item),
      message: `${item.title} downloaded successfully`,
      onComplete,
    });
  });
}

/** Deletes the downloaded file of a stored item. */
export function deleteResource(nid: Id, type: ItemType | "activity"): void {
  guarded("deleteResource", () => storedRecord(type, nid) && Platform.deleteFileFromInternalMemory(nid));
}

function queue(
  objectid: Id,
  youtubeid: string | undefined,
  file: Omit<DownloadRequest, "objectid" | "objecttype">,
): void {
  const request: DownloadRequest = {
    ...file,
    objectid,
    objecttype: "resource",
    sync: switches.FILE_DOWNLOAD_ASYNC,
    youtubeid,
    format: RESOURCE_FORMAT,
    type: "content",
  };
  Platform.downloadFile(JSON.stringify(request));
}
