import { byId, hide } from "../../../core/dom";
import { exposeToHost } from "../../../core/expose";
import { getCookie } from "../capabilities";
import type { PlayerManager } from "../player-manager";
import { pageGlobals } from "../settings";
import type { LoadedParams, VideoPlayer } from "../video-player";
import { fillWindow } from "./common";
import { CuePointDispatcher } from "./cue-point-dispatcher";
import { frameAddress, type HostedObject, recreateObject, YoutubePlayerConfig } from "./hosted-object";

const [UNSTARTED, ENDED, PLAYING, PAUSED] = [-1, 0, 1, 2];

/** The site's player outlives a video: `first` until it was first asked to play, `playerLoaded` while it has a video. */
const site = { first: true, playerLoaded: false };

/** Plays a video of another site in that site's player: with the plug-in an object that can be driven, else a frame. */
export class YoutubePlayer implements VideoPlayer {
  readonly hasOwnCues = true;
  private videoId: string;
  private readonly dispatcher: CuePointDispatcher;
  private readonly listening = new AbortController();
  /** Second to go to at the next start; -1: the end. */
  private breakSeek = 0;

  constructor(
    private readonly params: LoadedParams,
    private readonly manager: PlayerManager,
  ) {
    this.videoId = params.playerUrl[params.defaultFormat] ?? "";
    this.dispatcher = new CuePointDispatcher(manager);
    byId("yt_cover_image")?.addEventListener("click", () => this.showVideo(), { signal: this.listening.signal });
    if (params.playVideo) this.showVideo();
    if (manager.breaks) this.addFullScreenButton();
    // The site's player calls these by name.
    exposeToHost({
      onYouTubePlayerReady: () =>
        this.ask((object) => {
          object.register("onStateChange", "onytplayerStateChange");
          object.register("onError", "onytplayerError");
        }),
      onytplayerStateChange: (code: number) => this.onStateChange(code),
      onytplayerError: (code: number) => manager.onError(code),
    });
  }

  /** Whatever isn't at an even place in the page's list gives way to the advert, and the list goes one back. */
  load(): void {
    const { enableYtAd, advertId } = YoutubePlayerConfig.params;
    if (!enableYtAd || (this.params.index ?? 1) % 2 === 0) return;
    this.videoId = advertId;
    const list = byId(pageGlobals.curr_carousel ?? "");
    const previous = list && byId(`playlist_video_${pageGlobals.curr_nid}`, list)?.previousElementSibling;
    pageGlobals.curr_nid = previous?.getAttribute("nid") ?? pageGlobals.curr_nid;
    if (site.playerLoaded) this.loadVideo();
    this.playVideo();
  }

  loadVideo(): void {
    if (byId(this.params.playerId)?.classList.contains("hidden")) return;
    const isLoaded = this.ask((object) => {
      object.loadVideoById(this.videoId);
      return true;
    });
    site.playerLoaded = isLoaded === true;
    // These browsers take an object's methods away once it was hidden.
    const losesObjects =
      /MSIE|Trident|Version\/\S+ .*Safari/.test(navigator.userAgent) && !/Chrome/.test(navigator.userAgent);
    if (!isLoaded && !site.first && losesObjects) recreateObject(this.params, this.videoId);
  }

  /** Nothing comes of it where the element is missing, a frame, or not ready. */
  private ask<T>(question: (object: HostedObject) => T): T | undefined {
    const object = byId<HTMLElement & HostedObject>(this.params.playerId);
    try {
      return object ? question(object) : undefined;
    } catch {
      return undefined;
    }
  }

  private onStateChange(code: number): void {
    const { manager } = this;
    if (this.listening.signal.aborted) return;
    if (code === UNSTARTED) this.playFirstYtVideo();
    else if (code === PLAYING) this.onPlaying();
    else if (code === PAUSED) manager.onPause();
    else if (code === ENDED) manager.onFinish();
  }

