import { CONTROLLER } from "../../core/controller";
import { guarded } from "../../core/log";
import { portalGet, portalGetInBackground, portalPost } from "../../core/portal";
import { withProgress } from "../../core/progress";
import type { GroupRecord } from "../../core/records";
import { state } from "../../core/state";
import { storedRecord, storedRecords } from "../../core/store";
import { GET_USER_GROUPS_FAILURE, INTERNET_ERROR } from "../../edition/messages";
import { OBJECT_GROUPS } from "../../edition/words";
import { addCategoriestoUserGroups } from "../catalog/group-skills";
import { saveTrimmed } from "../catalog/trim";
import { getLastLoggedinUser, saveUser } from "./current-user";
import { settleLearningPath } from "./learning-path";
import { getOwnUserInfo } from "./profile";

/** The groups of a user as the portal has them now, or the text of what went wrong. */
export function getGroupsForUser(uid: string): GroupRecord[] | string | undefined {
  return guarded("getGroupsForUser", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    const { status, data } = portalPost<GroupRecord[]>("/api/getgroupsforuser", { uid });
    return status === 200 ? data : GET_USER_GROUPS_FAILURE;
  });
}

export function getAllgroups(): GroupRecord[] | string | undefined {
  return guarded("getAllgroups", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    const { status, data } = portalPost<GroupRecord[]>(`/api/getall${OBJECT_GROUPS}`);
    return status === 200 ? data : GET_USER_GROUPS_FAILURE;
  });
}

export function getAllgroupsFromDatabase(): { group: GroupRecord[] } | undefined {
  return guarded("getAllgroupsFromDatabase", () => storedRecords("group"));
}

/**
 * Brings the user's groups up to date. A group that is new to this device gets its skills; with `check` "false" every
 * batch of students gets them anew.
 */
export function downloadUserGroups(check?: "false"): void {
  guarded("downloadUserGroups", () => {
    const stored = getLastLoggedinUser();
    const { status, data } = portalGet<GroupRecord[]>("/api/getgroupsforuser", { uid: state.OBJECT_USER_ID });
    if (status !== 200) return;
    if (!data) throw new Error("the reply holds no groups");

    state.ADD_RELATION_ARRAY = [];
    for (const group of data) {
      const known = storedRecord("group", group.nid);
      // The skills are asked for by the title in the stored record.
      saveTrimmed("group", group.nid, group);
      if (!known || (check === "false" && group.type === "user")) {
        addCategoriestoUserGroups(group.nid);
      }
    }
    if (state.ADD_RELATION_ARRAY.length) Platform.addMultipleRelation(JSON.stringify(state.ADD_RELATION_ARRAY));
    state.ADD_RELATION_ARRAY = [];

    const groups = data.map(({ nid }) => nid);
    state.OBJECT_USER_GROUPS = groups;
    if (state.OBJECT_USER_DATA) state.OBJECT_USER_DATA.groups = groups;
    if (stored) saveUser({ ...stored, groups });
    getUserGroupsData();
  });
}

/** The school may have moved the user to another class since the last start. His programme follows once he is at home. */
export function followUserGroups(): void {
  const uid = state.OBJECT_USER_ID;
  portalGetInBackground<GroupRecord[]>("onUserGroups", "/api/getgroupsforuser", { uid }, ({ status, data }) => {
    if (status !== 200 || !data?.length) return;
    const listed = data.map(({ nid }) => nid);
    if (listed.sort().join() !== state.OBJECT_USER_GROUPS.toSorted().join()) changeGroups(uid);
  });
}

/** The page stands still meanwhile and home is drawn anew: whoever is in a test, a menu or a message comes first. */
function changeGroups(uid: string): void {
  if (uid !== state.OBJECT_USER_ID) return;
  const isAtHome = () => CONTROLLER.activeViewName === "HomePage";
  const isElsewhere = CONTROLLER.activeView && !isAtHome();
  if (isElsewhere || document.querySelector("dialog[open], .activeDasboardMenu") || !Platform.getNetworkState()) {
    setTimeout(changeGroups, 1000, uid);
    return;
  }
  withProgress("Loading", () => {
    downloadUserGroups();
    getOwnUserInfo();
    Platform.getNewUserSubscription(uid);
    settleLearningPath();
    if (isAtHome()) CONTROLLER.loadView("HomePage");
  });
}

/**
 * Tells the user's active batches and content groups apart and keeps both lists for the screens. Of batches above one
 * another only the lowest counts.
 */
export function getUserGroupsData(): { batches: GroupRecord[] } | undefined {
  return guarded("getUserGroupsData", () => {
    const groups = state.OBJECT_USER_GROUPS.map((id) => {
      const group = storedRecord("group", id);
      if (!group) throw new Error(`group ${id} is not stored`);
      return group;
    });
    const active = groups.filter(({ type, status }) => type !== "content" && String(status) !== "0");
    const parents = new Set(active.map(({ parent }) => parent));
    const activebatches = { batches: active.filter(({ nid }) => !parents.has(nid)) };
    CONTROLLER.setVariables({ activebatches, contentGroups: groups.filter(({ type }) => type === "content") });
    return activebatches;
  });
}

/** The user's lowest active batches. */
export function activeBatches(): GroupRecord[] {
  return (CONTROLLER.getVariable("activebatches") ?? getUserGroupsData())?.batches ?? [];
}
