import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { startPage } from "../../../test/app";
import { tap, text } from "../../../test/page";
import { all } from "../../core/dom";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { setCookie } from "./capabilities";
import { PlayerManager } from "./player-manager";
import { pageGlobals, playerSettings } from "./settings";
import { createBreak, showPlayer } from "./show-player";
import type { PlayerBreakParams, PlayerLoadParams } from "./video-player";

const [settings, { EXEC_MODE }] = [{ ...playerSettings }, edition];
const playerUrl = { 240: "a.mp4", 480: "b.mp4" };
const video = () => all<HTMLVideoElement>("video")[0];
const place = () => document.body.appendChild(document.createElement("div"));

// The page's video element plays nothing here: it lasts 40 seconds, and tells when it is started and paused.
beforeEach(() => {
  startPage();
  vi.useFakeTimers();
  const element = HTMLMediaElement.prototype;
  const paused = vi.spyOn(element, "paused", "get").mockReturnValue(true);
  // The pause state changes before the event goes out, so a listener that asks whether the video
  // plays gets the new answer. Being async, the function returns a promise like the real play, yet
  // it has sent its event by the time the call returns.
  const change = (event: string) => async () => {
    paused.mockReturnValue(event === "pause");
    video().dispatchEvent(new Event(event));
  };
  vi.spyOn(element, "duration", "get").mockReturnValue(40);
  vi.spyOn(element, "play").mockImplementation(change("play"));
  vi.spyOn(element, "pause").mockImplementation(change("pause"));
});
afterEach(() => {
  // The player goes while the clock is still the fake one on which its timers were made.
  state.player?.dispose();
  Object.assign(playerSettings, settings);
  Object.assign(edition, { EXEC_MODE });
  // An expiry one day in the past makes the browser drop the cookie. Without it isOldAndroid
  // compares NaN with 4, which is false.
  setCookie("android_version", "", -1);
  vi.useRealTimers();
  vi.restoreAllMocks();
});

function load(params: Partial<PlayerLoadParams> = {}, breaks?: PlayerBreakParams): PlayerManager {
  const player = new PlayerManager(place());
  void player.load({ playerUrl, ...params }, breaks);
  return player;
}

/**
 * Half a second passes after the position is set, so that the player's timers come upon it.
 */
function standAt(seconds: number): void {
  video().currentTime = seconds;
  vi.advanceTimersByTime(500);
}

// The version "unknown" parses to NaN, which fails both comparisons for phones and so ends at the
// element's own controls. Online, 4.3 gets neither speeds nor those controls.
test.each([
  ["9", "mobile", ["speed_button", "resolution_button"], false],
  ["4.4", "mobile", [], false],
  ["4.3", "mobile", [], true],
  ["4.3", "online", [], false],
  ["unknown", "mobile", ["resolution_button"], true],
])("Android %s, %s, has the menus %j", (version, mode, menus, hasOwnControls) => {
  // Both must be set before the player is made, because it reads its options once, while it is
  // constructed.
  Object.assign(globalThis, { getAndroidVersion: () => version });
  Object.assign(edition, { EXEC_MODE: mode });
  const player = showPlayer({ place: place(), playerUrl });
  expect([all(".player_menu > button").map(({ id }) => id), video().controls]).toEqual([menus, hasOwnControls]);
  player.disableControlBar();
  expect(video().controls).toBe(false);
});

test.each([
  ["2", "p.png"],
  ["9", null],
])("on the portal's page for phones, Android %s is left with the poster %s", (version, poster) => {
  // The cookie comes before loading: whether the poster is dropped at "loadeddata" is decided when
  // the listeners are attached. 2 is below 4, so there the poster stays.
  setCookie("android_version", version);
  load({ mobile: "true", poster: "p.png", fs: "0" });
  video().dispatchEvent(new Event("loadeddata"));
  expect(video().getAttribute("poster")).toBe(poster);
});

test("an advert is labelled, can be skipped, and is neither the video's start nor its end", () => {
  playerSettings.noAds = 0;
  const initAdsFor = vi.fn();
  Object.assign(pageGlobals, {
    initAdsFor,
    videoAdDefaultSettings: { schedule: [], servers: [], canSkip: true },
    // The skip button ends up here. The player is declared further down, which works because this
    // runs only after the tap.
    resumePlayBackAfterSlotShow: () => player.onFinishVASTAd(),
  });
  const player = load({ adSettings: "default", playerId: "p" });
  const heard: string[] = [];
  for (const event of ["start", "finish", "vastadstart", "vastadfinish"] as const)
    player.addEvent(event, () => heard.push(event));
  player.onStartVASTAd();
  player.playVideo();
  video().dispatchEvent(new Event("ended"));
  expect([initAdsFor.mock.calls, text(".advert")]).toEqual([[["p"]], "Advertisement Skip Ad"]);
  tap("#skip-html5-ad");
  // This second play stands for the video itself beginning, so "start" is heard only now, although
  // the element had played during the advert.
  void video().play();
  expect([heard, text(".advert")]).toEqual([["vastadstart", "vastadfinish", "start"], ""]);
});

