import { readJson } from "../../core/json";
import { guarded } from "../../core/log";
import { AUTH_ENABLED, portalPost } from "../../core/portal";
import {
  ERROR_MESSAGE,
  HIGHEST_LEVEL,
  INTERNET_ERROR,
  REQUEST_ALREADY_EXISTS,
  STARTING_LEVEL,
} from "../../edition/messages";
import type { SubskillStatusEntry } from "../../host/contract";

/** Which sub-skills a teacher has opened or closed for this learner. */
export function getSubskillStatus(uid: string): SubskillStatusEntry[] | undefined {
  return guarded("getSubskillStatus", () => readJson(Platform.getAllSubskillStatus(uid)));
}

/** Closes a sub-skill that is open ("1") to the learner and opens one that is closed ("0"). */
export function updateSubskillStatus(subskillId: string, status: string, learnerId: string, teacherId: string): void {
  if (status === "1") Platform.disableSubskill(subskillId, learnerId, teacherId);
  if (status === "0") Platform.enableSubskill(subskillId, learnerId, teacherId);
}

/** Asks the portal to move the learner one level up. "true" when it has taken the request. */
export function upgradeUserLevel(nid: string, uid: string, traineruid: string, lp_id: string): string | undefined {
  return requestLevel({ nid, uid, traineruid, lp_id, action: "up" }, HIGHEST_LEVEL);
}

export function downgradeUserLevel(nid: string, uid: string, traineruid: string, lp_id: string): string | undefined {
  return requestLevel({ nid, uid, traineruid, lp_id, action: "down" }, STARTING_LEVEL);
}

function requestLevel(request: Record<string, string>, atTheEnd: string): string | undefined {
  return guarded("changeUserLevel", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    const { status } = portalPost("/api/changeuserlevel", { auth: AUTH_ENABLED }, request);
    if (status === 200) return "true";
    if (status === 401) return atTheEnd;
    return status === 405 ? REQUEST_ALREADY_EXISTS : ERROR_MESSAGE;
  });
}
