import { beforeEach, expect, onTestFinished, test, vi } from "vitest";
import { startPage, startSignedIn } from "../../../test/app";
import { answer, phone } from "../../../test/phone";
import { readRecord, saveRecord, saveTree } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import { portalGetInBackground } from "../../core/portal";
import type { UserRecord } from "../../core/records";
import { state } from "../../core/state";
import { relatedRecords } from "../../core/store";
import { View } from "../../core/view";
import { edition } from "../../edition/edition";
import * as messages from "../../edition/messages";
import { signedInUser } from "./current-user";
import { followUserGroups } from "./groups";

const user = () => CONTROLLER.getService("User");

beforeEach(() => {
  saveRecord("currentuser", 1, { uid: "5", username: "ana", email: "ana@school.test", groups: ["1"] });
  startPage();
});

test("a teacher's profile doesn't take the place of the student's", () => {
  answer("/api/getuserinfo", [{ uid: "5", name: "ana", points: "10" }]);
  user().getUserInfo("ana");
  answer("/api/getuserinfo", [{ uid: "9", name: "teacher" }]);
  expect(user().getUserInfo("", "teacher@school.test")).toMatchObject([{ uid: "9" }]);
  expect(user().getUserInfoOffline("5")).toMatchObject([{ name: "ana" }]);
});

test("the groups of the portal replace the user's, and a new one brings its skills", () => {
  saveRecord("group", "1", { nid: "1", title: "Class", type: "content" });
  answer("/api/getgroupsforuser", [
    { nid: "1", title: "Class", type: "content" },
    { nid: "2", title: "School", type: "user", status: "1" },
    { nid: "3", title: "Batch", type: "user", status: "1", parent: "2" },
    { nid: "4", title: "Old batch", type: "user", status: "0", parent: "3" },
  ]);
  answer("/api/getallskills", [{ nid: "30", title: "Maths" }]);
  saveTree({ skill: "30" });
  user().downloadUserGroups();

  expect(readRecord("currentuser", 1)).toMatchObject({ groups: ["1", "2", "3", "4"] });
  expect(relatedRecords("group", "3", "skill").skill).toHaveLength(1);
  expect(relatedRecords("group", "1", "skill").skill).toHaveLength(0);
  expect(CONTROLLER.getVariable("activebatches")).toMatchObject({ batches: [{ nid: "3" }] });
  expect(CONTROLLER.getVariable("contentGroups")).toMatchObject([{ nid: "1" }]);
});

test("a student whom the school has moved isn't held up in a test, and has his new programme once he is at home", async () => {
  answer("/api/getgroupsforuser", [{ nid: "3", title: "Batch", type: "user", status: "1" }]);
  answer("/api/getuserinfo", [{ uid: "5", name: "ana", user_programs: { 3: "Science" } }]);
  state.OBJECT_USER_DATA = readRecord("currentuser", 1);
  CONTROLLER.activate("Practicequiz", new View());
  followUserGroups();
  await new Promise<unknown>((answered) => portalGetInBackground("onTime", "/api/gettime", {}, answered));
  expect(phone.shown.progress).toBeUndefined();
  CONTROLLER.activate("HomePage", new View());
  await vi.waitFor(
    () => expect([state.OBJECT_USER_GROUPS, state.USER_PROGRAMS]).toEqual([["3"], { 3: "Science" }]),
    3000,
  );
});

test.each([
  ["in another order and with numbers for ids", [{ nid: 2 }, { nid: 1 }], "5"],
  ["that are none", [], "5"],
  ["that come when the next student is here", [{ nid: "3" }], "6"],
])("groups %s change nothing", async (_case, groups, uid) => {
  state.OBJECT_USER_GROUPS = ["1", "2"];
  answer("/api/getgroupsforuser", groups);
  followUserGroups();
  state.OBJECT_USER_ID = uid;
  await new Promise<unknown>((answered) => portalGetInBackground("onTime", "/api/gettime", {}, answered));
  expect(phone.shown.progress).toBeUndefined();
});

test("the background renewal goes on until the portal agrees; only its refusal bars the next sign-in without it", () => {
  vi.useFakeTimers();
  const isBarred = () => readRecord<UserRecord>("user", "5")?.loginRequiredOnline === true;
  saveRecord("user", "5", readRecord("currentuser", 1));
  const renew = vi.spyOn(phone.Platform, "makeAsyncTaskCall").mockReturnValue();
  user().loginUserAsync();
  user().onAsyncLoginComplete({ status: "403" });
  user().onAsyncLoginComplete({ status: 0 });
  expect([state.ASYNC_LOGIN_REQUIRED, isBarred(), signedInUser()?.uid]).toEqual(["true", true, "5"]);
  vi.advanceTimersByTime(5000);
  expect(renew).toHaveBeenCalledTimes(3);
  // His profile was read anew meanwhile.
  state.OBJECT_USER_DATA = readRecord("currentuser", 1);
  user().onAsyncLoginComplete({ status: "302" });
  vi.advanceTimersByTime(60_000);
  expect(renew).toHaveBeenCalledTimes(3);
  expect([state.ASYNC_LOGIN_REQUIRED, isBarred()]).toEqual(["false", false]);

  // He has signed in again before the answer came.
  state.OBJECT_USER_DATA = readRecord("user", "5");
  user().onAsyncLoginComplete({ status: "403" });
  expect(isBarred()).toBe(false);
  vi.useRealTimers();
});

