import { beforeEach, describe, expect, test, vi } from "vitest";
import { chooseGeneric, setForTest, startPage } from "../../test/app";
import { message } from "../../test/page";
import { answer, answerWith, phone } from "../../test/phone";
import { readRecord, saveRecord, saveTree, see } from "../../test/records";
import { CONTROLLER } from "../core/controller";
import { closeDialog } from "../core/dialogs";
import type { ProductType, UserRecord } from "../core/records";
import { state } from "../core/state";
import { switches } from "../edition/switches";
import type { BatchScheduleEntry } from "../services/catalog/schedule";
import { getCoursesForCategory } from "../services/catalog/skills";
import { isResourcePlayable } from "./playable";
import { isQuizViewable } from "./quiz-gate";
import { checkScheduleOfChaptersInCourse } from "./schedule";
import { checkSeekEnabled, getAllCourses, isVideoViewable } from "./sequence";

const USER: UserRecord = { uid: "5", username: "rina", email: "rina@school.test", loginRequiredOnline: false };

beforeEach(() => {
  saveRecord("currentuser", 1, USER);
  startPage();
  state.USER_PRODUCT_TYPE = "hybrid";
});

describe("order of learning", () => {
  // Sub-skill 21 holds module 30 with 40 and module 33 with 45; sub-skill 22 holds module 31 with 41, 42 and module 32 with 43, 44.
  const store = (skill?: string, subskill?: string | null, module?: string): void => {
    const flow = (nid: string, learning_flow?: string | null) => ({ nid, learning_flow });
    saveTree({ skill: flow("1", skill), subskill: "21", module: "30", workout: "40" });
    saveTree({ skill: "1", subskill: "21", module: "33", workout: "45" });
    saveTree({ skill: "1", subskill: flow("22", subskill), module: flow("31", module), workout: ["41", "42"] });
    saveTree({ skill: "1", subskill: "22", module: flow("32", module), workout: ["43", "44"] });
    getAllCourses("1", getCoursesForCategory("1") ?? { subskill: [] });
  };
  const opens = (chapterid: string, resourceid: string): boolean =>
    isVideoViewable({ catid: "1", courseid: "22", chapterid, resourceid }) !== false;

  test.each([
    // flows of skill, sub-skill and module; what is completed; the workout; whether it opens
    ["1", "0", "0", [], "31/41", false],
    ["1", "0", "0", ["40"], "32/44", false],
    ["1", "0", "0", ["40", "45"], "32/44", true],
    ["1", "-1", "-1", ["40", "45", "41"], "32/43", false],
    ["1", "-1", "-1", ["40", "45", "41", "42"], "32/43", true],
    ["1", "-1", "-1", ["40", "45", "41", "42"], "32/44", false],
    ["0", "1", "0", ["41"], "32/44", false],
    ["0", "1", "0", ["41", "42"], "32/44", true],
    [undefined, "1", "-1", ["41", "42"], "32/44", false],
    ["0", "0", "1", [], "32/43", true],
    ["0", "0", "1", [], "32/44", false],
    ["0", null, "1", [], "32/44", false],
    ["0", "-1", "1", [], "32/44", true],
    ["1", "1", undefined, [], "32/44", true],
  ])("flows %s, %s, %s with %j completed: %s opens: %s", (skill, subskill, module, done, place, expected) => {
    store(skill, subskill, module);
    for (const id of done) see(id);
    const [chapter = "", workout = ""] = place.split("/");
    expect(opens(chapter, workout)).toBe(expected);
    expect(message().startsWith("It is not yet time")).toBe(!expected);
  });

  test("of a skill's sub-skills holds before its screen was shown", () => {
    store("1", "0", "0");
    state.ALL_COURSES = {};
    expect(opens("31", "41")).toBe(false);
    for (const id of ["40", "45"]) see(id);
    expect(opens("31", "41")).toBe(true);
  });

  test("a workout that was only begun doesn't open the next one", () => {
    store("0", "0", "1");
    see("43", 20);
    expect(opens("32", "44")).toBe(false);
    see("43");
    expect(opens("32", "44")).toBe(true);
  });

  test("a sub-skill may ask for others first, where the edition wants it", () => {
    store("0", "0", "0");
    saveRecord("subskill", "22", { nid: "22", learning_flow: "0", enforce: "1", recommended_courses: ["21"] });
    saveRecord("module", "31", { nid: "31" });
    expect(opens("31", "41")).toBe(true);
    switches.RECOMMENDED_COURSES = true;
    expect(opens("31", "41")).toBe(false);
    expect(message()).toMatch(/^Prerequisite/);
    expect(state.COURSE_INDEX).toBe(1);
    for (const id of ["40", "45"]) see(id);
    expect(opens("31", "41")).toBe(true);
    switches.RECOMMENDED_COURSES = undefined;
  });

  test("a module may forbid to skip ahead in its videos, or leave it to the sub-skill", () => {
    for (const [module, subskill, expected] of [
      ["0", "1", false],
      ["-1", "0", false],
      ["-1", "1", true],
      [undefined, "0", true],
    ] as const) {
      saveRecord("subskill", "22", { nid: "22", seek: subskill });
      saveRecord("module", "31", { nid: "31", seek: module });
      expect(checkSeekEnabled("22", "31"), `${module} under ${subskill}`).toBe(expected);
    }
  });
});

