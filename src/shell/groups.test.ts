import { beforeEach, expect, test } from "vitest";
import { startPage } from "../../test/app";
import { saveRecord, saveTree } from "../../test/records";
import { CONTROLLER } from "../core/controller";
import { state } from "../core/state";
import { edition } from "../edition/edition";
import { switches } from "../edition/switches";
import { getContentGroup } from "../services/catalog/groups";
import { getResourcesForChapterByGroups, getUserGroupsToBeShown, orderUserGroups } from "./groups";
import {
  getAllCategoriesforUserGroups,
  getGroupsWithCategories,
  getSubscribedGroupsWithCategories,
} from "./subscriptions";

const ids = (list: { nid: string }[]): string[] => list.map(({ nid }) => nid);

beforeEach(() => {
  startPage();
  Object.assign(state, { OBJECT_USER_ID: "5", OBJECT_USER_GROUPS: ["90", "91"] });
  saveTree({
    group: { nid: "90", title: "Class 12  Maths", type: "content" },
    skill: { nid: "1", rank: "2" },
    subskill: "21",
  });
  saveTree({
    group: { nid: "91", title: "Science", type: "user" },
    skill: { nid: "2", rank: "1" },
    subskill: ["22", "21"],
  });
  saveTree({ group: "91", skill: "1", subskill: "23" });
});

test("under the title ombrith a group goes by one of two abbreviations", () => {
  const before = { ...edition };
  Object.assign(edition, { PROJECT_TITLE: "ombrith", PROGRAM_ABBREVIATIONS: ["MATH", "SCI"] });
  switches.SHOW_GROUP_DISPLAY_NAME = "true";
  saveRecord("group", "92", { nid: "92", title: "Biology", type: "content" });
  const titles = getUserGroupsToBeShown(["90", "92"]).map(({ title }) => title);
  Object.assign(edition, before);
  switches.SHOW_GROUP_DISPLAY_NAME = undefined;
  expect(titles).toEqual(["MATH", "SCI"]);
});

test("groups show short titles, batches stay out, and class 12 gives way once", () => {
  expect(getUserGroupsToBeShown(["91", "90", "92"])).toEqual([
    expect.objectContaining({ nid: "90", title: "Class 12" }),
  ]);
  expect(orderUserGroups(state.OBJECT_USER_GROUPS)).toEqual(["91", "90"]);
  expect(orderUserGroups(state.OBJECT_USER_GROUPS)).toEqual(["91", "90"]);
  expect(getContentGroup({ group: ["90", "91"] })).toBe("91");
  expect(getContentGroup({})).toBeUndefined();
});

test("products narrow a group's skills, a main course to its own", () => {
  const offer = () => ids(getGroupsWithCategories("91").skill);
  expect(offer()).toEqual(["2", "1"]);
  saveRecord("userproducts", "5", [
    { type: "pack", skill: ["1"] },
    { type: "pack", skill: [2] },
  ]);
  expect(offer()).toEqual(["2", "1"]);
  saveRecord("userproducts", "5", [
    { type: "learning-course", skill: ["1"] },
    { type: "pack", skill: ["2"] },
  ]);
  expect(offer()).toEqual(["1"]);
});

test("the skills of all groups come once, each sub-skill counted once", () => {
  const cards = getAllCategoriesforUserGroups().skill;
  expect(cards.map(({ nid, courseslength }) => [nid, courseslength])).toEqual([
    ["1", 2],
    ["2", 1],
  ]);
});

test("without subscriptions no skill shows, unless the edition shows them all", () => {
  expect(getSubscribedGroupsWithCategories().skill).toEqual([]);
  switches.SHOW_UNSUBSCRIBED_CATEGORIES = "true";
  expect(ids(getSubscribedGroupsWithCategories().skill)).toEqual(["2", "1"]);
  switches.SHOW_UNSUBSCRIBED_CATEGORIES = undefined;
});

test("a module's workouts of several content groups come once", () => {
  saveTree({ group: "90", module: "31", workout: ["41", "42"] });
  saveTree({ group: "91", module: "31", workout: ["42", "43"] });
  const groups = ["91", "90"].map((nid) => ({ nid, title: "Class", type: "content" }));
  CONTROLLER.setVariable("contentGroups", groups);
  expect(ids(getResourcesForChapterByGroups("31").workout)).toEqual(["42", "43", "41"]);
});
