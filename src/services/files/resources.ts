/*
 * Looks up workouts in the phone's store and tells how far the download of a workout's file has
 * come. The lookups run inside `guarded`; the download check doesn't, so an error from finding the
 * record or asking the phone reaches its caller.
 */
import { guarded } from "../../core/log";
import type { WorkoutRecord } from "../../core/records";
import { type ListOf, relatedRecords, storedRecord, storedRecords } from "../../core/store";
import { OBJECT_VIDEO, OBJECT_VIDEO_INDEX } from "../../edition/words";
import type { Id } from "../../host/contract";
import { DOWNLOADED, type DownloadStatus, itemRecord, MISSING, RUNNING } from "./availability";
import { getResourceLocalPath } from "./paths";

export function getResourceById(resourceid: Id): WorkoutRecord | undefined {
  return guarded("getResourceById", () => itemRecord(resourceid));
}

/** The sections of a workout's video. */
export function getIndexOfresource(resourceid: Id): ListOf<"videoindex"> | undefined {
  return guarded("getIndexOfresource", () => relatedRecords(OBJECT_VIDEO, resourceid, OBJECT_VIDEO_INDEX));
}

export function getAllResource(): ListOf<"workout"> | undefined {
  return guarded("getAllResource", () => storedRecords(OBJECT_VIDEO));
}

/** The workout that goes under another id outside; "" when there is none. */
export function getResourceIdFromExternalId(externalid: Id): string | undefined {
  // A missing mapping and one without a `nid` both end as "", so `undefined` can come only from
  // `guarded`.
  return guarded("getResourceIdFromExternalId", () => storedRecord("resourcemapping", externalid)?.nid ?? "");
}

/** Where the download of a workout's file stands, whatever its version. */
export function checkDownloadStatus(nid: Id): DownloadStatus | undefined {
  const path = getResourceLocalPath(itemRecord(nid)) ?? "";
  switch (Platform.getFileDownloadStatus(path)) {
    case 0:
    case 1:
      return RUNNING;
    case 2:
      return DOWNLOADED;
    // Here the file itself decides: one that lies under the path counts as downloaded even though
    // the status doesn't say so.
    case -1:
      return Platform.isFilePresentInDocRoot(path) ? DOWNLOADED : MISSING;
    default:
      return undefined;
  }
}
