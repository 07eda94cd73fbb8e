import { CONTROLLER } from "../../core/controller";
import { state } from "../../core/state";
import { switches } from "../../edition/switches";
import type { Id, VideoViewHistoryRecord, ViewedItem } from "../../host/contract";
import { addOrUpdateVideoViewHistory, openingRecord } from "../../services/files/history";
import type { ResourceOpenParams } from "./params";

/**
 * Notes that an item was opened, unless the opening asks for none. Durations are seconds of a video, else 1. `own`: for
 * an item that tells its status itself.
 */
export function openViewHistory(
  params: ResourceOpenParams,
  totalduration: number | string,
  duration: number,
  own?: { type: "scorm"; status: "viewed" },
): void {
  if (params.updateVideoViewHistory === "false") return;
  const { resourceid, courseid, chapterid, catid: categoryid } = params;
  const opening = { resourceid, courseid, chapterid, categoryid, groupid: getVVHGroupid(params) };
  const record = { ...openingRecord({ ...opening, totalduration, duration }, now()), ...own };
  state.OBJECT_VIDEO_DETAILS = { ...record, viewmode: CONTROLLER.getVariable("resourcevvhmode") };
  addOrUpdateVideoViewHistory(JSON.stringify(record));
}

/** Notes once how far the item on screen was seen. "onFinish": to its end. Gives the opening that it has closed. */
export function updateVideoViewHistory(event?: "onFinish"): VideoViewHistoryRecord | undefined {
  const record = state.OBJECT_VIDEO_DETAILS;
  if (!record || Number(record.endtime) !== 0) return undefined;
  record.endtime = now();
  const video = state.resourceMeta?.type === "Video" ? state.resourceMeta : undefined;
  if (video) {
    const seconds = state.player?.getTime() ?? "0.0";
    if (Number(seconds) === 0 && event !== "onFinish") return record;
    const length = video.duration ?? "";
    record.duration = Number(seconds) > 0 ? seconds : length;
    // The stored length may be missing or too long, and the video is seen all the same.
    record.totalduration = event === "onFinish" ? record.duration : length;
  }
  addOrUpdateVideoViewHistory(JSON.stringify(record));
  return record;
}

/** The item stays on screen after all: the next closing updates the same opening. */
export function reopenViewHistory(closed: VideoViewHistoryRecord | undefined): void {
  if (closed) closed.endtime = "0";
}

/** Notes how far the video on screen was seen, and it goes on. The phone may end a page that is hidden. */
export function notePlace(): void {
  if (state.resourceMeta?.type === "Video") reopenViewHistory(updateVideoViewHistory());
}

/** What is known of the student and this item; empty when it wasn't seen yet. */
export function getVideoViewHistory(params: ResourceOpenParams): Partial<ViewedItem> {
  const query = {
    uid: state.OBJECT_USER_ID,
    resourceid: params.resourceid,
    groupid: switches.USERGROUP_SPECIFIC_VVH === "true" ? getVVHGroupid(params) : "",
  };
  return JSON.parse(Platform.getVideoViewHistory(JSON.stringify(query)) || "{}");
}

/** The group for which a view counts. */
function getVVHGroupid({ groupid }: ResourceOpenParams): Id | undefined {
  return switches.USERGROUP_SPECIFIC_VVH === "true" ? CONTROLLER.getVariable("activebatchid") : groupid;
}

function now(): string {
  return String(Math.floor(Date.now() / 1000));
}

/** Seconds that are shown again when a video goes on, and that must be left at either end. */
const MARGIN = 10;

/** The second at which a video begins: the place that was asked for, or a little before where the student stopped. */
export function startPosition(params: ResourceOpenParams, seen: Partial<ViewedItem>, length: number): number {
  const { notes, bookmark, solution_embed } = params;
  if (notes) return secondsOfNote(String(params.duration));
  if (bookmark) return Number(params.duration) || 0;
  if (solution_embed) return Math.round(Number(params.solutionDuration)) || 0;
  const reached = Math.round(Number(seen.endtime ?? 0));
  return reached > MARGIN && length - reached > MARGIN ? reached - MARGIN : 0;
}

/** "05:30m" is 330, "01:00:05m" 3605. */
function secondsOfNote(text: string): number {
  const parts = text.split(":").map((part) => Number.parseInt(part, 10));
  return parts.length > 1 ? parts.reduce((sum, part) => sum * 60 + part) || 0 : 0;
}
