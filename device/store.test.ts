/*
 * Checks what the platform's store gives back for relations, group filters, counts, searches and
 * renamed contests. Tests save records and links first and then compare ids or raw JSON text, as
 * the order and the exact form of empty results matter to callers. Ids may be numbers or strings
 * and must mean the same record.
 */
import { expect, test } from "vitest";
import { restartPhone } from "../test/phone";
import { readRecord, saveRecord, saveTree } from "../test/records";

/**
 * Takes the list under the first key, whatever type the reply is named after.
 */
const ids = (list: string): string[] => Object.values<{ nid: string }[]>(JSON.parse(list))[0].map(({ nid }) => nid);

test("children come by position, then as they were added, once each, and only while they have a record", async () => {
  for (const nid of ["1", "2", "3", "4"]) saveRecord("book", nid, { nid });
  Platform.addRelation("subskill", 7, "book", "3");
  Platform.addRelation("subskill", "7", "book", 2, 2);
  Platform.addRelation("subskill", "7", "book", "1", "1");
  Platform.addRelation("subskill", "7", "book", "4", "");
  // Linking 2 again without a position neither doubles it nor takes its position away. So 1 and 2
  // come first by position, then 3 and 4 in the order they were added, as an empty position counts
  // as none.
  Platform.addRelation("subskill", "7", "book", "2");
  expect(ids(Platform.getRelatedObjects("subskill", 7, "book"))).toEqual(["1", "2", "3", "4"]);

  Platform.removeObject("book", 2);
  // The relation is removed from the child's side, and must be gone from the parent's list as
  // well.
  Platform.removeRelation("book", "3", "subskill", "7");
  expect(ids(Platform.getRelatedObjects("subskill", 7, "book"))).toEqual(["1", "4"]);
  expect(Platform.getRelationsOfType("subskill", 7, "book")).toBe('["1","4"]');

  // Lets queued microtasks run before the restart, after which the list has to come from what was
  // kept.
  await Promise.resolve();
  restartPhone();
  expect(ids(Platform.getRelatedObjects("subskill", 7, "book"))).toEqual(["1", "4"]);
  expect(Platform.getRelatedObjects("subskill", 7, "module")).toBe('{"module":[]}');
  // Empty results differ in form: related objects give an empty list under the type, relations
  // give an empty string.
  expect(Platform.getRelationsOfType("subskill", 7, "module")).toBe("");
});

test("a group narrows lists, counts and positions to what it reaches", () => {
  saveTree({ skill: "1", subskill: "2", module: "3", workout: ["10", "11", "12"] });
  saveTree({ skill: "1", subskill: "2", module: "4", workout: ["12", "13"] });
  saveTree({ group: "90", workout: ["11", "12"] });
  saveRecord("workout", "13", { nid: "13", filetype: "pdf", type: "Document" });

  const filter = JSON.stringify([{ object_type: "group", object_id: "90", relation_object_type: "workout" }]);
  expect(ids(Platform.getRelatedObjectsFilter("module", "3", "workout", filter))).toEqual(["11", "12"]);
  // Offsets start at 1 and count within the filtered list: 12 is second after 11, though it is
  // third in the module. A workout outside the group gives an empty string.
  expect(JSON.parse(Platform.getRelatedObjectByOffset("module", "3", "workout", "12", filter)).offset).toBe(2);
  expect(Platform.getRelatedObjectByOffset("module", "3", "workout", "10", filter)).toBe("");

  const path = JSON.stringify([{ object_type: "module" }, { object_type: "workout" }]);
  // Workout 12 hangs on both modules but counts once, so 10 to 13 make 4.
  expect(Platform.getRelationObjectCount("", "subskill", "2", path)).toBe(4);
  // Groups and parents come as quoted ids joined by commas. Those without any relations, 91 and 5,
  // add nothing, which leaves 11 and 12.
  expect(Platform.getRelationObjectCount('"90","91"', "subskill", '"2","5"', path)).toBe(2);
  const pdf = JSON.stringify([{ filetype: "pdf", type: "Document" }]);
  // The last argument excludes matching records: 13 is the one PDF document, so 3 of 4 remain.
  expect(Platform.getRelationObjectCount("", "subskill", 2, path, pdf)).toBe(3);
});

test("a search finds words of the title anywhere below the sub-skill", () => {
  saveTree({ skill: "1", subskill: "2", module: "3", workout: [{ nid: "10", title: "Adding Fractions" }] });
  saveTree({ skill: "1", subskill: "5", module: "6", workout: [{ nid: "11", title: 'Fractions on a "Linie" Ü' }] });
  const search = (text: string, path: object[]): string[] =>
    ids(Platform.searchObject(text, "workout", 100, 0, "5", "", "skill", "", JSON.stringify(path), ""));

  // No chapter or topic exists here, yet the workouts below must still be found.
  const unknownLevels = [{ object_type: "chapter" }, { object_type: "topic" }, { object_type: "workout" }];
  expect(search("fractions", unknownLevels)).toEqual(["10", "11"]);
  // Each word has to occur, in any order and regardless of case, and a part such as "add" in
  // "Adding" is enough.
  expect(search("fractions add", unknownLevels)).toEqual(["10"]);
  expect(search('ü "linie"', unknownLevels)).toEqual(["11"]);
  // The word is a field name in the saved records, not part of a title, so it must not match.
  expect(search("title", unknownLevels)).toEqual([]);
  expect(ids(Platform.searchObject("fractions", "workout", 1, 0, ""))).toEqual(["10"]);
  // The numbers after the type are the limit and the offset: one result, after skipping one.
  expect(ids(Platform.searchObject("fractions", "workout", 1, 1, ""))).toEqual(["11"]);
  expect(search("fractions", [{ object_type: "subskill", object_id: "5" }])).toEqual(["11"]);
});

test("a decided contest is found under the portal's id, in the attempt's list too", () => {
  saveRecord("contest", "temp_contest_4", { status: "0" });
  Platform.addRelation("quiz_result", "7", "contest", "temp_contest_4");
  Platform.updateContest("contest", "temp_contest_4", "content", '{"status":"1"}', "55");
  // The decision was saved under 55 beside the raised contest. This call renames the raised one to
  // 55, so its link to the attempt moves along, and then puts the decided text back.
  Platform.updateContestRelation("temp_contest_4", "55");
  expect(Platform.getRelatedObjects("quiz_result", "7", "contest")).toBe('{"contest":[{"status":"1"}]}');
  expect(readRecord("contest", "temp_contest_4")).toBeUndefined();
});
