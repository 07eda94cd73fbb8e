/*
 * Opens videos on the Resource screen of a signed-in app and checks what surrounds them: title and
 * phone bars, the seek bar, break markers, the way on at the end and the view history. Variables
 * and switches are set before the opening, because the screen reads several of them just once,
 * while it sets the player up. Where time matters, fake timers start after the video has opened,
 * so that only the waits under test are simulated.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { open, setForTest, startSignedIn } from "../../../test/app";
import { tap } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { quizCalled } from "../../../test/quiz";
import { readRecord, saveRecord, saveTree } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import { removeDialog } from "../../core/dialogs";
import { all, byId } from "../../core/dom";
import { state } from "../../core/state";
import { switches } from "../../edition/switches";
import type { BreakRecord } from "../../services/files/breaks";
import { onTap } from "../../shell/video";
import { BreakManager } from "../player/break-manager";
import { PlayerManager } from "../player/player-manager";
import { openViewHistory } from "./history";
import { ResourceView } from "./resource-view";
import { showSolutionDialog } from "./solution-dialog";
// The player is slow to load on a busy machine: no test should wait for that.
import "./video";

const PLACE = { catid: "71", groupid: "11", courseid: "22", chapterid: "221", resourceid: "22101" };

beforeEach(() => {
  startSignedIn();
  CONTROLLER.setVariables({ myactivity: "", notificationType: "" });
  // Playing and pausing become stubs that resolve at once, so no test depends on real media.
  for (const order of ["play", "pause"] as const) vi.spyOn(HTMLMediaElement.prototype, order).mockResolvedValue();
});
// The order matters: the screen is left on real timers, and while the stubs still stand, so that
// its last calls don't reach the real methods.
afterEach(() => {
  vi.useRealTimers();
  CONTROLLER.activeView?.leave?.();
  vi.restoreAllMocks();
});

async function watch(place = {}): Promise<void> {
  await open("Resource", { ...PLACE, ...place });
  // The player can exist while the progress display is still up, so both are awaited.
  await vi.waitUntil(() => state.player && !phone.shown.progress);
}

test("a video from the list of activities is tracked, and hides its title until a tap", async () => {
  setForTest(switches, { GA_ENABLED: "true" });
  const trackScreen = vi.spyOn(Platform, "trackScreen");
  CONTROLLER.setVariable("myactivity", "true");
  await watch();
  expect(trackScreen).toHaveBeenCalledWith(`workout-${state.resourceMeta?.title}`);
  expect(all(".title-overlay-wrapper.hidden")).toHaveLength(1);
  // The listener sits on the wrapper around the page; the tap on the player reaches it by
  // bubbling.
  tap(".player");
  expect(all(".title-overlay-wrapper.hidden")).toHaveLength(0);
});

/** Skipping ahead is forbidden in a module. */
function forbidSeeking(nid: string): void {
  saveRecord("module", nid, { ...readRecord<object>("module", nid), seek: "0" });
}

/**
 * Lies in another chapter than PLACE and has not been watched to its end, so no completed view
 * lifts the ban on seeking.
 */
const UNSEEN = { catid: "180001", chapterid: "180101", resourceid: "18010101" };

test.each([
  ["a workout that was seen", {}, 0],
  ["another workout", UNSEEN, 1],
  ["a document", { ...UNSEEN, type: "supportdocs" }, 0],
  ["a solution", { ...UNSEEN, solution_embed: true }, 0],
])("where skipping ahead is forbidden, %s hides %i seek bars", async (_what, place, hidden) => {
  // Seeking is forbidden in both chapters. Otherwise the first row could pass because its module
  // is free, not because the workout was seen.
  for (const { chapterid } of [PLACE, UNSEEN]) forbidSeeking(chapterid);
  // The document row looks its item up as a supportdocs record, so the workout is copied there
  // under the same id.
  saveRecord("supportdocs", UNSEEN.resourceid, readRecord("workout", UNSEEN.resourceid));
  await watch(place);
  expect(all(".seek_bar .invisible")).toHaveLength(hidden);
});

