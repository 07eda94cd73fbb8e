/*
 * Keeps notes in two tables under the same key of user and note id: one holds them as they stand
 * on the phone, the other the changes that wait to be sent. A save enters both, and a list from
 * the portal then leaves alone whatever still has a waiting change.
 */
import type { NoteRecord, PlatformHost } from "../src/host/contract";
import { isOf } from "./store";
import type { Table, Tables } from "./tables";

/** Users' notes, and which of them the portal doesn't know yet. */
export class Notes {
  private readonly notes: Table<NoteRecord>;
  private readonly unsent: Table<NoteRecord>;

  constructor(tables: Tables) {
    this.notes = tables.open("note");
    this.unsent = tables.open("unsent note");
  }

  /** Adds, replaces or deletes a note. */
  save(note: NoteRecord): void {
    const key = `${note.uid} ${note.nid}`;
    // A deletion waits here as well, since the note's absence from the other table would tell the
    // portal nothing.
    this.unsent.set(key, note);
    if (Number(note.delete) === 1) this.notes.delete(key);
    else this.notes.set(key, note);
  }

  on(uid: string, resourceId: string): NoteRecord[] {
    const own = [...this.notes.values()].filter(
      (note) => String(note.uid) === uid && String(note.resourceid) === resourceId,
    );
    return own.sort((a, b) => Number(a.duration) - Number(b.duration));
  }

  toSend(uid?: string): NoteRecord[] {
    return [...this.unsent.values()].filter((note) => isOf(note, uid));
  }

  sent(notes: NoteRecord[]): void {
    for (const note of notes) this.unsent.deleteIf(`${note.uid} ${note.nid}`, note);
  }

  /** Takes over what the portal knows, but for notes that have changed here since. */
  receive(uid: string, notes: NoteRecord[]): void {
    // A note marked as deleted is left out, so the loop below removes it like one that the list
    // lacks.
    const known = new Map(
      notes.filter((note) => Number(note.delete) !== 1).map((note) => [`${uid} ${note.nid}`, note]),
    );
    for (const key of [...this.notes.keys()]) {
      // The space ends the id: user 1 matches "1 7" but not "12 7".
      if (key.startsWith(`${uid} `) && !known.has(key) && !this.unsent.has(key)) this.notes.delete(key);
    }
    for (const [key, note] of known) if (!this.unsent.has(key)) this.notes.renew(key, note);
  }
}

export function noteOperations(notes: Notes) {
  return {
    addOrUpdateNotes: (note) => notes.save(JSON.parse(note)),
    getAllNotesByUserID: (uid, resourceId) => JSON.stringify({ notes: notes.on(String(uid), String(resourceId)) }),
  } satisfies Partial<PlatformHost>;
}
