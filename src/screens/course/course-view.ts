/*
 * Draws a sub-skill's workouts as a path and opens the one that is tapped. The content is fetched
 * and drawn behind a progress bar; without any workouts the student gets a message and is led
 * back. Steps on the page are matched with their data by position, so the list and the markup must
 * keep the same order. The scroll position is shared through the global state: a tap stores it,
 * and the next drawing uses it up.
 */
import "./templates/chapter.hbs";
import "./course.css";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { all, byId, hide, show, whenTapped } from "../../core/dom";
import { escaped } from "../../core/markup";
import { withProgress } from "../../core/progress";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { switches } from "../../edition/switches";
import { OBJECT_CHAPTER, OBJECT_COURSE, OBJECT_VIDEO } from "../../edition/words";
import type { Id } from "../../host/contract";
import { courseTitle } from "../../services/catalog/display-names";
import { activeGroup } from "../../services/catalog/groups";
import { hidesNumbers } from "../../services/catalog/skills";
import { checkDownloadStatus } from "../../services/files/buttons";
import { showsDownloadStates } from "../../services/files/sd-cards";
import { checkIsPointsAdded } from "../../shell/assessment";
import { leaveSubskill } from "../../shell/panel-view";
import { platformView } from "../../shell/platform-view";
import { bindDownloadResourceClick, offersDownloads } from "./downloads";
import { openWorkout, type SubskillPlace } from "./opening";
import { workoutPosition } from "./path";
import { type CourseModule, getResourcesWithChapter, skillImage } from "./workouts";

/** One sub-skill: its workouts are the steps of a path that the student climbs. */
export class CourseView extends platformView<Id> {
  override renderHeader(courseid: Id): void {
    super.renderHeader(courseid);
    // The switches are strings, so they are compared with text: a plain truth test would take
    // "false" for true.
    if (switches.NOTES_DISABLE === "true" || switches.NOTES_AVAILABLE === "false") hide("#right-menu-notes");
    show("#right-menu-reportissue");
  }

  override renderFooter(): void {
    byId("footer_wrapper")?.replaceChildren();
  }

  override renderContent(courseid: Id): void {
    CONTROLLER.setVariable("activecourseid", courseid);
    checkIsPointsAdded();
    state.QUIZ_EMBED = false;
    this.clearContent();
    withProgress("Loading...", () => {
      // The drawing may run after the student has moved on; without this check it would write into
      // another view's page.
      if (CONTROLLER.activeView === this) this.renderCourseView(courseid);
    });
  }

  protected clearContent(): void {
    byId("content_wrapper")?.replaceChildren();
  }

  private renderCourseView(courseid: Id): void {
    const groupid = activeGroup();
    const catid = CONTROLLER.getVariable("activecatid") ?? "";
    if (switches.GA_ENABLED === "true") {
      Platform.trackScreen(`${OBJECT_COURSE}-${storedRecord(OBJECT_COURSE, courseid)?.title}`);
    }
    const { module, isWaiting } = getResourcesWithChapter(courseid, groupid);
    if (module.length === 0) {
      // The flag tells an empty path whose content is still to come from one that has no workouts
      // at all.
      alert(isWaiting ? NOTHING_SCHEDULED : NO_WORKOUTS);
      this.onBack();
      return;
    }
    this.drawModules(module, { catid, groupid, courseid });
  }

  protected drawModules(modules: CourseModule[], subskill: SubskillPlace): void {
    const content = workoutPosition(modules);
    const show_download_icon = switches.ALLOW_WORKOUT_DOWNLOAD === "true" && offersDownloads();
    this.renderTemplate("chapter", { content, show_download_icon }, "#content_wrapper", true);
    // Steps with a supportdocs type are the bonus: 7 steps of which 1 has it give "6 Workouts | 1
    // Bonus".
    const bonus = content.filter(({ supportdocs }) => supportdocs).length;
    additionalHeaderData(content.length - bonus, bonus);
    // Has to follow the rendering, because the foot of the path is known only from the height of
    // the drawn content.
    scrollToPlace();
    // The path has no place for it, but the list of skills then has it without a network.
    skillImage(subskill.catid);

    for (const [index, step] of all(".workout_progress_path").entries()) {
      // Pairs the row with its data by index, so the template must draw one path element for each
      // item, in the same order.
      const { nid: resourceid, chapterid, supportdocs: type } = content[index];
      const place = { ...subskill, chapterid, resourceid, type };
      const open = () => {
        // Stored at the tap, while the path is still on the page.
        state.SCROLL_POSITION = byId("content_wrapper")?.scrollTop ?? "";
        openWorkout(place);
      };
      whenTapped(".resource", open, step);
      bindDownloadResourceClick(step, place);
    }
    if (!show_download_icon || !showsDownloadStates()) return;
    // Asked item by item, because the type can differ from one to the next: a bonus document has
    // its own, the others count as videos.
    for (const item of content) checkDownloadStatus([item], item.supportdocs ?? OBJECT_VIDEO, subskill.courseid);
  }

  /** As the week has called the sub-skill, else with the number that it has in its skill's list. */
  override getTitle(courseid: Id): string {
    const title = courseTitle(storedRecord(OBJECT_COURSE, courseid)?.title ?? "");
    const listed = state.COURSE_INDEX_MAP[courseid];
    // Without an entry in the index, or where the stored course title is this very one, no number
    // is put before it.
    if (!listed || CONTROLLER.getVariable("course_title") === title) return escaped(title);
    if (hidesNumbers(CONTROLLER.getVariable("activecatid") ?? "")) return escaped(listed.title);
    // An index of 0 or "" falls back to the offset: offset 3 with the title "Angles" gives "3.
    // Angles".
    return `${state.COURSE_INDEX || listed.offset}. ${escaped(listed.title)}`;
  }

  override onBack(): void {
    leaveSubskill();
  }
}

const NOTHING_SCHEDULED = `There are no ${OBJECT_CHAPTER}s scheduled in this ${OBJECT_COURSE}.`;
const NO_WORKOUTS = `There are no ${OBJECT_CHAPTER}s with ${OBJECT_VIDEO}`;

/** How much there is to do, below the title. */
export function additionalHeaderData(workouts: number, bonus = 0): void {
  const line = document.createElement("p");
  line.textContent = `${workouts} Workouts${bonus ? ` | ${bonus} Bonus` : ""}`;
  // Appends without removing an earlier line, so a second call on the same title would show the
  // counts twice.
  document.querySelector(".title_text")?.append(line);
}

/** The path begins at its foot. Whoever comes back from a workout finds it where it was left. */
function scrollToPlace(): void {
  const content = byId("content_wrapper");
  // Compared with "" and not by truth, because 0 is a real position: the top of the path.
  if (content) content.scrollTop = state.SCROLL_POSITION === "" ? content.scrollHeight : state.SCROLL_POSITION;
  // Used once, so that the next path opened without a tap on a workout starts at its foot.
  state.SCROLL_POSITION = "";
}
