import { guarded } from "../../core/log";
import { AUTH_ENABLED, type PortalAnswer, portalGetInBackground, portalPost } from "../../core/portal";
import type { ProfileRecord } from "../../core/records";
import { state } from "../../core/state";
import { saveRecord, storedRecord } from "../../core/store";
import { edition } from "../../edition/edition";
import { GET_USER_INFO_FAILURE, INTERNET_ERROR } from "../../edition/messages";
import { switches } from "../../edition/switches";

/** The profile as a list of one, or the text of what went wrong. */
type ProfileResult = ProfileRecord[] | string;

/**
 * A user's profile, found by his address when one is given at all, else by his name. The signed-in user's own is kept
 * for times without a network. With a callback the page goes on meanwhile.
 */
export function getUserInfo(
  username: string,
  email?: string,
  callback?: (result: ProfileResult) => void,
): ProfileResult | undefined {
  return guarded("getUserInfo", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    const query = email === undefined ? { auth: AUTH_ENABLED, username } : { auth: AUTH_ENABLED, email };
    if (!callback) return keepProfile(portalPost("/api/getuserinfo", query));
    portalGetInBackground<ProfileRecord[]>("onAsyncGetuserinfoComplete", "/api/getuserinfo", query, (answer) =>
      callback(keepProfile(answer) ?? GET_USER_INFO_FAILURE),
    );
    return undefined;
  });
}

/** The signed-in user's profile. Some editions' users have no address of their own, and go by their names. */
export function getOwnUserInfo(): ProfileResult | undefined {
  const { username = "", email } = state.OBJECT_USER_DATA ?? {};
  const byName = ["velmor", "dravessa"].includes(edition.CLIENT_NAME) || switches.USE_USER_NAME === "true";
  return getUserInfo(username, byName ? undefined : email);
}

function keepProfile({ status, data }: PortalAnswer<ProfileRecord[]>): ProfileResult | undefined {
  if (status !== 200) return GET_USER_INFO_FAILURE;
  // Teachers and users who are about to sign in are asked for too; they must not replace the student's profile.
  if (data && data[0]?.uid === state.OBJECT_USER_ID) saveProfile(data);
  return data;
}

/** The profile as it was last kept. */
export function getUserInfoOffline(uid: string): ProfileRecord[] | undefined {
  return guarded("getUserInfoOffline", () => storedRecord("user_info", uid));
}

/** The signed-in user's own. */
export function storedProfile(): ProfileRecord | undefined {
  return getUserInfoOffline(state.OBJECT_USER_ID)?.[0];
}

function saveProfile(profile: ProfileRecord[]): void {
  saveRecord("userProfile", state.OBJECT_USER_ID, profile);
  saveRecord("user_info", state.OBJECT_USER_ID, profile);
}

/** Changes the kept profile, until the portal tells it anew. */
export function changeProfile(changes: Partial<ProfileRecord>): void {
  const profile = getUserInfoOffline(state.OBJECT_USER_ID);
  if (!profile?.[0]) return;
  Object.assign(profile[0], changes);
  saveProfile(profile);
}

export function storedPoints(): number {
  return Number(storedProfile()?.points) || 0;
}

export function addStoredPoints(points: number): void {
  changeProfile({ points: storedPoints() + points });
}
