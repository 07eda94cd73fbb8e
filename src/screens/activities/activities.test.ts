/*
 * Runs the activity list, a sub-skill's assignments and the list of all quizzes through their
 * screens, for a student who is already signed in. The tests replace single portal answers, open a
 * view, tap its rows and check what is shown, opened or stored. An answer has to be replaced
 * before the view that asks for it is opened. Each test starts from the home page, and spies are
 * undone after it.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { chooseGeneric, open, startSignedIn } from "../../../test/app";
import { message, press, tap, text } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { saveRecord } from "../../../test/records";
import { handleBackClick } from "../../core/back";
import { CONTROLLER } from "../../core/controller";
import { fullTimeText } from "../../core/dates";
import { all, byId } from "../../core/dom";
import { portalPost } from "../../core/portal";
import { storedRecord } from "../../core/store";
import { edition } from "../../edition/edition";
import { switches } from "../../edition/switches";

beforeEach(async () => {
  chooseGeneric();
  startSignedIn();
  await open("HomePage");
});
// The spies on loadView and on the clock would otherwise reach into the tests that follow.
afterEach(() => vi.restoreAllMocks());

/**
 * The view's name alone isn't enough: while progress is shown the rows may still be missing.
 */
const shown = (view: string) => vi.waitUntil(() => CONTROLLER.activeViewName === view && !phone.shown.progress);
/**
 * Repeats are dropped and the rest sorted, so the tests don't depend on the order or number of
 * rows.
 */
const statuses = (): string[] => [...new Set(text(".activity_status").split("; "))].sort();

async function choose(value: string): Promise<void> {
  const [filter] = all<HTMLSelectElement>("select");
  filter.value = value;
  filter.dispatchEvent(new Event("change"));
  // A new choice draws the view again with a select of its own. Waiting for the old one to go
  // keeps the test from reading the former rows.
  await vi.waitUntil(() => !filter.isConnected && all("select").length);
}

async function openActivities(status?: string): Promise<void> {
  await open("MyActivities", status);
  await shown("MyActivities");
}

test("activities are filtered by status, and the last filter holds", async () => {
  await openActivities("0");
  expect(statuses()).toEqual(["Not Submitted", "Pending", "Upcoming"]);
  expect(text("#activity_170002 h2")).toBe("Angles in your room from subskill Angles and Turns");
  expect(text("#activity_170002 dl")).toMatch(/^Start Date: \d\d\/\d\d\/\d{4} End Date: .* Due On: /);
  await choose("1");
  expect(statuses()).toEqual(["Completed", "Submitted"]);
  await choose("");
  edition.PROJECT_TITLE = "tavrosk";
  // Opened without a status, the list keeps the empty filter chosen last, so finished and open
  // tasks stand together. Under this title the open ones read Due or Past Due instead of Pending.
  await openActivities();
  expect(statuses()).toEqual(["Completed", "Due", "Not Submitted", "Past Due", "Submitted", "Upcoming"]);
});

test("an expired or upcoming row opens nothing and leaves no indicator", async () => {
  await openActivities();
  // Set only after the list is open, so that it records nothing but what the taps cause.
  const load = vi.spyOn(CONTROLLER, "loadView");
  tap("#activity_170005");
  expect(message()).toBe("");
  tap("#activity_170004");
  expect(message()).toMatch(/^This activity ended on \w{3} \w{3} \d\d \d{4} /);
  expect([load.mock.calls, byId("flash_iframe"), phone.shown.progress]).toEqual([[], null, undefined]);
  // Month 11 is December, since Date counts months from 0; the division turns milliseconds into
  // the seconds that the function takes.
  expect(fullTimeText(new Date(2026, 11, 1, 14, 30).getTime() / 1000)).toBe("Tue Dec 01 2026 14:30:00 PM");

  press("OK");
  // Its time has run out since the portal last looked.
  const late = { task_nid: "7", task_type: "watch video", status: 0, end_timestamp: 1000, video_nid: "22101" };
  answer("/api/getactivitiesofuser", [late]);
  await openActivities();
  tap("#activity_7");
  expect(message()).toMatch(/^This activity ended on /);
});

