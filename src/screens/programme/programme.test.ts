import { afterEach, beforeEach, describe, expect, test, vi } from "vitest";
import { open, startPage } from "../../../test/app";
import { message, tap, text } from "../../../test/page";
import { answer, answerWith, phone } from "../../../test/phone";
import { saveRecord, saveTree, see } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import { all, byId } from "../../core/dom";
import { state } from "../../core/state";
import { courseTitle, displayName } from "../../services/catalog/display-names";
import type { WeekCard } from "./cards";
import { divideModuleWise } from "./modules";

const UID = "5";
const PATH = { lp_id: "1", lp_title: "", title: "", program: "Tarrow Advantage", uid: UID, chapter_nid: [] };

beforeEach(() => {
  startPage();
  Object.assign(state, { OBJECT_USER_ID: UID, USER_PRODUCT_TYPE: "hybrid" });
  CONTROLLER.setVariables({ featuresToDisable: undefined, activeModule: undefined });
});

afterEach(() => vi.restoreAllMocks());

interface Subskill {
  title?: string;
  /** Its workouts, and how many of them are completed. */
  workouts?: number;
  done?: number;
  /** As the teacher has left it. */
  status?: "0" | "1";
  price?: string;
}

/** Stores a path of free sub-skills "1", "2" … and makes it the active one. */
function learn(subskills: Subskill[]): void {
  const statuses: object[] = [];
  for (const [index, { title, workouts = 1, done = 0, status, price = "free" }] of subskills.entries()) {
    const nid = String(index + 1);
    const ids = Array.from({ length: workouts }, (_, at) => `${nid}0${at}`);
    const workout = ids.map((id) => ({ nid: id, title: `Workout ${id}`, type: "Video" }));
    saveTree({
      skill: "90",
      subskill: { nid, title: title ?? `Topic ${"abcdefgh"[index]}`, price },
      module: `m${nid}`,
      workout,
    });
    for (const id of ids.slice(0, done)) see(id);
    if (status) statuses.push({ nid, status });
  }
  vi.spyOn(phone.Platform, "getAllSubskillStatus").mockReturnValue(JSON.stringify(statuses));
  const chapter_nid = subskills.map((_, index) => String(index + 1));
  CONTROLLER.setVariable("activeLearningPath", { ...PATH, chapter_nid });
}

test.each([
  ["Pre-Assessment 2", "Level Mapping Test 2", "Pre-Assessment 2"],
  ["Integration Test 3", "Integration 3", "Integration 3"],
  ["Grade 4 Post-Assessment 1", "Integration Test 4", "Grade 4 Post-Assessment 1"],
  ["Pre-Assessment", "Level Mapping Test", "Pre-Assessment"],
  ["Angles 2", "Angles 2", "Angles 2"],
])("%j is %j among others and %j on its own screen", (title, inList, alone) =>
  expect([displayName(title), courseTitle(title)]).toEqual([inList, alone]),
);

test.each([
  ["Pre 1, a, b, Post 1, Pre 2, c, Post 2", { M1: "Pre 1, a, b, Post 1", M2: "Pre 2, c, Post 2" }, 2],
  ["a, b, Post 1, c, d", { M1: "a, b, Post 1", M2: "c, d" }, 2],
  ["a, Pre 1, b", { M1: "Pre 1, b" }, 1],
  ["Pre 1, a, Pre 3, b", { M1: "Pre 1, a", M3: "Pre 3, b" }, 3],
  ["Pre, a, Post, Pre, b", { M1: "Pre, a, Post", M2: "Pre, b" }, 2],
  ["Pre 1, a, Post 1, Pre 1, b", { M1: "Pre 1, b" }, 1],
  ["", {}, 0],
])("the path %j makes the modules %j", (path, expected, total) => {
  const titles = path.split(", ").filter(Boolean);
  const named = titles.map((title) => title.replace("Pre", "Pre-Assessment").replace("Post", "Post-Assessment"));
  const cards = named.map((title) => ({ coursename: displayName(title), subskill_completion: 100 }) as WeekCard);
  const { modules, total_modules } = divideModuleWise(cards);
  const titleOf = (card: WeekCard): string => titles[cards.indexOf(card)];
  expect(
    Object.fromEntries(
      Object.entries(modules).map(([key, module]) => [key, module?.weekscourse.map(titleOf).join(", ")]),
    ),
  ).toEqual(expected);
  expect(total_modules).toBe(total);
  for (const module of Object.values(modules)) expect(module?.module_completion).toBe(100);
});

