/*
 * Drives the webinar screens through the simulated phone: a sign-in, a tap, then a look at the
 * posts sent, the messages shown and the meeting opened. Results may come later than the tap, so
 * the tests wait for a visible one before they go on. Where timing itself matters, a test fakes
 * the interval or delivers the phone's replies by hand.
 */
import { afterEach, expect, test, vi } from "vitest";
import { open, startSignedIn } from "../../../test/app";
import { message, press, tap, text } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { sent, settled } from "../../../test/posts";
import { handleBackClick } from "../../core/back";
import { CONTROLLER } from "../../core/controller";
import { all } from "../../core/dom";
import { ERROR_MESSAGE, WEBINAR_ACCOUNT_PROBLEM, WEBINAR_RESTART_MSG } from "../../edition/messages";

const STATUS = "/api/update/webinarstatus";
const TEACHER = "teacher@school.test";

// The polling test fakes the interval functions and leaves it to this hook to restore them for the
// next.
afterEach(() => vi.useRealTimers());

async function openList(email?: string): Promise<void> {
  startSignedIn(email);
  await open("Webinar");
  await settled();
}

// The student gets no button for the completed webinar in fourth place, while the teacher may
// start it again; the third is not the teacher's own.
test.each([
  ["student@school.test", ["Join", "Join", "Join", ""]],
  [TEACHER, ["Start", "Start", "Join", "Start"]],
])("%s is offered %j", async (email, actions) => {
  await openList(email);
  expect(all(".webinar").map((card) => card.querySelector("button")?.textContent ?? "")).toEqual(actions);
});

test("a completed webinar starts again only after a question, and is completed after its end", async () => {
  await openList(TEACHER);
  tap("[data-nid='200504'] button");
  await vi.waitFor(() => expect(message()).toBe(WEBINAR_RESTART_MSG));
  expect(sent(STATUS)).toEqual([]);
  press("OK");
  // Leaving the meeting makes the phone report its end, which sends the second status.
  (await vi.waitUntil(() => phone.shown.meeting)).leave();
  await vi.waitFor(() => expect(sent(STATUS)).toEqual([{ status: "started" }, { status: "completed" }]));
  await settled();
});

test.each([
  [false, 200, WEBINAR_ACCOUNT_PROBLEM],
  [true, 500, ERROR_MESSAGE],
])("no meeting opens when the account check says %s and the portal %i", async (isUsable, status, said) => {
  await openList(TEACHER);
  vi.spyOn(Client, "checkWebinarAccount").mockImplementation(() => phone.call("checkWebinarAccountStatus", isUsable));
  // Matters to the second case alone; in the first the account check ends the attempt before a
  // status is sent.
  answer(STATUS, [], status);
  tap(".webinar button");
  await vi.waitFor(() => expect(message()).toBe(said));
  expect([phone.shown.meeting, phone.shown.progress]).toEqual([undefined, undefined]);
});

test("whoever waits asks every ten seconds, and no more after Back", async () => {
  const polls = () => phone.requests.filter(({ address }) => address.includes("getwebinarstatus")).length;
  await openList();
  // Only the interval functions are faked, so waits that rest on `setTimeout` still finish in real
  // time.
  vi.useFakeTimers({ toFake: ["setInterval", "clearInterval"] });
  await open("WebinarInactive", { nid: "200501", title: "Angles", start: 0, uid: "9003", status: "" });
  // Taken after the view's immediate poll, so the first 20 seconds add two, at 10 and 20, and the
  // 20 after Back add none.
  const before = polls();
  vi.advanceTimersByTime(20_000);
  handleBackClick();
  await settled("Webinar");
  vi.advanceTimersByTime(20_000);
  expect(polls() - before).toBe(2);
});

test("the portal has the attendance of whoever joins", async () => {
  await openList(TEACHER);
  tap(".webinar button");
  await vi.waitUntil(() => phone.shown.meeting);
  await openList();
  expect(text(".webinar_status.live")).toBe("Live now");
  tap(".webinar button");
  // The trainer's meeting may still be shown, so waiting for just a meeting could pass at once;
  // the exit label tells the student's apart.
  await vi.waitUntil(() => phone.shown.meeting?.exit === "Leave");
  startSignedIn(TEACHER);
  // The quotes are escaped because the reply carries its data as JSON text within JSON.
  expect(Platform.makeHttpGetCall("/api/getallwebinar")).toContain('\\"attendance\\":[\\"9001\\"]');
});

test("whoever has waited joins from there; a reply after Back opens no meeting", async () => {
  await openList();
  answer("/api/getwebinarstatus", { status: "started" });
  answer("/api/update/webinarattendance", []);
  const webinar = { nid: "200501", title: "Angles", start: 0, uid: "9003", status: "" };
  CONTROLLER.loadView("WebinarInactive", webinar);
  (await vi.waitUntil(() => phone.shown.meeting)).leave();
  await settled("Webinar");

  phone.shown.meeting = undefined;
  // From here the portal's replies come through `phone.call`, which lets Back fall between the
  // request for attendance and its reply.
  vi.spyOn(Platform, "makeAsyncTaskCall").mockReturnValue(undefined);
  await open("WebinarInactive", webinar);
  phone.call("onWebinarStatus", { status: 200, data: `{"status":"started"}` });
  handleBackClick();
  await settled("Webinar");
  phone.call("onWebinarAttendanceUpdated", { status: 200, data: "[]" });
  expect(phone.shown.meeting).toBeUndefined();
});

test("an empty list or a failure says so in the page, and the session's end leads to the sign-in", async () => {
  answer("/api/getallwebinar", { webinar: [] });
  await openList();
  expect(text(".notice")).toBe("No webinars are planned yet.");
  answer("/api/getallwebinar", [], 500);
  await openList();
  expect(text(".notice")).toBe(ERROR_MESSAGE);
  answer("/api/getallwebinar", [], 403);
  await open("Webinar");
  await settled("Signin");
});