describe.each([
  ["numbers", Number],
  ["texts", String],
])("schedule of a batch with %s for dates", (_kind, written) => {
  const DAY = 86_400;
  const now = Date.UTC(2024, 2, 5, 12) / 1000;

  test.each([
    // start and end in days from today's midnight; whether the module is listed and whether its workouts open
    [-2, 2, true, true, ""],
    [-2, 0, true, true, ""],
    [null, null, true, true, ""],
    [null, 2, true, true, ""],
    [1, 3, false, false, "The content is scheduled to be available from 6 March 2024 to 8 March 2024."],
    [1, null, false, false, "The content is scheduled to be available from 6 March 2024."],
    [-3, -1, true, false, "The content is scheduled to be available from 2 March 2024 to 4 March 2024."],
    [null, -1, true, false, "The content is scheduled to be available till 4 March 2024."],
  ])("days %s to %s", (start, end, isListed, isOpen, text) => {
    vi.setSystemTime(now * 1000);
    const date = (days: number | null) => (days === null ? null : written(now - DAY / 2 + days * DAY));
    const schedule: BatchScheduleEntry = {
      subskill: { nid: "22", module: [{ nid: "31", start_date: date(start), end_date: date(end) }] },
    };
    expect(checkScheduleOfChaptersInCourse(schedule, "31")).toBe(isListed);
    expect(message()).toBe("");
    expect(checkScheduleOfChaptersInCourse(schedule, "31", true)).toBe(isOpen);
    expect(message()).toBe(text);
    expect(checkScheduleOfChaptersInCourse(schedule, "32", true)).toBe(true);
    vi.useRealTimers();
  });
});

