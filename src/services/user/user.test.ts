import { beforeEach, expect, test, vi } from "vitest";
import { startPage } from "../../../test/app";
import { answer, phone } from "../../../test/phone";
import { readRecord, saveRecord, saveTree } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import { state } from "../../core/state";
import { relatedRecords } from "../../core/store";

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

test("the background renewal goes on until the portal agrees", () => {
  vi.useFakeTimers();
  const renew = vi.spyOn(phone.Platform, "makeAsyncTaskCall").mockReturnValue();
  user().onAsyncLoginComplete({ status: "403" });
  expect(state.ASYNC_LOGIN_REQUIRED).toBe("true");
  vi.advanceTimersByTime(5000);
  expect(renew).toHaveBeenCalledTimes(1);
  user().onAsyncLoginComplete({ status: "302" });
  vi.advanceTimersByTime(60_000);
  expect(renew).toHaveBeenCalledTimes(1);
  expect(state.ASYNC_LOGIN_REQUIRED).toBe("false");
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
