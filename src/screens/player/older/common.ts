import "./older.css";
import type { PlayerManager } from "../player-manager";

/** Shows the breaks at a cue once for each pass. Without `show` none starts at that millisecond. */
export function passCue(manager: PlayerManager, cue: number, show?: (cue: number) => void): void {
  const { breaks } = manager;
  if (!breaks) return;
  manager.noteGoingBack(cue / 1000);
  if (breaks.lastStoppedDuration > cue) breaks.lastStoppedDuration = 0;
  if (breaks.lastStoppedDuration !== cue) show?.(cue);
}

/** The players' own full screen would hide the breaks, so their place fills the window instead. */
export function fillWindow({ place }: PlayerManager, isOn: boolean): void {
  if (isOn) window.scrollTo({ top: 0, behavior: "smooth" });
  place.classList.toggle("fills_window", isOn);
}
