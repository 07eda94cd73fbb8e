import { withoutRepeats } from "../../core/lists";
import type { GroupRecord, ProductRecord, SkillRecord, SubskillRecord } from "../../core/records";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { switches } from "../../edition/switches";
import { activeGroup } from "../../services/catalog/groups";
import { getCategoriesForGroup, getCoursesForCategory } from "../../services/catalog/skills";
import { activeBatches } from "../../services/user/groups";
import { getUserProducts } from "../../services/user/products";
import { getUserSubscriptions } from "../../services/user/subscriptions";
import { getUserActiveGroupsofGroup, getUserGroupsToBeShown, orderUserGroups } from "../../shell/groups";

// The groups, skills and sub-skills about which a user may ask.

/** Ids of the user's batches, or of all his groups, as the edition says. */
export function forumGroups(): string[] {
  const groups = orderUserGroups(state.OBJECT_USER_GROUPS);
  return switches.TAKE_USER_GROUPS === "true" ? getUserGroupsnidInArrayFormat() : groups;
}

/** The groups that are offered as classes. Other screens show batches where there are main groups; the forum doesn't. */
export function shownGroups(groups: string[]): GroupRecord[] {
  const onlyContent = switches.SHOW_ONLY_CONTENT_GROUPS === "true";
  return getUserGroupsToBeShown(groups).filter(({ type }) => !(onlyContent && type === "user"));
}

export function getUserGroupsnidInArrayFormat(): string[] {
  return activeBatches().map(({ nid }) => nid);
}

/** The group that the user learns for and his batches below it, joined by commas. */
export function activeGroups(): string {
  return getUserActiveGroupsofGroup(activeGroup());
}

/** The group's skills that the user's products cover and that have a sub-skill there; without products, all of them. */
export function getUserProductCategories(groupid: string): SkillRecord[] {
  const skills = getCategoriesForGroup(groupid).skill;
  const stored = getUserProducts(state.OBJECT_USER_ID) || [];
  const products: ProductRecord[] = [stored].flat();
  if (!products.length) return skills;
  const isList = Array.isArray(stored);
  const ofGroup = isList ? products.filter(({ groups = [] }) => groups.includes(groupid)) : products;
  const isTrial = ({ title }: ProductRecord): boolean => title.includes("Trial");
  const trials = ofGroup.some(isTrial) ? [] : products.filter(isTrial);
  const coveredBy = (some: ProductRecord[]): SkillRecord[] =>
    skills.filter(({ nid }) => some.some(({ skill = [] }) => skill.includes(nid)));
  const covered = [...new Set([...coveredBy(ofGroup), ...coveredBy(trials)])];
  const withheld = demoGaps(products[0], groupid).map((word) =>
    covered.find(({ title }) => title.toLowerCase().includes(word)),
  );
  return covered.filter((skill) => !withheld.includes(skill) && subskillsOf(skill.nid, groupid).length > 0);
}

/** Words in the titles of the skills that the demo product leaves out of a group. */
function demoGaps({ title }: ProductRecord, groupid: string): string[] {
  if (!title.toLowerCase().includes("trevane pimbrel demo product")) return [];
  const gaps = [["botany", "zoology"], ["botany", "zoology"], ["mathematics"], ["mathematics"]];
  return gaps[edition.MAIN_PREMIUM_GROUPS?.indexOf(groupid) ?? -1] ?? [];
}

/** Without the skill that the edition keeps out of the forum. */
export function removeCategory(skills: SkillRecord[]): SkillRecord[] {
  return skills.filter(({ nid }) => nid !== edition.LEARN_MORE_CATID);
}

export function subskillsOf(catid: string, groupid: string | undefined): SubskillRecord[] {
  return getCoursesForCategory(catid, groupid)?.subskill ?? [];
}

/** The skill's sub-skills in these groups, each once. */
export function getCoursesforCategory(catid: string, groups: string[]): SubskillRecord[] {
  return withoutRepeats(groups.flatMap((group) => subskillsOf(catid, group)));
}

/** Where the edition wants it, only those that the user has subscribed to. */
export function subscribedOnly(catid: string, subskills: SubskillRecord[]): SubskillRecord[] {
  if (switches.SUBSCRIBED_COURSE !== "true") return subskills;
  return subskills.filter(({ nid }) => getUserSubscriptions(state.OBJECT_USER_ID, catid, nid));
}
