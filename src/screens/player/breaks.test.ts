import { beforeEach, expect, test, vi } from "vitest";
import { chooseGeneric, open, startPage, startSignedIn } from "../../../test/app";
import { press } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { quizCalled, shown } from "../../../test/quiz";
import { handleBackClick } from "../../core/back";
import { CONTROLLER } from "../../core/controller";
import { byId } from "../../core/dom";
import type { BreakRecord } from "../../services/files/breaks";
import { PlayerManager } from "./player-manager";
import type { VideoPlayer } from "./video-player";

/** A video of 40 seconds without a picture. */
const video = vi.hoisted(() => ({ seconds: 0, isPlaying: false, hasControls: true }));

vi.mock("./html5-player", () => ({
  Html5Player: class implements Partial<VideoPlayer> {
    playVideo = () => void Object.assign(video, { isPlaying: true });
    pauseVideo = () => void Object.assign(video, { isPlaying: false });
    isPlaying = () => video.isPlaying;
    getTime = () => video.seconds;
    getVideoDuration = () => 40;
    seekVideo = (seconds: number) => void Object.assign(video, { seconds });
    enableControlBar = (hasControls: boolean) => void Object.assign(video, { hasControls });
    showControls = () => {};
  },
}));

beforeEach(startPage);

/** A break in the middle of a video, which waits for it. */
const PAUSE: BreakRecord = {
  breakId: "1",
  clippingNid: "7",
  type: "html",
  duration: "0",
  breakPos: "mid",
  modal: "1",
};

/** Plays up to a second at which a break stops the video. */
function playTo(seconds: number, pause: Partial<BreakRecord>): PlayerManager {
  Object.assign(video, { seconds: 0, isPlaying: false, hasControls: true });
  const player = new PlayerManager(document.body);
  const breaks = { [pause.breakPos === "post" ? "-1" : "20000"]: { 1: null } };
  void player.load({ playerUrl: {}, playVideo: true }, { breaks, data: { 1: { ...PAUSE, ...pause } } });
  video.seconds = seconds;
  player.run("time");
  return player;
}

const dialog = (): Element | null => document.querySelector("dialog");
const tap = (id: string): void => document.querySelector<HTMLElement>(`dialog [id="${id}"]`)?.click();

test("what is shown at the end comes before the next item, however late it is noticed", () => {
  const content = `<button id="continue-video"></button><button id="begin-video"></button>`;
  const player = playTo(39.9, { breakPos: "post", content });
  const onFinish = vi.fn();
  player.addEvent("finish", onFinish);
  video.seconds = 40;
  player.onFinish();
  expect(dialog()).not.toBeNull();

  tap("begin-video");
  expect(video).toEqual({ seconds: 0, isPlaying: true, hasControls: true });
  expect(onFinish).not.toHaveBeenCalled();

  player.onPosition(0, false);
  video.seconds = 40;
  player.onFinish();
  tap("continue-video");
  player.onFinish();
  expect(dialog()).toBeNull();
  expect(onFinish).toHaveBeenCalledTimes(1);
});

test("a quiz that the portal doesn't give lets the video go on; without a network nothing stops it", async () => {
  answer("/api/getactivityfromid", "", 500);
  playTo(20, { type: "quiz", breakContentId: "9" });
  expect([video.isPlaying, video.hasControls]).toEqual([false, false]);
  await vi.waitFor(() => expect(dialog()).toBeNull());
  expect([video.isPlaying, video.hasControls, phone.shown.progress]).toEqual([true, true, undefined]);

  phone.online = false;
  playTo(20, { type: "quiz", breakContentId: "9" });
  expect([dialog(), video.isPlaying]).toEqual([null, true]);
});

test("Back in a quiz gives the video back, and the quiz's instructions go with their break", async () => {
  startSignedIn();
  await open("Notifications");
  const below = CONTROLLER.activeView;
  const quiz = quizCalled("Halves and quarters");
  const instructions = () => vi.waitUntil(() => byId("quiz_instructions"));
  playTo(20, { type: "quiz", breakContentId: quiz.nid });
  await instructions();
  handleBackClick();
  await vi.waitFor(() => expect([dialog(), video.isPlaying]).toEqual([null, true]));
  await new Promise((passed) => setTimeout(passed, 400));
  expect(CONTROLLER.activeView).toBe(below);

  const player = playTo(20, { type: "quiz", breakContentId: quiz.nid });
  await instructions();
  player.breaks?.closeAllActiveBreaks();
  expect(dialog()).toBeNull();
});

test("End submits the quiz of a break early, and Continue gives the video back", async () => {
  startSignedIn();
  playTo(20, { type: "quiz", breakContentId: quizCalled("Name the fraction", { quiz_instruction: "" }).nid });
  await shown("1/3");
  press("End");
  await vi.waitUntil(() => document.querySelector("#continue_to_video:not(.hidden)"));
  press("Continue");
  expect([dialog(), video.isPlaying]).toEqual([null, true]);
});

test.each([
  ["no network", false, 200],
  ["a failing portal", true, 500],
  ["a grid", true, 200],
])("a question break without a cross lets the video go on after %s", async (_name, online, status) => {
  chooseGeneric();
  answer("/api/getQuestionFromId", [{ nid: "5", type: "matching", match_type: "matrix" }], status);
  phone.online = online;
  playTo(20, { type: "question", enableClose: "off", content: `<iframe src="https://school.test/question?nid=5">` });
  expect(dialog() !== null).toBe(online);
  await vi.waitFor(() => expect([dialog(), video.isPlaying, video.hasControls]).toEqual([null, true, true]));
});

test("the break at 0 shows at every opening and replay; of the others those before a resumed video's start were seen", () => {
  Object.assign(video, { seconds: 12, isPlaying: false });
  const player = new PlayerManager(document.body);
  const shown: number[] = [];
  player.addEvent("breakpoint", () => shown.push(player.breaks?.lastStoppedDuration ?? -1));
  const starts = ["0", "5000", "20000"];
  const breaks = Object.fromEntries(starts.map((start) => [start, { [start]: null }]));
  void player.load({ playerUrl: {}, time: 12 }, { breaks, data: {} });
  const watch = (...positions: number[]) => {
    for (const seconds of positions) {
      video.seconds = seconds;
      player.onPosition(seconds, false);
      player.run("time");
    }
    return shown.splice(0);
  };
  expect(watch(12, 12.1, 20)).toEqual([0, 20_000]);
  expect(watch(3, 5, 0, 40)).toEqual([5000, 5000, 20_000]);
  player.onFinish();
  expect(watch(40, 0, 0.1, 5)).toEqual([0, 5000]);
});

test("where a video goes on at a later break, that one waits for the one at 0", () => {
  Object.assign(video, { seconds: 20, isPlaying: false });
  const player = new PlayerManager(document.body);
  const note: BreakRecord = { ...PAUSE, enableClose: "on" };
  const data = { 1: { ...note, content: "First" }, 2: { ...note, breakId: "2", content: "Second" } };
  void player.load({ playerUrl: {}, time: 20 }, { breaks: { 0: { 1: null }, 20000: { 2: null } }, data });
  for (const content of ["First", "Second"]) {
    player.run("time");
    player.run("time");
    expect(dialog()?.textContent).toContain(content);
    tap("close_break");
  }
  player.run("time");
  expect(dialog()).toBeNull();
});
