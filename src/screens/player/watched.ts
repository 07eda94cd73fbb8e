import { portalGetInBackground } from "../../core/portal";
import { edition } from "../../edition/edition";
import type { Id } from "../../host/contract";

/** Seconds between two looks at the position that only a jump can make. */
const JUMP = 30;

/** The parts of a video that were watched, in whole seconds. A part is open while it has no end. */
export class TimeTracker {
  readonly startTime: number[];
  readonly endTime: number[] = [];
  /** The position at the last look; unknown while the source changes. */
  private position: number | undefined;
  private isDragged = false;

  /** `streamed`: the video's id while it comes from the portal. */
  constructor(
    start: number,
    private readonly streamed?: Id,
  ) {
    this.startTime = [Math.floor(start)];
  }

  start(time: number): void {
    if (!this.isOpen()) this.startTime.push(time);
  }

  /** Closes the open part and tells the portal. */
  end(time: number): void {
    if (!this.isOpen()) return;
    this.endTime.push(time);
    if (this.streamed === undefined || !Platform.getNetworkState() || edition.EXEC_MODE !== "mobile") return;
    portalGetInBackground("videoSeekReported", "/getvideoseek.ts", { seek: true, nid: this.streamed }, () => {});
  }

  endOfVideo(duration: number): void {
    if (this.isOpen()) this.endTime.push(duration);
  }

  /** Seconds watched, as text. */
  getDuration(): string {
    const lengths = this.endTime.map((end, part) => Math.max(0, end - (this.startTime[part] ?? end)));
    return String(lengths.reduce((sum, length) => sum + length, 0));
  }

  /** Looks where the video is. A jump, or a drag of the seek bar, ends one part and begins the next. */
  follow(now: number, isDragging: boolean): void {
    const before = this.position;
    const hasJumped = before !== undefined && !isDragging && !this.isDragged && Math.abs(now - before) >= JUMP;
    if (before !== undefined && (hasJumped || (isDragging && !this.isDragged))) this.end(Math.floor(before));
    if (hasJumped || (this.isDragged && !isDragging)) this.start(Math.floor(now));
    if (!isDragging) this.position = now;
    this.isDragged = isDragging;
  }

  /** The video goes on at this position from another source: no time is gained or lost. */
  split(position: number): void {
    const second = Math.floor(position);
    this.end(second);
    this.start(second);
    this.position = undefined;
  }

  private isOpen(): boolean {
    return this.startTime.length === this.endTime.length + 1;
  }
}
