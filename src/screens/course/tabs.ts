import { alert } from "../../core/dialogs";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { switches } from "../../edition/switches";
import { OBJECT_COURSE } from "../../edition/words";
import type { Id } from "../../host/contract";
import { getAllAssignment } from "../../services/catalog/assignments";
import { countedGroup, uncounted } from "../../services/catalog/completion";
import { getResourcesCountByType, getSupportDocsCount } from "../../services/catalog/counts";
import { getEbooksForCourse, getQuizForCourse } from "../../services/catalog/subskills";
import { checkContentAvailableInSdcard, dependsOnCards } from "../../services/files/sd-cards";
import { getUserProducts } from "../../services/user/products";
import type { Tab } from "../../widgets/tab-strip";
import type { SubskillPlace } from "./opening";

export type TabName = "videos" | "ebooks" | "quiz_tab" | "test_tab" | "task_tab" | "assignment_tab" | "forum";

declare module "../../core/blackboard" {
  interface Blackboard {
    /** The tab that the sub-skill's screen showed last. */
    subskilltab: TabName | "";
  }
}

/** The tabs of a sub-skill that are switched on and have something to show. */
export function countLength({ catid, courseid, groupid }: SubskillPlace): Tab<TabName>[] {
  const group = countedGroup(groupid);
  const tabs: [id: TabName, label: string, isThere: unknown][] = [
    ["videos", "Workouts", getVideoLength(courseid, group)],
    ["ebooks", "eBooks", getEbookLength(courseid)],
    ["quiz_tab", "Activities", getQuizLength(courseid)],
    ["test_tab", "Documents", getSupportDocsCount(catid, courseid, group)],
    ["task_tab", "Tasks", switches.TASK_ENABLED === "true" && switches.ENABLE_TASK_AT_COURSE_LEVEL !== "false"],
    ["assignment_tab", "Assignments", getAssignmentLength(courseid)],
    ["forum", "Forum", switches.FORUM_ENABLE === "true"],
  ];
  return tabs.filter(([, , isThere]) => isThere).map(([id, label]) => ({ id, label }));
}

function getVideoLength(courseid: Id, groupid: Id): number {
  return getResourcesCountByType(courseid, groupid, ...uncounted()) ?? 0;
}

function getEbookLength(courseid: Id): number {
  return getEbooksForCourse(courseid).book.length;
}

function getQuizLength(courseid: Id): number {
  if (switches.SHOW_QUIZ !== "true" || switches.SHOW_QUIZ_TAB !== "true") return 0;
  return getQuizForCourse(courseid)?.activity.length ?? 0;
}

/** Only the portal knows them. */
function getAssignmentLength(courseid: Id): number {
  if (switches.SHOW_ASSIGNMENT_TAB !== "true" || !Platform.getNetworkState()) return 0;
  const assignments = getAllAssignment(courseid);
  return assignments === "error" ? 0 : assignments.length;
}

/** Tells that a tab is empty. One programme has none of it at all, and calls it `inProgramme`. */
export function tellNone(what: string, inProgramme = what): void {
  const [product] = getUserProducts(state.OBJECT_USER_ID) || [];
  alert(
    product?.title.includes("Classic")
      ? `You have enrolled for Classic Program which does not include ${inProgramme}. Please contact ${edition.PROJECT_TITLE} support for further assistance`
      : `There are no ${what} under this ${OBJECT_COURSE}`,
  );
}

/** True after asking for the card that holds the sub-skill. */
export function asksForCard({ courseid, catid }: SubskillPlace): boolean {
  const missing = dependsOnCards() && checkContentAvailableInSdcard(courseid, catid);
  if (missing) alert(missing[1]);
  return Boolean(missing);
}