test("a quiz that was begun in time goes on after its task has expired", async () => {
  // An end time of 1000 lies in January 1970, so the task has expired whatever today's date is.
  const task = { task_nid: "7", task_type: "take assessment", status: 2, end_timestamp: 1000, quiz_nid: "221030" };
  answer("/api/getactivitiesofuser", [task]);
  await openActivities();
  tap("#activity_7");
  expect(message()).toMatch(/^This activity ended on /);
  press("OK");
  const begun = { result_id: "temp_quiz_221030_1", nid: "221030", uid: "9001", is_evaluated: "" };
  saveRecord("quiz_result", begun.result_id, begun);
  // The quiz finds its begun result through this relation. The list isn't opened again before the
  // next tap, so the row must look for the result when tapped.
  Platform.addRelation("activity", begun.nid, "quiz_result", begun.result_id);
  tap("#activity_7");
  await shown("Practicequiz");
});

test("an assignment goes by its sub-skill's title, whatever signs that has", async () => {
  const assignment = { task_nid: "7", task_type: "assignment", status: 0, assg_nid: "170002", course_title: "Is a<b?" };
  answer("/api/getactivitiesofuser", [assignment]);
  await openActivities();
  tap("#activity_7");
  expect(text(".title_text")).toBe("Is a<b?");
});

test("the list is that of the active group where the edition says so; a 403 leads to the sign-in at the portal", async () => {
  switches.GROUP_SPECIFIC_DATA = "true";
  CONTROLLER.setVariable("activegroupid", "12");
  await openActivities();
  expect(text(".activity h2")).not.toContain("Angles");
  expect(byId("activity_170006")).not.toBeNull();
  // A body that isn't the expected data gives a notice in the list, unlike the 403 below, which
  // ends the session.
  answer("/api/getactivitiesofuser", "<html>");
  await openActivities();
  expect(text(".notice")).toContain("Something went wrong.");
  answer("/api/getactivitiesofuser", "", 403);
  // openActivities would wait for a list that gives way to the sign-in, so the view is opened
  // directly.
  await open("MyActivities", "0");
  await shown("Signin");
  expect(storedRecord("currentuser", 1)).toMatchObject({ loginRequiredOnline: true });
});

test("a sub-skill's assignments are filtered, their titles run nothing, and Back leads to the sub-skill", async () => {
  CONTROLLER.setVariables({ activecatid: "71", activegroupid: "11" });
  await open("Course", "22");
  await shown("Course");
  await open("Assignment");
  await shown("Assignment");
  expect(all("#assignment_list .row")).toHaveLength(4);
  await choose("1");
  expect(text("#assignment_list .row")).toMatch(/^The hands of a clock Starts On : [\d/]+ Submitted On : [\d/]+$/);

  answer("/api/getalluserassignment", [
    { nid: "7", title: "<b onclick=a()>Ramp</b>", attempt_status: 0, start_date: 1 },
  ]);
  await choose("0");
  tap("#assignment_7");
  // The harmless tag stays, but its handler must be gone before the title enters the page.
  expect(all(".title_text")[0].innerHTML).toBe("<b>Ramp</b>");
  // The cid of 22 is the sub-skill opened above. The address is nested in another one, hence the
  // decoding.
  expect(decodeURIComponent(byId("flash_iframe")?.getAttribute("src") ?? "")).toContain(
    "attempt?nid=7&cid=22&dialog=true",
  );
  handleBackClick();
  await shown("Course");
  await vi.waitUntil(() => byId("chapter_content_wrapper"));

  for (const path of ["/api/getalluserassignment", "/api/user/isloggedin"]) answer(path, "", 403);
  await open("Assignment");
  await shown("Signin");
});

