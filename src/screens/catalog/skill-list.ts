import type { GroupRecord, SkillRecord } from "../../core/records";
import { state } from "../../core/state";
import { switches } from "../../edition/switches";
import { OBJECT_COURSE_TITLE } from "../../edition/words";
import { activeGroup } from "../../services/catalog/groups";
import { getCoursesForCategory } from "../../services/catalog/skills";
import { getPosterPath } from "../../services/files/posters";
import { activeBatches } from "../../services/user/groups";
import { getUserGroupsToBeShown, orderUserGroups, settleActiveGroup } from "../../shell/groups";
import {
  getAllCategoriesforUserGroups,
  getSubscribedGroupsWithCategories,
  getUserProductCategories,
} from "../../shell/subscriptions";

type FoundSkill = SkillRecord & {
  subscribed?: "true";
  /** The batch through which it was found. */
  batchid?: string;
};

export interface SkillTile extends FoundSkill {
  posterpath?: string;
  /** How many sub-skills it has, and the word after that number. */
  courseslength: number;
  course_title: string;
  isLocked?: boolean;
}

/** The group that the last screen has left; the first time, the user's first one. */
export function settledGroup(): string {
  const groups = orderUserGroups(state.OBJECT_USER_GROUPS);
  settleActiveGroup(getUserGroupsToBeShown(groups)[0]?.nid ?? groups[0]);
  return activeGroup();
}

/** The skills that the edition shows for a group, with the groups to choose from where it offers that. */
export function skillsToShow(groupid: string): { skill: SkillTile[]; groups?: GroupRecord[] } {
  if (switches.UNIQUE_GROUPS === "true") return getAllCategoriesforUserGroups();
  const { skill, groups } = findSkills(groupid);
  return { skill: getAllCategoryInfo(skill, groupid), groups };
}

function findSkills(groupid: string): { skill: FoundSkill[]; groups?: GroupRecord[] } {
  if (switches.SHOW_UNSUBSCRIBED_CATEGORIES === "true") return getSubscribedGroupsWithCategories(groupid);
  if (switches.SHOW_USERGROUP_CATEGORIES !== "true") {
    return { ...getUserProductCategories(groupid), groups: getUserGroupsToBeShown(state.OBJECT_USER_GROUPS) };
  }
  return {
    skill: activeBatches().flatMap(({ nid: batchid }) =>
      getSubscribedGroupsWithCategories(batchid).skill.map((skill) => ({ ...skill, batchid })),
    ),
  };
}

function getAllCategoryInfo(skills: FoundSkill[], groupid: string): SkillTile[] {
  return skills.map((skill) => ({
    ...skill,
    posterpath: getPosterPath(skill.nid, skill.thumbnail_filename),
    courseslength: getCoursesForCategory(skill.nid, groupid)?.subskill.length ?? 0,
    course_title: ` ${OBJECT_COURSE_TITLE}[s]`,
    isLocked: switches.SHOW_UNSUBSCRIBED_CATEGORIES === "true" && !skill.subscribed,
  }));
}
