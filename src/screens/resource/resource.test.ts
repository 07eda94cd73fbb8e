import { beforeEach, expect, test, vi } from "vitest";
import { startPage } from "../../../test/app";
import { answer, phone } from "../../../test/phone";
import { saveRecord, saveTree } from "../../../test/records";
import { handleBackClick } from "../../core/back";
import { CONTROLLER } from "../../core/controller";
import type { WorkoutRecord, WorkoutType } from "../../core/records";
import { state } from "../../core/state";
import { ERROR_MESSAGE, QUIZ_END_DATE_ERROR_MESSAGE, UNSUBSCRIBED_RESOURCE_MESSAGE } from "../../edition/messages";
import type { ViewedItem } from "../../host/contract";
import { displayOf } from "./display";
import { openViewHistory, startPosition, updateVideoViewHistory } from "./history";
import type { ResourceOpenParams } from "./params";
import { ResourceView } from "./resource-view";
import { showSolutionDialog } from "./solution-dialog";
// The player is slow to load on a busy machine: no test should wait for that.
import "./video";

beforeEach(startPage);

const item = (type: WorkoutType, more: Partial<WorkoutRecord> = {}): WorkoutRecord => ({
  nid: "1",
  title: "",
  type,
  ...more,
});

test.each([
  ["video", "video", item("Video", { source: "Upload" })],
  ["video", "video", item("Video", { source: "Link" })],
  ["package", "package", item("Scorm 1.2")],
  ["page", "page", item("HTML")],
  ["webpage", "webpage", item("HTML5", { source: "Link" })],
  ["book", "book", item("Document", { source: "Upload", filetype: "pdf" })],
  ["file", "file", item("Document", { source: "Upload", filetype: "doc" })],
  ["webpage", "file", item("Document", { source: "Link", filetype: "doc" })],
  ["webpage", "webpage", item("Document", { source: "Link", filetype: "pdf" })],
  ["assessment", "assessment", item("Assessment")],
  ["video", "book", item("Other" as WorkoutType, { source: "Upload" })],
])("opened it is a %s, reached by next or previous a %s", (opened, reached, record) => {
  expect([displayOf(record), displayOf(record, true)]).toEqual([opened, reached]);
});

test.each<[string, number, Partial<ResourceOpenParams>, Partial<ViewedItem>]>([
  ["a little before where it was left", 290, {}, { endtime: "300.2" }],
  ["the start, left near the end", 0, {}, { endtime: "595" }],
  ["the start, left near the start", 0, {}, { endtime: "8" }],
  ["the start, never seen", 0, {}, {}],
  ["the place of a note past the first hour", 3605, { notes: "true", duration: "01:00:05m" }, {}],
  ["the place of a note", 330, { notes: "true", duration: "05:30m" }, { endtime: "300" }],
  ["the place of a solution", 13, { solution_embed: true, solutionDuration: "12.6" }, { endtime: "300" }],
])("a video of ten minutes begins at %s", (_place, second, params, seen) => {
  expect(startPosition({ resourceid: "1", ...params }, seen, 600)).toBe(second);
});

/** The first video of a module is on screen and was watched for half a minute; the second one follows. */
function watchFirstOfTwo(learning_flow: string, second: Partial<WorkoutRecord> = {}): ResourceOpenParams {
  const video = {
    type: "Video",
    source: "Upload",
    filetype: "mp4",
    duration: "60",
    url: "sites/default/files/a_480.mp4",
  };
  saveTree({
    skill: { nid: "3", learning_flow: "0", tid: "9" },
    subskill: { nid: "7", learning_flow },
    module: { nid: "8", learning_flow: "-1" },
    workout: [
      { nid: "41", title: "One", ...video },
      { nid: "42", title: "Two", ...video, ...second },
    ],
  });
  answer("/api/downloadworkout", [{ videourl: { 240: "http://school.test/a.m3u8" } }]);
  const params = { resourceid: "41", catid: "3", courseid: "7", chapterid: "8" };
  state.OBJECT_USER_ID = "5";
  state.USER_PRODUCT_TYPE = "hybrid";
  state.resourceMeta = { nid: "41", title: "One", ...video } as WorkoutRecord;
  state.RESOURCE_PARAMS = params;
  state.player = { isPlaying: () => true, pauseVideo: vi.fn(), playVideo: vi.fn(), getTime: () => "30.0" } as never;
  CONTROLLER.setVariable("activeresourceid", "41");
  openViewHistory(params, "60", 0);
  return params;
}

const message = (): string | undefined => document.querySelector("#alert_dialog .alert_dialog_title")?.innerHTML;
const seen = (): Partial<ViewedItem> => JSON.parse(Platform.getVideoViewHistory('{"uid":"5","resourceid":"41"}'));

