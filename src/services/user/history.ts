import { guarded } from "../../core/log";
import { state } from "../../core/state";
import type { Id, ViewedItem } from "../../host/contract";
import { viewedItems } from "../files/history";

/** The item of a skill that was seen last, "" when nothing was. The user's groups make no difference. */
export function getLastViewedVideoOfSubject(_userid: Id, _groupid: Id, catid: Id): ViewedItem | "" | undefined {
  return guarded("getLastViewedVideoOfSubject", () => viewedItems(catid, "subject", "workout").at(-1) ?? "");
}

/** How many items the signed-in user has seen below a skill ("subject"), sub-skill ("course") or module ("chapter"). */
export function getVideoViewHistoryCount(_uid: Id, _groupid: Id, objid: Id, objtype: string): number {
  return Platform.getVideoViewHistoryCountByType(state.OBJECT_USER_ID, "", objid, objtype);
}

/** The same for any user. */
export function getVideoViewHistoryCountByType(uid: Id, _groupid: Id, objid: Id, objtype: string): number {
  return Platform.getVideoViewHistoryCountByType(uid, "", objid, objtype);
}
