import { beforeEach, expect, test, vi } from "vitest";
import { open, startSignedIn } from "../../../test/app";
import { message, press, tap, text } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { enterPasscode, startReview } from "../../../test/teacher";
import { CONTROLLER } from "../../core/controller";
import { all } from "../../core/dom";

const SWITCH = ".enable_disable_subskill_btn_wrapper";
const ids = (selector: string) => all(selector).map(({ dataset }) => dataset.nid);

beforeEach(async () => {
  startSignedIn();
  startReview();
  await open("HomePage");
  await open("Weeks");
});

function turn(nid: string, passcode?: string): void {
  tap(`${SWITCH}[data-nid="${nid}"]`);
  enterPasscode(passcode);
}

test("controls stand only where they can act, and only for a teacher", async () => {
  expect([ids(SWITCH), ids(".upgrade_btn_wrapper")]).toEqual([
    ["23", "24", "25", "26"],
    ["22", "23", "24"],
  ]);
  await open("Weeks", "M3");
  expect(ids(SWITCH)).toEqual(["42", "43", "44"]);

  CONTROLLER.setVariable("featuresToDisable", ["Sub-Skill Enable/Disable", "Sub-Skill Level Change"]);
  await open("Weeks");
  expect(all(".reviewer_controls button")).toEqual([]);
  CONTROLLER.setVariable("featuresToDisable", []);
  Platform.setPreference("teacherreview", "off");
  await open("Weeks");
  expect(all(".reviewer_controls")).toEqual([]);
});

test("a fourth waiting card needs another's place; the changes outlast the arrows and reach the portal", async () => {
  // The path's ids may also come as numbers.
  const paths = Platform.getUserLearningPath("9001").replace(/"(\d+)"/g, "$1");
  Platform.getUserLearningPath = () => paths;
  await open("HomePage");
  await open("Weeks");
  turn("26", "654321");
  expect(ids(".weeksli:enabled")).toEqual(["22", "23", "24"]);
  enterPasscode();
  turn("25");
  expect(message()).toBe("More than 3 subskills cannot be enabled.");
  turn("23");
  turn("25");

  tap("#right_arrow");
  tap("#left_arrow");
  expect(ids(`${SWITCH}[aria-checked=true]`)).toEqual(["24", "25", "26"]);
  // "25" is locked.
  expect(ids(".weeksli:enabled")).toEqual(["22", "24", "26"]);
  await vi.waitFor(() => {
    const sent = phone.requests.filter(({ address }) => address.includes("/phone/sync")).map(({ body }) => body);
    for (const change of ['"23","status":"0"', '"25","status":"1"', '"26","status":"1"'])
      expect(sent.join()).toContain(change);
  });
});

test.each([
  ["up", 200, "Level Change Request has been registered for this sub-skill.", "1"],
  ["up", 401, "This is the highest level, cannot upgrade further!", "2"],
  ["down", 401, "This is the starting level!", "2"],
  ["down", 405, "Level Change Request already exists for this sub-skill.", "2"],
  ["up", 500, "Something went wrong. Please check your internet connection and try again.", "2"],
])("a level %s that is answered %s", async (action, status, told, module) => {
  answer("/api/changeuserlevel", [], status);
  tap("#right_arrow");
  tap(`.${action}grade_btn_wrapper`);
  enterPasscode();
  press("Yes");
  await vi.waitFor(() => expect([message(), text("#weeklycourse_selection1_number")]).toEqual([told, module]));
  const request = phone.requests.findLast(({ address }) => address.includes("changeuserlevel"));
  const body = { nid: "32", uid: "9001", traineruid: "9003", lp_id: "9101", action };
  expect(JSON.parse(decodeURIComponent(request?.body ?? ""))).toEqual(body);
});
