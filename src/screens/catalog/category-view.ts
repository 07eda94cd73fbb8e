/*
 * Draws the screen of one skill and takes the user on from it. renderContent first records the
 * open skill in CONTROLLER, then finds and numbers the sub-skills, lays out the tabs and the
 * panel, and last draws the rows and arranges the header. Going back depends on the previousView
 * that renderContent has stored. A tap on a tab and a swipe over the panel end in the same table
 * of actions, TAB_ACTIONS, which is also the source of the permitted tab names.
 */
import "./templates/skill_page.hbs";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { byId } from "../../core/dom";
import { withoutRepeats } from "../../core/lists";
import { escaped } from "../../core/markup";
import type { SubskillRecord } from "../../core/records";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { switches } from "../../edition/switches";
import { OBJECT_CATEGORY, OBJECT_COURSE, OBJECT_VIDEO } from "../../edition/words";
import type { Id } from "../../host/contract";
import { completedCount, countedGroup, percentDone, uncounted } from "../../services/catalog/completion";
import { getResourcesCount } from "../../services/catalog/counts";
import { activeGroup } from "../../services/catalog/groups";
import { getCoursesForCategory, getTitle } from "../../services/catalog/skills";
import { getChaptersForCourse } from "../../services/catalog/subskills";
import { getLastViewedVideoOfSubject } from "../../services/user/history";
import { checkMultipleParentGroups } from "../../shell/groups";
import { openHomeOrClose } from "../../shell/plain-view";
import { platformView } from "../../shell/platform-view";
import { getAllCourses } from "../../shell/sequence";
import { getSubscribedCourses } from "../../shell/subscriptions";
import { showTabs, type Tab, whenPanelSwiped } from "../../widgets/tab-strip";
import { showLastSeenVideoImage } from "../course/last-seen";
import { onCourseInfoClick } from "./course-info";
import { arrangeHeader, hasHomePage, isOnlySkill } from "./header";
import { resetLanguage } from "./language";
import { numberSubskills, showSubskillRows } from "./subskill-rows";

/** One skill: what it is about, and its sub-skills with how far the student has come. */
export class CategoryView extends platformView<Id> {
  override getTitle(catid: Id): string {
    // The edition's own title counts only when there is exactly one skill. An empty or absent one
    // falls through to the skill's title, which is escaped here.
    return (state.CATEGORY_COUNT === 1 && edition.COURSE_PAGE_TITLE) || escaped(getTitle(catid));
  }

  override renderContent(catid: Id): void {
    resetLanguage();
    // What is opened from here leads back here, not to a screen that stood before.
    const previousView = CONTROLLER.getVariable("previousView") === "AllSubjects" ? "AllSubjects" : "";
    CONTROLLER.setVariables({ activecatid: catid, activecourseid: "", previousView });
    const groupid = activeGroup();
    // Two lists are kept apart from here on. `found` has all sub-skills of the skill and serves
    // the numbering and the picture; `subskills` has what getSubscribedCourses leaves of them and
    // serves the rows and the check for an empty list.
    const found = subskillsOf(catid, groupid);
    const subskills = getSubscribedCourses(catid, found);
    getAllCourses(catid, { subskill: subskills });
    numberSubskills(found);

    this.bindMenuClick(catid);
    showSubskillRows("#category_content_wrapper", {
      subskills,
      catid,
      layout: edition.SUBSKILL_LAYOUT,
      done: (nid) => showCompletionByChapter(catid, countedGroup(groupid), nid),
      emptyText: `There are no ${OBJECT_COURSE}s under this ${OBJECT_CATEGORY}`,
      open: ({ nid }) => CONTROLLER.loadView("Course", nid),
    });
    if (switches.SHOW_VIDEO_AT_COURSE_PAGE === "true") showPlayerImage(found, groupid, catid);
    // While a user with several main groups has none chosen, an empty list doesn't count as empty.
    // With groupid "" and two main groups, isEmpty becomes true && !true, so arrangeHeader leaves
    // search and sync in place.
    const isUndecided = !groupid && choosesMainGroup();
    arrangeHeader(isOnlySkill(), subskills.length === 0 && !isUndecided);
  }

  /** The tabs and the panel below them. Taps and swipes change between them. */
  private bindMenuClick(catid: Id): void {
    const onTap = (tab: TabName) => TAB_ACTIONS[tab](catid);
    // The tabs go in first, as the template is meant to stand below them in the same wrapper.
    showTabs("#content_wrapper", { name: "Skill", tabs: tabs(), chosen: "chapters", onTap }, true);
    this.renderTemplate("skill_page", {}, "#content_wrapper");
    const panel = byId("skill_panel");
    if (panel) whenPanelSwiped(panel, onTap);
  }

