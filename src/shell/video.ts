import { removeDialog } from "../core/dialogs";
import { byId } from "../core/dom";
import { state } from "../core/state";

/** Leaves a break: with its dialog gone the video goes on. */
export function EndBreak(): void {
  removeDialog(byId("quiz_breaks_outer_wrapper"));
}

/** Any tap on the page: a video shows its title and controls for a moment. */
export function onTap(): void {
  state.player?.showControls();
}
