import { CONTROLLER } from "../../core/controller";
import { switches } from "../../edition/switches";
import type { Id } from "../../host/contract";

/** The group in which the screens count workouts: the given one, or all content groups where the edition says so. */
export function countedGroup(groupid: Id): Id {
  if (switches.SHOW_ALL_USERCONTENT_GROUPS_COUNT !== "true") return groupid;
  return (CONTROLLER.getVariable("contentGroups") ?? []).map(({ nid }) => `"${nid}"`).join();
}

/** The kind of workouts that counts for nothing. */
export function uncounted(): [filetype?: string, type?: string] {
  return switches.IGNORE_PARAMS_IN_SHOWING_PROGRESS === "true" ? ["pdf", "Document"] : [];
}