describe("cards", () => {
  const look = (): string[] =>
    all("#listofweeks li").map((item) => {
      const [card, download] = all<HTMLButtonElement>("button", item);
      if (item.className === "completed") return "completed";
      if (item.querySelector(".locked_subskills")) return download.disabled && card.disabled ? "locked" : "open lock";
      if (card.disabled) return "closed";
      return card.classList.contains("unattempted_subskill_highlight") ? "new" : "begun";
    });

  test("a teacher's choice opens three untouched sub-skills at most; what was begun stays open", async () => {
    const on = { status: "1" } as const;
    learn([
      on,
      { ...on, workouts: 0 },
      on,
      { workouts: 50, done: 29, status: "0" },
      on,
      on,
      {},
      { workouts: 2, done: 2 },
    ]);
    await open("Weeks");
    expect(look()).toEqual(["new", "new", "new", "begun", "new", "closed", "closed", "completed"]);
    expect(text("#week4 small")).toBe("29/50");
    expect(byId("module_4")?.style.getPropertyValue("--done")).toBe("58");
    expect(text("#module_progress")).toBe("8 Sub skills | 57 Workouts 19% Completed in M1");
  });

  test("where teachers choose nothing all are open, save those that aren't the student's", async () => {
    CONTROLLER.setVariable("featuresToDisable", ["Sub-Skill Enable/Disable"]);
    learn([{}, { price: "" }, {}, {}, { done: 1 }, {}, { price: "" }]);
    Platform.saveObject("subskill", "3", "content", JSON.stringify({ nid: "3", title: "No skill" }));
    vi.spyOn(phone.Platform, "getUserSubscription").mockReturnValue(JSON.stringify([{ collection_id: 7 }]));
    await open("Weeks");
    expect(look()).toEqual(["new", "locked", "new", "completed", "new", "new"]);
  });

  test("a programme that begins with a test waits for its batch to start", async () => {
    phone.online = false;
    learn([{ title: "Pre-Assessment 1" }, { status: "1" }]);
    await open("Weeks");
    expect(message()).toBe("No schedule");
    await vi.waitUntil(() => CONTROLLER.activeViewName === "HomePage");

    state.USER_PROGRAMS = { 14: "Tarrow Advantage" };
    state.OBJECT_USER_GROUPS = ["14"];
    Platform.addRelation("group", "14", "batch_schedule", "14");
    for (const [days, expected] of [
      [1, "closed"],
      [-1, "new"],
    ] as const) {
      const topic = [{ start_date: Math.round(Date.now() / 1000) + days * 86_400 }];
      saveRecord("batch_schedule", "14", { groups: "14", subskill: [{ nid: "1", topic }] });
      CONTROLLER.setVariable("activeLearningPath", { ...PATH, chapter_nid: ["1", "2"] });
      await open("Weeks");
      expect(look()).toEqual([expected, "new"]);
    }
  });
});

describe("modules", () => {
  const modules = (count: number): void =>
    learn(Array.from({ length: count }, () => ({ title: "Post-Assessment" })).flatMap((last) => [{}, last]));
  const shown = (): string => `${text("#weeklycourse_selection1_number")} ${text("#weeklycourse_selection2_number")}`;
  const arrows = (...sides: string[]): string[] =>
    sides.map((side) => {
      tap(`#${side}_arrow`);
      return shown();
    });

  test("the arrows walk three and more in a circle, and not back from the first", async () => {
    modules(3);
    await open("Weeks");
    expect(arrows("left", "right", "right", "right", "left")).toEqual(["1 2", "2 3", "3 1", "1 2", "1 2"]);
    expect(arrows("right", "left", "right")).toEqual(["2 3", "1 2", "2 3"]);
    expect(CONTROLLER.getVariable("activeModule")).toBe("M2");
    await open("Weeks");
    expect([shown(), ...arrows("right", "right")]).toEqual(["1 2", "2 3", "3 1"]);
    await open("Weeks", "M2");
    expect([shown(), ...arrows("right")]).toEqual(["2 3", "3 1"]);
  });

  test("two take turns; one stays alone and says so", async () => {
    modules(2);
    await open("Weeks", "");
    expect(arrows("left", "right", "left", "right", "right")).toEqual(["1 2", "2 1", "1 2", "2 1", "1 2"]);
    modules(1);
    await open("Weeks");
    expect(arrows("right")).toEqual(["1 "]);
    expect(message()).toBe("Your Program currently contains only one module");
  });

  test("the arrows follow a path that a sync has made longer or shorter", async () => {
    modules(3);
    await open("Weeks");
    arrows("right", "right");
    modules(4);
    await open("Weeks", "M3");
    expect([shown(), ...arrows("right")]).toEqual(["3 4", "4 1"]);
    modules(2);
    await open("Weeks", "M4");
    expect([shown(), ...arrows("right")]).toEqual(["1 2", "2 1"]);
  });
});

