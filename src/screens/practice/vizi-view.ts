/*
 * Lists the workouts of one free module and opens the one that is tapped. Rendering searches from
 * the user's free group down to a module and gets either its place and workouts or a text that is
 * shown before going home. While the list is open, the controller's active group is the free one,
 * so the student's own group is kept in a module variable and put back by onBack. Opening a
 * workout sets the "viziThing" mark, by which the next rendering knows a return from an item.
 */
import "./templates/vizi.hbs";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { all, byId, whenTapped } from "../../core/dom";
import { withProgress } from "../../core/progress";
import { state } from "../../core/state";
import { getCategoriesForGroup, getCoursesForCategory } from "../../services/catalog/skills";
import { getChaptersForCourse } from "../../services/catalog/subskills";
import { PlainView } from "../../shell/plain-view";
import { type SeenItem, whileDimmed, workoutRow } from "../../widgets/workout-row";
import { openByType, type WorkoutPlace } from "../course/opening";
import { getResourcesWithChapter } from "../course/workouts";

interface FreeModule {
  place: Omit<WorkoutPlace, "resourceid">;
  workouts: SeenItem[];
}

/** The group with which the student has come from home, and goes back. */
let groupAtHome: string | undefined;

/** "Practice Workouts": free ones, in any order and on any day. */
export class ViziView extends PlainView {
  override getTitle(): string {
    return "Practice Workouts";
  }

  override renderContent(): void {
    const isBackFromItem = CONTROLLER.getVariable("viziThing") === "true";
    // On a return from an item the active group is already the free one. Reading it then would
    // lose the student's own group, and Back would go home with the wrong one.
    if (!isBackFromItem) groupAtHome = CONTROLLER.getVariable("activegroupid");
    const found = freeModule();
    if (typeof found === "string") {
      Client.closeProgressBar();
      alert(found);
      // Leaves through onBack rather than loading the home page directly, so that the group is
      // restored on this path too.
      this.onBack();
      return;
    }
    const { place, workouts } = found;
    // The mark is used up here, so a later visit that doesn't come from an item reads the group
    // afresh.
    CONTROLLER.setVariables({
      viziThing: "",
      activecatid: place.catid,
      activecourseid: place.courseid,
      activegroupid: place.groupid,
    });
    this.renderTemplate("vizi", { content: workouts.map(workoutRow) }, "#content_wrapper", true);
    bindReportClick(found);
    Client.closeProgressBar();
  }

  override setCustomStyles(): void {
    const content = byId("content_wrapper");
    if (content) content.scrollTop = state.SCROLL_POSITION || 0;
    // The position serves one return; cleared, it lets the next list begin at the top.
    state.SCROLL_POSITION = "";
  }

  override onBack(): void {
    CONTROLLER.setVariable("activegroupid", groupAtHome);
    CONTROLLER.loadView("HomePage");
  }
}

/** The first module with workouts that the user's free group reaches, or the text of what is missing. */
function freeModule(): FreeModule | string {
  // Each step takes the first entry of its level and doesn't go back: if the first skill has no
  // sub-skill, the second skill isn't tried.
  const groupid = state.OBJECT_USER_GROUPS_JSON.find((group) => group?.title.includes("Freemium"))?.nid;
  if (!groupid) return "No Subscription";
  const catid = getCategoriesForGroup(groupid).skill[0]?.nid;
  if (!catid) return "No Skills added under this group!";
  const courseid = getCoursesForCategory(catid, groupid)?.subskill[0]?.nid;
  if (!courseid) return "No Subskills added under this group!";
  // Tells a sub-skill without modules from one whose modules yield no workouts, which is reported
  // further down.
  if (!getChaptersForCourse(courseid)?.module.length) return "No Modules added under this group!";
  // Without a group no schedule holds a module back.
  const [module] = getResourcesWithChapter(courseid, "").module;
  if (!module) return "No content added under this group!";
  return { place: { catid, groupid, courseid, chapterid: module.nid }, workouts: module.workout };
}

function bindReportClick({ place, workouts }: FreeModule): void {
  // Rows are matched to workouts by index, so the template must keep their order.
  for (const [index, row] of all(".item_row").entries()) {
    whenTapped(".resource_row", () => whileDimmed(row, () => open(workouts[index], place)), row);
  }
}

function open(workout: SeenItem, place: FreeModule["place"]): Promise<void> {
  CONTROLLER.setVariables({
    viziThing: "true",
    previousView: "Vizi",
    activechapterid: place.chapterid,
    activeresourceid: workout.nid,
  });
  // Kept for videos alone. Other types, a missing element and a position of 0 all give "", which
  // setCustomStyles reads as the top.
  state.SCROLL_POSITION = (workout.type === "Video" && byId("content_wrapper")?.scrollTop) || "";
  return withProgress("Loading...", () => openByType(workout, { ...place, resourceid: workout.nid }));
}
