import { getContentGroup } from "../catalog/groups";
import { sameId } from "../core/ids";
import { guarded } from "../core/log";
import { AUTH_ENABLED, portalGetInBackground } from "../core/portal";
import { state } from "../core/state";
import type { Id, VideoViewHistoryRecord } from "../host/contract";

/**
 * Notes that an item was opened or left. The view counts for the first of the user's groups that reaches the content:
 * `resourceData`, or else the workout on the resource screen.
 */
export function addOrUpdateVideoViewHistory(vvhdata: string, resourceData?: { group?: string[] }): void {
  guarded("addOrUpdateVideoViewHistory", () => {
    const record: VideoViewHistoryRecord = JSON.parse(vvhdata);
    record.groupid = getContentGroup(resourceData ?? state.resourceMeta ?? {}) ?? record.groupid;
    Platform.addOrUpdateVideoViewHistory(JSON.stringify(record));
  });
}

/** How often an item was viewed, as the portal counts; "error" when it doesn't tell. */
export function getVideoViewedCount(resourceid: Id, callback: (count: unknown) => void): void {
  if (!Platform.getNetworkState()) {
    callback("error");
    return;
  }
  const query = { nid: resourceid, uid: state.OBJECT_USER_ID, auth: AUTH_ENABLED };
  portalGetInBackground("videoViewedCountCallBack", "/api/videoview/count", query, ({ status, data }) =>
    callback(status === 200 && data !== undefined ? data : "error"),
  );
}

/** Seconds as "02:05" or "01:00:00". */
export function getVideoDurationFromSeconds(resourceDuration: number | string | undefined): string {
  const total = Number.parseInt(String(resourceDuration), 10) || 0;
  const parts = [Math.floor(total / 60) % 60, total % 60];
  if (total >= 3600) parts.unshift(Math.floor(total / 3600));
  return parts.map((part) => String(part).padStart(2, "0")).join(":");
}

/** What a SCORM package has kept of this user: its data model's elements and their values. */
export function getScormData(resourceid: Id): Record<string, unknown> | undefined {
  return guarded("getScormData", () => {
    const { uid, ...data } = JSON.parse(Platform.getObjectProperty("scorm_result", resourceid, "content") || "{}");
    return uid === undefined || sameId(uid, state.OBJECT_USER_ID) ? data : {};
  });
}

/** One commit of a SCORM package. */
export interface ScormResultRecord {
  /** The workout, under both names. */
  id: Id;
  nid: Id;
  uid: Id;
  /** Values by the elements of the package's data model. */
  data: Record<string, unknown>;
  attemptId?: Id;
}

/** Keeps one commit of a SCORM package; the phone adds it to what it has of the package. */
export function setScormData(result: ScormResultRecord): void {
  guarded("setScormData", () =>
    Platform.saveObject("scorm_result", `temp_scorm_${result.nid}_${Date.now()}`, "content", JSON.stringify(result)),
  );
}
