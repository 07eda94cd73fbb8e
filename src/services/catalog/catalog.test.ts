/*
 * Runs the catalogue's services against a small tree of records on the simulated phone, and checks
 * lists, counts, schedules, modules and attendance. The tree is saved before each test, and many
 * expected numbers follow from it: four workouts in skill 1, three of them in sub-skill 22 and two
 * of those in group 90. Tests that need a refusing portal or a missing network set that up
 * themselves.
 */
import { beforeEach, describe, expect, test } from "vitest";
import { answer, phone } from "../../../test/phone";
import { saveRecord, saveTree, see } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import { state } from "../../core/state";
import { SERVICECONFIG } from "../../registry/services";
import { VIEWCONFIG } from "../../registry/views";
import { checkIfAttendanceMarked, compareDate, markAttendancePreference } from "./attendance";
import { getModulewiseSubskills, getSubskillCompletion } from "./programme";
import { getallbatchids, getBatchStartDate, getbatchid } from "./schedule";

// The services are looked up by name, so the configuration has to be loaded before them.
CONTROLLER.loadConfig(SERVICECONFIG, VIEWCONFIG);
const category = CONTROLLER.getService("Category");
const course = CONTROLLER.getService("Course");
const chapter = CONTROLLER.getService("Chapter");

beforeEach(() => {
  Object.assign(state, { OBJECT_USER_ID: "5", COURSE_INDEX: "" });
  // Skill 1 holds sub-skills 21 and 22; group 90 reaches 22 and some of its workouts.
  saveTree({ skill: "1", subskill: { nid: "21", title: "Fractions" }, module: "31", workout: "40", book: "60" });
  // The workouts stand out of numeric order, so a list sorted by id would fail the tests.
  saveTree({ skill: "1", subskill: { nid: "22", title: "Ratios" }, module: "32", workout: ["43", "41", "42"] });
  // The group names 42 before 43, yet its list must come as 43, 42: the module's order wins.
  saveTree({ module: "32", supportdocs: "50", group: "90", subskill: "22", workout: ["42", "43"] });
});

/**
 * Takes the list in the first property, whatever it is called, and gives an empty array for
 * undefined.
 */
const ids = (list: object | undefined): string[] =>
  (Object.values(list ?? {})[0] ?? []).map((record: { nid: string }) => record.nid);

test("lists come in display order; a group keeps only what it reaches, in the same order", () => {
  expect(ids(category.getCoursesForCategory("1"))).toEqual(["21", "22"]);
  expect(ids(category.getCoursesForCategory("1", ""))).toEqual(["21", "22"]);
  expect(ids(category.getCoursesForCategory("1", "90"))).toEqual(["22"]);
  expect(ids(chapter.getResourcesForChapter("32"))).toEqual(["43", "41", "42"]);
  expect(ids(chapter.getResourcesForChapter("32", "90"))).toEqual(["43", "42"]);
  expect(chapter.getSupportDocsForChapter("31")).toEqual({ supportdocs: [] });
  expect(course.getTitle("1", "22", "90")).toBe("1. Ratios");
  // Without an index the number is the place in the group's list, where 22 comes first; a set
  // index replaces it.
  state.COURSE_INDEX = 5;
  expect(course.getTitle("1", "22", "90")).toBe("5. Ratios");
});

test("counts leave out what is no workout, and completion counts what was seen to its end", () => {
  see("41", 60);
  // Seen but not to its end, so 42 stays out of the completed counts below.
  see("42", 12);
  expect(category.getResourcesCount("1", "", "")).toBe(4);
  expect(category.getResourcesCount("1", "22", "90")).toBe(2);
  expect(course.getResourcesCountByType('"21","22"')).toBe(4);
  expect(category.getSupportDocsCount("1", "22", "")).toBe(1);
  expect(category.getEbookCount("1", "", "")).toBe(1);
  // Workout 41 lies outside group 90 and still counts, because completion covers all groups here.
  expect(course.getCompletedVideosOfCourseCount("90", "22")).toBe(1);
  expect(chapter.getCompletedVideosOfChapterCount("90", "32")).toBe(1);
  expect(category.getCompletedVideosOfSubjectCount("", "1")).toBe(1);
});

const GROUP = { nid: "90", title: "Class", type: "content" };

test("the content groups' workouts come group by group; without groups nothing stays on the screen", () => {
  // Given twice, the group yields its workouts twice: duplicates are kept.
  CONTROLLER.setVariable("contentGroups", [GROUP, GROUP]);
  expect(ids(chapter.getResourcesForChapterByGroups("32"))).toEqual(["43", "42", "43", "42"]);
  CONTROLLER.setVariable("contentGroups", []);
  // Shown first, since the last line checks that having no groups takes it away.
  phone.Client.showProgressBar("Loading...");
  expect(chapter.getResourcesForChapterByGroups("32")).toBeUndefined();
  expect(phone.shown.progress).toBeUndefined();
});

