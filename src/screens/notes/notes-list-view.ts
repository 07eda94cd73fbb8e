import "./templates/noteslist.hbs";
import "./templates/no_notes.hbs";
import "../../widgets/workout-row.css";
import "./notes.css";
import { CONTROLLER } from "../../core/controller";
import { all, whenTapped } from "../../core/dom";
import { withProgress } from "../../core/progress";
import { renderTemplate } from "../../core/templates";
import { NOTES_TITLE } from "../../edition/messages";
import { OBJECT_VIDEO } from "../../edition/words";
import { getNotesForCategory, getNotesForCourse, type ListedNote } from "../../services/catalog/notes";
import { PlainView } from "../../shell/plain-view";
import { isAllowed, isScheduled, passesGates } from "../course/opening";

/** The notes that the student has taken on the videos of a sub-skill or skill. */
export class NotesListView extends PlainView {
  override getTitle(): string {
    return NOTES_TITLE;
  }

  override renderContent(): void {
    const notes = renderNotesList();
    for (const [index, row] of all(".notes_wrapper .item_row").entries()) {
      const note = notes[index];
      const edit = () => isScheduled(note) && CONTROLLER.loadView("NotesItem", { ...note, notesid: note.nid });
      whenTapped(".notes_text_wrapper", () => openVideo(note), row);
      whenTapped(".notes_edit_wrapper", edit, row);
    }
  }

  override onBack(): void {
    const courseid = CONTROLLER.getVariable("activecourseid");
    const catid = CONTROLLER.getVariable("activecatid");
    if (courseid) CONTROLLER.loadView("Course", courseid);
    else if (catid) CONTROLLER.loadView("Category", catid);
    else if (CONTROLLER.hasView("SubscribedCategories")) CONTROLLER.loadView("SubscribedCategories", "");
    else CONTROLLER.loadView("HomePage");
  }
}

/** Draws the notes of the active sub-skill, else of the active skill, and gives them in the order of their rows. */
function renderNotesList(): ListedNote[] {
  const courseid = CONTROLLER.getVariable("activecourseid");
  const trees = courseid
    ? [getNotesForCourse(courseid)]
    : getNotesForCategory(CONTROLLER.getVariable("activecatid"), CONTROLLER.getVariable("activegroupid"))?.subskill;
  const module = trees?.flatMap((tree) => tree?.module ?? []) ?? [];
  renderTemplate(module.length > 0 ? "noteslist" : "no_notes", { module }, "#content_wrapper", true);
  return module.flatMap(({ workout }) => workout).flatMap(({ notes }) => notes);
}

function openVideo({ catid, groupid, courseid, chapterid, resourceid, duration }: ListedNote): void {
  const place = { catid, groupid, courseid, chapterid, resourceid };
  if (!passesGates(place)) return;
  withProgress("Loading...", () => {
    if (isAllowed(place, OBJECT_VIDEO)) CONTROLLER.loadView("Resource", { ...place, notes: "true", duration });
  });
}
