import { all, byId } from "../../core/dom";
import { guarded } from "../../core/log";
import { state, type VideoOnPage } from "../../core/state";
import { BreakManager } from "./break-manager";
import { Cues } from "./cues";
import { type Embedding, embed, type PlayerKind } from "./embedding";
import { removeErrorCover, showErrorCover } from "./error-cover";
import { Html5Player } from "./html5-player";
import { hideResolution, showResolution, withOfferedRenditions } from "./renditions";
import { pageGlobals, playerSettings, setAdTag } from "./settings";
import type { LoadedParams, PlayerBreakParams, PlayerLoadParams, VideoPlayer } from "./video-player";
import { TimeTracker } from "./watched";

/**
 * "start" comes with the first play of a video, "resume" with every later one; "time" ten times a second from then on;
 * "retry" when the video goes on after a failure, "leave" when the player leaves the page.
 */
type PlayerEvent =
  | "load"
  | "start"
  | "resume"
  | "pause"
  | "stop"
  | "time"
  | "seekcomplete"
  | "breakpoint"
  | "breakcomplete"
  | "fullscreen"
  | "fullscreenexit"
  | "vastadstart"
  | "vastadfinish"
  | "finish"
  | "error"
  | "retry"
  | "leave";

type PlayerClass = new (params: LoadedParams, manager: PlayerManager) => VideoPlayer;

const TICK = 100;

/** Only pages of the portal use these. */
const OLDER_PLAYERS = {
  flash: async (): Promise<PlayerClass> => (await import("./older/kestrum-player")).KestrumPlayer,
  youtube: async (): Promise<PlayerClass> => (await import("./older/hosted-player")).YoutubePlayer,
};

/** Plays and drives the videos of one place, until it leaves the page. Screens reach it as `state.player`. */
export class PlayerManager implements VideoOnPage {
  params = withOfferedRenditions({ playerUrl: {} });
  activePlayer: PlayerKind = "html5";
  tracker = new TimeTracker(0);
  readonly cues = new Cues();
  /** Of a video that has any. */
  breaks: BreakManager | undefined;
  /** Something is shown at the end: the video isn't over before that is closed. */
  isEndHeld = false;
  videoStarted = false;
  /** An advert plays in the video's place. */
  adClip = false;
  isFullscreen = false;
  volumeMuted = false;
  /** Views are only noted; the portal is told of none. The time is that at which the video would have begun. */
  videoViewsStartUpdateSent = false;
  videoResumeTime: number | undefined;

  protected currPlayer: VideoPlayer | undefined;
  private readonly playersLoaded = new Set<PlayerKind>();
  private readonly listeners: Partial<Record<PlayerEvent, (() => void)[]>> = {};
  /** The app has paused the video, not the student. */
  private videoPaused = false;
  private ticks: ReturnType<typeof setInterval> | undefined;
  private loop: ReturnType<typeof setInterval> | undefined;
  /** The video was seen to its end and hasn't gone back since. */
  private isFinished = false;
  private hasLeft = false;

  /** `place`: the element that players fill. */
  constructor(readonly place: HTMLElement) {
    state.player = this;
    this.addEvent("start", () => this.breaks?.load());
    this.addEvent("time", () => this.breaks?.onVideoDuration(Number(this.getTime())));
  }

  /** Chooses the kind of player for the next video, and puts its markup into the page. */
  embedVideo(playerId: string, playerHtml: string, how: Embedding = {}): void {
    this.activePlayer = embed(this.place, playerId, playerHtml, how) ?? this.activePlayer;
  }

  /** False the first time that a kind is named. */
  playerLoaded(kind: PlayerKind): boolean {
    const isKnown = this.playersLoaded.has(kind);
    this.playersLoaded.add(kind);
    return isKnown;
  }

  /** Loads a video in place of the one before. The app's own player stands at once, an older one when its code has come. */
  load(given: PlayerLoadParams, breakParams?: PlayerBreakParams): Promise<void> {
    if (given.adTag) setAdTag(given.adTag);
    if (given.activePlayer === "live") playerSettings.embedResChange = 0;
    const params = withOfferedRenditions(given);
    const kind = params.source === "youtube" ? params.source : this.activePlayer;
    if (kind === "html5") this.loadPlayer(Html5Player, params, breakParams);
    if (kind === "html5" || kind === "rtsp") return Promise.resolve();
    return OLDER_PLAYERS[kind]().then((Player) => {
      if (!this.hasLeft) this.loadPlayer(Player, params, breakParams);
    });
  }

