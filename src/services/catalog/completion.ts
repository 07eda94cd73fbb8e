import { CONTROLLER } from "../../core/controller";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { switches } from "../../edition/switches";
import type { Id } from "../../host/contract";
import { getCompletedVideosOfCourseCount, type LeftOut } from "./counts";

/** The group in which the screens count workouts: the given one, or all content groups where the edition says so. */
export function countedGroup(groupid: Id): Id {
  if (switches.SHOW_ALL_USERCONTENT_GROUPS_COUNT !== "true") return groupid;
  return (CONTROLLER.getVariable("contentGroups") ?? []).map(({ nid }) => `"${nid}"`).join();
}

/** The kind of workouts that counts for nothing. */
export function uncounted(): LeftOut {
  return switches.IGNORE_PARAMS_IN_SHOWING_PROGRESS === "true" ? ["pdf", "Document"] : [];
}

/** How many of a sub-skill's workouts the user has completed; seen at all, where the edition counts so. */
export function completedCount(groupid: Id, courseid: Id): number {
  const uid = state.OBJECT_USER_ID;
  if (!switches.GET_COMPLETED_VIDEOS) {
    return edition.PLATFORM_VERSION === 4
      ? Platform.getVideoViewHistoryCountByType(uid, "", courseid, "course")
      : Platform.getVideoViewHistoryCount(uid, "", courseid, "course");
  }
  const group = switches.USERGROUP_SPECIFIC_VVH === "true" ? CONTROLLER.getVariable("activebatchid") : groupid;
  return getCompletedVideosOfCourseCount(group ?? "", courseid, ...uncounted());
}

/** A whole number up to 100. */
export function percentDone(done: number, total = 0): number {
  return done === 0 ? 0 : Math.min(100, Math.round((100 * done) / total));
}
