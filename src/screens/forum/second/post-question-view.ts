/*
 * Prepares the form for a new question: it settles the group, collects the skills and sub-skills
 * on offer, draws the form and, where allowed, group tabs above it. A tab changes the active group
 * and hands the form new topics without drawing it again. On posting, the switches decide which
 * group and skill ids go with the question, and a confirmation follows. The active group is shared
 * through CONTROLLER, so the view remembers the earlier one and may restore it on leaving.
 */
import { CONTROLLER } from "../../../core/controller";
import { show, whenTapped } from "../../../core/dom";
import { ifOnline } from "../../../core/online";
import { withProgress } from "../../../core/progress";
import type { GroupRecord, SkillRecord, SubskillRecord } from "../../../core/records";
import { state } from "../../../core/state";
import { edition } from "../../../edition/edition";
import { POST_QUESTION } from "../../../edition/messages";
import { switches } from "../../../edition/switches";
import { activeGroup, getCoursesForUserGroups } from "../../../services/catalog/groups";
import { getGroupsForUser } from "../../../services/user/groups";
import { checkMultipleParentGroups } from "../../../shell/groups";
import { getSubscribedGroupsWithCategories } from "../../../shell/subscriptions";
import { setTabStyles, showGroupTabs } from "../../../widgets/tab-strip";
import { AskanExpertView, activeSubskill } from "../askan-expert-view";
import { postQuestion, type Question } from "../posting";
import { drawQuestionForm } from "../question-form";
import {
  activeGroups,
  forumGroups,
  getCoursesforCategory,
  getUserGroupsnidInArrayFormat,
  getUserProductCategories,
  removeCategory,
  shownGroups,
  subscribedOnly,
} from "../skills";
import { readAllowedQuestions, showConfirmation, showInstructions } from "./popups";

/** A new question, in one of the user's groups. */
export class PostQuestionView extends AskanExpertView {
  /**
   * Read when the view is constructed, before formGroup and the tabs overwrite the variable.
   */
  private readonly groupBefore = CONTROLLER.getVariable("activegroupid");

  override getTitle(): string {
    return POST_QUESTION;
  }

  override renderContent(): void {
    const batch = CONTROLLER.getVariable("activebatches")?.batches[0];
    // The first active batch is a default only; a batch that is already set stays.
    if (batch && !CONTROLLER.getVariable("activebatchid")) CONTROLLER.setVariable("activebatchid", batch.nid);
    withProgress("Loading...", () => {
      let allowed = readAllowedQuestions();
      show("#info_image");
      whenTapped("#info_image", () => {
        // If the limit couldn't be read at opening, the tap tries again; a known value is used as
        // it is.
        allowed ??= readAllowedQuestions();
        showInstructions(allowed);
      });
      const groups = forumGroups();
      const shown = shownGroups(groups);
      const group = formGroup(shown);
      renderCategorywithCourse({ groups, shown }, group, skillsAtOpening(groups, group));
    });
  }

  /** The sub-skill in whose screen the form stands belongs to the group before. */
  override leave(): void {
    if (activeSubskill()) CONTROLLER.setVariable("activegroupid", this.groupBefore);
  }

  override onBack(): void {
    CONTROLLER.loadView("ForumTopics");
  }
}

/** The ids of the groups that the forum works with, and the records of those that get a tab. */
interface Groups {
  groups: string[];
  shown: GroupRecord[];
}

/** The group that the form starts with. */
function formGroup(shown: GroupRecord[]): string {
  const chosen = switches.GROUP_SELECTION_TAB === "true" && CONTROLLER.getVariable("activegroupid");
  // An empty or missing group id falls back to the user's first group, as does a switch that is
  // off.
  const active = chosen || state.OBJECT_USER_GROUPS[0];
  CONTROLLER.setVariable("activegroupid", active);
  const isOffered = switches.SHOW_ONLY_CONTENT_GROUPS !== "true" || shown.some(({ nid }) => nid === active);
  // Where only content groups may be shown, an active group without a tab gives way to the first
  // that has one. With no tabs at all, the active group is kept.
  return isOffered ? active : (shown[0]?.nid ?? active);
}

function skillsAtOpening(groups: string[], group: string): SkillRecord[] {
  const subscribed = (id: string): SkillRecord[] => getSubscribedGroupsWithCategories(id).skill;
  // This switch is asked first, so it wins when both are on, and it takes the skills of the first
  // forum group, whichever group the form starts with.
  if (switches.SHOW_UNSUBSCRIBED_CATEGORIES === "true") return subscribed(groups[0]);
  if (switches.SHOW_USERGROUP_CATEGORIES === "true") return getUserGroupsnidInArrayFormat().flatMap(subscribed);
  return getUserProductCategories(group);
}

