import { beforeEach, expect, test, vi } from "vitest";
import { setForTest, startPage } from "../../test/app";
import { message } from "../../test/page";
import { answer, phone } from "../../test/phone";
import { saveRecord, saveTree } from "../../test/records";
import { CONTROLLER } from "../core/controller";
import { state } from "../core/state";
import { View } from "../core/view";
import { edition } from "../edition/edition";
import { SERVICECONFIG } from "../registry/services";
import {
  callEbookView,
  callForum,
  callGame,
  callQuizListView,
  handleAndroidNotificationClick,
  onLaunchAppByURL,
} from "./openers";

/** Takes the place of every screen and notes how it was opened. */
const opened: unknown[] = [];
class AnyView extends View {
  override render(params?: unknown): void {
    opened.push(params === undefined ? CONTROLLER.targetViewname : [CONTROLLER.targetViewname, params]);
  }
}
const SCREENS = [
  "Practicequiz",
  "Certificatequiz",
  "HomePage",
  "Resource",
  "Course",
  "Category",
  "BookItem",
  "Notifications",
  "ForumTopics",
  "ChallengeTab",
  "Game",
];

async function settled(): Promise<void> {
  await vi.waitUntil(() => phone.shown.progress === undefined);
  await new Promise((resolve) => setTimeout(resolve));
}

beforeEach(() => {
  saveRecord("currentuser", 1, { uid: "5", groups: ["89", "90"] });
  startPage();
  CONTROLLER.loadConfig(SERVICECONFIG, Object.fromEntries(SCREENS.map((name) => [name, async () => AnyView])));
  Object.assign(CONTROLLER, { activeView: undefined, activeViewName: "" });
  CONTROLLER.setVariables({ notificationType: undefined, activegroupid: undefined });
  opened.length = 0;
  state.USER_PRODUCT_TYPE = "hybrid";
  Platform.setBootstrapStatus("completed");
  answer("/api/downloadworkout", [{ videourl: {}, attempts: 0, quiznid: "70" }]);
  const skill = { nid: "1", tid: "901" };
  saveTree({ skill, subskill: { nid: "21", group: ["90"] }, module: "30" });
  saveTree({ skill, subskill: "21", module: "31", workout: { nid: "41", type: "Video", module: ["31"] } });
  saveTree({ skill, subskill: "21", module: "31", workout: { nid: "43", type: "Assessment", url: "72" } });
  setForTest(edition, { RESOURCE_TYPE_TEST_COLLECTION: "Test Collection" });
  const collection = { nid: "44", type: "Test Collection", url: "9", series_attempts: "2" };
  saveTree({ skill, subskill: "21", module: "31", workout: collection });
  const quiz_open = Math.round(Date.now() / 1000) + 86_400;
  saveRecord("activity", "72", { nid: "72", type: "certificate", changed: "1", quiz_always: "0", quiz_open });
  saveTree({ skill, subskill: "22" });
  saveRecord("activity", "70", { nid: "70", type: "game", changed: "1", skill: ["901"] });
  answer("/api/getquestionsforactivity", [{ nid: "80", type: "truefalse", language: ["1"] }]);
  answer("/api/getactivityfromid", "", 404);
  saveRecord("book", "60", { nid: "60", type: "Document", filetype: "pdf", skill: ["1"], group: ["90"] });
});

const VIDEO = { category: "901", course: "21", video: "41" };
const RESOURCE = ["Resource", { catid: "1", chapterid: "31", courseid: "21", resourceid: "41" }];

test.each([
  ["action", "video", VIDEO, RESOURCE, ""],
  ["general", "video", { ...VIDEO, download: "true" }, RESOURCE, ""],
  ["general", "video", VIDEO, "Notifications", ""],
  ["action", "survey", VIDEO, "Notifications", ""],
  ["action", "video", { ...VIDEO, video: "49" }, "HomePage", "There is some problem while performing this operation."],
  ["action", "video", { ...VIDEO, video: "43" }, "HomePage", "activity cannot be attempted."],
  ["action", "video", { ...VIDEO, video: "44" }, ["Resource", expect.objectContaining({ quizid: "70" })], ""],
  ["action", "quiz", { quiz: "70" }, ["Certificatequiz", { nid: "70" }], ""],
  ["action", "quiz", { quiz: "71" }, "HomePage", "Something went wrong. Please try again later"],
  ["action", "course", { courseid: "21", tid: "901" }, ["Course", "21"], ""],
  ["action", "course", { courseid: "22", tid: "901" }, "HomePage", "There are no modules under this subskill"],
  ["action", "category", { tid: "901" }, ["Category", "1"], ""],
  ["action", "category", { tid: "902" }, "HomePage", ""],
])("a notification of kind %s for %s %j opens %j", async (c_type, action_type, action_data, expected, text) => {
  state.CATEGORY_COUNT = 2;
  handleAndroidNotificationClick(JSON.stringify({ c_type, action_type, action_data }));
  await settled();
  expect(opened).toEqual([expected]);
  expect(message()).toEqual(text && expect.stringContaining(text));
});