describe("time and attempts of an activity", () => {
  const now = Math.round(Date.now() / 1000);
  const [past, future] = [now - 100, now + 100].map(String);

  test.each([
    // takes, opens, closes, always open; attempts made; whether it may be started
    ["0", future, "0", "0", 0, false],
    ["0", "0", "0", "0", 1, true],
    ["2", past, future, "0", 0, true],
    ["2", future, "0", "0", 1, false],
    ["2", "0", past, "0", 1, false],
    [undefined, "0", past, "0", 1, false],
    ["2", "0", past, "0", 2, true],
    ["2", "0", past, "1", 0, true],
  ])(
    "takes %s, from %s to %s, always %s, after %s attempts",
    (takes, quiz_open, quiz_close, quiz_always, made, open) => {
      const quiz = {
        nid: "70",
        title: "Test",
        type: "practice",
        changed: "1",
        takes,
        quiz_open,
        quiz_close,
        quiz_always,
      };
      saveRecord("activity", "70", quiz);
      CONTROLLER.setVariable("previousView", "");
      answer("/api/getquizattempts", { total_attempts: String(made) });
      expect(isQuizViewable(quiz)).toBe(open);
      expect(message()).toBe(open ? "" : "activity cannot be attempted. please contact site administrator.");

      closeDialog();
      CONTROLLER.setVariable("previousView", "Championship");
      expect(isQuizViewable(quiz)).toEqual(open || expect.stringContaining("This is the Tarrow Olympiad test."));
      expect(message()).toBe("");
    },
  );

  test.each([
    // opens, closes, the attempt's id and whether it was handed in; whether it goes on
    ["0", past, "temp_quiz_70_1", "", true],
    ["0", past, "temp_quiz_70_1", 1, false],
    // Only its series goes on with one that the portal has begun.
    ["0", past, "900", 0, false],
    [future, "0", "temp_quiz_70_1", "", false],
  ])(
    "from %s to %s, the attempt %s, handed in: %j, goes on: %s",
    (quiz_open, quiz_close, result_id, is_evaluated, open) => {
      const quiz = { nid: "70", title: "Test", type: "certificate", changed: "1", quiz_open, quiz_close };
      saveRecord("activity", "70", quiz);
      saveRecord("quiz_result", result_id, { result_id, nid: "70", uid: "5", is_evaluated });
      Platform.addRelation("activity", "70", "quiz_result", result_id);
      CONTROLLER.setVariable("previousView", "Championship");
      expect(isQuizViewable(quiz) === true).toBe(open);
    },
  );

  test("without its file an activity needs the network", () => {
    const quiz = { nid: "70", title: "Test", type: "practice", changed: "1" };
    saveRecord("activity", "70", quiz);
    phone.online = false;
    expect(isQuizViewable(quiz)).toBe(false);
    expect(message()).toBe("Quiz not downloaded Please check your internet connection");
    state.USER_PRODUCT_TYPE = "offline";
    expect(isQuizViewable(quiz)).toBe(false);
    expect(message()).toBe("Quiz not downloaded");
  });
});

