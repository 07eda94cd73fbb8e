import { guarded } from "../core/log";
import { portalGet, portalPost } from "../core/portal";
import type { LanguageRecord, ProductRecord, TeacherRecord, UserRecord } from "../core/records";
import { state } from "../core/state";
import { relatedRecords, storedRecord, storedRecords } from "../core/store";
import {
  ERROR_MESSAGE,
  HIGHEST_LEVEL,
  INTERNET_ERROR,
  REQUEST_ALREADY_EXISTS,
  STARTING_LEVEL,
} from "../edition/messages";
import { switches } from "../edition/switches";
import type { SubscriptionQuery, SubscriptionRecord, SubskillStatusEntry } from "../host/contract";

export function getLastLoggedinUser(): UserRecord | "" | undefined {
  return guarded("getLastLoggedinUser", () => storedRecord("currentuser", 1) ?? "");
}

/** The device's current user, unless he has to sign in again. */
export function signedInUser(): UserRecord | undefined {
  const user = getLastLoggedinUser();
  return user && !user.loginRequiredOffline && !user.loginRequiredOnline ? user : undefined;
}

export function getLastLoggedinTeacher(): TeacherRecord | TeacherRecord[] | "" | undefined {
  return guarded("getLastLoggedinTeacher", () => storedRecord("Currentteacher", 2) ?? "");
}

/** Makes the device's current user the page's. */
export function setLastLoggedinUser(): void {
  guarded("setLastLoggedinUser", () => {
    const user = storedRecord("currentuser", 1);
    if (!user) {
      state.OBJECT_USER_ID = "";
      state.OBJECT_USER_NAME = "";
      state.OBJECT_USER_DATA = undefined;
      return;
    }
    state.OBJECT_USER_ID = user.uid;
    state.OBJECT_USER_NAME = user.username;
    state.OBJECT_USER_PASSWORD = user.password ?? "";
    state.OBJECT_USER_DATA = user;
    state.OBJECT_USER_GROUPS = Array.isArray(user.groups) ? user.groups : [];
    state.OBJECT_USER_GROUPS_JSON = state.OBJECT_USER_GROUPS.map((id) => storedRecord("group", id) ?? null);
  });
}

/** What the user has bought, the main product first; "" when nothing is stored. */
export function getUserProducts(uid: string): ProductRecord[] | "" | undefined {
  return guarded("getUserProducts", () => storedRecord("userproducts", uid) ?? "");
}

/** The user's subscriptions, narrowed to a skill and a sub-skill where given; "" when there is none. */
export function getUserSubscriptions(uid: string, catid = "", courseid = ""): SubscriptionRecord[] | "" | undefined {
  return guarded("getUserSubscriptions", () => {
    const query: SubscriptionQuery = { uid };
    const given = [catid, courseid].some((id) => id !== "" && id !== "undefined");
    if (given && catid !== "" && switches.COURSE_SUBSCRIPTION === undefined) query.category_id = catid;
    if (given && courseid !== "") query.collection_id = courseid;
    const answer = Platform.getUserSubscription(JSON.stringify(query));
    return ["", "{}"].includes(answer) ? "" : JSON.parse(answer);
  });
}

/** Ids of all sub-skills that the user's subscriptions open; "" without any subscription. */
export function getSubscribedCoursesForUser(uid: string): string[] | "" | undefined {
  return guarded("getSubscribedCoursesForUser", () => {
    const subscriptions = getUserSubscriptions(uid);
    if (!subscriptions) return "";
    const courses = subscriptions.flatMap(({ collection_id, group_id, category_id }) => {
      if (collection_id) return collection_id;
      if (group_id) return subskillsUnder("group", group_id);
      return category_id ? subskillsUnder("skill", category_id) : [];
    });
    return [...new Set(courses)];
  });
}

function subskillsUnder(type: string, id: string): string[] {
  return relatedRecords(type, id, "subskill").subskill.map(({ nid }) => nid);
}

export function getAllLanguages(): { lang: LanguageRecord[] } | undefined {
  return guarded("getAllLanguages", () => storedRecords("lang"));
}

/** "true" when the feature is open to the user, else what to tell him. */
export function isFunctionalityExist(feature: string): string | undefined {
  return guarded("isFunctionalityExist", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    const answer = portalGet<{ status: string; message: string }>("/api/isfunctionalityexist", { object: feature });
    if (answer.status !== 200) return ERROR_MESSAGE;
    return answer.data?.status === "true" ? "true" : answer.data?.message;
  });
}

/** Which sub-skills a teacher has opened or closed for this learner. */
export function getSubskillStatus(uid: string): SubskillStatusEntry[] | undefined {
  return guarded("getSubskillStatus", () => JSON.parse(Platform.getAllSubskillStatus(uid)));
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
    const { status } = portalPost("/api/changeuserlevel", { auth: "true" }, request);
    if (status === 200) return "true";
    if (status === 401) return atTheEnd;
    return status === 405 ? REQUEST_ALREADY_EXISTS : ERROR_MESSAGE;
  });
}
