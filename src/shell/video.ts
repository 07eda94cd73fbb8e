import { removeDialog } from "../core/dialogs";
import { byId } from "../core/dom";
import { state } from "../core/state";

/** Seconds for which a tap brings back the title. */
const TAP_TIME = 2;

/** Leaves a break: with its dialog gone the video goes on. */
export function EndBreak(): void {
  removeDialog(byId("quiz_breaks_outer_wrapper"));
}

/** Any tap on the page: a video shows its title and controls for a moment. */
export function onTap(): void {
  if (!state.player || byId("notes_text_wrapper") || byId("solution_embed_wrapper")) return;
  state.player.showControls(TAP_TIME);
  hideSystemBars(TAP_TIME);
}

let titleTimer: ReturnType<typeof setTimeout> | undefined;

/** The phone's bars go after so many seconds, if the video is still there. */
export function hideSystemBars(seconds: number): void {
  const { player } = state;
  clearTimeout(titleTimer);
  titleTimer = setTimeout(() => state.player === player && Platform.setStatusAndNavigationBar(false), seconds * 1000);
}
