/*
 * Checks how edition switches change the skills, tiles and group titles that a user gets. The
 * tests share one small stored tree, in which user 5 belongs to group 90 and sub-skill 21 hangs
 * under skill 1.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { setForTest, startPage } from "../../test/app";
import { text } from "../../test/page";
import { saveRecord, saveTree } from "../../test/records";
import { state } from "../core/state";
import { edition } from "../edition/edition";
import { switches } from "../edition/switches";
import { getUserGroupsToBeShown } from "./groups";
import { checkUserSubscription, getSubscribedGroupsWithCategories } from "./subscriptions";

beforeEach(() => {
  startPage();
  Object.assign(state, { OBJECT_USER_ID: "5", OBJECT_USER_GROUPS: ["90"] });
  saveTree({ group: { nid: "90", title: "Maths" }, skill: { nid: "1", tid: "10" }, subskill: "21" });
});

test("a subscribed sub-skill opens its skill only where the edition says so", () => {
  // Without a products record the search through sub-skills stops at once and finds no skill.
  saveRecord("userproducts", "5", [{ type: "pack" }]);
  // Only a query naming sub-skill 21 gets an answer, so skill 1 can't count as subscribed by
  // itself.
  vi.spyOn(Platform, "getUserSubscription").mockImplementation((query) => (query.includes('"21"') ? "[{}]" : ""));
  expect(getSubscribedGroupsWithCategories().skill).toEqual([]);
  setForTest(switches, { PRODUCT_SUBSCRIPTION: "true" });
  expect(getSubscribedGroupsWithCategories().skill).toMatchObject([{ nid: "1", subscription_type: "course" }]);
});

test("without any subscription the subscribers' tiles may be closed", () => {
  setForTest(switches, { DENY_HOMEPAGEDATA_ACCESS: "true" });
  // One tile is on the subscribers' list and one isn't, which shows that the rest stay open.
  document.body.innerHTML = `<p class="home_tile" id="forum">Forum</p><p class="home_tile" id="help">Help</p>`;
  checkUserSubscription();
  expect(text(".access_disabled")).toBe("Forum");
});

test("one edition calls its groups by their programmes", () => {
  setForTest(switches, { SHOW_GROUP_DISPLAY_NAME: "true" });
  setForTest(edition, { PROJECT_TITLE: "ombrith", PROGRAM_ABBREVIATIONS: ["ENG", "MED"] });
  saveRecord("group", "91", { nid: "91", title: "Maths for eng" });
  // "Maths for eng" gives ENG despite its small letters; plain "Maths" names neither programme and
  // is expected as MED.
  expect(getUserGroupsToBeShown(["90", "91"]).map(({ title }) => title)).toEqual(["MED", "ENG"]);
});
