import { beforeEach, describe, expect, onTestFinished, test, vi } from "vitest";
import { open, startSignedIn } from "../../../test/app";
import { message, press, tap, text } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { readRecord, saveRecord } from "../../../test/records";
import { enterPasscode, startReview } from "../../../test/teacher";
import { CONTROLLER } from "../../core/controller";
import { all, byId } from "../../core/dom";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { saveAttempt, storedAttempts } from "../../services/quiz/attempt-calls";
import { checkSubskillAttempt, subskillQuizList } from "../../services/quiz/subskill-quizzes";

const ANGLES = "22";
const ANGLES_QUIZ = "221030";

beforeEach(async () => {
  startSignedIn();
  await open("HomePage");
});

const shows = (selector: string, part: string) => vi.waitFor(() => expect(text(selector)).toContain(part));

describe("My Progress", () => {
  test("offline it shows the week's cards, and a student has no controls on them", async () => {
    phone.online = false;
    await open("DashboardWeeks");
    expect(all(".dashboard_week")).toHaveLength(14);
    expect(text("#week1 strong")).toBe("Level Mapping Test 1");
    expect(text(".dashboard_week:has(.locked_subskills) strong")).toContain("Symmetry");
    expect(all(".dashboard_week:enabled").map(({ dataset }) => dataset.nid)).toEqual("21 22 23 24 31 32".split(" "));
    expect(all(".unattempted_subskill_highlight").map(({ dataset }) => dataset.nid)).toEqual(["23", "24"]);
    expect(all(".card_controls button")).toEqual([]);
  });

  test("without a learning path it says so and leads home", async () => {
    CONTROLLER.setVariable("activeLearningPath", undefined);
    CONTROLLER.loadView("DashboardWeeks");
    await vi.waitFor(() => expect(message()).toContain("You do not have any active subskills"));
    await vi.waitFor(() =>
      expect([CONTROLLER.targetViewname, CONTROLLER.activeViewName]).toEqual(["HomePage", "HomePage"]),
    );
  });

  test("a parent reads what a sub-skill is about, without its scripts", async () => {
    edition.APP_MODE = "Parent";
    onTestFinished(() => void Object.assign(edition, { APP_MODE: "Student" }));
    saveRecord("subskill", ANGLES, {
      ...readRecord<object>("subskill", ANGLES),
      description: "<b onclick=x()>Turns</b>",
    });
    await open("DashboardWeeks");
    tap(`.subskill_info[data-nid="${ANGLES}"]`);
    expect(document.querySelector("dialog b")?.outerHTML).toBe("<b>Turns</b>");
  });
});

describe("a teacher's reset", () => {
  async function askForReset(): Promise<void> {
    startReview();
    await open("DashboardWeeks");
    expect(all(".subskill_reset").map(({ dataset }) => dataset.nid)).toEqual([ANGLES, "32"]);
    tap(".subskill_reset");
    enterPasscode();
  }
  const kept = () => storedAttempts(ANGLES_QUIZ).map(({ result_id }) => result_id);

  test("takes the first attempt from portal and phone for good, and no other", async () => {
    const [first] = storedAttempts(ANGLES_QUIZ);
    saveAttempt({ ...first, result_id: "77", time_start: Date.now() });
    await askForReset();
    press("Yes");
    await vi.waitFor(() => expect(kept()).toEqual(["77"]));
    Platform.getNewUserSubscription(state.OBJECT_USER_ID);
    expect(kept()).not.toContain(first.result_id);
    expect(storedAttempts("321020")).toHaveLength(1);
  });

  test.each([
    [true, "Something went wrong"],
    [false, "Internet is required."],
  ])("that fails keeps the results (online: %s)", async (online, told) => {
    answer("/api/deleteactivityresults", [], 500);
    await askForReset();
    phone.online = online;
    press("Yes");
    await shows("dialog", told);
    expect(kept()).toHaveLength(1);
  });
});

