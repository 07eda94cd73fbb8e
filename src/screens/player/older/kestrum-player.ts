/*
 * Drives the plug-in for the manager and passes the plug-in's events back to it. The clip is made
 * on construction, but there is no plug-in until `load` has run, and until then commands do
 * nothing and times read 0. At the video's real start the break times are handed over as cues, and
 * each cue that is reached goes through `passCue` to the manager. A retry or a change of quality
 * rebuilds the clip and plays it in the same plug-in, with the seek left waiting for the start.
 */
import { byId } from "../../../core/dom";
import { guarded } from "../../../core/log";
import { showOnly } from "../embedding";
import type { PlayerManager } from "../player-manager";
import { pageGlobals } from "../settings";
import type { LoadedParams, VideoPlayer } from "../video-player";
import { fillWindow, passCue } from "./common";
import { clipOf, pluginsOf } from "./kestrum-config";
import type { Clip, PluginConfig, PluginPlayer } from "./plugin";

/** The id of what a page shows where no plug-in can run. */
const NO_PLAYER = "kestrumplayer_error";
const [BUFFERING, PLAYING, PAUSED] = [2, 3, 4];

/** Plays streams through the browser's plug-in. */
export class KestrumPlayer implements VideoPlayer {
  readonly hasOwnCues = true;
  private plugin: PluginPlayer | undefined;
  private clipObject: Clip;
  /** The address that has replaced the default format's. */
  private address: string | undefined;
  /**
   * Settled while the configuration is built, and read when a clip starts.
   */
  private adEnabled = false;

  constructor(
    private readonly params: LoadedParams,
    private readonly manager: PlayerManager,
  ) {
    this.clipObject = clipOf(params, !!manager.breaks);
  }

  load(): void {
    const { playerId } = this.params;
    const element = byId(playerId);
    // Leaving here keeps `plugin` undefined, so every later command is skipped.
    if (playerId === NO_PLAYER || !element) return;
    const file = `${pageGlobals.static_server ?? ""}/libraries/player.js`;
    // `loadPlayer` runs before the plug-in is assigned. Its callbacks therefore look `this.plugin`
    // up when they are called.
    this.plugin = pageGlobals.createPluginPlayer?.(element, { file, wmode: "opaque" }, this.loadPlayer());
  }

  loadVideo(): void {
    // Only prepares the clip; `reload` is what plays it. Breaks are looked at again because they
    // decide the scaling.
    this.clipObject = clipOf(this.params, !!this.manager.breaks, this.address);
  }

  private loadPlayer(): PluginConfig {
    const { manager, clipObject: clip } = this;
    const plugins = pluginsOf(this.params, clip, () => this.plugin);
    this.adEnabled = plugins.ova !== undefined;
    return {
      clip,
      playlist: [clip.url],
      canvas: "black",
      plugins,
      events: {
        started: () => this.onStart(),
        paused: () => manager.onPause(),
        resumed: () => manager.onResume(),
        stopped: () => manager.onStop(),
        finished: () => this.onFinish(),
        failed: () => manager.onError(),
        // After a seek to second 10 the stored value is 10. A cue at 30000 is neither below nor
        // equal to it, so it shows, even if it had just been shown.
        beforeSeek: (seconds) => {
          // Seconds among milliseconds: low enough for every later cue to count again.
          if (manager.breaks) manager.breaks.lastStoppedDuration = seconds;
          manager.cues.lastShownOnVideoDuration = seconds;
        },
        // With breaks the answer is false and the place fills the window or shrinks back. Without
        // them the plug-in goes to full screen by itself.
        beforeFullScreen: () => {
          if (!manager.breaks) return true;
          if (manager.isFullscreen) this.playerNormalScreen();
          else this.playerFullScreen();
          return false;
        },
        key: (key) => {
          if (key === "Escape" && manager.breaks && manager.isFullscreen) this.playerNormalScreen();
        },
      },
    };
  }

  /** With adverts the first clip that starts is one. */
  private onStart(): void {
    const { manager } = this;
    if (manager.videoStarted) return;
    // With adverts the first start is reported as the advert's. The next one finds `adClip` set,
    // closes the advert and goes on as the start of the video.
    if (this.adEnabled && !manager.adClip) {
      manager.onStartVASTAd();
      return;
    }
    if (manager.adClip) manager.onFinishVASTAd();
    manager.setPostBreakTime();
    // Cues are set only here, so none can fire during an advert.
    this.initBreak();
    manager.onStart();
  }

