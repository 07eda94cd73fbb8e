/*
 * Fills the panel of the workouts tab and makes its rows work. The modules become a template
 * context, and after rendering the same context is used to bind the drawn sections and rows,
 * matched by position. Opening a row stores how far the panel was scrolled, and the next drawing
 * takes that value up once. The picture of the last seen workout is drawn between rendering and
 * binding, if the switches allow it.
 */
import "./templates/module_list.hbs";
import { all, byId, whenTapped } from "../../core/dom";
import { state } from "../../core/state";
import { renderTemplate } from "../../core/templates";
import { edition } from "../../edition/edition";
import { switches } from "../../edition/switches";
import { OBJECT_VIDEO } from "../../edition/words";
import { hidesNumbers } from "../../services/catalog/skills";
import { checkDownloadStatus } from "../../services/files/buttons";
import { viewedItems } from "../../services/files/history";
import { showsDownloadStates } from "../../services/files/sd-cards";
import { showChapterDescription } from "../../shell/chapter-description";
import { PANEL } from "../../shell/panel-view";
import { whileDimmed, workoutRow } from "../../widgets/workout-row";
import { bindDownloadResourceClick, offersDownloads } from "./downloads";
import { showLastSeenVideoImage } from "./last-seen";
import { isScheduled, openWorkout, type SubskillPlace, type WorkoutPlace } from "./opening";
import { type CourseModule, skillImage } from "./workouts";

/** The workouts tab: every module with its notes and its workouts. */
export function drawModuleList(modules: CourseModule[], subskill: SubskillPlace): void {
  const { catid, courseid } = subskill;
  const hasNumbers = !hidesNumbers(catid);
  // `number` is false where the skill hides numbers, otherwise it counts from 1: the module at
  // index 0 gets 1.
  const context = {
    image: skillImage(catid),
    resource_title: edition.CHAPTER_CONTENT_HEADER,
    show_download_icon: offersDownloads(),
    module: modules.map(({ nid, title, description = "", workout }, index) => ({
      nid,
      title,
      number: hasNumbers && index + 1,
      description_enabled: description !== "",
      description: description.replace(EMPTY_ELEMENT, ""),
      content: workout.map(workoutRow),
    })),
  };
  renderTemplate("module_list", context, PANEL, true);
  const showsVideo = switches.SHOW_VIDEO_AT_COURSE_PAGE === "true";
  if (showsVideo && switches.HIDE_LAST_SEEN_CONTENT !== "true") showVideoImage(modules[0], subskill);

  // Sections and rows carry no ids here, so the template must draw them in the order of
  // `context.module` and its `content`. A section or row left out or moved would bind the wrong
  // workout.
  for (const [index, section] of all(".topic_item_wrapper").entries()) {
    const { nid: chapterid, description, content } = context.module[index];
    whenTapped(".chap_desc_read_more", () => showChapterDescription(description), section);
    for (const [at, row] of all(".item_row", section).entries()) {
      bindRow(row, { ...subskill, chapterid, resourceid: content[at].nid });
    }
  }
  const workouts = modules.flatMap(({ workout }) => workout);
  if (showsDownloadStates()) checkDownloadStatus(workouts, OBJECT_VIDEO, courseid);
  const panel = byId("chapter_content_wrapper");
  // This has to follow the rendering, which makes the content that is scrolled. Clearing the
  // position afterwards lets a later drawing start at the top unless a row was opened in between.
  if (panel) panel.scrollTop = state.SCROLL_POSITION || 0;
  state.SCROLL_POSITION = "";
}

/** What editors leave behind, such as `<p>&nbsp;</p>`. */
const EMPTY_ELEMENT = /<(\w+)(?:\s+[\w.:-]+(?:\s*=\s*(?:"[^"]*"|[\w.:-]+))?)*\s*\/?>\s*(?:&nbsp;)*<\/\1\s*>/g;

/**
 * The position is read before the workout opens, while the panel still stands. The download gets
 * only the schedule as its condition, whereas `openWorkout` also asks for the order of workouts.
 */
function bindRow(row: HTMLElement, place: WorkoutPlace): void {
  const open = () => {
    state.SCROLL_POSITION = byId("chapter_content_wrapper")?.scrollTop ?? "";
    whileDimmed(row, () => openWorkout(place));
  };
  whenTapped(".resource_row", open, row);
  bindDownloadResourceClick(row, place, () => isScheduled(place));
}

function showVideoImage({ nid }: CourseModule, subskill: SubskillPlace): void {
  // The last entry counts as the latest. With an empty history it is undefined, and the picture
  // offers the first workout of the module.
  const last = viewedItems(subskill.courseid, "course", OBJECT_VIDEO).at(-1);
  showLastSeenVideoImage(last, { ...subskill, chapterid: nid }, "subskill");
}