describe("a sub-skill's results", () => {
  test.each([true, false])(
    "a report opens, and Back leads step by step to My Progress (online: %s)",
    async (online) => {
      phone.online = online;
      await open("DashboardWeeks");
      tap("#week2");
      await shows(".title_text", "Workouts Summary");
      expect(all(".quiz_summary").map(({ tagName }) => tagName)).toEqual(["BUTTON", "DIV"]);
      expect(text("button.quiz_summary .ring")).toBe("67%");

      tap("button.quiz_summary");
      await shows(".summary .counts", "4Correct 1Incorrect 0Unattempted");
      expect(message()).toBe("");
      CONTROLLER.onBack();
      await shows(".title_text", "Workouts Summary");
      expect(CONTROLLER.getVariable("activeParentView")).toBe("");
      CONTROLLER.onBack();
      await shows(".title_text", "My Progress");
    },
  );

  test("the first finished attempt counts, and one that the portal lacks says so", async () => {
    const [first] = storedAttempts(ANGLES_QUIZ);
    const other = subskillQuizList(ANGLES).quiz[1].nid;
    saveAttempt({ ...first, result_id: "temp_quiz_1", time_start: Date.now(), score: 100 });
    saveAttempt({ ...first, result_id: "temp_quiz_2", nid: other, score: 90, is_evaluated: 0 });
    await open("DashBoardQuiz", ANGLES);
    expect(text(".quiz_summary")).toMatch(/^67% .* 2 attempts · .*\d{4}; – .* Not finished yet$/);

    saveAttempt({ ...first, result_id: "temp_quiz_3", nid: other, time_start: Date.now(), score: 40 });
    await open("DashBoardQuiz", ANGLES);
    expect(text(".quiz_summary:last-child")).toMatch(/^40% .* Not sent yet$/);
  });

  test("only a teacher reviews all workouts, and only attempted ones that are no level test", async () => {
    const isOffered = async (courseid: string) => {
      await open("DashBoardQuiz", courseid);
      return byId("review_all_workouts") !== null;
    };
    expect(await isOffered(ANGLES)).toBe(false);
    Platform.setPreference("teacherreview", "on");
    expect([await isOffered(ANGLES), await isOffered("21"), await isOffered("23")]).toEqual([true, false, false]);
    expect([checkSubskillAttempt(ANGLES), checkSubskillAttempt("23")]).toEqual([1, 0]);
  });
});

describe("Program Status", () => {
  test("it counts the programme, with no total while offline", async () => {
    await open("SubSkillStatus");
    await shows(".counts", "14 Total Skills 6 Enabled Skills 2 Completed Skills");
    expect(all(".notice")).toEqual([]);

    phone.online = false;
    CONTROLLER.setVariable("featuresToDisable", ["Sub-Skill Enable/Disable"]);
    await open("SubSkillStatus");
    await shows(".counts", "– Total Skills 13 Enabled Skills");
  });

  test("it says that no skill is completed where it counts none", async () => {
    const path = CONTROLLER.getVariable("activeLearningPath");
    CONTROLLER.setVariable("activeLearningPath", path && { ...path, chapter_nid: ["26"] });
    await open("SubSkillStatus");
    await shows(".counts", "0 Completed Skills");
    expect(text(".notice")).toBe("No Skills have been completed.");
  });

  test("the last completed sub-skill shows its average and proficiency", async () => {
    state.LAST_COMPLETED_SS = ANGLES;
    saveRecord("subskill", ANGLES, { ...readRecord<object>("subskill", ANGLES), description: "Turns" });
    await open("SubSkillStatus");
    await shows(".score_bars p", "Average Score: Score 67%; Proficiency: 1 out of 2");
    expect(all(".proficiency.reached")).toEqual([]);
    tap(".subskill_info");
    expect(message()).toMatch(/Angles and Turns Turns$/);
  });
});

describe("Analytics", () => {
  test("it lists what the programme allows, and offline the list stays", async () => {
    CONTROLLER.setVariable("reportsToDisable", ["Progress Effort Report", "Skill Level Report"]);
    await open("MidTermReports");
    expect(text(".report_row")).toBe("Level Mapping Test Report; Sub-Skill Level Report; Skill Stanine Report");
    phone.online = false;
    tap(".report_row");
    expect([message(), all(".report_row").length]).toEqual(["Internet is required.", 3]);
  });

  test("the stanine of each skill is a bar; a failure is told in their place", async () => {
    await open("ComparisonReport");
    await vi.waitFor(() =>
      expect(document.querySelector("canvas")?.getAttribute("aria-label")).toBe("Stanine: Maths 7, Workshop 2"),
    );
    answer("/api/getskillstanines", [], 500);
    await open("ComparisonReport");
    await shows(".notice", "Something went wrong");
  });
});
