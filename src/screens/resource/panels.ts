import "./templates/notes.hbs";
import "./templates/videoindex.hbs";
import "./panels.css";
import { getVideoDurationFromSeconds } from "../../core/dates";
import { alert, openDialog, removeDialog } from "../../core/dialogs";
import { byId, show, whenTapped } from "../../core/dom";
import { state } from "../../core/state";
import { renderMarkup } from "../../core/templates";
import { OBJECT_SUPPORT_DOCS } from "../../edition/words";
import type { Id, NoteRecord } from "../../host/contract";
import { getIndexOfresource } from "../../services/files/resources";
import type { PlayerManager } from "../player/player-manager";
import type { ResourceOpenParams } from "./params";

// Two dialogs over a video, from its menu. Their buttons play it again; after Back it waits.

/** `canSkip`: the student may go on to what wasn't played yet. */
export function bindPanels(player: PlayerManager, { resourceid, type }: ResourceOpenParams, canSkip: boolean): void {
  show("#video-right-menu-notes", type !== OBJECT_SUPPORT_DOCS);
  show("#right-menu-index", indexOf(resourceid) !== undefined);
  whenTapped("#video-right-menu-notes", () => onNotesMenuClick(player, resourceid));
  whenTapped("#right-menu-index", () => onIndexMenuClick(player, resourceid, canSkip));
}

function onNotesMenuClick(player: PlayerManager, resourceid: Id): void {
  player.pauseVideo();
  openDialog({ id: "notes_text_wrapper", content: renderMarkup("notes", {}) });
  const field = byId<HTMLTextAreaElement>("notes_text");
  const goOn = () => {
    hideNotes();
    player.playVideo();
  };
  whenTapped("#notes_close", goOn);
  whenTapped("#notes_submit", () => {
    if (field?.value.trim()) {
      saveNotes(resourceid, Math.floor(Number(player.getTime())), field.value);
      goOn();
    } else {
      field?.focus();
      alert("Please enter some notes", () => field?.focus());
    }
  });
}

function hideNotes(): void {
  removeDialog(byId("notes_text_wrapper"));
}

/** A note is named by its second; a further one at that second gets a number, or it would replace the first. */
function saveNotes(resourceid: Id, duration: number, note: string): void {
  const uid = state.OBJECT_USER_ID;
  const { notes }: { notes: NoteRecord[] } = JSON.parse(Platform.getAllNotesByUserID(uid, resourceid));
  const name = `temp_notes_${resourceid}_${duration}`;
  let nid = name;
  for (let count = 2; notes.some((other) => other.nid === nid); count++) nid = `${name}_${count}`;
  Platform.addOrUpdateNotes(JSON.stringify({ uid, duration, note, resourceid, nid, delete: 0 }));
}

function onIndexMenuClick(player: PlayerManager, resourceid: Id, canSkip: boolean): void {
  player.pauseVideo();
  const index = indexOf(resourceid, canSkip ? undefined : Number(player.getTime()));
  if (!index) {
    alert("No index for this resource");
    return;
  }
  openDialog({ id: "video_index_container", content: renderMarkup("videoindex", index) });
  whenTapped("#index-close, .index_item", (button) => {
    hideVideoIndex();
    const second = button.getAttribute("start_duration");
    if (second !== null) player.seekVideo(Number(second));
    player.playVideo();
  });
}

function hideVideoIndex(): void {
  removeDialog(byId("video_index_container"));
}

/** What begins after the second `last` can't be chosen. */
function indexOf(resourceid: Id, last = Number.POSITIVE_INFINITY): object | undefined {
  const index = getIndexOfresource(resourceid)?.videoindex[0];
  const items = index?.items?.map((item) => ({
    ...item,
    time: getVideoDurationFromSeconds(item.start_duration),
    isAhead: Number(item.start_duration) > last,
  }));
  return items?.length ? { ...index, items } : undefined;
}
