/*
 * Asks the portal what points can buy, spends them, and fetches badges and offers. Without a
 * network each function returns a text before any request is made; otherwise the portal's status
 * decides between the data and a failure value. Nothing is stored here, so every call needs the
 * portal.
 */
import { guarded } from "../../core/log";
import { AUTH_ENABLED, type PortalAnswer, portalGet, portalGetInBackground, portalPost } from "../../core/portal";
import { orSignIn } from "../../core/session";
import { state } from "../../core/state";
import {
  GET_REDEEMPOINTS_FAILURE,
  GET_REDEMPTION_FAILURE,
  GET_USER_INFO_FAILURE,
  INTERNET_ERROR,
} from "../../edition/messages";
import { USER_BADGE } from "../../edition/words";

/** Something that points can buy. */
export interface GoodieRecord {
  nid: string;
  name: string;
  desc: string;
  /** Path of the picture on the portal. */
  file: string;
  /**
   * May arrive as text, so convert it before adding: "100" + 50 would give "10050".
   */
  points: string | number;
  /** Place in the list. */
  rank: string | number;
}

interface BadgeRecord {
  img_src: string;
  resource_title: string;
  /** Markup: picture and text. */
  body: string;
}

/** What points can buy, or the text of what went wrong. With a callback the page goes on meanwhile. */
export function getRedemptionDetails(
  groupid?: string,
  callback?: (result: GoodieRecord[] | string) => void,
): GoodieRecord[] | string | undefined {
  return guarded("getRedemptionDetails", () => {
    // This comes before the callback is looked at, so offline the text is returned and the
    // callback is never called.
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    const path = "/api/getredemptiondetails";
    // An empty groupid counts as none.
    const query = { auth: AUTH_ENABLED, groupnid: groupid || undefined };
    const result = ({ status, data }: PortalAnswer<GoodieRecord[]>) => (status === 200 ? data : GET_REDEMPTION_FAILURE);
    if (!callback) return result(orSignIn(portalPost(path, query)));
    // A 200 without data would give undefined, which the callback's type excludes, so the failure
    // text takes its place.
    portalGetInBackground<GoodieRecord[]>("onAsyncGetredemptiondetailsComplete", path, query, (answer) =>
      callback(result(answer) ?? GET_REDEMPTION_FAILURE),
    );
    return undefined;
  });
}

/** Buys something. True when the portal has taken the points. */
export function getRedeempoints(nid: string): true | string | undefined {
  return guarded("getRedeempoints", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    const { status } = orSignIn(portalPost("/api/redempoints", { uid: state.OBJECT_USER_ID, nid }));
    // The failure text is truthy too, so callers must compare the result with true.
    return status === 200 || GET_REDEEMPOINTS_FAILURE;
  });
}

export function getUserBadge(): BadgeRecord[] | string | undefined {
  return guarded("getUserBadge", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    const answer = portalPost<BadgeRecord[]>(`/api/getuser${USER_BADGE}`, { auth: AUTH_ENABLED });
    const { status, data } = orSignIn(answer);
    return status === 200 ? data : GET_USER_INFO_FAILURE;
  });
}

export function getOffers(): { offers: unknown } | false | string | undefined {
  return guarded("getOffers", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    // Any status but 200 gives false, whereas a missing network gives a text.
    const { status, data } = portalGet("/api/get/promo", { auth: AUTH_ENABLED });
    return status === 200 ? { offers: data } : false;
  });
}
