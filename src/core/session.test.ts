import { beforeEach, expect, test, vi } from "vitest";
import { startPage } from "../../test/app";
import { message, press } from "../../test/page";
import { answer, phone } from "../../test/phone";
import { readRecord, saveRecord } from "../../test/records";
import { loadSigninPage } from "../shell/signout";
import { handleBackClick } from "./back";
import { CONTROLLER } from "./controller";
import { alert } from "./dialogs";
import { openPage } from "./pages";
import type { UserRecord } from "./records";
import { listenForLogout, onAccessDenied, onScreenLocked, orSignIn, resetDevice } from "./session";
import { View } from "./view";

vi.mock("./pages");

beforeEach(() => {
  saveRecord("currentuser", 1, { uid: "5", username: "rina", email: "rina@school.test" });
  startPage();
  Object.assign(CONTROLLER, { activeView: undefined, activeViewName: "" });
});

const isMarked = (): boolean => readRecord<UserRecord>("currentuser", 1)?.loginRequiredOnline === true;

test("a lost session ends what runs, a teacher's review too, and leads from a turned phone to sign-in", async () => {
  Platform.setPreference("teacherreview", "on");
  phone.Platform.setDeviceOrientation("landscape");
  await vi.waitUntil(() => window.innerWidth > window.innerHeight);
  const leave = vi.fn();
  CONTROLLER.activate("Resource", Object.assign(new View(), { leave }));
  expect(onAccessDenied()).toBe(false);
  expect(leave).toHaveBeenCalledOnce();
  expect([isMarked(), Platform.getPreference("teacherreview")]).toEqual([true, "off"]);
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Signin");
  expect(window.innerWidth).toBeLessThan(window.innerHeight);
});

test("the sign-in comes once, and with it goes what a refused screen has drawn, said or opened", async () => {
  for (const status of [403, 500, 403]) orSignIn({ status });
  alert("There is nothing");
  CONTROLLER.loadView("InfoList");
  await vi.waitUntil(() => CONTROLLER.activeViewName);
  expect([CONTROLLER.activeViewName, message(), phone.shown.toasts.length]).toEqual(["Signin", "", 1]);
});

test("without a network the session stays", () => {
  phone.online = false;
  expect(onAccessDenied()).toBe("Internet is required.");
  expect(isMarked()).toBe(false);
});

test("only the portal's pages can end the session from a frame, and in one for other people's only with its word", async () => {
  listenForLogout();
  const foreign = document.body.appendChild(document.createElement("iframe"));
  foreign.setAttribute("sandbox", "allow-scripts allow-same-origin");
  const send = (origin: string, message: string, source: Window | null = null) =>
    window.dispatchEvent(new MessageEvent("message", { origin, data: { message }, source }));
  answer("/api/user/isloggedin", [true]);
  send("http://elsewhere.test", "logout");
  send("http://school.test", "login");
  send("http://school.test", "logout", foreign.contentWindow);
  // Its frame has gone before the message has arrived.
  send("http://school.test", "logout");
  expect([isMarked(), phone.shown.toasts.length]).toEqual([false, 0]);
  answer("/api/user/isloggedin", "", 403);
  send("http://school.test", "logout", foreign.contentWindow);
  await vi.waitUntil(isMarked);
  const own = document.body.appendChild(document.createElement("iframe"));
  send("http://school.test", "logout", own.contentWindow);
  expect(phone.shown.toasts).toHaveLength(2);

  loadSigninPage();
  send("http://school.test", "logout");
  expect(Platform.getObjectProperty("currentuser", 1, "content")).toBe("");
});

test("a reset hands over what is unsent, and asks before it loses any", async () => {
  Platform.setUserID("5");
  saveRecord("quiz_result", "temp_quiz_1", { result_id: "temp_quiz_1", nid: "1", uid: "5", is_evaluated: 1 });
  answer("/api/phone/sync", "", 500);
  resetDevice();
  await vi.waitFor(() => expect(message()).toContain("could not be sent"));
  press("Cancel");
  expect(readRecord("quiz_result", "temp_quiz_1")).toBeDefined();

  // Another student's can't be sent without his session.
  saveRecord("quiz_result", "temp_quiz_2", { result_id: "temp_quiz_2", nid: "1", uid: "6", is_evaluated: 1 });
  answer("/api/phone/sync", { quizResults: { temp_quiz_1: "9" }, contests: {} });
  resetDevice();
  await vi.waitFor(() => expect(message()).toContain("could not be sent"));
  press("Go on");
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Signin");
  expect(phone.requests.filter(({ body }) => body.includes("temp_quiz_1"))).toHaveLength(2);
  expect(Platform.getObjectsOfType("quiz_result")).toBe("");
});

test("locking the phone ends a teacher's review and nothing else", () => {
  onScreenLocked();
  expect(openPage).not.toHaveBeenCalled();
  Platform.setPreference("teacherreview", "on");
  onScreenLocked();
  expect(openPage).toHaveBeenCalledWith("index", { ftl: "true" });
});

test("Back closes what is open before it leaves the screen", () => {
  const view = new View();
  const onBack = vi.spyOn(view, "onBack").mockReturnValue(undefined);
  CONTROLLER.activeView = view;

  document.body.innerHTML = `<input id="cc_set_time_input" class="isOpen">`;
  const closed = vi.fn();
  document.querySelector("input")?.addEventListener("close", closed);
  expect(handleBackClick()).toBe(false);
  expect(closed).toHaveBeenCalled();

  document.body.innerHTML = `<input id="search_text" value="angle">`;
  handleBackClick();
  expect(document.querySelector("input")?.value).toBe("");

  // The quiz in a video's break, then a hint or message above it: the last one goes first.
  document.body.innerHTML = `<dialog open id="break"></dialog><dialog open id="alert_dialog"></dialog>`;
  handleBackClick();
  expect([...document.querySelectorAll("dialog")].map(({ id }) => id)).toEqual(["break"]);
  handleBackClick();
  expect(document.querySelector("dialog")).toBeNull();

  expect(onBack).not.toHaveBeenCalled();
  handleBackClick();
  expect(onBack).toHaveBeenCalledTimes(1);
});
