import "./templates/chapter.hbs";
import "./course.css";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { all, byId, hide, show, whenTapped } from "../../core/dom";
import { withProgress } from "../../core/progress";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { edition } from "../../edition/edition";
import { switches } from "../../edition/switches";
import { OBJECT_CHAPTER, OBJECT_COURSE, OBJECT_VIDEO } from "../../edition/words";
import type { Id } from "../../host/contract";
import { courseTitle } from "../../services/catalog/display-names";
import { checkDownloadStatus } from "../../services/files/buttons";
import { checkIsPointsAdded } from "../../shell/assessment";
import { platformView } from "../../shell/platform-view";
import { onDownloadTap } from "./downloads";
import { openWorkout } from "./opening";
import { type PathNode, workoutPosition } from "./path";
import { getResourcesWithChapter } from "./workouts";

/** One sub-skill: its workouts are the steps of a path that the student climbs. */
export class CourseView extends platformView<Id> {
  override renderHeader(courseid: Id): void {
    super.renderHeader(courseid);
    if (switches.NOTES_DISABLE === "true") hide("#right-menu-notes");
    show("#right-menu-reportissue");
  }

  override renderFooter(): void {
    byId("footer_wrapper")?.replaceChildren();
  }

  override renderContent(courseid: Id): void {
    CONTROLLER.setVariable("activecourseid", courseid);
    CONTROLLER.setVariable("content_type", "");
    CONTROLLER.setVariable("isSupportDocs", "false");
    checkIsPointsAdded();
    state.QUIZ_EMBED = false;
    byId("content_wrapper")?.replaceChildren();
    withProgress("Loading...", () => {
      if (CONTROLLER.activeView === this) this.renderCourseView(courseid);
    });
  }

  private renderCourseView(courseid: Id): void {
    const groupid = CONTROLLER.getVariable("activegroupid") ?? "";
    const catid = CONTROLLER.getVariable("activecatid") ?? "";
    const { module, isWaiting } = getResourcesWithChapter(courseid, groupid);
    if (module.length === 0) {
      alert(isWaiting ? NOTHING_SCHEDULED : NO_WORKOUTS);
      this.onBack();
      return;
    }

    const content = workoutPosition(module);
    const show_download_icon = switches.ALLOW_WORKOUT_DOWNLOAD === "true" && state.USER_PRODUCT_TYPE !== "online";
    this.renderTemplate("chapter", { content, show_download_icon }, "#content_wrapper", true);
    additionalHeaderData(content);
    scrollToPlace();

    for (const [index, step] of all(".workout_progress_path").entries()) {
      const { nid: resourceid, chapterid, supportdocs: type } = content[index];
      const place = { catid, groupid, courseid, chapterid, resourceid, type };
      const open = () => {
        state.SCROLL_POSITION = byId("content_wrapper")?.scrollTop ?? "";
        openWorkout(place);
      };
      whenTapped(".resource", open, step);
      whenTapped(".download_button", (button) => onDownloadTap(button, place), step);
    }
    if (show_download_icon) checkDownloadStatus(content, OBJECT_VIDEO, courseid);
  }

  override getTitle(courseid: Id): string {
    return courseTitle(storedRecord("subskill", courseid)?.title ?? "");
  }

  override onBack(): void {
    state.SCROLL_POSITION = "";
    CONTROLLER.setVariable("activecourseid", "");
    if (edition.PROJECT_TITLE === "Zolvane") {
      CONTROLLER.setVariable("activecatid", "");
      CONTROLLER.loadView("Weeks", CONTROLLER.getVariable("activeModule"));
    } else {
      CONTROLLER.loadView("Category", CONTROLLER.getVariable("activecatid"));
    }
  }
}

const NOTHING_SCHEDULED = `There are no ${OBJECT_CHAPTER}s scheduled in this ${OBJECT_COURSE}.`;
const NO_WORKOUTS = `There are no ${OBJECT_CHAPTER}s with ${OBJECT_VIDEO}`;

/** How much there is to do, below the title. */
function additionalHeaderData(content: PathNode[]): void {
  const bonus = content.filter(({ supportdocs }) => supportdocs).length;
  const line = document.createElement("p");
  line.textContent = `${content.length - bonus} Workouts${bonus ? ` | ${bonus} Bonus` : ""}`;
  document.querySelector(".title_text")?.append(line);
}

/** The path begins at its foot. Whoever comes back from a workout finds it where it was left. */
function scrollToPlace(): void {
  const content = byId("content_wrapper");
  if (content) content.scrollTop = state.SCROLL_POSITION === "" ? content.scrollHeight : state.SCROLL_POSITION;
  state.SCROLL_POSITION = "";
}