  override onBack(): void {
    // With a single skill there is no list of skills to return to, so Back leaves by way of
    // openHomeOrClose.
    if (isOnlySkill()) {
      openHomeOrClose();
      return;
    }
    // Read before loadView, because the next screen may store its own previousView. From the grid,
    // or in an edition without a home page, Back leads to AllSubjects; otherwise to HomePage.
    const isFromGrid = CONTROLLER.getVariable("previousView") === "AllSubjects";
    CONTROLLER.loadView(isFromGrid || !hasHomePage() ? "AllSubjects" : "HomePage");
    CONTROLLER.setVariable("activecatid", "");
  }
}

/** The skill's sub-skills in the group, or in all the user's groups where an edition doesn't tell them apart. */
function subskillsOf(catid: Id, groupid: Id): SubskillRecord[] {
  // Where groups aren't unique, the one active group decides. Otherwise the search covers all the
  // user's groups, unless he has several main groups and so looks at just one.
  if (switches.UNIQUE_GROUPS !== "true") return subskillsInGroup(catid, groupid);
  return getCoursesOfAllGroups(catid, choosesMainGroup() ? [groupid] : state.OBJECT_USER_GROUPS);
}

/** Of several main groups the user sees one at a time; before choosing, the sub-skills of all groups. */
function choosesMainGroup(): boolean {
  // The switch is tested first, so the groups are counted only where it is on. One main group
  // leaves nothing to choose.
  return switches.UNIQUE_GROUPS === "true" && checkMultipleParentGroups() > 1;
}

function subskillsInGroup(catid: Id, groupid: Id): SubskillRecord[] {
  // A skill without a record in this group gives an empty list, so callers needn't check for
  // undefined.
  return getCoursesForCategory(catid, groupid)?.subskill ?? [];
}

function getCoursesOfAllGroups(catid: Id, groups: Id[]): SubskillRecord[] {
  // flatMap joins the lists of the groups, so a sub-skill that two groups share is in the joined
  // list twice until withoutRepeats has run.
  return withoutRepeats(groups.flatMap((groupid) => subskillsInGroup(catid, groupid)));
}

/** The per cent that a sub-skill's row shows. */
function showCompletionByChapter(catid: Id, groupid: Id, courseid: Id): number {
  return percentDone(completedCount(groupid, courseid), getResourcesCount(catid, courseid, groupid, ...uncounted()));
}

function showPlayerImage([first]: SubskillRecord[], groupid: Id, catid: Id): void {
  // Undefined when the list is empty, when the first sub-skill has no chapter record, or when its
  // module list is empty. In each case the picture is left out.
  const chapterid = first && getChaptersForCourse(first.nid)?.module[0]?.nid;
  if (!chapterid) return;
  // An empty answer becomes undefined. The place passed along with it is that of the first
  // sub-skill and its first chapter.
  const last = getLastViewedVideoOfSubject(state.OBJECT_USER_ID, groupid, catid) || undefined;
  showLastSeenVideoImage(last, { catid, groupid, courseid: first.nid, chapterid }, "skill");
}

const TAB_ACTIONS = {
  course_info: onCourseInfoClick,
  // Loads the whole screen again, since the Course Info tab has replaced the rows in the wrapper.
  chapters: (catid: Id) => CONTROLLER.loadView("Category", catid),
  facultyNotes: onFacultyNotesClick,
};
/**
 * Taken from the keys of the table, so a tab whose id has no action is a type error.
 */
type TabName = keyof typeof TAB_ACTIONS;

function tabs(): Tab<TabName>[] {
  // Missing user data or missing roles give an empty list, and so no trainer.
  const isTrainer = Object.values(state.OBJECT_USER_DATA?.roles ?? {}).includes("Trainer");
  const hasNotes = isTrainer && edition.PROJECT_TITLE === "Gantrel";
  return [
    { id: "course_info", label: "Course Info" },
    { id: "chapters", label: "Modules" },
    ...(hasNotes ? [{ id: "facultyNotes", label: "Faculty Notes" } as const] : []),
  ];
}

/** The one skill that has notes for its teachers, and the sub-skill that holds them. */
const FACULTY_NOTES = { skill: "355080", subskill: "356005" };

function onFacultyNotesClick(catid: Id): void {
  if (catid === FACULTY_NOTES.skill) {
    // The row tap normally sets this index; here the sub-skill opens without one, so it is set by
    // hand.
    state.COURSE_INDEX = 1;
    CONTROLLER.loadView("Course", FACULTY_NOTES.subskill);
  } else {
    alert(`No ${OBJECT_VIDEO} to display`);
  }
}
