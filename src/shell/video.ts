import { removeDialog } from "../core/dialogs";
import { all, byId } from "../core/dom";
import { state } from "../core/state";

/** Leaves a break: with its dialog gone the video goes on. */
export function EndBreak(): void {
  removeDialog(byId("quiz_breaks_outer_wrapper"));
}

const TITLE_TIME = 2000;

/** A tap while a video is on the page: its title and controls come back for a moment. */
export function onTap(): void {
  const isWritingNote = byId("notes_text_wrapper")?.classList.contains("hidden") === false;
  if (!document.querySelector("video") || byId("solution_embed_wrapper") || isWritingNote) return;
  state.player?.showControls();
  slideTitle(false);
  clearTimeout(state.titleTimer);
  state.titleTimer = setTimeout(() => {
    Platform.setStatusAndNavigationBar(false);
    slideTitle(true);
  }, TITLE_TIME);
}

function slideTitle(away: boolean): void {
  for (const title of all(".title-overlay-wrapper")) title.classList.toggle("away", away);
}
