import { CONTROLLER } from "../../core/controller";
import { withoutRepeats } from "../../core/lists";
import { guarded } from "../../core/log";
import { portalGet } from "../../core/portal";
import type { GroupRecord } from "../../core/records";
import { state } from "../../core/state";
import { type ListOf, relatedRecords, storedRecords } from "../../core/store";
import { OBJECT_COURSE, OBJECT_GROUP, OBJECT_GROUPS, OBJECT_PRESET } from "../../edition/words";
import type { Id } from "../../host/contract";

/** All stored groups; "" when there is none. */
export function getAllGroups(): ListOf<"group"> | "" | undefined {
  return guarded("getAllGroups", () => storedRecords(OBJECT_GROUP) ?? "");
}

export function getAllGroupsOnline(): GroupRecord[] | undefined {
  const { status, data } = portalGet<GroupRecord[]>(`/api/getall${OBJECT_GROUPS}`, {
    uid: state.OBJECT_USER_ID,
    preset: OBJECT_PRESET,
  });
  return status === 200 ? data : undefined;
}

/** The id of the group with exactly this title; of several, the one stored last. */
export function getGroupIdByName(title: string): string | undefined {
  const groups = getAllGroups();
  if (groups === "") return "";
  if (!groups) throw new Error("the stored groups cannot be read");
  return groups.group.findLast((group) => group.title === title)?.nid;
}

/** The sub-skills that any of the groups reaches, each once, where it comes first. */
export function getCoursesForUserGroups(groupids: readonly Id[]): ListOf<"subskill"> | undefined {
  return guarded("getCoursesForUserGroups", () => ({
    subskill: withoutRepeats(groupids.flatMap((id) => relatedRecords(OBJECT_GROUP, id, OBJECT_COURSE).subskill)),
  }));
}

/** The group whose content the student looks at; "" before one is chosen. */
export function activeGroup(): string {
  return CONTROLLER.getVariable("activegroupid") ?? "";
}

/** The first of the user's groups that the item belongs to. */
export function getContentGroup({ group }: { group?: string[] } = {}): string | undefined {
  return state.OBJECT_USER_GROUPS.find((own) => group?.includes(own));
}