function renderCategorywithCourse(offer: Groups, group: string, offered: SkillRecord[]): void {
  const topicsOf = (id: string, all: SkillRecord[]) => {
    const skills = removeCategory(all);
    // Looked up when the form asks for a skill's sub-skills, with the group id that was given to
    // topicsOf, not with whichever group is active by then.
    const subskillsOf = ({ nid }: SkillRecord) => subscribedOnly(nid, offeredSubskills(nid, id, offer.groups));
    return { skills, chosen: callCheckedItems(skills), subskillsOf };
  };
  const offerTopics = drawQuestionForm({ ...topicsOf(group, offered), hasSource: true, post });
  if (!hasTabs(offer.shown)) return;
  const onSelectedItemClick = (nid: string): void => {
    // groupOfQuestion may read this variable on posting, so the tab decides where the question
    // goes as well as which skills are offered.
    CONTROLLER.setVariable("activegroupid", nid);
    setTabStyles(`group_${nid}`);
    offerTopics?.(topicsOf(nid, getUserProductCategories(nid)));
  };
  const tabs = offer.shown.map(({ nid, title }) => ({ nid, title }));
  const onTap = (nid: string): void => ifOnline(() => onSelectedItemClick(nid));
  showGroupTabs("#askanexpert_groups", tabs, group, onTap, "askanexpert_selection_wrapper");
}

/** The skill that is chosen from the start: the active one, or the only one where its sub-skills are wanted at once. */
function callCheckedItems(skills: SkillRecord[]): SkillRecord | undefined {
  const fillsAtOnce = activeSubskill() || switches.IGNORE_ACTIVE_COURSE_PQ === "true";
  const active = skills.find(({ nid }) => nid === CONTROLLER.getVariable("activecatid"));
  // If "71" is active, the skills "71" and "72" give "71". With "72" alone, "72" is taken only
  // when fillsAtOnce holds, and with "72" and "73" nothing is chosen.
  return active ?? (skills.length === 1 && fillsAtOnce ? skills[0] : undefined);
}

function hasTabs(shown: GroupRecord[]): boolean {
  if (shown.length < 2 || switches.HIDE_GROUPS_ASK_CREATE || ["ombrith", "dravessa"].includes(edition.PROJECT_TITLE))
    return false;
  // In a sub-skill's screen the tabs need a switch of their own, since another group would lead
  // away from that sub-skill.
  return !activeSubskill() || switches.ASKAN_EXPERT_TAB_ENABLE === "true";
}

function offeredSubskills(catid: string, group: string, groups: string[]): SubskillRecord[] {
  // Both cases leave the skill aside, unless the user has several main groups.
  if (CONTROLLER.getVariable("globalforum") === "true" || switches.USE_ONLY_COURSES === "true") {
    return getCoursesforUserGroups(catid, groups);
  }
  // With UNIQUE_GROUPS the skill's sub-skills are gathered from all of the user's groups,
  // otherwise from the form's group.
  return getCoursesforCategory(catid, switches.UNIQUE_GROUPS === "true" ? state.OBJECT_USER_GROUPS : [group]);
}

/** Every sub-skill of the groups, whatever its skill; for a user of several main groups, the skill's in the active one. */
function getCoursesforUserGroups(catid: string, groups: string[]): SubskillRecord[] {
  if (checkMultipleParentGroups() < 2) return getCoursesForUserGroups(groups)?.subskill ?? [];
  return getCoursesforCategory(catid, [activeGroup()]);
}

function post(question: Question): void {
  const catid = switches.USE_ONLY_COURSES === "true" ? "" : question.catid;
  // groupOfQuestion is handed over uncalled, so the group isn't fixed when the form is drawn and a
  // later tab still counts.
  postQuestion({ ...question, catid }, groupOfQuestion, () => showConfirmation("expertconfirmation"));
}

/** Ids joined by commas. */
function groupOfQuestion(): string {
  const ofActiveGroup = switches.GET_ACTIVE_GROUPS_OF_GROUP === "true";
  // Comes before UNIQUE_GROUPS, so with both switches on and no active groups wanted, the question
  // names no group.
  if (switches.USE_ONLY_COURSES === "true") return ofActiveGroup ? activeGroups() : "";
  if (switches.UNIQUE_GROUPS === "true") return ofActiveGroup ? activeGroups() : activeGroupsOnPortal();
  // With the batch "14" and the group "11", TAKE_USER_GROUPS sends "14"; otherwise "11" is sent.
  return CONTROLLER.getVariable(switches.TAKE_USER_GROUPS === "true" ? "activebatchid" : "activegroupid") ?? "";
}

function activeGroupsOnPortal(): string {
  const groups = getGroupsForUser(state.OBJECT_USER_ID);
  // The status may be a number or a string, as "1" and 1 both pass. A reply that is no array gives
  // an empty string.
  const active = Array.isArray(groups) ? groups.filter(({ status }) => Number(status) === 1) : [];
  return active.map(({ nid }) => nid).join(",");
}