test("a notified workout whose quiz is closed stays so on the way from the Olympiads too", async () => {
  CONTROLLER.setVariable("previousView", "Championship");
  await notify("video", { ...VIDEO, video: "43" });
  expect([opened, message()]).toEqual([["HomePage"], expect.stringContaining("activity cannot be attempted.")]);
});

test("a sub-skill that is named alone opens in its own skill", async () => {
  handleAndroidNotificationClick({ c_type: "action", action_type: "course", action_data: { courseid: "21" } });
  await settled();
  expect(opened).toEqual([["Course", "21"]]);
  expect(CONTROLLER.getVariable("activecatid")).toBe("1");
});

test("a notification waits until somebody has signed in, and no link opens before", () => {
  saveRecord("currentuser", 1, "");
  const notification = { c_type: "action", action_type: "course", action_data: { courseid: "21" } };
  handleAndroidNotificationClick(notification);
  callForum("http://school.test/link?ftid=7");
  expect(onLaunchAppByURL("http://school.test/challenge_invite?id=8&challengeId=70")).toBe(false);
  expect(phone.shown.progress).toBeUndefined();
  expect(JSON.parse(Platform.getPreference("pendingNotification"))).toEqual(notification);
});

test("what can't be opened at the app's start ends on the home page, later on the screen that stands", async () => {
  phone.online = false;
  const notification = { c_type: "action", action_type: "video", action_data: VIDEO };
  handleAndroidNotificationClick(notification);
  await settled();
  expect(message()).toBe("Internet is required.");
  handleAndroidNotificationClick("{broken");
  handleAndroidNotificationClick(notification);
  await settled();
  expect(opened).toEqual(["HomePage"]);
  expect(CONTROLLER.getVariable("notificationType")).toBeUndefined();
});

test("a notification leads away from a video: it is closed, with what is open above it", async () => {
  const video = new AnyView();
  const leave = vi.spyOn(video, "leave");
  Object.assign(CONTROLLER, { activeView: video });
  document.body.innerHTML = `<div id="wrapper"><video></video></div><dialog open></dialog>`;
  handleAndroidNotificationClick({ c_type: "action", action_type: "course", action_data: { courseid: "22" } });
  await settled();
  expect(leave).not.toHaveBeenCalled();
  handleAndroidNotificationClick({ c_type: "action", action_type: "course", action_data: { courseid: "21" } });
  await settled();
  expect(opened).toEqual([["Course", "21"]]);
  expect(leave).toHaveBeenCalledTimes(1);
  expect(document.querySelector("video, dialog")).toBeNull();
  expect(document.querySelector("#content_wrapper")).not.toBeNull();
});

test("news end the indicator of the screen from which they lead away", async () => {
  Client.showProgressBar("Loading...");
  handleAndroidNotificationClick("{}");
  await settled();
  expect(opened).toEqual(["Notifications"]);
});

test.each([
  [callQuizListView, "sid=21&cat_id=901", ["Course", "21"], ""],
  [callQuizListView, "sid=21", "HomePage", "This link does not say what to open."],
  [callEbookView, "sid=21&doc_id=60", ["BookItem", expect.objectContaining({ nid: "60" })], ""],
  [callEbookView, "sid=21&doc_id=61", "HomePage", "This link does not say what to open."],
  [callForum, "ftid=7", ["ForumTopics", "7"], ""],
])("a link: %o %s", async (open, query, expected, text) => {
  open(`http://school.test/link?${query}`);
  await settled();
  expect(opened).toEqual([expected]);
  expect(message()).toEqual(text && expect.stringContaining(text));
  if (!text) expect(CONTROLLER.getVariable("notificationType")).toBe("action");
  if (open === callQuizListView && !text) expect(CONTROLLER.getVariable("activegroupid")).toBe("90");
});

