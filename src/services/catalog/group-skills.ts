import { logFailure } from "../../core/log";
import { asSent, portalAddress, readReply } from "../../core/portal";
import type { SkillRecord } from "../../core/records";
import { retry } from "../../core/retry";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { edition } from "../../edition/edition";
import { OBJECT_CATEGORY, OBJECT_GROUP, OBJECT_PRESET } from "../../edition/words";
import type { Id, RelationSpec } from "../../host/contract";
import { setBootstrapStatus } from "./bootstrap-status";
import { saveTrimmed } from "./trim";

/**
 * Asks the portal for a group's skills and adds them to `state.ADD_RELATION_ARRAY`, which the caller hands to the phone.
 * Skills that the portal is still preparing are handed over as soon as they arrive.
 */
export function addCategoriestoUserGroups(groupid: Id): void {
  if (!groupid || !Platform.getNetworkState()) return;
  const url = skillsAddress(groupid);
  const { status, data } = readReply<SkillRecord[]>(Platform.makeHttpGetCall(url));
  if (status === 200 && Array.isArray(data)) state.ADD_RELATION_ARRAY.push(...relations(groupid, data));
  else if (status === 103) void addLater(groupid, url);
  else logFailure("addCategoriestoUserGroups", `${url} answered ${status}`);
}

async function addLater(groupid: Id, url: string): Promise<void> {
  const answer = await retry<SkillRecord[]>(url);
  if (Array.isArray(answer?.data)) Platform.addMultipleRelation(JSON.stringify(relations(groupid, answer.data)));
}

/** Stores a group's skills as the portal lists them now. A failure marks the phone's content as incomplete. */
export async function getAllCategoriesOnline(groupid: Id = ""): Promise<void> {
  try {
    const url = skillsAddress(groupid);
    let answer = readReply<SkillRecord[]>(Platform.makeHttpGetCall(url));
    if (answer.status === 103) answer = (await retry<SkillRecord[]>(url)) ?? answer;
    if (answer.status !== 200 || !answer.data) throw new Error(`${url} answered ${answer.status}`);
    for (const skill of asSent(answer)) {
      if (!skill?.nid) continue;
      saveTrimmed(OBJECT_CATEGORY, skill.nid, skill);
      if (groupid) Platform.addRelation(OBJECT_GROUP, groupid, OBJECT_CATEGORY, skill.nid);
    }
  } catch (failure) {
    logFailure("getAllCategoriesOnline", failure);
    setBootstrapStatus("failed", storedRecord(OBJECT_GROUP, groupid));
  }
}

/** Where the portal lists the skills of a group, which it knows by its title. */
function skillsAddress(groupid: Id): string {
  return portalAddress("/api/getallskills", {
    uid: state.OBJECT_USER_ID,
    preset: OBJECT_PRESET,
    groups: storedRecord(OBJECT_GROUP, groupid)?.title ?? edition.CLIENT_GROUP ?? "",
    t: Date.now(),
  });
}

function relations(groupid: Id, skills: SkillRecord[]): RelationSpec[] {
  return skills
    .filter((skill) => skill?.nid)
    .map(({ nid }) => ({
      objecttype: OBJECT_GROUP,
      objectid: groupid,
      relobjecttype: OBJECT_CATEGORY,
      relobjectid: nid,
    }));
}