test("the portal takes an answer only while the assignment is open", () => {
  const send = (nid: string) => portalPost("/assignment/user/attempt", { nid }, { answer: "<Mine>\nToo" }).text;
  // The answer comes back with its angle brackets as entities and its line break as a tag, so it
  // is shown as text.
  expect(send("170002")).toMatch(/Submitted on .*&#60;Mine&#62;<br>Too/);
  for (const nid of ["170003", "170004", "170005"]) expect(send(nid)).not.toContain("Mine");
});

test("all quizzes stand by sub-skill with true attempts; one opens and leads back, unless a tab has left the list", async () => {
  await open("ListAllQuizzes");
  await shown("ListAllQuizzes");
  expect(text("#quiz_nid221030 .quiz_attempts")).toMatch(/^Attempted 1 /);
  const quiz = (nid: string, takes: string, attempts_count: string) => ({
    nid,
    type: "practice",
    takes,
    attempts_count,
  });
  const quizes = [quiz("221030", "10", "3"), quiz("2", "5", ""), quiz("3", "0", "2"), quiz("4", "", "1")];
  // The first group has neither title nor quizzes, yet it gets the heading "Other Quizzes" and
  // counts in the numbering, which makes Angles number 2.
  answer("/api/getallsubskillactivity", [{ quizes: [] }, { course_title: "Angles", quizes }]);
  saveRecord("activity", "221030", "");
  await open("ListAllQuizzes");
  await shown("ListAllQuizzes");
  expect(text("#all_quizzes h2")).toBe("Other Quizzes; 2. Angles");
  // An empty count reads as 0 of 5, takes of "0" means no limit and gives "2 time(s)", and without
  // takes the text stays empty.
  expect(text(".quiz_attempts")).toBe("Attempted 3 of 10; Attempted 0 of 5; Attempted 2 time(s); ");

  tap(".quiz_list_atag");
  await shown("Practicequiz");
  handleBackClick();
  await shown("ListAllQuizzes");
  tap("#hamburger_menu_icon");
  await shown("RightMenu");
  // Leaving by the menu must clear this variable, or Back from a quiz opened later could still
  // lead to the list.
  expect([all("#content_wrapper .homemenu_li").length > 0, CONTROLLER.getVariable("listallquizzes")]).toEqual([
    true,
    "",
  ]);
});

test("a quiz that stands twice opens from both rows; one that the portal doesn't give isn't made up", async () => {
  const quizes = [{ nid: "7", type: "practice" }];
  answer("/api/getallsubskillactivity", [{ quizes }, { quizes }]);
  await open("ListAllQuizzes");
  await shown("ListAllQuizzes");
  // Both rows carry the same nid, so the second is picked by position and not by id.
  all(".quiz_list_atag")[1].click();
  await vi.waitFor(() => expect(message()).toBe("Something went wrong. Please try again later."));
  expect(storedRecord("activity", "7")).toBeUndefined();
});

test("a quiz downloads; a press of seven seconds offers it again, but offline its only copy stays", async () => {
  const pressFor = (milliseconds: number): void => {
    // The length of a press is taken from Date.now at both touches, so a faked clock gives seven
    // seconds without waiting.
    const clock = vi.spyOn(Date, "now").mockReturnValue(1);
    byId("quiz_nid221030")?.dispatchEvent(new Event("touchstart"));
    clock.mockReturnValue(1 + milliseconds);
    byId("quiz_nid221030")?.dispatchEvent(new Event("touchend"));
    clock.mockRestore();
  };
  await open("ListAllQuizzes");
  await shown("ListAllQuizzes");
  tap("#quiz_nid221030 .download_button");
  await vi.waitUntil(() => Platform.isFileAvailableInInternalMemory("221030"));
  phone.online = false;
  // One millisecond short of the limit offers nothing; exactly 7000 already does.
  pressFor(6999);
  expect(message()).toBe("");
  pressFor(7000);
  press("Re-Download");
  // The network has to be checked before the old file is removed, or the student would be left
  // with no copy.
  expect([message(), Platform.isFileAvailableInInternalMemory("221030")]).toEqual(["Internet is required.", true]);
});
