import "./older.css";
import type { PlayerManager } from "../player-manager";

/** Shows the breaks at a cue once for each pass. `hasBreaks` tells whether any start at that millisecond. */
export function passCue(manager: PlayerManager, cue: number, hasBreaks = true): void {
  const { breaks } = manager;
  if (!breaks) return;
  if (breaks.lastStoppedDuration > cue) breaks.lastStoppedDuration = 0;
  if (hasBreaks && breaks.lastStoppedDuration !== cue) manager.showBreak(cue);
}

/** The players' own full screen would hide the breaks, so their place fills the window instead. */
export function fillWindow({ place }: PlayerManager, isOn: boolean): void {
  if (isOn) window.scrollTo({ top: 0, behavior: "smooth" });
  place.classList.toggle("fills_window", isOn);
}