test("next waits for the order of the module and then leaves the video on screen as it was", async () => {
  const params = watchFirstOfTwo("1");
  new ResourceView().nextResource(params);
  await vi.waitFor(() => expect(message()).toContain("earlier steps"));
  expect(state.player?.pauseVideo).toHaveBeenCalled();
  document.querySelector<HTMLElement>("#alert_dialog .button")?.click();
  expect(state.player?.playVideo).toHaveBeenCalled();
  expect([state.RESOURCE_PARAMS, CONTROLLER.getVariable("activeresourceid")]).toEqual([params, "41"]);

  // Watched on to its end it is completed, in the same opening.
  Object.assign(state.player ?? {}, { getTime: () => "60.0" });
  updateVideoViewHistory();
  expect(seen()).toMatchObject({ status: "completed", duration: "60.0" });
});

test.each(["", "90"])("a video that is stored with the length '%s' is completed by its end", (duration) => {
  watchFirstOfTwo("0");
  Object.assign(state.resourceMeta ?? {}, { duration });
  updateVideoViewHistory("onFinish");
  expect(seen()).toMatchObject({ status: "completed", duration: "30.0" });
});

test("a refused move doesn't reopen the record of a video that was left before", async () => {
  const params = watchFirstOfTwo("1");
  updateVideoViewHistory();
  new ResourceView().nextResource(params);
  await vi.waitFor(() => expect(message()).toContain("earlier steps"));
  Object.assign(state.player ?? {}, { getTime: () => "14.0" });
  updateVideoViewHistory();
  expect(seen().duration).toBe("30.0");
});

test("next ends no test that runs in the item: it asks as Back does", async () => {
  const params = watchFirstOfTwo("0");
  const onBack = vi.spyOn(CONTROLLER, "onBack").mockReturnValue(undefined);
  state.QUIZ_TIMER = setInterval(() => {}, 1000);
  new ResourceView().nextResource(params);
  await vi.waitUntil(() => onBack.mock.calls.length > 0);
  expect(state.RESOURCE_PARAMS).toBe(params);
  onBack.mockRestore();
});

test("next doesn't start a test before its time", async () => {
  const params = watchFirstOfTwo("0", { type: "Assessment", url: "70" });
  const quiz_open = Math.round(Date.now() / 1000) + 86_400;
  saveRecord("activity", "70", { nid: "70", type: "certificate", changed: "1", quiz_always: "0", quiz_open });
  new ResourceView().nextResource(params);
  await vi.waitFor(() => expect(message()).toBe(QUIZ_END_DATE_ERROR_MESSAGE));
  expect(state.RESOURCE_PARAMS).toBe(params);
});

test("a solution outside the subscription says so and opens nothing", () => {
  const params = watchFirstOfTwo("0");
  answer("/api/downloadworkout", "", 401);
  new ResourceView().render({ ...params, resourceid: "42", solution_embed: true });
  expect([message(), document.querySelector("#solution_dialog")]).toEqual([UNSUBSCRIBED_RESOURCE_MESSAGE, null]);
});

test("an item whose address the portal doesn't give refuses next, and the video stays open", async () => {
  const params = watchFirstOfTwo("0", { type: "Scorm 1.2" });
  new ResourceView().nextResource(params);
  await vi.waitFor(() => expect(message()).toBe(ERROR_MESSAGE));
  expect([state.RESOURCE_PARAMS, seen().endtime]).toEqual([params, 0]);
});

test("next notes how far the video was watched and opens the next one", async () => {
  const params = watchFirstOfTwo("0");
  saveRecord("workout", "41", { ...state.resourceMeta });
  Object.assign(state.player ?? {}, { dispose: vi.fn() });
  new ResourceView().nextResource(params);
  await vi.waitFor(() => expect(document.querySelector(".title-overlay-inner")?.textContent).toBe("Two"));
  expect(seen()).toMatchObject({ duration: "30.0", status: "viewed" });
  expect(state.RESOURCE_PARAMS).toMatchObject({ resourceid: "42", type: "workout", chapterid: "8" });
  await vi.waitUntil(() => phone.shown.progress === undefined);
});

test("a solution above a video gives it back as it was, with its place in the module", () => {
  const params = watchFirstOfTwo("0");
  const { player, OBJECT_VIDEO_DETAILS } = state;
  showSolutionDialog();
  expect(player?.pauseVideo).toHaveBeenCalled();
  const dispose = vi.fn();
  Object.assign(state, { player: { dispose }, RESOURCE_PARAMS: { resourceid: "42" }, OBJECT_VIDEO_DETAILS: undefined });
  CONTROLLER.setVariable("activeresourceid", "42");

  handleBackClick();
  expect(dispose).toHaveBeenCalledTimes(1);
  expect(player?.playVideo).toHaveBeenCalledTimes(1);
  expect(state).toMatchObject({ player, RESOURCE_PARAMS: params, OBJECT_VIDEO_DETAILS });
  expect(CONTROLLER.getVariable("activeresourceid")).toBe("41");
});
