import "../templates/paged_bar.hbs";
import "./bar.css";
import { all, whenTapped } from "../../../core/dom";
import { renderMarkup } from "../../../core/templates";
import type { PlayerManager } from "../player-manager";
import type { BarSetup } from "./config";
import { bindFullScreen, bindTranscript, Controls, isTouchDevice } from "./controls";
import { Sound } from "./sound";

const TICK = 200;
/** Milliseconds for which Previous and Next wait for a further tap. */
const MOVE_DELAY = 500;
/** Steps of the slider in a second. */
const STEPS = 5;

/** The bars that stand, by the id of their container. */
const containers = new Map<string, PlayerBarManager>();

/** Controls for a video that is divided into pages: it plays one, and waits at its end. */
export class PlayerBarManager {
  private readonly pages: { start: number; end: number }[];
  private readonly controls: Controls;
  private readonly slider: HTMLInputElement;
  /** The page that was chosen last, and the one that plays: they differ while a move waits. */
  private currentIndex = 0;
  private page: { start: number; end: number };
  private canPlay = true;
  /** A finger or the mouse moves the slider. */
  private isHeld = false;
  /** Previous and Next wait for the end of a seek. */
  private enableSeekButtons = false;
  private move: ReturnType<typeof setTimeout> | undefined;

  /** Builds the bar, once for each container. */
  static init(player: PlayerManager, container: HTMLElement, setup: BarSetup): PlayerBarManager {
    const bar = containers.get(container.id) ?? new PlayerBarManager(player, container, setup);
    containers.set(container.id, bar);
    // In place of the last page's cue: nothing follows that could flash.
    player.onVideoDuration(bar.pages.at(-1)?.end ?? 0, () => {
      player.pauseVideo();
      bar.unBindPlayEvent();
    });
    bar.disableSeekBack(true);
    return bar;
  }

  private constructor(
    private readonly player: PlayerManager,
    private readonly container: HTMLElement,
    private readonly setup: BarSetup,
  ) {
    const { buttonsConfig, durations, titles } = setup;
    this.pages = Object.entries(durations)
      .map(([start, { end }]) => ({ start: Number(start), end: Number(end) }))
      .sort((a, b) => a.start - b.start);
    this.page = this.pages[0] ?? { start: 0, end: 0 };
    for (const { end } of this.pages) player.onVideoDuration(end, () => this.onPlayerBarEnd(), end + 0.5);

    container.innerHTML = renderMarkup("paged_bar", {
      ...titles,
      hidden: Object.fromEntries(Object.entries(buttonsConfig).map(([name, value]) => [name, value === "hide"])),
      hasSound: !isTouchDevice(),
      numbers: Array.from({ length: titles.totalpages }, (_, index) => index + 1),
    });
    this.controls = new Controls(container, buttonsConfig);
    this.slider = this.controls.slider("controlbar");
    if (buttonsConfig.controlbar === "disable") this.disablePlayerBar();
    this.initPlayerBar(0, this.page.end, 1);
    this.setPageIndex(0);
    this.bindActions();
    this.follow();
  }

  private bindActions(): void {
    const { player, controls, setup } = this;
    controls.bind("playpause", () => this.playToggle());
    controls.bind("playagain", () => this.playAgain());
    controls.bind("prev", () => this.previous());
    controls.bind("next", () => this.next());
    const playPageIndex = (entry: Element) => this.playIndex(Number(entry.getAttribute("index")));
    whenTapped("[index]", playPageIndex, this.container);
    new Sound(player, controls, setup.titles).initVolumeSlider(0, 100);
    bindTranscript(controls, setup);
    bindFullScreen(player, controls, setup.titles);
  }

  private follow(): void {
    const { player, controls } = this;
    const { playbuttontitle, pausebuttontitle } = this.setup.titles;
    const showPauseIcon = () => controls.setLook("playpause", "pause", pausebuttontitle);
    const showPlayIcon = () => controls.setLook("playpause", "play", playbuttontitle);
    player.addEvent("pause", () => player.isPlaying() || showPlayIcon());
    player.addEvent("resume", showPauseIcon);
    player.addEvent("start", showPauseIcon);
    // A break may have stopped the video while the bar's code was on its way.
    if (!player.isPlaying()) showPlayIcon();
    player.addEvent("seekcomplete", () => {
      this.enableSeekButtons = false;
    });
    // A tap on the indicator opens and closes the list of pages; any other closes it.
    const showPageIndex = ({ target }: Event): void => {
      const list = controls.get("pageindexselect");
      list.hidden = target !== controls.get("pageindexdisplay") || !list.hidden;
    };
    document.addEventListener("click", showPageIndex);
    const ticks = setInterval(() => this.tick(), TICK);
    player.addEvent("leave", () => {
      clearInterval(ticks);
      clearTimeout(this.move);
      document.removeEventListener("click", showPageIndex);
      containers.delete(this.container.id);
    });
  }

  private tick(): void {
    if (!this.player.isPlaying()) return;
    const position = Math.round(Number(this.player.getTime()));
    this.setPlayerBarDuration(position * STEPS);
    this.setPlayerBarTime(Math.max(0, position - Math.round(this.page.start)));
    if (position > this.page.end) this.onPlayerBarEnd();
  }

