/*
 * Checks that the online services pass on status and data unchanged, and which addresses they ask
 * for, against a simulated phone.
 */
import { expect, test } from "vitest";
import { answer, phone } from "../../../test/phone";
import { state } from "../../core/state";
import { OnlineCategoryService, OnlineChapterService, OnlineGroupService } from "./online-services";

test("the online services hand on the portal's reply as it came, a failure too", () => {
  state.OBJECT_USER_ID = "5";
  answer("/api/getallskills", "[1]");
  answer("/api/getallgroups", "down", 500);
  // This service parses the reply itself; the group service returns text, so the test parses that.
  expect(new OnlineCategoryService().getCategoriesForGroup("A & B")).toMatchObject({ status: 200, data: "[1]" });
  expect(JSON.parse(new OnlineGroupService().getAllGroups() ?? "")).toMatchObject({ status: 500, data: "down" });
  // The time in `t` differs on each run, so its digits are cut off first.
  expect(phone.requests.map(({ address }) => address.replace(/&t=\d+$/, "&t"))).toEqual([
    "/api/getallskills?uid=5&preset=category_thumbnail_medium&groups=A%20%26%20B&t",
    "/api/getallgroups?uid=5&preset=category_thumbnail_medium",
  ]);
  expect(new OnlineChapterService().getChaptersForCourse("7").module).toHaveLength(4);
});
