/*
 * Turns a video element and its surrounding controls into the player that a PlayerManager
 * commands. The constructor picks an address, inserts the markup and attaches the listeners; load
 * then sets the source, so nothing that the element tells is missed. Commands go from the manager
 * to the element, and the element's events go back to the manager, which decides what they mean. A
 * change of quality runs through the same reload as the first start, with the position carried
 * over. After destroyPlayer the object can't be used again.
 */
import "media-chrome/media-controller";
import "media-chrome/media-duration-display";
import "media-chrome/media-loading-indicator";
import "media-chrome/media-play-button";
import "media-chrome/media-time-display";
import "media-chrome/media-time-range";
import "./templates/advert.hbs";
import "./templates/player.hbs";
import type MediaController from "media-chrome/media-controller";
import type MediaTimeRange from "media-chrome/media-time-range";
import { all, byId, whenTapped } from "../../core/dom";
import { logFailure } from "../../core/log";
import { beginsSecondTap } from "../../core/taps";
import { renderMarkup } from "../../core/templates";
import { edition } from "../../edition/edition";
import { isIpad, isOldAndroid } from "./capabilities";
import { showOnly } from "./embedding";
import { addMenu, closeMenus } from "./menus";
import type { PlayerManager } from "./player-manager";
import { startRendition } from "./renditions";
import { hasAdverts, pageGlobals } from "./settings";
import { playStream } from "./stream";
import type { LoadedParams, VideoPlayer } from "./video-player";

const RATES = [1, 1.25, 1.5, 1.75, 2];

/** What the phone's web view can do: old ones play at one speed, and the oldest only with their own controls. */
function playerOptions(): { playbackRates?: number[]; nativeControlsForTouch?: boolean } {
  // "4.4.2" becomes 4.4. Text without a number becomes NaN, which fails each comparison below: a
  // phone then gets the element's own controls, an iPad or the online edition gets the speeds.
  const version = Number.parseFloat(getAndroidVersion());
  if (isIpad() || edition.EXEC_MODE === "online") return version <= 4.4 ? {} : { playbackRates: RATES };
  if (version >= 5) return { playbackRates: edition.PLAYBACK_RATES ?? RATES };
  return version >= 4.4 ? {} : { nativeControlsForTouch: true };
}

/** Plays files and streams in the page's video element, below the app's own controls. */
export class Html5Player implements VideoPlayer {
  private readonly controller: MediaController;
  private readonly video: HTMLVideoElement;
  private readonly seekBar: MediaTimeRange;
  /** The element still tells of itself when it has left the page. */
  private readonly listening = new AbortController();
  /**
   * Set before the constructor's body runs, which needs it for the controls and the speeds.
   */
  private readonly options = playerOptions();
  /**
   * The rendition that reload plays; choosing another quality replaces it.
   */
  private address: string;
  /**
   * Does nothing until a stream has been started, so that reload and destroyPlayer can call it
   * without asking.
   */
  private endStream = (): void => {};
  /** Where the present source begins. Until it has got there the element tells 0. */
  private beginning = 0;

  constructor(
    private readonly params: LoadedParams,
    private readonly manager: PlayerManager,
  ) {
    const { playerUrl, playerId, poster, activePlayer, defaultFormat, showreschange } = params;
    // A single rendition leaves nothing to choose, so it gets no menu and the saved preference
    // isn't read.
    const hasChoice = showreschange === 1 && Object.keys(playerUrl).length > 1;
    const rendition = hasChoice ? startRendition(playerUrl, Platform.getPreference("activeResolution")) : defaultFormat;
    this.address = playerUrl[activePlayer === "live" ? "http" : rendition] ?? "";
    // Thrown before the page is touched, so a player that is already in the place stays.
    if (!this.address) throw new Error("the video has no address");

    const { place } = manager;
    // The controls come with a video element of their own.
    byId(playerId, place)?.remove();
    const isTapOff = params.disableplayerclick === 1;
    // Inserted as the first child, because the lookups below take the first match in the place and
    // must find the new player's parts.
    place.insertAdjacentHTML("afterbegin", renderMarkup("player", { playerId, poster, isTapOff }));
    this.controller = part(place, "media-controller");
    this.video = part(place, "video");
    this.seekBar = part(place, "media-time-range");
    this.listen();
    this.enableControlBar(true);
    if (this.options.playbackRates) this.addRates(this.options.playbackRates);
    if (hasChoice) this.addRenditions(playerUrl, rendition);
  }

  load(): void {
    // Without a time the video starts at 0.
    this.reload(this.params.time ?? 0);
    if (hasAdverts(this.params.adSettings)) pageGlobals.initAdsFor?.(this.params.playerId);
  }

