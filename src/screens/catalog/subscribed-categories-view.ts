/*
 * Lists subscribed sub-skills across all skills and groups as cards. The switch GROUP_SUBSCRIPTION
 * decides both where the candidates come from and whether each needs a subscription of its own.
 * renderContent clears the active skill, so a tap has to set skill and group again before the
 * Course screen loads.
 */
import "./templates/subscribed_courses.hbs";
import { CONTROLLER } from "../../core/controller";
import { sortByRank } from "../../core/lists";
import { escaped } from "../../core/markup";
import type { SubskillRecord } from "../../core/records";
import { state } from "../../core/state";
import { storedRecords } from "../../core/store";
import { edition } from "../../edition/edition";
import { USER_SUBSCRIPTION_ERROR } from "../../edition/messages";
import { switches } from "../../edition/switches";
import { OBJECT_COURSE, OBJECT_COURSE_TITLE } from "../../edition/words";
import type { Id } from "../../host/contract";
import { completedCount, percentDone, uncounted } from "../../services/catalog/completion";
import { getResourcesCountByType } from "../../services/catalog/counts";
import { activeGroup, getCoursesForUserGroups } from "../../services/catalog/groups";
import { ownPlace } from "../../services/catalog/place";
import { getTitle } from "../../services/catalog/skills";
import { getUserSubscriptions } from "../../services/user/subscriptions";
import { openHome } from "../../shell/plain-view";
import { platformView } from "../../shell/platform-view";
import { arrangeHeader, hasHomePage, isOnlySkill } from "./header";
import { resetLanguage } from "./language";
import { numberSubskills, showSubskillRows } from "./subskill-rows";

/** Every sub-skill that the student is subscribed to, whatever its skill. A skill that is given only lends its title. */
export class SubscribedCategoriesView extends platformView<Id | undefined> {
  override getTitle(catid?: Id): string {
    // Only a null or undefined edition title gives way to the others; an empty string would be
    // kept.
    return edition.COURSE_PAGE_TITLE ?? (catid ? escaped(getTitle(catid)) : `My ${OBJECT_COURSE_TITLE}s`);
  }

  override renderContent(): void {
    resetLanguage();
    state.SUBSCRIBED_CATEGORIES_VIEW_USED = true;
    // Search and Back know by this that no skill is open.
    CONTROLLER.setVariables({ previousView: "SubscribedCategories", activecatid: "", activecourseid: "" });
    const byGroup = switches.GROUP_SUBSCRIPTION === "true";
    // Completion is counted for a group, so without an active one the user's first is made active.
    // With group subscriptions the variable stays untouched and the first group is used directly.
    if (!byGroup && !activeGroup()) CONTROLLER.setVariable("activegroupid", state.OBJECT_USER_GROUPS[0]);
    const group = byGroup ? state.OBJECT_USER_GROUPS[0] : activeGroup();
    // Whole groups bring their own sub-skills; otherwise everything in the store is a candidate
    // and the filter below decides.
    const found = byGroup ? getCoursesForUserGroups(state.OBJECT_USER_GROUPS) : storedRecords(OBJECT_COURSE);
    const candidates = sortByRank(found?.subskill ?? []);
    // Runs before the filter, so a place counts unsubscribed sub-skills too. If the first of three
    // isn't subscribed, the other two keep places 2 and 3, while their cards are numbered 1 and 2.
    numberSubskills(candidates);
    // Group subscriptions let every candidate pass without asking for the user's own subscription.
    const subskills = candidates.filter(({ nid }) => byGroup || getUserSubscriptions(state.OBJECT_USER_ID, "", nid));

    this.renderTemplate("subscribed_courses", {}, "#content_wrapper", true);
    showSubskillRows("#subscribed_courses", {
      subskills,
      layout: "cards",
      done: (nid) => showCompletionByChapter(group, nid),
      emptyText: USER_SUBSCRIPTION_ERROR,
      word: OBJECT_COURSE_TITLE,
      open: loadCourse,
    });
    arrangeHeader(isTopScreen(), subskills.length === 0);
  }

  override onBack(): void {
    // On the top screen nothing lies behind this list, so Back closes the application.
    if (isTopScreen()) Platform.closeApplication();
    else openHome();
  }
}

/** What a card's bar shows, in per cent. */
function showCompletionByChapter(groupid: string, courseid: string): number {
  // Completion is counted in the given group, while the total is asked for with an empty group id.
  return percentDone(completedCount(groupid, courseid), getResourcesCountByType(courseid, "", ...uncounted()));
}

function isTopScreen(): boolean {
  // A single skill isn't enough: with a home page there is still a screen to go back to.
  return isOnlySkill() && !hasHomePage();
}

/** The list has the sub-skills of all groups and skills, so each opens in its own. */
function loadCourse(subskill: SubskillRecord): void {
  const { catid, groupid } = ownPlace(subskill);
  // Must come before loadView, as renderContent has emptied activecatid and the active group may
  // not be the sub-skill's own.
  CONTROLLER.setVariables({ activecatid: catid, activegroupid: groupid });
  CONTROLLER.loadView("Course", subskill.nid);
}