  private onPlayerBarEnd(): void {
    const { start, end } = this.page;
    // The end of the page before lies where this one starts.
    if (Number(this.player.getTime()) < start + 1) return;
    this.flash(this.page !== this.pages.at(-1));
    this.player.pauseVideo();
    this.setPlayerBarDuration(this.getPlayerBarOption("max"));
    this.unBindPlayEvent();
    this.setPlayerBarTime(Math.trunc(end) - start);
    this.showPlayerBar();
  }

  private flash(isOn: boolean): void {
    this.controls.get("next").classList.toggle("flashes", isOn);
  }

  private playToggle(): void {
    if (!this.canPlay) return;
    if (this.player.isPlaying()) this.player.pauseVideo();
    else this.player.playVideo();
  }

  private playAgain(): void {
    this.goBackTo(this.page.start);
    this.playIndex(this.currentIndex);
  }

  private previous(): void {
    this.moveBy(-1, () => this._previous());
  }

  private _previous(): void {
    this.goBackTo(0);
    this.playIndex(this.currentIndex);
  }

  private next(): void {
    this.moveBy(1, () => this._next());
  }

  private _next(): void {
    this.playIndex(this.currentIndex);
  }

  /** Taps count at once; the video moves once, after the last of them. */
  private moveBy(pages: number, move: () => void): void {
    if (this.enableSeekButtons || !this.pages[this.currentIndex + pages]) return;
    this.currentIndex += pages;
    clearTimeout(this.move);
    this.move = setTimeout(() => {
      this.enableSeekButtons = true;
      move();
    }, MOVE_DELAY);
  }

  /** Cues and breaks that were passed count again. */
  private goBackTo(seconds: number): void {
    this.player.cues.lastShownOnVideoDuration = seconds;
    if (this.player.breaks) this.player.breaks.backwardDirection = true;
  }

  /** Plays a page, counted from 0, from its start. */
  playIndex(index: number): void {
    const page = this.pages[index];
    if (!page) return;
    clearTimeout(this.move);
    this.currentIndex = index;
    this.page = page;
    this.buttonCommonActions(index, page.start);
  }

  private buttonCommonActions(index: number, start: number): void {
    this.setPlayerBar(start, this.page.end);
    this.player.seekVideo(start);
    this.player.playVideo();
    this.bindPlayEvent();
    this.flash(false);
    this.setPageIndex(index);
    this.disableSeekFront(index === this.pages.length - 1);
    this.disableSeekBack(index === 0);
  }

  private onPlayerbarSlideStop(): void {
    this.player.seekVideo(this.getPlayerBarDuration() / STEPS);
    this.bindPlayEvent();
    this.flash(false);
    this.goBackTo(this.page.start);
  }

  /** At the end of a page there is nothing to play. */
  unBindPlayEvent(): void {
    this.canPlay = false;
    this.controls.disableButton("playpause");
  }

  bindPlayEvent(): void {
    if (this.canPlay) return;
    this.canPlay = true;
    this.player.playVideo();
    this.controls.enableButton("playpause");
  }

  private initPlayerBar(min: number, max: number, value: number): void {
    this.setPlayerBar(min, max);
    this.setPlayerBarDuration(value);
    this.slider.addEventListener("change", () => this.onPlayerbarSlideStop());
    for (const type of ["pointerdown", "pointerup", "pointercancel"])
      this.slider.addEventListener(type, () => {
        this.isHeld = type === "pointerdown";
      });
  }

  /** Gives the slider its range in seconds, and puts it at the start. */
  setPlayerBar(min: number, max: number): void {
    this.setPlayerBarOptions("min", min);
    this.setPlayerBarOptions("max", max);
    this.setPlayerBarDuration(this.getPlayerBarOption("min"));
  }

  /** An end of the slider is set in seconds, and read in its steps. */
  setPlayerBarOptions(name: "min" | "max", seconds: number): void {
    this.slider[name] = String(seconds * STEPS);
  }

  getPlayerBarOption(name: "min" | "max"): number {
    return Number(this.slider[name]);
  }

  /** In steps of the slider. */
  getPlayerBarDuration(): number {
    return Number(this.slider.value);
  }

  setPlayerBarDuration(value: number): void {
    if (!this.isHeld) this.slider.value = String(value);
  }

  disablePlayerBar(): void {
    this.slider.disabled = true;
  }

  disableSeekBack(isDimmed: boolean): void {
    this.controls.disableButton("prev", isDimmed);
  }

  disableSeekFront(isDimmed: boolean): void {
    this.controls.disableButton("next", isDimmed);
  }

  setPlayerBarTime(seconds: number): void {
    const time = new Date(Math.round(seconds) * 1000).toISOString().slice(11, 19);
    this.controls.get("time").textContent = time.replace(/^00:/, "");
  }

  private setPageIndex(index: number): void {
    const { pagecounts, titles } = this.setup;
    const words = [
      titles.pagenumberindicatortext,
      pagecounts[index],
      titles.pagenumberdelimitertext,
      titles.totalpages,
    ];
    this.controls.get("pageindexdisplay").textContent = words.join(" ");
    for (const entry of all("[index]", this.container))
      entry.ariaChecked = String(entry.getAttribute("index") === String(index));
  }

  hidePlayerBar(): void {
    this.container.classList.add("hidden");
  }

  showPlayerBar(): void {
    this.container.classList.remove("hidden");
  }

  isPlayerbarHidden(): boolean {
    return this.container.classList.contains("hidden");
  }
}