  /**
   * Listeners made with "on" share one signal, so a single abort in destroyPlayer silences them.
   * Those on the controller leave the page with it.
   */
  private listen(): void {
    const { video, manager } = this;
    const on = (event: string, run: () => void, target: EventTarget = video): void =>
      target.addEventListener(event, run, { signal: this.listening.signal });
    on("play", () => {
      // An advert plays in the same element, and its play must not count as the video's start.
      if (manager.adClip) return;
      if (manager.videoStarted) manager.onResume();
      else manager.onStart();
    });
    const onPlayerFullScreen = () => (document.fullscreenElement ? manager.onFullScreen() : manager.onExitFullScreen());
    const onTimeUpdate = () => manager.onPosition(this.getTime(), this.seekBar.dragging);
    // The place is what goes to full screen, so the event is heard there and not on the video.
    on("fullscreenchange", onPlayerFullScreen, manager.place);
    on("pause", () => manager.onPause());
    on("timeupdate", onTimeUpdate);
    on("seeked", () => {
      // Now a position of 0 really is the beginning. If this stayed at 15, a viewer who went back
      // to 0 would be told 15.
      this.beginning = 0;
      manager.onSeekComplete();
    });
    on("ended", () => {
      this.cancelFullScreen();
      manager.onFinish();
    });
    on("error", () => manager.onError());
    // The poster would come back for a moment whenever the source changes. The oldest phones play in a window of their
    // own, and there it holds the video's place in the page.
    if (this.params.mobile !== "true" || !isOldAndroid()) on("loadeddata", () => video.removeAttribute("poster"));
    whenTapped(".backward_control", () => manager.skip(-10), this.controller);
    whenTapped(".forward_control", () => manager.skip(10), this.controller);
    this.controller.addEventListener("userinactivechange", closeMenus);
    // A finger that brings the controls back, or has just closed what lay over them, doesn't press the one that lies
    // there.
    this.controller.addEventListener("touchstart", (event) => {
      // Hidden controls matter only while the video plays. Preventing the touch's default keeps
      // the browser from making a click of it, so the button under the finger isn't pressed.
      const isHidden = this.controller.hasAttribute("userinactive") && this.isPlaying();
      if (isHidden || beginsSecondTap(event)) event.preventDefault();
    });
  }

  private addRates(rates: number[]): void {
    addMenu(this.manager.place, {
      id: "speed_button",
      name: "Speed",
      choices: rates.map((rate) => ({ id: String(rate), title: `${rate}×` })),
      active: "1",
      choose: ({ id }) => this.speed(Number(id)),
    });
  }

  /**
   * Keys that are whole numbers are listed in rising order, so reversing puts the best first: 240
   * and 480 become 480p, 240p.
   */
  private addRenditions(renditions: Record<string, string>, active: string): void {
    addMenu(this.manager.place, {
      id: "resolution_button",
      name: "Quality",
      choices: Object.keys(renditions)
        .reverse()
        .map((id) => ({ id, title: `${id}p` })),
      active,
      choose: ({ id }) => {
        // The constructor reads this preference for the next video that offers a choice.
        Platform.setPreference("activeResolution", id);
        this.onResolutionChange(renditions[id] ?? this.address);
      },
    });
  }

  /**
   * The position has to be read before the source changes, since the element then tells 0. The
   * tracker is told of it while the old source is still in place. Playing starts afterwards even
   * if the video was paused.
   */
  onResolutionChange(url: string): void {
    const seconds = this.getTime();
    this.manager.tracker.split(seconds);
    this.address = url;
    this.reload(seconds);
    this.playVideo();
  }

  /** Runs whenever the length of a source becomes known. */
  onVideoBegin(callback: () => void, once = false): void {
    this.video.addEventListener("loadedmetadata", callback, { once, signal: this.listening.signal });
  }

  /**
   * A negative number means the end of the video. Its length, and a jump to any position, need the
   * metadata, so the seek waits for them if necessary. It waits once only, or a later change of
   * quality would jump again.
   */
  initialBreakSeek(seconds: number): void {
    const initialBreakPoint = () => this.manager.seekVideo(seconds < 0 ? this.getVideoDuration() : seconds);
    if (this.video.readyState >= HTMLMediaElement.HAVE_METADATA) initialBreakPoint();
    else this.onVideoBegin(initialBreakPoint, true);
  }

  reload(seconds: number): void {
    const { video, address } = this;
    // The former stream must let go of the element before it gets another source.
    this.endStream();
    this.beginning = seconds;
    if (address.includes("m3u8")) {
      this.endStream = playStream(video, address, seconds, () => this.manager.onError());
    } else {
      video.src = address;
      // Before the metadata is there, the browser keeps this as the position at which to start.
      video.currentTime = seconds;
    }
  }