test("an invitation waits until the content is there, and asks for the network", async () => {
  const link = "http://school.test/challenge_invite?id=8&challengeId=70";
  Platform.setBootstrapStatus("started");
  expect(onLaunchAppByURL(link)).toBe(false);
  expect(Platform.getPreference("shareddata")).toBe(link);

  Platform.setBootstrapStatus("completed");
  phone.online = false;
  expect(onLaunchAppByURL()).toBe(false);
  expect(message()).toContain("click on the invite link again.");
  await vi.waitUntil(() => opened.length === 1);
  phone.online = true;
  expect(onLaunchAppByURL(link)).toBe(true);
  await vi.waitUntil(() => opened.length === 2);
  expect(opened).toEqual(["HomePage", ["ChallengeTab", { invitedUid: "8", quizId: "70" }]]);
});

test("an invitation leaves no indicator over an app without challenges", () => {
  CONTROLLER.loadConfig(SERVICECONFIG, { HomePage: async () => AnyView });
  expect(onLaunchAppByURL("http://school.test/challenge_invite?id=8&challengeId=70")).toBe(false);
  expect(phone.shown.progress).toBeUndefined();
});

const notify = (action_type: string, action_data: Record<string, string>): Promise<void> => {
  handleAndroidNotificationClick({ c_type: "action", action_type, action_data });
  return settled();
};

test("a notified quiz is not the workout that was left, and a lost session doesn't lead home", async () => {
  state.QUIZ_RESOURCE_PARAMS = { resourceid: "41", courseid: "21", catid: "1", chapterid: "31", groupid: "", type: "" };
  await notify("quiz", { quiz: "70" });
  expect(state.QUIZ_RESOURCE_PARAMS).toBe("");

  Object.assign(CONTROLLER, { activeView: undefined });
  opened.length = 0;
  answer("/api/downloadworkout", "", 403);
  await notify("video", { category: "901", course: "21", video: "41" });
  expect(opened).toEqual([]);
});

test.each([
  [
    "Please insert SD card 2 to view this.",
    "SD2",
    () => notify("video", { category: "901", course: "21", video: "41" }),
  ],
  ["Please insert SD card 2 to view this.", "SD2", () => notify("course", { courseid: "21", cat_id: "1" })],
  ["Please insert SD card 2 to view this.", "SD2", () => callQuizListView("?sid=21&cat_id=901")],
  ["File is not available to view the content.", "", () => notify("quiz", { quiz: "70", courseid: "21" })],
  ["File is not available to view the content.", "", () => callEbookView("?sid=21&doc_id=60")],
])("a phone that lives on cards says: %s", async (text, sdcard, open) => {
  state.USER_PRODUCT_TYPE = "offline";
  const table = JSON.stringify({ product: { maths: [{ nid: "21", sdcard }] } });
  vi.spyOn(Platform, "getDataFromExternalFileSystem").mockImplementation((name) =>
    name === "product.toc" ? table : "",
  );
  await open();
  await settled();
  expect([message(), opened]).toEqual([text, ["HomePage"]]);
});

test("on cards a linked book waits for its download, then opens in its own group", async () => {
  state.USER_PRODUCT_TYPE = "offline";
  phone.online = false;
  saveRecord("book", "60", { nid: "60", type: "Document", filetype: "pdf", groupid: "89", group: ["90"] });
  vi.spyOn(Platform, "getDataFromExternalFileSystem").mockReturnValue("{}");
  for (const filestatus of ["In Progress", "Available"]) {
    vi.spyOn(Platform, "isContentAvailable").mockReturnValue(JSON.stringify({ filestatus, version: "new" }));
    callEbookView("?sid=21&doc_id=60");
    await settled();
    expect(message()).toBe(filestatus === "Available" ? "" : "File download is in progress.");
  }
  expect([opened.length, CONTROLLER.getVariable("activegroupid")]).toEqual([2, "89"]);
});

test("a link to a game leaves what runs and names the game to its screen, but opens nothing after a sign-out", async () => {
  const link = "http://school.test/link?quiz_id=70";
  const video = new AnyView();
  const leave = vi.spyOn(video, "leave");
  Object.assign(CONTROLLER, { activeView: video });
  callGame(link);
  await vi.waitFor(() => expect(opened).toEqual([["Game", { quizid: "70", gameMode: "play" }]]));
  expect(leave).toHaveBeenCalledTimes(1);

  Client.closeProgressBar();
  saveRecord("currentuser", 1, "");
  callGame(link);
  await vi.dynamicImportSettled();
  await settled();
  expect(opened).toHaveLength(1);
});