  private initBreak(): void {
    this.plugin?.setCues(this.manager.breaks?.breakDurations ?? [], (cue) => this.onCuePoint(cue));
  }

  private onCuePoint(cue: number): void {
    const { manager } = this;
    // `skipPreBreak` holds back only the break at 0; later ones go on to `passCue`.
    if (cue > 0 || !manager.breaks?.skipPreBreak) passCue(manager, cue, () => manager.showBreak(cue));
  }

  private onFinish(): void {
    const { manager } = this;
    // The end of an advert isn't the end of the video.
    if (manager.adClip) return;
    // Cleared so that a replay passes through `onStart` again and gets its cues anew.
    manager.videoStarted = false;
    manager.onFinish();
  }

  playerFullScreen(): void {
    fillWindow(this.manager, true);
    this.manager.onFullScreen();
  }

  playerNormalScreen(): void {
    fillWindow(this.manager, false);
    this.manager.onExitFullScreen();
  }

  requestFullScreen(): void {
    if (!this.plugin?.isFullScreen()) this.plugin?.toggleFullScreen();
  }

  cancelFullScreen(): void {
    // With breaks the plug-in itself never grows, so the manager's flag has to be asked too. The
    // toggle then reaches the window through `beforeFullScreen`.
    if (this.plugin?.isFullScreen() || this.manager.isFullscreen) this.plugin?.toggleFullScreen();
  }

  onResolutionChange(url: string): void {
    // Read before the new clip replaces the one that knows the position.
    const seconds = this.getTime();
    this.address = url;
    this.reload(seconds);
  }

  reload(seconds: number): void {
    this.loadVideo();
    // Registered before `play`, or the start it waits for could be missed. At 0 or less there is
    // no seek and the clip runs from its beginning.
    if (seconds > 0) this.initialBreakSeek(seconds);
    this.plugin?.play(this.clipObject);
  }

  /** At the next start. The plug-in can't stand on the very end. */
  initialBreakSeek(seconds: number, pauseVideo = false): void {
    this.plugin?.whenStarted(() => {
      // The duration is asked for only once the clip has started. A length of 40.5 seconds is
      // floored to 40, so -1 leads to second 39.
      this.manager.seekVideo(seconds < 0 ? this.getVideoDuration() - 1 : seconds);
      if (pauseVideo) this.manager.pauseVideo();
    });
  }

  playVideo(): void {
    this.plugin?.play();
  }

  pauseVideo(): void {
    this.plugin?.pause();
  }

  stopVideo(): void {
    this.plugin?.stop();
  }

  seekVideo(seconds: number): void {
    this.plugin?.seek(seconds);
  }

  getTime(): number {
    return this.plugin?.time() ?? 0;
  }

  getVideoDuration(): number {
    return Math.floor(this.plugin?.duration() ?? 0);
  }

  isPlaying(): boolean {
    const code = guarded("isPlaying", () => this.plugin?.state());
    // Buffering counts as playing. Without a plug-in the code is undefined, which matches neither.
    return code === BUFFERING || code === PLAYING;
  }

  isPaused(): boolean {
    return this.plugin?.state() === PAUSED;
  }

  getVolume(): number {
    return this.plugin?.volume() ?? 0;
  }

  setVolume(volume: number): void {
    this.plugin?.setVolume(volume);
  }

  mute(isMuted: boolean): void {
    this.plugin?.mute(isMuted);
  }

  speed(factor: number, backward = false): void {
    // Fractions are dropped: 2.7 becomes 2.
    this.plugin?.setSpeed(Math.trunc(factor), backward);
  }

  enableControlBar(isOn: boolean): void {
    this.plugin?.showControls({ all: isOn });
  }

  showSeekBar(isShown: boolean): void {
    this.plugin?.showControls({ scrubber: isShown });
  }

  showVideo(): void {
    showOnly(byId(this.params.playerId));
  }

  hideVideo(): void {
    showOnly();
  }

  /** Leaves the element empty for the next video. */
  destroyPlayer(): void {
    // The place and the manager outlive the plug-in, so the filled window is undone before it
    // goes.
    if (this.manager.isFullscreen) this.playerNormalScreen();
    this.plugin?.remove();
  }
}