  playVideo(): void {
    // A browser may refuse to begin without a tap; the play button is there.
    this.video.play()?.catch(() => {});
  }

  pauseVideo(): void {
    this.video.pause();
  }

  stopVideo(): void {
    this.pauseVideo();
  }

  isPaused(): boolean {
    return this.video.paused;
  }

  isPlaying(): boolean {
    return !this.video.paused;
  }

  isSeeking(): boolean {
    return this.video.seeking;
  }

  /**
   * When the quality changes at 12.5 s, the new source tells 0 at first and this still gives 12.5.
   * A second change made in that moment therefore keeps the place.
   */
  getTime(): number {
    return this.video.currentTime || this.beginning;
  }

  /**
   * Whole seconds, rounded down: 40.7 gives 40. It is 0 until the length is known, because the
   * element then tells NaN.
   */
  getVideoDuration(): number {
    return Math.floor(this.video.duration || 0);
  }

  seekVideo(seconds: number): void {
    this.video.currentTime = seconds;
  }

  /**
   * The manager's scale runs from 0 to 100, the element's from 0 to 1. The element throws at a
   * value outside its range.
   */
  getVolume(): number {
    return this.video.volume * 100;
  }

  setVolume(volume: number): void {
    this.video.volume = volume / 100;
  }

  mute(isMuted: boolean): void {
    this.setVolume(isMuted ? 0 : 50);
  }

  /**
   * Jumping leaves several separate ranges, so their lengths are added: 0 to 10 and 20 to 30 of 40
   * seconds give 0.5. The result is a share of 1, and 0 while the length is unknown.
   */
  bufferedPercent(): number {
    const { buffered, duration } = this.video;
    let seconds = 0;
    for (let range = 0; range < buffered.length; range++) seconds += buffered.end(range) - buffered.start(range);
    return seconds / duration || 0;
  }

  /** The whole place, so that what lies over the picture goes along. */
  requestFullScreen(): void {
    this.manager.place.requestFullscreen().catch((failure) => logFailure("requestFullScreen", failure));
  }

  cancelFullScreen(): void {
    if (document.fullscreenElement)
      document.exitFullscreen().catch((failure) => logFailure("cancelFullScreen", failure));
  }

  showVideo(): void {
    showOnly(this.controller);
  }

  hideVideo(): void {
    showOnly();
  }

  onStartVASTAd(): void {
    const canSkip = pageGlobals.videoAdDefaultSettings?.canSkip;
    this.controller.insertAdjacentHTML("beforeend", renderMarkup("advert", { canSkip }));
    // The button exists only if the markup has it. The page's function decides what skipping does;
    // the label goes when onFinishVASTAd is called.
    byId("skip-html5-ad")?.addEventListener("click", () => pageGlobals.resumePlayBackAfterSlotShow?.());
  }

  onFinishVASTAd(): void {
    for (const element of all(".advert", this.controller)) element.remove();
  }

  speed(rate: number): void {
    this.video.playbackRate = rate;
    // It stays so with the next source.
    this.video.defaultPlaybackRate = rate;
  }

  /**
   * The app's controls and the element's own are switched together, but the element's own appear
   * only on phones that need them.
   */
  enableControlBar(isOn: boolean): void {
    this.controller.classList.toggle("without_controls", !isOn);
    this.video.controls = isOn && this.options.nativeControlsForTouch === true;
  }

  showSeekBar(isShown: boolean): void {
    // Without the bar nothing else skips ahead either.
    for (const control of [this.seekBar, part(this.controller, ".forward_control")])
      control.classList.toggle("invisible", !isShown);
    // The library reads words with "no" as keys to ignore; the right arrow and "l" would skip
    // ahead.
    this.controller.setAttribute("hotkeys", isShown ? "" : "noarrowright nol");
  }

  showControls(seconds = 2): void {
    const { autohide } = this.controller;
    // The longer time is needed only while the event is sent: its listeners run before
    // dispatchEvent returns, so the usual value can be put back at once.
    this.controller.autohide = String(seconds);
    // As if a mouse had moved: the library has no other way.
    this.controller.dispatchEvent(new PointerEvent("pointermove", { pointerType: "mouse" }));
    this.controller.autohide = autohide;
  }

  destroyPlayer(): void {
    // Listening ends first, so that taking the source away can't reach the manager as an error or
    // a pause.
    this.listening.abort();
    this.endStream();
    this.video.removeAttribute("src");
    this.controller.remove();
  }
}

/**
 * A template without an expected part fails here with its selector, instead of later at some use
 * of null. The element's type is the caller's word and isn't checked.
 */
function part<E extends Element>(place: HTMLElement, selector: string): E {
  const element = place.querySelector<E>(selector);
  if (!element) throw new Error(`the player has no "${selector}"`);
  return element;
}