test("a batch's schedule is found by the ids' values, and is empty where nothing is limited", () => {
  const schedule = {
    nid: 22,
    module: [{ nid: 32, start_date: 1, end_date: null }],
    topic: [{ start_date: 1700000000 }],
  };
  // Related to group 90 below, but its own `groups` says 91, so it is passed over; the next record
  // matches although its 90 is a number.
  saveRecord("batch_schedule", "a", { groups: "91", subskill: [{ nid: "22" }] });
  saveRecord("batch_schedule", "b", { groups: 90, subskill: [schedule] });
  for (const id of ["a", "b"]) Platform.addRelation("group", "90", "batch_schedule", id);
  // Ids come back as strings, and an `end_date` of null is left out.
  expect(course.getBatchScheduleOfCourse("90", "22")).toEqual({
    subskill: { ...schedule, nid: "22", module: [{ nid: "32", start_date: 1 }] },
  });
  expect(course.getBatchScheduleOfCourse("90", "21")).toEqual({ subskill: {} });

  // Integer keys are walked in ascending order, however they are written. Group 80 is not among
  // the user's groups, so 90 is the first for Maths.
  state.USER_PROGRAMS = { 101: "Maths", 90: "Maths", 80: "Maths", 102: "Science" };
  state.OBJECT_USER_GROUPS = ["102", "101", "90"];
  expect(getbatchid("Maths")).toBe("90");
  expect(getallbatchids()).toBe("90,101,102");
  const path = { program: "Maths", chapter_nid: ["21", "22"], lp_id: "", lp_title: "", title: "", uid: "5" };
  // The result joins the topic's start date and the sub-skill's id; 21 has no schedule and adds
  // nothing.
  expect(getBatchStartDate(path)).toEqual(["1700000000,22"]);
  expect(getBatchStartDate({ ...path, program: "Science" })).toEqual([]);
});

test("what the portal refuses comes back as its text", () => {
  answer("/api/getall/batchschedules", "", 404);
  expect(course.programSchedule("Maths")).toMatch(/^You are not subscribed to any subskills/);
  answer("/api/getall/batchschedules", [{ subskill: "Fractions" }]);
  expect(course.programSchedule("Maths")).toEqual([{ subskill: "Fractions" }]);
  answer("/api/getalluserassignment", "", 500);
  expect(course.getAllAssignment("22")).toBe("error");
  phone.online = false;
  expect(course.programSchedule("Maths")).toBe("Internet is required.");
});

describe("a programme's modules", () => {
  // Sizes include the assessments. In the first row a post-assessment closes M1 after four titles,
  // C and D form M2, and the next pre-assessment opens M3 with E.
  test.each([
    ["Pre-Assessment 1,A,B,Post-Assessment 1,C,D,Pre-Assessment 3,E", { M1: 4, M2: 2, M3: 2 }],
    ["A,B", { M1: 2 }],
    ["Post-Assessment 2,A", { M1: 2 }],
    ["Pre-Assessment 1,A,Post-Assessment 1,Pre-Assessment,B", { M1: 3, M2: 2 }],
  ])("%s", (titles, sizes) => {
    const nids = titles.split(",").map((title, at) => {
      saveRecord("subskill", `7${at}`, { nid: `7${at}`, title });
      return `7${at}`;
    });
    // `unknown` has no record and is counted in no module: the first row's eight titles give 4 + 2
    // + 2.
    const modules = getModulewiseSubskills(["unknown", ...nids]);
    expect(Object.fromEntries(Object.entries(modules).map(([name, list]) => [name, list.length]))).toEqual(sizes);
  });

  test("are as complete as their sub-skills on average", () => {
    see("41", 60);
    see("42", 60);
    const summary = getSubskillCompletion(getModulewiseSubskills(["22", "21"]));
    // Sub-skill 22 has two of its three workouts done and 21 none of its one, so two thirds and
    // zero average to 33 percent. Neither is complete, hence the count of 0.
    expect(summary.module_completion[0]).toMatchObject({ module: "M1", completion_rate: 33, subskills_per_module: 2 });
    expect(summary.subskill_completion_count).toBe(0);
  });
});

test("attendance is marked once a day for each programme", () => {
  expect(checkIfAttendanceMarked("Maths")).toBe("");
  markAttendancePreference(1700000000, "5", "8", "Maths");
  // A mark for a second programme must leave the first one's time as it was.
  markAttendancePreference(1700000100, "5", "9", "Science");
  expect(checkIfAttendanceMarked("Maths")).toBe(1700000000);
  const midnight = new Date().setHours(0, 0, 0, 0) / 1000;
  // Midnight itself belongs to today. An empty mark parses to `NaN`, and a comparison with that is
  // false.
  expect([compareDate(midnight - 60), compareDate(midnight), compareDate("")]).toEqual([true, false, false]);
});
