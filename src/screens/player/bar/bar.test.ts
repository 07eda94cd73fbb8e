import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { tap, text } from "../../../../test/page";
import { all } from "../../../core/dom";
import { state } from "../../../core/state";
import { PlayerManager } from "../player-manager";
import { pageGlobals } from "../settings";
import type { VideoPlayer } from "../video-player";
import type { BarOptions } from "./config";
import { mountPlayerBar } from "./mount";

const video = vi.hoisted(() => ({ seconds: 0, isPlaying: false, volume: 80, seeks: [] as number[] }));

vi.mock("../html5-player", () => ({
  Html5Player: class implements Partial<VideoPlayer> {
    playVideo = () => void Object.assign(video, { isPlaying: true });
    pauseVideo = () => void Object.assign(video, { isPlaying: false });
    isPlaying = () => video.isPlaying;
    getTime = () => video.seconds;
    getVideoDuration = () => 100;
    seekVideo = (seconds: number) => void Object.assign(video, { seconds }).seeks.push(seconds);
    getVolume = () => video.volume;
    setVolume = (volume: number) => void Object.assign(video, { volume });
    mute = (isMuted: boolean) => this.setVolume(isMuted ? 0 : 50);
    destroyPlayer() {}
  },
}));

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  state.player?.dispose();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function start(options: BarOptions = {}): PlayerManager {
  Object.assign(video, { seconds: 0, isPlaying: false, volume: 80, seeks: [] });
  const durations = { 0: { end: 10 }, 10: { end: 20.5 }, 20.5: { end: 30 }, 30: { end: 40 }, 40: { end: 50 } };
  Object.assign(pageGlobals, { durations, totalpages: 6 });
  const player = new PlayerManager(document.body);
  void player.load({ playerUrl: {}, playVideo: true });
  player.onStart();
  mountPlayerBar(player, options);
  return player;
}

/** Lets the video play for a while, at double speed and in steps that miss whole seconds. */
function play(seconds: number): void {
  for (let step = 0; step < seconds * 10; step++) {
    if (video.isPlaying) video.seconds += 0.23;
    vi.advanceTimersByTime(100);
  }
}

const control = (name: string) => `[data-control="${name}"]`;

/** A finger moves a slider and rests for a moment before it lifts. */
function slide(name: string, value: number): void {
  const [slider] = all(control(name));
  slider.dispatchEvent(new Event("pointerdown"));
  Object.assign(slider, { value });
  vi.advanceTimersByTime(300);
  for (const event of ["pointerup", "change"]) slider.dispatchEvent(new Event(event));
}

test("quick taps make one move, the next waits for its seek, and the last page ends without a flash", () => {
  const player = start();
  play(6);
  expect([video.isPlaying, all(".flashes").length, text(control("time"))]).toEqual([false, 1, "00:10"]);
  tap(control("playpause"));
  expect(video.isPlaying).toBe(false);

  for (const _ of [1, 2, 3]) tap(control("next"));
  play(1);
  tap(control("next"));
  play(1);
  expect([video.seeks, text(control("pageindexdisplay"))]).toEqual([[30], "Page 4 of 5"]);

  player.onSeekComplete();
  tap(control("next"));
  play(8);
  expect([Math.floor(video.seconds), video.isPlaying, all(".flashes").length]).toEqual([50, false, 0]);
});

test("a cue without an end runs once when playing crosses it, and not after a jump", () => {
  const player = start();
  const [crossed, jumped] = [vi.fn(), vi.fn()];
  player.onVideoDuration(1, crossed);
  player.onVideoDuration(5, jumped);
  play(1);
  video.seconds = 7;
  play(1);
  expect([crossed.mock.calls.length, jumped.mock.calls.length]).toEqual([1, 0]);
});

test("Previous, Play again and the slider go back, and leave a page's end playing", () => {
  const player = start();
  tap(control("prev"));
  play(1);
  tap('[index="2"]');
  tap(control("prev"));
  play(6);
  expect([video.seeks, video.isPlaying]).toEqual([[20.5, 10], false]);
  player.onSeekComplete();
  tap(control("playagain"));
  expect([video.seconds, video.isPlaying, all(".flashes").length]).toEqual([10, true, 0]);

  slide("controlbar", 75);
  expect([video.seconds, video.isPlaying]).toEqual([15, true]);
  tap(control("playpause"));
  slide("controlbar", 60);
  expect([video.seconds, video.isPlaying]).toEqual([12, false]);
});

test("the sound comes back as loud as it was", () => {
  start();
  tap(control("mute"));
  expect(video.volume).toBe(0);
  tap(control("mute"));
  expect(video.volume).toBe(80);
  slide("volumebar", 0);
  expect([video.volume, all(".icon-speaker-slash").length]).toEqual([0, 1]);
  slide("volumebar", 30);
  expect([video.volume, all(".icon-speaker-slash").length]).toEqual([30, 0]);
});

test("a phone has no volume and no full screen; the page may hide and switch off more", () => {
  vi.spyOn(navigator, "userAgent", "get").mockReturnValue("Linux; Android 11");
  start({ playerbarOptions: { pageindexdisplay: "hide", next: "disable" }, playerBarAutoHide: true });
  const names = (selector: string) => all(selector).map(({ dataset }) => dataset.control);
  expect(names("[data-control]:not(:disabled)")).toEqual(["playpause", "controlbar", "time", "playagain", "prev"]);
  expect(names(":disabled")).toEqual(["transcript", "next", "fullscreen"]);
  play(3);
  expect(all("#playerbar.hidden")).toHaveLength(1);
  play(3);
  expect(all("#playerbar.hidden")).toHaveLength(0);
});
