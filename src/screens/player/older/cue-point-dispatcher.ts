import type { PlayerManager } from "../player-manager";
import { passCue } from "./common";

/** Looks at a player's position in whole seconds: a cue between two of them never fires. */
export class CuePointDispatcher {
  private readonly cues = new Map<number, (cue: number) => void>();
  private timer: ReturnType<typeof setInterval> | undefined;

  constructor(private readonly manager: PlayerManager) {}

  /** In milliseconds. */
  addCuePoint(time: number, callback: (cue: number) => void): void {
    this.cues.set(time, callback);
  }

  dispatch(): void {
    const current = Math.floor(Number(this.manager.getTime())) * 1000;
    passCue(this.manager, current, this.cues.get(current));
  }

  listen(interval = 1000): void {
    this.stop();
    this.timer = setInterval(() => this.dispatch(), interval || 1000);
  }

  stop(): void {
    clearInterval(this.timer);
  }
}