test("a break is marked at its second, whatever the portal says of the video's length", async () => {
  const workout = readRecord<object>("workout", PLACE.resourceid);
  saveRecord("workout", PLACE.resourceid, { ...workout, duration: "7", breaks: { 4500: { 1: null } } });
  answer("/api/getclippingbreaks", { 1: { breakId: "1", type: "html", breakPos: "mid", duration: 4500 } });
  await watch();
  const duration = vi.spyOn(HTMLMediaElement.prototype, "duration", "get");
  const marksOf = (seconds: number) => {
    // The length is changed first and announced afterwards, since the markers are redrawn on the
    // event.
    duration.mockReturnValue(seconds);
    document.querySelector("video")?.dispatchEvent(new Event("durationchange"));
    return all(".break_marker").map(({ style }) => style.left);
  };
  // The break at 4500 is expected at second 5: 5 of 20 is 25%, 5 of 10 is 50%. The portal's 7
  // would give about 71%. While the length is NaN there is nothing to measure against, so no
  // marker is drawn.
  expect([20, Number.NaN, 10].map(marksOf)).toEqual([["25%"], [], ["50%"]]);
});

test("the phone's bars go two seconds after the last tap; a tap into a note doesn't count", async () => {
  await watch();
  vi.useFakeTimers();
  const bars = vi.spyOn(Platform, "setStatusAndNavigationBar");
  const tapAndWait = (milliseconds: number) => {
    onTap();
    vi.advanceTimersByTime(milliseconds);
    return bars.mock.calls;
  };
  expect(tapAndWait(1500)).toEqual([]);
  // 3000 milliseconds have passed in all, but only 1500 since the second tap, which restarted the
  // wait. The next 500 complete the two seconds.
  expect(tapAndWait(1500)).toEqual([]);
  vi.advanceTimersByTime(500);
  expect(bars.mock.calls).toEqual([[false]]);

  tap("#video-right-menu-notes");
  // Forgets the earlier call with false, so that the empty list below speaks for the tap made with
  // the notes open.
  bars.mockClear();
  expect(tapAndWait(2000)).toEqual([]);
});

test("the bars stay with the screen that follows a video", async () => {
  await watch();
  vi.useFakeTimers();
  const bars = vi.spyOn(Platform, "setStatusAndNavigationBar");
  onTap();
  CONTROLLER.activeView?.leave();
  // The tap has started a two-second wait. If it outlived the screen, its false would now be the
  // last call instead of the true from leaving.
  vi.advanceTimersByTime(2000);
  expect(bars).toHaveBeenLastCalledWith(true);
});

// Each row gives the switch for continuing, the notification type and the expected calls. The last
// shows that an opening from a notification stays put even with continuing switched on.
test.each([
  ["true", "", 1],
  ["false", "", 0],
  ["true", "action", 0],
] as const)(
  "with continuing %s and the notification '%s' a video's end leads on %i times",
  async (goesOn, from, times) => {
    setForTest(switches, { CONTINUE_NEXT_VIDEO: goesOn });
    CONTROLLER.setVariable("notificationType", from);
    // Replaced so that the call is counted without any navigation.
    const next = vi.spyOn(ResourceView.prototype, "nextResource").mockReturnValue();
    await watch();
    vi.useFakeTimers();
    all("video")[0].dispatchEvent(new Event("ended"));
    // Well beyond the 100 milliseconds between the end and the next item; the async form also lets
    // pending promises settle.
    await vi.advanceTimersByTimeAsync(1000);
    expect(next).toHaveBeenCalledTimes(times);
  },
);