  private loadPlayer(Player: PlayerClass, params: LoadedParams, breakParams?: PlayerBreakParams): void {
    const isReplacing = this.currPlayer !== undefined;
    this.destroyPlayer(params);
    const { time = 0, width, height } = params;
    this.params = params;
    this.tracker = new TimeTracker(time, params.streamed);
    this.cues.lastShownOnVideoDuration = -1;
    this.cues.jumpTo(time);
    this.videoStarted = this.videoPaused = this.volumeMuted = this.adClip = this.isFinished = this.isEndHeld = false;
    this.videoViewsStartUpdateSent = false;
    this.breaks = breakParams && !playerSettings.noBreaks ? new BreakManager(this, breakParams, time) : undefined;

    const player = new Player(params, this);
    this.currPlayer = player;
    if (isReplacing && params.playVideo) this.setActivePlayer();
    byId("default-video-image")?.remove();
    if (isReplacing) this.loadVideo();
    if (params.source === "youtube") hideResolution();
    else showResolution();
    player.load?.();
    if (width && height)
      for (const frame of all(".player")) Object.assign(frame.style, { width: `${width}px`, height: `${height}px` });
    this.run("load");

    if (params.playVideo || time > 0) this.playVideo();
    if (time > 0 && this.activePlayer === "flash" && params.source !== "youtube") player.initialBreakSeek(time, true);
    if (!this.hasControlBar()) this.disableControlBar();
    if (params.fs === "1" || params.fs === "true") this.requestFullScreen();
  }

  /** Lets go of the present player. Its element may stay for a next video of the same source. */
  destroyPlayer(next?: LoadedParams): void {
    const player = this.currPlayer;
    this.breaks?.closeAllActiveBreaks();
    removeErrorCover(this.place);
    this.currPlayer = undefined;
    if (next && player?.isPlaying()) player.stopVideo();
    if (next && (next.source ?? "upload") !== (this.params.source ?? "upload")) player?.hideVideo();
    player?.destroyPlayer();
  }

  setActivePlayer(): void {
    this.currPlayer?.showVideo();
  }

  loadVideo(): void {
    this.tracker = new TimeTracker(this.params.time ?? 0, this.params.streamed);
    this.currPlayer?.loadVideo?.();
  }

  dispose(): void {
    this.hasLeft = true;
    this.run("leave");
    clearInterval(this.ticks);
    this.stopLoop();
    this.destroyPlayer();
    this.place.replaceChildren();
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
    this.currPlayer?.playVideo();
  }

  pauseVideo(): void {
    this.videoPaused = true;
    this.currPlayer?.pauseVideo();
  }

  stopVideo(): void {
    this.videoPaused = true;
    this.currPlayer?.stopVideo();
  }

  isPlaying(): boolean {
    return this.currPlayer?.isPlaying() ?? false;
  }

  getTime(): string {
    return (Math.round((this.currPlayer?.getTime() ?? 0) * 10) / 10).toFixed(1);
  }

  getVideoDuration(): number {
    return this.currPlayer?.getVideoDuration() ?? 0;
  }

  bufferedPercent(): number | undefined {
    return this.currPlayer?.bufferedPercent?.();
  }

  seekVideo(seconds: number): void {
    this.cues.jumpTo(seconds);
    this.currPlayer?.seekVideo(seconds);
  }

  /** Goes to a break in order to show it. -1: the one at the end. */
  seekBreak(seconds: number, breakQp = false): void {
    const target = seconds < 0 ? this.getVideoDuration() : seconds;
    if (this.breaks) {
      this.breaks.skipPreBreak = seconds !== 0;
      this.breaks.lastStoppedDuration = target * 1000 - 1;
    }
    this.playVideo();
    if (Number(this.getTime()) > 0) this.seekVideo(target);
    else this.currPlayer?.initialBreakSeek(seconds, breakQp);
  }

  /** The student skips ten seconds. */
  skip(seconds: number): void {
    const from = Math.floor(Number(this.getTime()));
    const to = Math.max(0, from + seconds);
    this.tracker.end(from);
    this.tracker.start(to);
    this.seekVideo(to);
  }

  getVolume(): number | undefined {
    return this.currPlayer?.getVolume?.();
  }

  setVolume(volume: number): void {
    this.currPlayer?.setVolume?.(volume);
  }

  mute(): void {
    this.volumeMuted = true;
    this.currPlayer?.mute?.(true);
  }

  unMute(): void {
    this.volumeMuted = false;
    this.currPlayer?.mute?.(false);
  }

  speed(rate: number, backward?: boolean): void {
    this.currPlayer?.speed?.(rate, backward);
  }

  requestFullScreen(): void {
    this.currPlayer?.requestFullScreen();
  }

  cancelFullScreen(): void {
    this.currPlayer?.cancelFullScreen();
  }

  private hasControlBar(): boolean {
    return (this.params.controlbar ?? 1) === 1;
  }

  enableControlBar(): void {
    if (this.hasControlBar()) this.currPlayer?.enableControlBar?.(true);
  }

