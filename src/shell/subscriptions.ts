import { all } from "../core/dom";
import { sortByRank, withoutRepeats } from "../core/lists";
import type { GroupRecord, SkillRecord, SubskillRecord } from "../core/records";
import { state } from "../core/state";
import { type ListOf, storedRecord, storedRecords } from "../core/store";
import { switches } from "../edition/switches";
import type { Id } from "../host/contract";
import { getAllCategories, getCategoriesForGroup, getCoursesForCategory } from "../services/catalog/skills";
import { getPosterPath } from "../services/files/posters";
import { getUserProducts } from "../services/user/products";
import { getUserSubscriptions } from "../services/user/subscriptions";
import { firstTwoWords } from "./groups";

/** A skill with the subscription that opens it. */
interface SubscribedSkill extends SkillRecord {
  subscribed?: "true";
  subscription_type?: "course";
}

interface Skills<S = SubscribedSkill> {
  skill: S[];
}

/** The group's skills that the user's products cover; all of them for a user without products. */
export function getUserProductCategories(groupid: Id): ListOf<"skill"> {
  const skills = getCategoriesForGroup(groupid);
  const products = getUserProducts(state.OBJECT_USER_ID) || [];
  const [main] = products;
  if (!main) return skills;
  const counted = main.type?.includes("course") ? [main] : products;
  const covered = counted.flatMap(({ skill = [] }) => skill);
  return { skill: skills.skill.filter(({ nid }) => covered.includes(nid)) };
}

/** The same, with the groups to choose from for a user of several. One that isn't stored leaves its place empty. */
export function getGroupsWithCategories(groupid: Id): ListOf<"skill"> & { groups?: (GroupRecord | undefined)[] } {
  const skills = getUserProductCategories(groupid);
  const groups = state.OBJECT_USER_GROUPS.map((id) => storedRecord("group", id)).map(
    (group) => group && { ...group, title: firstTwoWords(group.title) },
  );
  return groups.length > 1 ? { ...skills, groups } : skills;
}

/** Of a skill's sub-skills, those that its screen lists. */
export function getSubscribedCourses(catid: Id, subskills: SubskillRecord[]): SubskillRecord[] {
  if (switches.CHECK_SUBSCRIBED_COURSES !== "true") return subskills;
  return subskills.filter(({ nid }) => getUserSubscriptions(state.OBJECT_USER_ID, catid, nid));
}

/** The skills with a subscription of their own, of one group or of all. */
function getSubscribedCategories(group?: Id): Skills {
  const skills = group ? getCategoriesForGroup(group) : getAllCategories();
  return {
    skill: (skills?.skill ?? [])
      .filter(({ tid }) => isSubscribed(tid))
      .map((skill) => ({ ...skill, subscribed: "true" })),
  };
}

/** The skills of which the user has subscribed to a sub-skill. */
function getSubscribedCourseCategories(): Skills {
  if (!getUserProducts(state.OBJECT_USER_ID)) return { skill: [] };
  const subskill = storedRecords("subskill")?.subskill ?? [];
  const ids = subskill.filter(({ nid }) => isSubscribed("", nid)).flatMap(({ skill = [] }) => skill);
  return {
    skill: [...new Set(ids)]
      .map((id) => storedRecord("skill", id))
      .filter((skill) => skill !== undefined)
      .map((skill) => ({ ...skill, subscription_type: "course", subscribed: "true" })),
  };
}

/** Everything that the user may see, each skill once: what he has subscribed to comes first. */
export function getSubscribedGroupsWithCategories(group?: Id): Skills {
  const bySubskill = switches.PRODUCT_SUBSCRIPTION !== undefined && switches.PRODUCT_SUBSCRIPTION !== "false";
  const openToAll = switches.SHOW_UNSUBSCRIBED_CATEGORIES === "true" || isSubscribed();
  const groups = group ? [group] : state.OBJECT_USER_GROUPS;
  const found: SubscribedSkill[] = [
    ...getSubscribedCategories(group).skill,
    ...(bySubskill ? getSubscribedCourseCategories().skill : []),
    ...(openToAll ? groups.flatMap((id) => getCategoriesForGroup(id).skill) : []),
  ];
  const skills = sortByRank(withoutRepeats(found));
  return {
    skill: [...skills.filter(({ subscribed }) => subscribed), ...skills.filter(({ subscribed }) => !subscribed)],
  };
}

/** A skill as the list of skills shows it. */
interface SkillCard extends SkillRecord {
  posterpath?: string;
  course_title: string;
  /** How many sub-skills it has. */
  courseslength: number;
}

/** The skills of all the user's groups. A sub-skill counts for the skill where it is met first. */
export function getAllCategoriesforUserGroups(): Skills<SkillCard> {
  const onlySubscribed = switches.CHECK_SUBSCRIBED_COURSES === "true";
  const counted = new Set<string>();
  const cards = new Map<string, SkillCard>();
  for (const group of state.OBJECT_USER_GROUPS) {
    for (const skill of getUserProductCategories(group).skill) {
      const { nid, thumbnail_filename } = skill;
      const subskills = (getCoursesForCategory(nid, group)?.subskill ?? []).filter(
        (subskill) => !counted.has(subskill.nid) && (!onlySubscribed || isSubscribed(nid, subskill.nid)),
      );
      for (const subskill of subskills) counted.add(subskill.nid);
      const card = cards.get(nid) ?? {
        ...skill,
        posterpath: getPosterPath(nid, thumbnail_filename),
        course_title: " Subskill[s]",
        courseslength: 0,
      };
      cards.set(nid, { ...card, courseslength: card.courseslength + subskills.length });
    }
  }
  return { skill: [...cards.values()] };
}

const TILES_FOR_SUBSCRIBERS = ["my_progress", "forum", "blogs", "my_activities", "announcements"];

/** The phone's text of all that the user has subscribed to. Where that is nothing, an edition may close some tiles. */
export function checkUserSubscription(): string {
  const text = Platform.getUserSubscription(JSON.stringify({ uid: state.OBJECT_USER_ID }));
  if (switches.DENY_HOMEPAGEDATA_ACCESS === "true" && ["", "[]", "{}"].includes(text)) {
    for (const tile of all(".home_tile"))
      tile.classList.toggle("access_disabled", TILES_FOR_SUBSCRIBERS.includes(tile.id));
  }
  return text;
}

function isSubscribed(skill = "", subskill = ""): boolean {
  return Boolean(getUserSubscriptions(state.OBJECT_USER_ID, skill, subskill));
}
