import { readJson } from "../../core/json";
import { guarded } from "../../core/log";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import type { Id, ViewedItem } from "../../host/contract";
import { viewedItems } from "../files/history";

/** The item of a skill that was seen last, "" when nothing was. The user's groups make no difference. */
export function getLastViewedVideoOfSubject(userid: Id, _groupid: Id, catid: Id): ViewedItem | "" | undefined {
  return guarded("getLastViewedVideoOfSubject", () => lastOfSkill(userid, catid) ?? "");
}

/** Only the present generation of the phone app tells workouts apart; it answers for the signed-in user. */
function lastOfSkill(uid: Id, catid: Id): ViewedItem | undefined {
  const isPresent = edition.PLATFORM_VERSION === 4;
  if (isPresent && edition.VIDEOVIEW_HISTORY_VERSION === "1.0") return lastWorkout(catid);
  const asked = [uid, "", catid, "subject"] as const;
  const text = isPresent ? Platform.getVideoViewHistoryByType(...asked) : Platform.getVideoViewHistory(...asked);
  return readJson<{ videoviewed: ViewedItem[] }>(text).videoviewed.at(-1);
}

function lastWorkout(catid: Id): ViewedItem | undefined {
  const last = Platform.getLastViewedByType?.(state.OBJECT_USER_ID, "", catid, "subject", "workout");
  if (last === undefined) return viewedItems(catid, "subject", "workout").at(-1);
  return last ? readJson(last) : undefined;
}

/**
 * How many items were seen below a skill ("subject"), sub-skill ("course") or module ("chapter"): by the signed-in user,
 * on other generations of the phone app by the one named.
 */
export function getVideoViewHistoryCount(uid: Id, _groupid: Id, objid: Id, objtype: string): number {
  return edition.PLATFORM_VERSION === 4
    ? Platform.getVideoViewHistoryCountByType(state.OBJECT_USER_ID, "", objid, objtype)
    : Platform.getVideoViewHistoryCount(uid, "", objid, objtype);
}

/** The same for any user. */
export function getVideoViewHistoryCountByType(uid: Id, _groupid: Id, objid: Id, objtype: string): number {
  return Platform.getVideoViewHistoryCountByType(uid, "", objid, objtype);
}