describe("access to an item", () => {
  const STREAM = [{ videourl: { 480: "http://school.test/41.m3u8" } }];

  beforeEach(() => {
    const video = { nid: "41", title: "Angles", type: "Video", source: "Upload", resourceurl: "http://a/b/c/41.mp4" };
    saveTree({ skill: { nid: "1", tid: "901" }, subskill: "21", module: "31", workout: video });
    saveRecord("activity", "70", { nid: "70", title: "Test", type: "practice", changed: "1" });
    saveRecord("book", "60", { nid: "60", title: "Words", type: "Document", filetype: "pdf", youtube_id: "1" });
    saveRecord("workout", "45", { nid: "45", title: "Page", type: "html" });
  });

  const opens = (nid = "41", type = "workout", download = ""): boolean | undefined =>
    isResourcePlayable(nid, "21", type, { catid: "1", params: { resourceid: nid }, isDownload: download === "true" });

  test.each([
    [200, "", true, ""],
    [401, "", false, "You are not subscribed to this subskill"],
    [404, "", true, ""],
    [404, "true", false, "This workout is not available for download."],
    [500, "", false, "There is some problem while performing this operation."],
    [0, "", false, "There is some problem while performing this operation."],
  ])("the portal answers %s, download %j: %s", (status, download, expected, text) => {
    CONTROLLER.setVariable("activeresourcepath", { 480: "of the item before" });
    answer("/api/downloadworkout", STREAM, status);
    expect(opens("41", "workout", download)).toBe(expected);
    expect(message()).toEqual(text && expect.stringContaining(text));
    const kept = CONTROLLER.getVariable("activeresourcepath");
    if (expected) expect(kept).toEqual(status === 200 ? STREAM[0]?.videourl : undefined);
    else expect(kept).toEqual({ 480: "of the item before" });
  });

  test.each([
    ["hybrid", "41", "workout", false, "Internet is required."],
    ["online", "41", "workout", false, "Internet is required."],
    ["offline", "41", "workout", false, "File has not been downloaded. Click on the button below"],
    ["hybrid", "70", "activity", false, "Internet is required."],
    ["hybrid", "60", "book", false, "Internet is required."],
    ["hybrid", "45", "workout", true, ""],
  ] as [ProductType, string, string, boolean, string][])(
    "without network, %s: %s %s",
    (product, nid, type, expected, text) => {
      phone.online = false;
      state.USER_PRODUCT_TYPE = product;
      expect(opens(nid, type)).toBe(expected);
      expect(message()).toEqual(text && expect.stringContaining(text));
    },
  );

  test("a session that can be renewed stays, and the item is asked for again", () => {
    state.ASYNC_LOGIN_REQUIRED = "true";
    const statuses = [403, 401];
    answerWith("/api/downloadworkout", () => ({ status: statuses.shift() }));
    answer("/api/login/redirect", "");
    expect(opens()).toBe(false);
    expect(message()).toContain("You are not subscribed");
  });

  test.each([["true"], ["false"]])("a session that is over leads to sign-in; renewal due: %s", async (due) => {
    state.ASYNC_LOGIN_REQUIRED = due;
    answer("/api/downloadworkout", "", 403);
    answer("/api/login/redirect", "", 403);
    Platform.setPreference("samlLogin", "true");
    expect(opens()).toBe(false);
    expect(phone.shown.toasts).toEqual(["It Looks like your session has expired. Please Login again."]);
    expect(readRecord<UserRecord>("user", "5")?.loginRequiredOnline).toBe(true);
    expect(Platform.getPreference("samlLogin")).toBe("");
    await vi.waitUntil(() => CONTROLLER.activeViewName === "Signin");
    closeDialog();
  });
});

describe("access in other editions", () => {
  beforeEach(() => saveRecord("workout", "41", { nid: "41", title: "Angles", type: "Video", source: "Upload" }));

  test("whoever has signed in on the portal's page is let in again by his address", () => {
    setForTest(switches, { SAML_LOGIN: "true" });
    state.ASYNC_LOGIN_REQUIRED = "true";
    Platform.setPreference("samlLogin", "true");
    Platform.setPreference("emailid", USER.email);
    answer("/api/downloadworkout", "", 403);
    answerWith("/api/login/redirect", ({ address }) => ({ status: address.includes("email=") ? 200 : 403 }));
    expect([isResourcePlayable("41", "21", "workout"), phone.shown.toasts]).toEqual([true, []]);
  });

  test("without previews a video outside the subscriptions is refused in a dialog", () => {
    setForTest(switches, { SHOW_UNSUBSCRIBED_RES_MESSAGE: "false", HIDE_UNSUBSCRIBED_RESOURCE: "true" });
    answer("/api/downloadworkout", "", 401);
    expect(isResourcePlayable("41", "21", "workout", { params: { resourceid: "41" } })).toBe(false);
    expect(message()).toContain("You are not subscribed to any subskills");
  });

  test("a session from a sign-in elsewhere ends on the landing page", async () => {
    chooseGeneric();
    Platform.setPreference("socialLogin", "true");
    answer("/api/downloadworkout", "", 403);
    expect(isResourcePlayable("41", "21", "workout")).toBe(false);
    await vi.waitUntil(() => CONTROLLER.activeViewName === "SigninLanding");
  });

  test("a book may be kept as content", () => {
    saveRecord("content", "60", { nid: "60", type: "Document", filetype: "pdf" });
    phone.online = false;
    expect(isResourcePlayable("60", "21", "book", { contenttype_ebook: "book" })).toBe(false);
    expect(message()).toBe("Internet is required.");
  });
});
