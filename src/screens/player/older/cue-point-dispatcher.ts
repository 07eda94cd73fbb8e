import type { PlayerManager } from "../player-manager";
import { passCue } from "./common";

/** Looks at a player's position in whole seconds: a cue between two of them never fires. */
export class CuePointDispatcher {
  private readonly cues = new Set<number>();
  private timer: ReturnType<typeof setInterval> | undefined;

  constructor(private readonly manager: PlayerManager) {}

  /** In milliseconds. */
  addCuePoint(time: number): void {
    this.cues.add(time);
  }

  dispatch(): void {
    const current = Math.floor(Number(this.manager.getTime())) * 1000;
    passCue(this.manager, current, this.cues.has(current));
  }

  listen(interval = 1000): void {
    this.stop();
    this.timer = setInterval(() => this.dispatch(), interval || 1000);
  }

  stop(): void {
    clearInterval(this.timer);
  }
}
