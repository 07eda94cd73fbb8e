/*
 * Tests where an item shared by several classes stands for one student. The first table calls
 * `ownPlaceInModule` on hand-made records; the second opens a shared sub-skill through the app's
 * screens and notifications and looks at the variables that result. The last test covers an item
 * that none of the student's groups reaches.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { open, startSignedIn } from "../../../test/app";
import { message, tap } from "../../../test/page";
import { saveRecord } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import { state } from "../../core/state";
import { handleAndroidNotificationClick } from "../../shell/openers";
import { ownPlaceInModule } from "./place";

beforeEach(() => startSignedIn());

// The phone holds the skills and modules of class 90 too, to which the student doesn't belong.
test.each([
  ["the first of the student's groups", {}, {}, "1 11 m1"],
  ["the open group", { activegroupid: "12" }, {}, "2 12 m2"],
  ["the open skill", { activecatid: "2" }, {}, "2 12 m2"],
  ["the open sub-skill", { activecourseid: "s3" }, {}, "1 11 m3"],
  ["what was chosen, whatever is open", { activecatid: "1" }, { catid: "2" }, "2 12 m2"],
  ["no other class's skill, though it was chosen", {}, { catid: "9", groupid: "90" }, "1 11 m1"],
])("an item of several classes stands in %s", (_what, isOpen, chosen, expected) => {
  // The order counts: with nothing open or chosen, the first group here that has a fitting skill
  // wins, though the item lists "12" before "11".
  state.OBJECT_USER_GROUPS = ["11", "12"];
  for (const [nid, group] of Object.entries({ 9: "90", 1: "11", 2: "12" })) {
    saveRecord("skill", nid, { nid, group: [group] });
    saveRecord("module", `m${nid}`, { nid: `m${nid}`, skill: [nid], group: [group], subskill: [`s${nid}`] });
  }
  // Shares skill 1 and group 11 with m1, so only the open sub-skill can decide between the two.
  saveRecord("module", "m3", { nid: "m3", skill: ["1"], group: ["11"], subskill: ["s3"] });
  // The three are emptied first, so that nothing left open by the start sways a case.
  CONTROLLER.setVariables({ activegroupid: "", activecatid: "", activecourseid: "", ...isOpen });
  const item = { skill: ["9", "2", "1"], group: ["90", "12", "11"], module: ["m9", "m2", "m1", "m3"] };
  // The values come as skill, group, module. In the first case group 11 leads to skill 1; m1 and
  // m3 both stand there, and m1 comes first.
  expect(Object.values(ownPlaceInModule(item, chosen)).join(" ")).toBe(expected);
});

/**
 * Returns a function, so the notification is only clicked once the test has opened the home page.
 */
const notify = (action_type: string, action_data: Record<string, string>) => async () =>
  handleAndroidNotificationClick({ c_type: "action", action_type, action_data });

// Its first skill and group are those of a class that isn't Rosa's.
test.each([
  ["the week", () => open("Weeks", "M2").then(() => tap(".week[data-nid='32']"))],
  ["My Progress", () => open("DashboardWeeks").then(() => tap(".dashboard_week[data-nid='32']"))],
  ["a notification of it", notify("course", { courseid: "32" })],
  ["one that names the other class's skill", notify("course", { courseid: "32", cat_id: "74" })],
  ["a notification of a workout", notify("video", { course: "42", video: "42101" })],
  ["a notification of its quiz", notify("quiz", { quiz: "321020" })],
])("a shared sub-skill that is opened from %s stands in the student's own class", async (_road, go) => {
  await open("HomePage");
  await go();
  // Polls, since the skill may be set only after the click or tap has returned.
  await vi.waitFor(() => expect(CONTROLLER.getVariable("activecatid")).toBe("71"));
  expect([CONTROLLER.getVariable("activegroupid"), message()]).toEqual(["11", ""]);
});

// No group matches, so the first skill and group of the item's own lists are taken. A single
// module is returned without reading its record, so none is saved here.
test("an item of other classes only stands where its lists begin", () => {
  const item = { skill: ["9"], group: ["90", "91"], module: ["m9"] };
  expect(ownPlaceInModule(item)).toEqual({ catid: "9", groupid: "90", chapterid: "m9" });
});