  private playFirstYtVideo(): void {
    if (!site.playerLoaded) this.manager.loadVideo();
    if (site.first) this.manager.playVideo();
    site.first = false;
  }

  private onPlaying(): void {
    const { manager, dispatcher, breakSeek } = this;
    if (!manager.videoStarted) {
      manager.onStart();
      manager.setPostBreakTime();
      const hasHitCuePoint = (cue: number) => manager.showBreak(cue);
      for (const start of manager.breaks?.breakDurations ?? [])
        if (start > 0 || !manager.breaks?.skipPreBreak) dispatcher.addCuePoint(start, hasHitCuePoint);
      if (manager.breaks) dispatcher.listen();
    }
    this.breakSeek = 0;
    if (breakSeek) manager.seekVideo(breakSeek < 0 ? (this.ask((object) => object.getDuration()) ?? 0) : breakSeek);
  }

  playVideo(): void {
    if (getCookie("flash") !== "1") byId(this.params.playerId)?.setAttribute("src", frameAddress(this.videoId));
    else if (site.playerLoaded) this.ask((object) => object.playVideo());
  }

  pauseVideo(): void {
    this.ask((object) => object.getPlayerState() === PLAYING && object.pauseVideo());
  }

  stopVideo(): void {
    this.ask((object) => object.stopVideo());
  }

  seekVideo(seconds: number): void {
    this.ask((object) => object.seekTo(seconds));
  }

  initialBreakSeek(seconds: number): void {
    this.breakSeek = seconds;
    this.showVideo();
  }

  reload(seconds: number): void {
    this.breakSeek = seconds;
    this.loadVideo();
  }

  getTime(): number {
    return this.ask((object) => object.getCurrentTime()) ?? 0;
  }

  getVideoDuration(): number {
    return Math.floor(this.ask((object) => object.getDuration()) ?? 0);
  }

  isPlaying(): boolean {
    const code = this.ask((object) => object.getPlayerState()) ?? UNSTARTED;
    return ![UNSTARTED, PAUSED, ENDED].includes(code) && this.getTime() >= 1;
  }

  isPaused(): boolean {
    return this.ask((object) => object.getPlayerState()) === PAUSED;
  }

  /** Takes the cover away. An object that was ready behind it gets its video now. */
  showVideo(): void {
    const element = byId(this.params.playerId);
    const wasHidden = element?.classList.contains("hidden");
    element?.classList.remove("hidden");
    hide("#yt_cover_image");
    if (wasHidden && !site.first && !site.playerLoaded) this.loadVideo();
  }

  hideVideo(): void {
    site.playerLoaded = false;
    hide("#yt_cover_image");
    byId(this.params.playerId)?.classList.add("hidden");
  }

  /** It lies over the site's own button. */
  private addFullScreenButton(): void {
    const { place } = this.manager;
    place.insertAdjacentHTML(
      "beforeend",
      `<button id="yt-fullscreen" class="icon_button" aria-label="Full screen"><i class="icon icon-corners-out"></i></button>`,
    );
    byId("yt-fullscreen")?.addEventListener("click", () =>
      this.manager.isFullscreen ? this.playerNormalScreen() : this.playerFullScreen(),
    );
    place.addEventListener("keydown", ({ key }) => key === "Escape" && this.cancelFullScreen(), {
      signal: this.listening.signal,
    });
  }

  /** The manager's listeners don't hear of these two. */
  playerFullScreen(): void {
    fillWindow(this.manager, true);
    this.manager.setFullscreen(true);
  }

  playerNormalScreen(): void {
    fillWindow(this.manager, false);
    this.manager.setFullscreen(false);
  }

  requestFullScreen(): void {
    this.playerFullScreen();
  }

  cancelFullScreen(): void {
    this.playerNormalScreen();
  }

  destroyPlayer(): void {
    this.listening.abort();
    this.dispatcher.stop();
    this.cancelFullScreen();
    byId("yt-fullscreen")?.remove();
  }
}