test.each(["ended", "error"])("with continuous play the page's next video plays uncovered after %s", (event) => {
  playerSettings.enable_continuous_play = 1;
  const player = load({ playVideo: true });
  pageGlobals.next = () => void player.load({ playerUrl: { 240: "next.mp4" }, playVideo: true });
  // 40 is the whole duration, so the event arrives with the video at its end.
  standAt(40);
  video().dispatchEvent(new Event(event));
  expect(all("video").map((element) => element.getAttribute("src"))).toEqual(["next.mp4"]);
  expect([player.isPlaying(), all("#player_error_overlay")]).toEqual([true, []]);
});

test("a break made on the page calls back from a second before its start until just after it", () => {
  const player = load({}, { breaks: {}, data: {} });
  const calledAt: string[] = [];
  Object.assign(globalThis, { note: () => calledAt.push(player.getTime()) });
  createBreak(player, 5, 20, "0", "note");
  player.playVideo();
  // A browser runs the box's script as it enters the page; this page doesn't.
  Function(text(".break-content script"))();
  // 3.9 is still too early, 4 and 5.5 call back, and 5.6 is too late for a break that starts at 5.
  // The break itself stays current until 20.
  for (const seconds of [3.9, 4, 5.5, 5.6]) standAt(seconds);
  expect([calledAt, [...(player.breaks?.currentBreak.keys() ?? [])]]).toEqual([["4.0", "5.5"], ["520"]]);
  standAt(20);
  expect(player.breaks?.currentBreak.size).toBe(0);
});

test("a break without a dialog may stop the video, leaves its controls and goes with its time", () => {
  const player = load({}, { breaks: {}, data: {} });
  createBreak(player, 5, 20, "1", "() => {}");
  player.playVideo();
  // The break's start stops the video; the controls must remain, as there is no box from which to
  // go on.
  standAt(5);
  expect([player.isPlaying(), all(".without_controls"), player.breaks?.currentBreak.size]).toEqual([false, [], 1]);
  player.playVideo();
  standAt(20);
  expect([player.isPlaying(), player.breaks?.currentBreak.size]).toEqual([true, 0]);
});

test("the skip buttons work however the video was loaded, also in the next one", () => {
  const player = load();
  // The second load replaces the first player. A tap must move by 10 only, from 15 to 25 and back.
  void player.load({ playerUrl, time: 15 });
  tap(".forward_control");
  expect(player.getTime()).toBe("25.0");
  tap(".backward_control");
  expect(player.getTime()).toBe("15.0");
});

test("a script's cue without a start never runs", () => {
  const [player, callback] = [load({ playVideo: true }), vi.fn()];
  // Reflect.apply gets the missing start past the type check. If it were stored, it would turn
  // into NaN, which is neither before nor after any position, and the callback would run.
  Reflect.apply(player.onVideoDuration, player, [undefined, callback]);
  standAt(5);
  expect(callback).not.toHaveBeenCalled();
});

test.each([
  [20, true],
  [40, false],
])("a break in its box at %d s closes when its script is done", (seconds, playsOn) => {
  // Breaks are filed by milliseconds, so 20 s becomes the key 20000. At 40 s the video is over,
  // and closing the box doesn't start it again.
  const duration = seconds * 1000;
  const record = { breakId: "1", clippingNid: "7", type: "html", breakPos: "mid", modal: "1", duration } as const;
  const player = load({}, { breaks: { [duration]: { 1: null } }, data: { 1: record } });
  Object.assign(player.breaks ?? {}, { admin() {} });
  player.playVideo();
  standAt(seconds);
  expect([player.isPlaying(), all(".break-content:not(.hidden)").length]).toEqual([false, 1]);
  player.breaks?.breakComplete();
  expect([player.isPlaying(), all(".break-content:not(.hidden)").length]).toEqual([playsOn, 0]);
});

test("a break that is previewed while the video still loads keeps its box", () => {
  const record = {
    breakId: "1",
    clippingNid: "7",
    type: "html",
    breakPos: "mid",
    modal: "1",
    duration: 17_500,
  } as const;
  const player = load({}, { breaks: { 17500: { 1: null } }, data: { 1: record } });
  Object.assign(player.breaks ?? {}, { admin() {} });
  const seeking = vi.spyOn(video(), "seeking", "get");
  // The length isn't known yet, so the jump has to wait for "loadedmetadata", which follows by
  // hand.
  player.seekBreak(17.5);
  video().dispatchEvent(new Event("loadedmetadata"));
  seeking.mockReturnValue(true);
  vi.advanceTimersByTime(500);

  // As in a browser: paused before it has arrived, the element tells the position that it came from.
  seeking.mockReturnValue(false);
  // If the player had paused during the seek, the position would fall to 0 here and the check for
  // 17.5 would fail.
  standAt(video().paused ? 0 : video().currentTime);
  expect([player.getTime(), player.isPlaying(), all(".break-content:not(.hidden)").length]).toEqual(["17.5", false, 1]);
});

test("a part is looped so many times, and a timed pause ends by itself", () => {
  const player = load({ playVideo: true });
  player.loopVideo(5, 8, 2);
  // With a count of 2, the first arrival at 8.2 goes back to 5, the second leaves the part for 9,
  // and the third is left alone because the loop is over.
  const positions = [8.2, 8.2, 8.2].map((seconds) => {
    standAt(seconds);
    return player.getTime();
  });
  expect(positions).toEqual(["5.0", "9.0", "8.2"]);
  player.pauseAndPlay(1000);
  vi.advanceTimersByTime(900);
  expect(player.isPlaying()).toBe(false);
  vi.advanceTimersByTime(100);
  expect(player.isPlaying()).toBe(true);
});