test("subscriptions open sub-skills one by one, by group and by skill, each once", () => {
  saveTree({ group: "1", skill: "30", subskill: ["7", "8"] });
  const grants = [
    { collection_id: "8" },
    { collection_id: "", group_id: "1" },
    { collection_id: "", category_id: "30" },
  ];
  vi.spyOn(phone.Platform, "getUserSubscription").mockReturnValue(JSON.stringify(grants));
  expect(CONTROLLER.getService("Settings").getSubscribedCoursesForUser("5")).toEqual(["8", "7"]);
});

const STUDENT = JSON.stringify({
  username: "student@school.test",
  email: "student@school.test",
  password: "learn2026",
});

test.each<[string, () => unknown, unknown, number, unknown]>([
  ["/api/verify/user", () => user().verifyUser(STUDENT), "true", 404, messages.USER_NOT_REGISTERED],
  ["/api/get/password", () => user().getPassword(STUDENT, "9001"), "true", 404, messages.USER_NOT_EXISTS],
  ["/api/edituser", () => user().updateUser(STUDENT), "true", 500, messages.EDIT_USER_FAILURE],
  ["/api/setuser/attributes", () => user().setUserAttributes("{}"), true, 205, messages.USER_ALREADY_EXIST],
  ["/api/getallgroups", () => user().getAllgroups(), expect.any(Array), 500, messages.GET_USER_GROUPS_FAILURE],
  ["/api/get/promo", () => user().getOffers(), { offers: expect.any(Array) }, 500, false],
])("%s is granted, refused, and not asked offline", (path, ask, granted, status, refused) => {
  startSignedIn();
  expect(ask()).toEqual(granted);
  answer(path, "", status);
  expect(ask()).toEqual(refused);
  phone.online = false;
  expect(ask()).toBe(messages.INTERNET_ERROR);
});

test("a newcomer changes his groups, and only the digest of his password is kept", () => {
  const newcomer = { username: "new@school.test", email: "new@school.test", password: "secret" };
  user().createUser(JSON.stringify(newcomer), "partner-7");
  expect(user().getUseridFromExternalId("partner-7")).toBe(state.OBJECT_USER_ID);
  expect(user().retagUser(JSON.stringify({ ...newcomer, groups: "11" }))).toBe("true");
  const password = Platform.getMD5String("secret");
  expect(readRecord("currentuser", 1)).toMatchObject({ groups: ["11"], password });
  expect(user().loginUserWithEncryptedPassword(JSON.stringify({ ...newcomer, password }))).toBe("true");
  expect(user().changeClassStream('{"groups":"12"}')).toBe("true");
  startSignedIn();
  expect(user().changeClassStream('{"groups":"12"}')).toBe(messages.CHANGE_CLASS_SUBSCRIPTION_ERROR);
});

test.each([
  [4, "1.0", "getVideoViewHistoryByType", ["5", "", "30", "subject", "workout"], "getVideoViewHistoryCountByType", "5"],
  [4, "2.0", "getVideoViewHistoryByType", ["6", "", "30", "subject"], "getVideoViewHistoryCountByType", "5"],
  [3, "1.0", "getVideoViewHistory", ["6", "", "30", "subject"], "getVideoViewHistoryCount", "6"],
] as const)("a phone of version %s with history %s is asked by %s", (platform, history, read, asked, count, uid) => {
  const before = { ...edition };
  onTestFinished(() => void Object.assign(edition, before));
  Object.assign(edition, { PLATFORM_VERSION: platform, VIDEOVIEW_HISTORY_VERSION: history });
  phone.Platform.getLastViewedByType = undefined;
  const seen = vi
    .spyOn(phone.Platform, read)
    .mockReturnValue('{"videoviewed":[{"resourceid":"1"},{"resourceid":"2"}]}');
  const counted = vi.spyOn(phone.Platform, count).mockReturnValue(2);
  expect(user().getLastViewedVideoOfSubject("6", "1", "30")).toEqual({ resourceid: "2" });
  expect(seen).toHaveBeenCalledWith(...asked);
  expect(user().getVideoViewHistoryCount("6", "1", "30", "subject")).toBe(2);
  expect(counted).toHaveBeenCalledWith(uid, "", "30", "subject");
});

test.each([
  ["ana", 1],
  ["../ana", 0],
])("the picture of %s is fetched %i times", (name, times) => {
  const download = vi.spyOn(phone.Platform, "downloadFile").mockReturnValue();
  user().downloadUserImage(name, "http://school.test/ana.png");
  expect(download).toHaveBeenCalledTimes(times);
});

test.each([
  [200, undefined, "true"],
  [401, undefined, messages.USER_LOGIN_FAILURE],
  [0, new Error("A network error occurred."), "true"],
  [0, new Error("Aborted"), undefined],
])("the web view's own sign-in, ending with %i and %s, gives %s", (status, failure, result) => {
  vi.spyOn(XMLHttpRequest.prototype, "status", "get").mockReturnValue(status);
  vi.spyOn(XMLHttpRequest.prototype, "send").mockImplementation(() => {
    if (failure) throw failure;
  });
  expect(user().loginThroughBrowser(STUDENT)).toBe(result);
});
