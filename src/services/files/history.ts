import { readJson } from "../../core/json";
import { guarded } from "../../core/log";
import { AUTH_ENABLED, portalGetInBackground } from "../../core/portal";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { OBJECT_VIDEO } from "../../edition/words";
import type { Id, VideoViewHistoryRecord, ViewedItem } from "../../host/contract";
import { getContentGroup } from "../catalog/groups";

/** What differs between openings. Durations are seconds of a video, else 1 for a page and 2 for a quiz. */
type Opening = Pick<
  VideoViewHistoryRecord,
  "resourceid" | "courseid" | "chapterid" | "categoryid" | "groupid" | "totalduration" | "duration"
>;

/** The record of an item that the user opens at this time, in Unix seconds; it is open until it gets another `endtime`. */
export function openingRecord(opening: Opening, starttime: string): VideoViewHistoryRecord {
  const uid = state.OBJECT_USER_ID;
  return {
    ...opening,
    uid,
    starttime,
    endtime: "0",
    session: `${uid}-${starttime}`,
    count: "1",
    agent: "mobile",
    timestamp: "",
    updatedtime: "",
    createdtime: "",
  };
}

/**
 * Notes that an item was opened or left. The view counts for the first of the user's groups that reaches the content:
 * `resourceData`, or else the workout on the resource screen.
 */
export function addOrUpdateVideoViewHistory(vvhdata: string, resourceData?: { group?: string[] }): void {
  guarded("addOrUpdateVideoViewHistory", () => {
    const record: VideoViewHistoryRecord = JSON.parse(vvhdata);
    record.groupid = getContentGroup(resourceData ?? state.resourceMeta) ?? record.groupid;
    Platform.addOrUpdateVideoViewHistory(JSON.stringify(record));
  });
}

/** What the user has seen of the items stored as `type` below a skill, sub-skill or module, the last one seen last. */
export function viewedItems(
  nid: Id,
  level: "subject" | "course" | "chapter",
  type: string,
  groupid: Id = "",
): ViewedItem[] {
  const asked = [state.OBJECT_USER_ID, groupid, nid, level] as const;
  // Older phones, and other forms of the history, know no types.
  const kind = edition.VIDEOVIEW_HISTORY_VERSION === "1.0" ? ([type] as const) : ([] as const);
  const text =
    edition.PLATFORM_VERSION < 4
      ? Platform.getVideoViewHistory(...asked)
      : Platform.getVideoViewHistoryByType(...asked, ...kind);
  return readJson<{ videoviewed: ViewedItem[] }>(text).videoviewed;
}

/** Whether the user has once seen a workout of this module to its end. */
export function isWorkoutCompleted(chapterid: Id, resourceid: Id): boolean {
  return viewedItems(chapterid, "chapter", OBJECT_VIDEO).some(
    (seen) => seen.resourceid === resourceid && seen.status === "completed",
  );
}

/** Whether the user has once seen or taken an item to its end, wherever it stands. */
export function isCompleted(resourceid: Id): boolean {
  const seen = Platform.getVideoViewHistory(JSON.stringify({ uid: state.OBJECT_USER_ID, resourceid }));
  return readJson<Partial<ViewedItem>>(seen || "{}").status === "completed";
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
