import { guarded } from "../../core/log";

/** No video plays faster: a longer step between two looks was a jump. */
const FASTEST = 4;

/** What is to run at certain positions of a video, in seconds. */
export class Cues {
  /** The position at which one ran last; none runs there again. */
  lastShownOnVideoDuration = -1;
  private readonly cues: Record<string, { end: number; callback: () => void }> = {};
  private lastLook = { seconds: 0, time: performance.now() };

  /** A later one with the same start replaces the earlier. */
  add(start: number | string, callback: () => void, end?: number | string): void {
    // The scripts of breaks call this too, and may give no start.
    if (Number.isNaN(Number.parseFloat(String(start)))) return;
    this.cues[start] = { end: Number(end || start), callback };
  }

  /** The video is here, and nothing on the way counts. */
  jumpTo(seconds: number): void {
    this.lastLook = { seconds, time: performance.now() };
  }

  /** A cue without an end may lie between two looks: it runs when playing has crossed it. */
  run(seconds: number, isPlaying: () => boolean): void {
    const before = this.lastLook;
    this.jumpTo(seconds);
    const wasPlayed = seconds - before.seconds <= 0.5 + (FASTEST * (this.lastLook.time - before.time)) / 1000;
    for (const [key, { end, callback }] of Object.entries(this.cues)) {
      const start = Number(key);
      if (seconds < start || !isPlaying()) continue;
      const isCrossed = start === end && wasPlayed && before.seconds < start;
      if (!isCrossed && (seconds > end || seconds === this.lastShownOnVideoDuration)) continue;
      this.lastShownOnVideoDuration = seconds;
      guarded("onVideoDuration", callback);
    }
  }
}
