import "media-chrome/media-controller";
import "media-chrome/media-duration-display";
import "media-chrome/media-loading-indicator";
import "media-chrome/media-play-button";
import "media-chrome/media-time-display";
import "media-chrome/media-time-range";
import "./templates/player.hbs";
import type MediaController from "media-chrome/media-controller";
import type MediaTimeRange from "media-chrome/media-time-range";
import { renderMarkup } from "../../core/templates";
import { edition } from "../../edition/edition";
import { switches } from "../../edition/switches";
import { addMenu, closeMenus } from "./menus";
import { offeredRenditions, startRendition } from "./renditions";
import { playStream } from "./stream";
import type { PlayerCallbacks, VideoPlayer, VideoSource } from "./video-player";

const RATES = [1, 1.25, 1.5, 1.75, 2];

/** Plays files and streams in the page's video element, below the app's own controls. */
export class Html5Player implements VideoPlayer {
  private readonly controller: MediaController;
  private readonly video: HTMLVideoElement;
  private readonly seekBar: MediaTimeRange;
  /** The element still tells of itself when it has left the page. */
  private readonly listening = new AbortController();
  private address: string;
  private endStream = (): void => {};
  /** Where the present source begins. Until it has got there the element tells 0. */
  private beginning = 0;

  constructor(
    private readonly source: VideoSource,
    private readonly callbacks: PlayerCallbacks,
  ) {
    const { place, poster, time } = source;
    const renditions = offeredRenditions(source.playerUrl);
    const rendition = startRendition(renditions, Platform.getPreference("activeResolution"));
    this.address = renditions[rendition] ?? "";
    if (!this.address) throw new Error("the video has no address");

    // A tap on the picture pauses, unless the edition says otherwise.
    place.innerHTML = renderMarkup("player", { poster, isTapOff: switches.DISABLE_PLAYER_CLICK === 1 });
    this.controller = part(place, "media-controller");
    this.video = part(place, "video");
    this.seekBar = part(place, "media-time-range");
    this.listen();
    this.addRates();
    if (Object.keys(renditions).length > 1) this.addRenditions(renditions, rendition);
    this.reload(time);
  }

  private listen(): void {
    const { video, callbacks } = this;
    const on = (event: string, run: () => void): void =>
      video.addEventListener(event, run, { signal: this.listening.signal });
    on("play", () => callbacks.onPlay());
    on("pause", () => callbacks.onPause());
    on("timeupdate", () => callbacks.onPosition(this.getTime(), this.seekBar.dragging));
    on("seeked", () => {
      this.beginning = 0;
      callbacks.onSeekComplete();
    });
    on("ended", () => callbacks.onFinish());
    on("error", () => callbacks.onError());
    // The poster would come back for a moment whenever the source changes.
    on("loadeddata", () => video.removeAttribute("poster"));
    this.controller.addEventListener("userinactivechange", closeMenus);
    // A finger that brings the controls back doesn't press the one that lies there.
    this.controller.addEventListener("touchstart", (event) => {
      if (this.controller.hasAttribute("userinactive") && this.isPlaying()) event.preventDefault();
    });
  }

  private addRates(): void {
    addMenu(this.source.place, {
      id: "speed_button",
      name: "Speed",
      choices: (edition.PLAYBACK_RATES ?? RATES).map((rate) => ({ id: String(rate), title: `${rate}×` })),
      active: "1",
      choose: ({ id }) => this.speed(Number(id)),
    });
  }

  private addRenditions(renditions: Record<string, string>, active: string): void {
    addMenu(this.source.place, {
      id: "resolution_button",
      name: "Quality",
      choices: Object.keys(renditions)
        .reverse()
        .map((id) => ({ id, title: `${id}p` })),
      active,
      choose: ({ id }) => {
        Platform.setPreference("activeResolution", id);
        const seconds = this.getTime();
        this.callbacks.onSourceChange(seconds);
        this.address = renditions[id] ?? this.address;
        this.reload(seconds);
        this.playVideo();
      },
    });
  }

  reload(seconds: number): void {
    const { video, address } = this;
    this.endStream();
    this.beginning = seconds;
    if (address.includes("m3u8")) {
      this.endStream = playStream(video, address, seconds, () => this.callbacks.onError());
    } else {
      video.src = address;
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

  isPlaying(): boolean {
    return !this.video.paused;
  }

  getTime(): number {
    return this.video.currentTime || this.beginning;
  }

  getVideoDuration(): number {
    return Math.floor(this.video.duration || 0);
  }

  seekVideo(seconds: number): void {
    this.video.currentTime = seconds;
  }

  getVolume(): number {
    return this.video.volume * 100;
  }

  setVolume(volume: number): void {
    this.video.volume = volume / 100;
  }

  speed(rate: number): void {
    this.video.playbackRate = rate;
    // It stays so with the next source.
    this.video.defaultPlaybackRate = rate;
  }

  enableControlBar(isOn: boolean): void {
    this.controller.classList.toggle("without_controls", !isOn);
  }

  showSeekBar(isShown: boolean): void {
    // Without the bar nothing else skips ahead either.
    for (const control of [this.seekBar, part(this.controller, ".forward_control")])
      control.classList.toggle("invisible", !isShown);
    this.controller.setAttribute("hotkeys", isShown ? "" : "noarrowright nol");
  }

  showControls(seconds = 2): void {
    const { autohide } = this.controller;
    this.controller.autohide = String(seconds);
    // As if a mouse had moved: the library has no other way.
    this.controller.dispatchEvent(new PointerEvent("pointermove", { pointerType: "mouse" }));
    this.controller.autohide = autohide;
  }

  destroyPlayer(): void {
    this.listening.abort();
    this.endStream();
    this.video.removeAttribute("src");
    this.source.place.replaceChildren();
  }
}

function part<E extends Element>(place: HTMLElement, selector: string): E {
  const element = place.querySelector<E>(selector);
  if (!element) throw new Error(`the player has no "${selector}"`);
  return element;
}
