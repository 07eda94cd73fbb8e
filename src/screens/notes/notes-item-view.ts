import "./templates/notesitem.hbs";
import { CONTROLLER } from "../../core/controller";
import { alert, confirm } from "../../core/dialogs";
import { byId, whenTapped } from "../../core/dom";
import { state } from "../../core/state";
import { NOTES_TITLE } from "../../edition/messages";
import type { NoteRecord } from "../../host/contract";
import type { ListedNote } from "../../services/catalog/notes";
import { PlainView } from "../../shell/plain-view";

type NoteParams = Pick<ListedNote, "resourceid" | "note" | "duration" | "originalDuration"> & { notesid: string };

/** Changes or deletes one note. */
export class NotesItemView extends PlainView<NoteParams> {
  override getTitle(): string {
    return NOTES_TITLE;
  }

  override renderContent(params: NoteParams): void {
    this.renderTemplate("notesitem", params, "#content_wrapper", true);
    const field = byId<HTMLTextAreaElement>("note_text");
    if (!field) return;
    field.value = params.note;
    whenTapped("#note_done", () => {
      if (field.value.trim()) save(params, field.value, 0);
      else alert("Please enter some notes", () => field.focus());
    });
    whenTapped("#note_delete", () =>
      confirm("Do you want to delete this note?", () => save(params, params.note, 1), "Delete"),
    );
  }

  override onBack(): void {
    CONTROLLER.loadView("NotesList");
  }
}

function save({ notesid, resourceid, originalDuration }: NoteParams, note: string, deletes: 0 | 1): void {
  const uid = state.OBJECT_USER_ID;
  const record: NoteRecord = { uid, resourceid, nid: notesid, note, duration: originalDuration, delete: deletes };
  Platform.addOrUpdateNotes(JSON.stringify(record));
  CONTROLLER.loadView("NotesList");
}