test("the last video of a module leads back, also when a quiz stands over it", async () => {
  CONTROLLER.setVariables({ activecatid: "71", activecourseid: "22" });
  const { nid } = quizCalled("Name the fraction");
  // The module holds a single workout, so nothing follows it.
  saveTree({ subskill: "22", module: "9", workout: { nid: "91", title: "Last", type: "Video", source: "Upload" } });
  await open("Resource", { ...PLACE, chapterid: "9", resourceid: "91" });
  const player = await vi.waitUntil(() => state.player as PlayerManager | undefined);
  const pause: BreakRecord = {
    breakId: "1",
    clippingNid: "7",
    type: "quiz",
    breakContentId: nid,
    duration: "5000",
    modal: "0",
    breakPos: "mid",
  };
  player.breaks = new BreakManager(player, { breaks: { 5000: { 1: null } }, data: { 1: pause } }, 0);
  vi.spyOn(player, "getTime").mockReturnValue("40.0");
  player.breaks.showBreak(5000);
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Practicequiz");
  // The video ends while the quiz is the active view. The break has to be closed before the way on
  // is taken, which is why no dialog may be left at the end.
  player.onFinish();
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Course");
  expect(all("dialog")).toHaveLength(0);
});

test("a link for the browser that follows a video counts as seen, not by the video's seconds", async () => {
  const write = vi.spyOn(Platform, "addOrUpdateVideoViewHistory");
  const link = { nid: "92", title: "Link", type: "HTML5", source: "Link", url: "http://else.test/?a=1&new_tab=1" };
  saveTree({
    subskill: "22",
    module: "9",
    workout: [{ nid: "91", title: "One", type: "Video", source: "Upload" }, link],
  });
  await watch({ chapterid: "9", resourceid: "91" });
  // If the link were written with the video's seconds, the last record would carry 15.0 instead of
  // 1.
  vi.spyOn(PlayerManager.prototype, "getTime").mockReturnValue("15.0");
  tap(".res-next-icon");
  await vi.waitUntil(() => CONTROLLER.activeViewName !== "Resource");
  expect(JSON.parse(write.mock.lastCall?.[0] ?? "")).toMatchObject({ resourceid: "92", duration: 1, totalduration: 1 });
});

test.each([
  ["the page is hidden", () => document.dispatchEvent(new Event("visibilitychange"))],
  ["a solution covers it", () => showSolutionDialog()],
])("a video's place is noted when %s, and the same opening is closed later", async (_when, cover) => {
  const write = vi.spyOn(Platform, "addOrUpdateVideoViewHistory");
  const written = () => write.mock.calls.map(([text]) => JSON.parse(text));
  await watch();
  const time = vi.spyOn(PlayerManager.prototype, "getTime").mockReturnValue("15.0");
  // The opening is recorded at the first time event whose position differs from the start. That
  // gives the 0 in the list below; covering the video adds the 15.0.
  (state.player as PlayerManager).run("time");
  // The handler for visibility notes the place only while the document reports itself hidden.
  vi.spyOn(document, "hidden", "get").mockReturnValue(true);
  cover();
  expect(written().map(({ duration }) => duration)).toEqual([0, "15.0"]);
  removeDialog(byId("solution_dialog"));
  time.mockReturnValue("20.0");
  CONTROLLER.activeView?.leave();
  // The same session shows that leaving closes the first opening and doesn't begin another, also
  // after the dialog has given the video's details back.
  expect(written().at(-1)).toMatchObject({ duration: "20.0", session: written()[0].session });
});

test("while the seek bar is hidden the index leads back only", async () => {
  // The first student has already seen this workout, which would keep the seek bar visible, so
  // another one signs in.
  startSignedIn("second@school.test");
  forbidSeeking(PLACE.chapterid);
  await watch();
  vi.spyOn(PlayerManager.prototype, "getTime").mockReturnValue("15.0");
  tap("#right-menu-index");
  const closed = all(".index_item:disabled").map((item) => item.getAttribute("start_duration"));
  // At second 15 only entries that start later are closed; the earlier ones can still be tapped.
  expect(closed).toEqual(["19", "26", "31", "37"]);
});

test("where views count by batch, the record names the batch", () => {
  setForTest(switches, { USERGROUP_SPECIFIC_VVH: "true" });
  CONTROLLER.setVariable("activebatchid", "77");
  openViewHistory(PLACE, "60", 0);
  // The batch takes the place of the group 11 that PLACE passes in.
  expect(state.OBJECT_VIDEO_DETAILS?.groupid).toBe("77");
});
