import { guarded } from "../../core/log";
import { state, type VideoOnPage } from "../../core/state";
import { showErrorCover } from "./error-cover";
import { Html5Player } from "./html5-player";
import type { PlayerCallbacks, VideoPlayer, VideoSource } from "./video-player";
import { TimeTracker } from "./watched";

/**
 * "start" comes once, with the first play, "resume" with every later one; "time" ten times a second from then on;
 * "retry" when the video goes on after a failure, "stop" when it leaves the page.
 */
type PlayerEvent =
  | "start"
  | "resume"
  | "pause"
  | "time"
  | "stop"
  | "seekcomplete"
  | "breakpoint"
  | "breakcomplete"
  | "finish"
  | "error"
  | "retry";

/** Runs while the video plays between two seconds, once at each position. */
interface Cue {
  end: number;
  callback: () => void;
}

const TICK = 100;

/** Plays and drives one video, from its first second to its leaving the page. Screens reach it as `state.player`. */
export class PlayerManager implements VideoOnPage, PlayerCallbacks {
  readonly tracker: TimeTracker;
  /** Something is shown at the end: the video isn't over before that is closed. */
  isEndHeld = false;

  private readonly player: VideoPlayer;
  private readonly listeners: Partial<Record<PlayerEvent, (() => void)[]>> = {};
  private readonly cues: Record<string, Cue> = {};
  private lastCueTime = -1;
  /** The app has paused the video, not the student. */
  private videoPaused = false;
  private ticks: ReturnType<typeof setInterval> | undefined;
  private loop: ReturnType<typeof setInterval> | undefined;
  /** The video was seen to its end and hasn't gone back since. */
  private isFinished = false;

  constructor(private readonly source: VideoSource) {
    this.tracker = new TimeTracker(source.time, source.streamed);
    this.player = new Html5Player(source, this);
    state.player = this;
    this.playVideo();
  }

  dispose(): void {
    this.run("stop");
    clearInterval(this.ticks);
    this.stopLoop();
    this.player.destroyPlayer();
    state.player = undefined;
  }

  addEvent(type: PlayerEvent, callback: () => void): void {
    this.listeners[type] = [...(this.listeners[type] ?? []), callback];
  }

  run(type: PlayerEvent): void {
    for (const callback of this.listeners[type] ?? []) guarded(`video ${type}`, callback);
  }

  playVideo(): void {
    if (this.isPlaying()) return;
    this.videoPaused = false;
    this.player.playVideo();
  }

  pauseVideo(): void {
    this.videoPaused = true;
    this.player.pauseVideo();
  }

  isPlaying(): boolean {
    return this.player.isPlaying();
  }

  getTime(): string {
    return (Math.round(this.player.getTime() * 10) / 10).toFixed(1);
  }

  getVideoDuration(): number {
    return this.player.getVideoDuration();
  }

  seekVideo(seconds: number): void {
    this.player.seekVideo(seconds);
  }

  /** The student skips ten seconds. */
  skip(seconds: number): void {
    const from = Math.floor(Number(this.getTime()));
    const to = Math.max(0, from + seconds);
    this.tracker.end(from);
    this.tracker.start(to);
    this.seekVideo(to);
  }

  getVolume(): number {
    return this.player.getVolume();
  }

  setVolume(volume: number): void {
    this.player.setVolume(volume);
  }

  mute(): void {
    this.setVolume(0);
  }

  unMute(): void {
    this.setVolume(50);
  }

  speed(rate: number): void {
    this.player.speed(rate);
  }

  enableControlBar(): void {
    this.player.enableControlBar(true);
  }

  disableControlBar(): void {
    this.player.enableControlBar(false);
  }

  showSeekBar(): void {
    this.player.showSeekBar(true);
  }

  hideSeekBar(): void {
    this.player.showSeekBar(false);
  }

  showControls(seconds?: number): void {
    this.player.showControls(seconds);
  }

  /** Runs the callback when the playing video reaches a second; with an end also when it gets there by a jump. */
  onVideoDuration(start: number | string, callback: () => void, end: number | string = start): void {
    this.cues[start] = { end: Number(end || start), callback };
  }

  /** Plays a part several times, then goes on at `gotoDuration`, or right behind it. */
  loopVideo(start: number, end: number, numTimes: number, gotoDuration = end + 1): void {
    this.stopLoop();
    let passes = 1;
    this.seekVideo(start);
    this.loop = setInterval(() => {
      if (Math.floor(Number(this.getTime())) !== end) return;
      if (passes === numTimes) this.stopLoop();
      this.seekVideo(passes === numTimes ? gotoDuration : start);
      passes++;
    }, 500);
  }

  stopLoop(): void {
    clearInterval(this.loop);
  }

  /** Pauses for some milliseconds. */
  pauseAndPlay(duration: number, callback?: () => void): void {
    this.pauseVideo();
    setTimeout(() => {
      this.playVideo();
      callback?.();
    }, duration);
  }

  onPlay(): void {
    if (this.ticks) {
      this.run("resume");
      return;
    }
    this.run("start");
    this.ticks = setInterval(() => this.tick(), TICK);
  }

  onPause(): void {
    // A video that stops before it has moved was not stopped by the student.
    if (this.getTime() === "0.0" && !this.videoPaused) this.player.playVideo();
    this.run("pause");
  }

  onPosition(seconds: number, isDragging: boolean): void {
    this.tracker.follow(seconds, isDragging);
    if (seconds < this.getVideoDuration() - 1) this.isFinished = false;
  }

  onSourceChange(seconds: number): void {
    this.tracker.split(seconds);
  }

  onSeekComplete(): void {
    this.run("seekcomplete");
  }

  /** The end of the video, or of what is shown there. It counts once, until the student goes back. */
  onFinish(): void {
    // The last tick may have come before the end: what is to be shown there comes first.
    this.run("time");
    if (this.isFinished || this.isEndHeld) return;
    this.isFinished = true;
    this.tracker.endOfVideo(this.getVideoDuration());
    this.run("finish");
  }

  onError(): void {
    const seconds = this.player.getTime();
    this.pauseVideo();
    this.run("error");
    Platform.setStatusAndNavigationBar(true);
    showErrorCover(this.source.place, () => {
      this.player.reload(seconds);
      this.playVideo();
      this.run("retry");
    });
  }

  private tick(): void {
    this.runCues(Number(this.getTime()));
    this.run("time");
  }

  private runCues(seconds: number): void {
    for (const [start, { end, callback }] of Object.entries(this.cues)) {
      if (!this.isPlaying() || seconds === this.lastCueTime || seconds < Number(start) || seconds > end) continue;
      this.lastCueTime = seconds;
      guarded("onVideoDuration", callback);
    }
  }
}