  disableControlBar(): void {
    this.currPlayer?.enableControlBar?.(false);
  }

  onScreenForwardDoubleClick(): void {
    this.disableControlBar();
  }

  showSeekBar(): void {
    this.currPlayer?.showSeekBar?.(true);
  }

  hideSeekBar(): void {
    this.currPlayer?.showSeekBar?.(false);
  }

  showControls(seconds?: number): void {
    this.currPlayer?.showControls?.(seconds);
  }

  /** Runs the callback when the playing video reaches a second; with an end also when it gets there by a jump. */
  onVideoDuration(start: number | string, callback: () => void, end?: number | string): void {
    this.cues.add(start, callback, end);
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

  updateVideoViewCount(action: "start" | "resume" | "end", completed = false): void {
    if (action !== "end") this.videoViewsStartUpdateSent = true;
    else if (!completed && this.currPlayer?.isPaused())
      this.videoResumeTime = Math.floor(Date.now() / 1000) - Math.floor(Number(this.getTime()));
  }

  // What a player tells of its video.

  onStart(): void {
    this.videoStarted = true;
    this.updateVideoViewCount("start");
    this.run("start");
    this.ticks ??= setInterval(() => this.onVideoDurationTimer(), TICK);
  }

  onResume(): void {
    this.updateVideoViewCount("resume");
    this.run("resume");
  }

  onPause(): void {
    // A video that stops before it has moved was not stopped by the student.
    if (this.getTime() === "0.0" && !this.videoPaused) this.currPlayer?.playVideo();
    this.run("pause");
  }

  onStop(): void {
    this.run("stop");
  }

  /** The position has moved; `isDragging` while a finger holds the seek bar. */
  onPosition(seconds: number, isDragging: boolean): void {
    this.tracker.follow(seconds, isDragging);
    this.noteGoingBack(seconds);
  }

  onSeekComplete(): void {
    this.cues.jumpTo(Number(this.getTime()));
    this.run("seekcomplete");
  }

  /** A player with cues of its own has reached the breaks that start at this millisecond. */
  showBreak(start: number): void {
    if (!this.adClip) this.breaks?.showBreak(start);
  }

  /** The length is known: the breaks at the end get their time. */
  setPostBreakTime(): void {
    this.breaks?.placeEnd(this.getVideoDuration());
  }

  /** The player has changed its size. */
  setFullscreen(isFullscreen: boolean): void {
    this.isFullscreen = isFullscreen;
    this.breaks?.setAttributes();
  }

  onFullScreen(): void {
    this.setFullscreen(true);
    this.run("fullscreen");
  }

  onExitFullScreen(): void {
    this.setFullscreen(false);
    this.run("fullscreenexit");
  }

  onStartVASTAd(): void {
    this.adClip = true;
    this.currPlayer?.onStartVASTAd?.();
    this.run("vastadstart");
  }

  onFinishVASTAd(): void {
    this.adClip = false;
    this.currPlayer?.onFinishVASTAd?.();
    this.run("vastadfinish");
  }

  /** The end of the video, or of what is shown there. It counts once, until the student goes back. */
  onFinish(): void {
    if (this.adClip) return;
    // The last tick may have come before the end: what is to be shown there comes first.
    this.run("time");
    if (this.isFinished || this.isEndHeld) return;
    this.isFinished = true;
    this.tracker.endOfVideo(this.getVideoDuration());
    this.updateVideoViewCount("end", true);
    if (playerSettings.enable_continuous_play) pageGlobals.next?.();
    this.run("finish");
  }

  onError(_errorCode?: number): void {
    const player = this.currPlayer;
    const seconds = player?.getTime() ?? 0;
    this.pauseVideo();
    this.run("error");
    Platform.setStatusAndNavigationBar(true);
    showErrorCover(this.place, () => {
      player?.reload(seconds);
      this.playVideo();
      this.run("retry");
    });
    if (playerSettings.enable_continuous_play) pageGlobals.next?.();
  }

  /** Whether the breaks have to watch the position themselves. */
  get findsCues(): boolean {
    return !this.adClip && !this.currPlayer?.hasOwnCues;
  }

  /** A video that has left its end can finish again; from its start also the break there shows again. */
  noteGoingBack(seconds: number): void {
    if (!this.isFinished || seconds >= this.getVideoDuration() - 1) return;
    this.isFinished = false;
    if (this.breaks && seconds < 1) this.breaks.lastStoppedDuration = -1;
  }

  private onVideoDurationTimer(): void {
    // Breaks and cues wait for a seek to arrive: a video that they paused on its way may tell its old position again.
    if (this.currPlayer?.isSeeking?.()) return;
    const seconds = Number(this.getTime());
    this.noteGoingBack(seconds);
    this.cues.run(seconds, () => this.isPlaying());
    this.run("time");
  }
}