describe("a tap on a card", () => {
  const assessment = (title: string): void => {
    CONTROLLER.setVariable("featuresToDisable", ["Sub-Skill Enable/Disable"]);
    learn([{ title: "Post-Assessment 1" }]);
    saveRecord("workout", "100", { nid: "100", title, type: "Assessment", url: "77" });
    saveRecord("activity", "77", { nid: "77", title, type: "certificate", changed: "1", quiz_always: "1" });
    answer("/api/downloadworkout", [{ videourl: {} }]);
    answer("/api/getquestionsforactivity", [{ nid: "1", type: "truefalse", title: "", body: "", locale: {} }]);
  };
  const opened = async (): Promise<unknown[]> => {
    const load = vi.spyOn(CONTROLLER, "loadView").mockReturnValue(undefined);
    tap("#week1");
    await vi.waitUntil(() => phone.shown.progress === undefined);
    const calls = load.mock.calls.flat();
    load.mockRestore();
    return calls;
  };

  test("opens the path of its workouts, also of a single video", async () => {
    CONTROLLER.setVariable("featuresToDisable", ["Sub-Skill Enable/Disable"]);
    learn([{ title: "Integration Test 2" }]);
    await open("Weeks");
    expect(await opened()).toEqual(["Course", "1"]);
    const place = (["course_title", "activecatid", "previousView"] as const).map((name) =>
      CONTROLLER.getVariable(name),
    );
    expect(place).toEqual(["Integration 2", "90", ""]);
  });

  test("begins a single assessment, after a warning when it can be taken only once", async () => {
    assessment("Practice");
    await open("Weeks");
    const resource = { catid: "90", groupid: "", chapterid: "m1", courseid: "1", resourceid: "100" };
    expect(await opened()).toEqual(["Resource", resource]);

    assessment("Post-Assessment 1");
    answer("/api/getquizattempts", { total_attempts: 0 });
    await open("Weeks");
    expect(await opened()).toEqual([]);
    expect(message()).toMatch(/Only ONCE/);
    tap("dialog .quiet");
    answer("/api/getquizattempts", { total_attempts: 1 });
    expect(await opened()).toEqual(["Resource", resource]);
  });

  test.each([
    ["no questions", () => answer("/api/getquestionsforactivity", []), "There are no questions under this activity."],
    [
      "a refusal",
      () => answer("/api/getquestionsforactivity", "", 500),
      "There is some problem while starting the activity.",
    ],
    ["no network", () => Object.assign(phone, { online: false }), "Internet is required."],
  ])("%s: the assessment doesn't begin", async (_, prepare, expected) => {
    assessment("Practice");
    prepare();
    await open("Weeks");
    expect(await opened()).toEqual([]);
    expect(message()).toBe(expected);
  });
});

test("the points are the portal's, though the phone keeps an older profile", async () => {
  learn([{}]);
  saveRecord("user_info", UID, [{ uid: UID, points: "240" }]);
  answer("/api/getuserinfo", [{ uid: UID, points: "245" }]);
  await open("Weeks");
  await vi.waitFor(() => expect(text(".points_font")).toBe("245"));
});

test("a whole sub-skill is queued for download under its own skill", async () => {
  learn([{ workouts: 2 }]);
  for (const nid of ["100", "101"])
    saveRecord("workout", nid, {
      nid,
      title: nid,
      type: "Video",
      source: "Upload",
      url: `files/${nid}`,
      youtube_id: "1",
    });
  saveRecord("skill", "90", { nid: "90", tid: "190" });
  saveRecord("skill", "91", { nid: "91", tid: "191" });
  CONTROLLER.setVariable("activecatid", "91");
  answerWith("/api/downloadworkout", () => ({ data: "film", type: "video/mp4" }));
  await open("Weeks");
  expect(byId<HTMLButtonElement>("week1")?.disabled).toBe(true);
  tap(".dl_course");
  tap("dialog .buttons button");
  await vi.waitUntil(() => {
    CONTROLLER.getService("ContentUtils").showDownloadProgressForCourse();
    return text("#content_status_1") === "2/2";
  });
  const files = phone.requests.filter(({ address }) => address.startsWith("/api/downloadworkout"));
  expect(files.map(({ address }) => new URLSearchParams(address).get("cat_id"))).toEqual(["190", "190"]);
});
