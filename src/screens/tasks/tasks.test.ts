/*
 * Runs the task screens inside the whole app, with a simulated phone and prepared portal answers.
 * Each test starts signed in with the same group, category and course, opens the list and taps as
 * a student would. The checks look at the page, the active view, the last message and the tasks
 * that the service reports as completed. Together they cover which tasks become completed, what
 * the filter shows, and how failures and refusals end.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { chooseGeneric, open, startSignedIn } from "../../../test/app";
import { expectCleanConsole, message, tap, text } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { quizCalled } from "../../../test/quiz";
import { saveRecord } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import { all } from "../../core/dom";
import { state } from "../../core/state";
import {
  ERROR_MESSAGE,
  FILE_NOT_AVAILABLE_AND_DOWNLOAD,
  INTERNET_ERROR,
  QUIZ_END_DATE_ERROR_MESSAGE,
  RESOURCE_ERROR,
} from "../../edition/messages";
import { COMPLETED, getAllTasksonStatus } from "../../services/task/task-service";
import { QuizView } from "../quiz/quiz-view";
import { filterOnDate } from "./list-task-view";

const [VIDEO, DOCUMENT, QUIZ] = ["190101", "190102", "190103"];

beforeEach(() => {
  chooseGeneric();
  startSignedIn();
  CONTROLLER.setVariables({ activegroupid: "11", activecatid: "71", activecourseid: "22", previousView: "HomePage" });
});

/**
 * Resolves once no progress display is up, so the steps that follow don't meet a half-drawn list.
 */
const settled = () => vi.waitUntil(() => !phone.shown.progress);
/**
 * As text, the whole reply can be searched for a task's id without regard to its structure.
 */
const completed = () => JSON.stringify(getAllTasksonStatus(COMPLETED, "22"));

async function openTasks(): Promise<void> {
  await open("ListTask");
  await settled();
}

async function tapTask(id: string): Promise<void> {
  // The ids of tasks begin with a digit, which a plain `#` selector doesn't allow, hence the
  // attribute form. It also serves for the filter's entries.
  tap(`[id="${id}"]`);
  await settled();
}

test.each([
  [DOCUMENT, "BookItem"],
  [QUIZ, "Practicequiz"],
])("opening the pending task %s completes it, for this student only", async (id, view) => {
  await openTasks();
  expect(text("h1, #my_tasks, .task_type_title")).toBe("Tasks; Pending Tasks; Watch Content; Watch Content; Take Quiz");
  await tapTask(id);
  await vi.waitUntil(() => CONTROLLER.activeViewName === view);
  // Completion may be recorded after the view has changed, so this check is repeated until it
  // holds.
  await vi.waitFor(() => expect(completed()).toContain(id));
  // Another student on the same device must see no completed tasks, which shows that the record is
  // kept for each student separately.
  startSignedIn("lena@school.test");
  expect(completed()).toBe('{"tasks":[]}');
});

test.each([
  ["Resource", { type: "Scorm 1.2" }],
  ["Resource", { type: "html", description: "Read me" }],
  ["Resource", { type: "Document", filetype: "docx" }],
  ["Practicequiz", { type: "Assessment", url: "221030" }],
])("%s shows the task's item as its sub-skill does: %j", async (view, item) => {
  // Puts a different item behind the document task, so one task can stand for several kinds of
  // content. Only the fields in `item` vary between the cases.
  saveRecord("workout", "22102", { nid: "22102", title: "Set", source: "Upload", ...item });
  await openTasks();
  await tapTask(DOCUMENT);
  await vi.waitUntil(() => CONTROLLER.activeViewName === view);
  await vi.waitFor(() => expect(completed()).toContain(DOCUMENT));
  expect(text(".title-overlay-inner")).toBe("Set");
});

test("the filter shows tasks by their state, and an upcoming one opens nothing", async () => {
  await openTasks();
  tap("#tasklist_list_header");
  // This Back should close the open filter and nothing else; the list stays, and the next step
  // still uses it.
  CONTROLLER.onBack();
  expect(all("#task_list_wrapper.hidden")).toHaveLength(1);
  await tapTask("upcoming-tasks");
  expect([text("#my_tasks"), all(".task_detail_wrapper").length]).toEqual(["Upcoming Tasks", 3]);
  tap(".task_detail_wrapper");
  // Checked straight after the tap, without waiting: an upcoming task must not even start the
  // progress display.
  expect(phone.shown.progress).toBeUndefined();
  filterOnDate("twodays-tasks");
  // Of the tasks in the test data, only the video is due within two days and not expired.
  expect(all(".task_detail_wrapper").map(({ id }) => id)).toEqual([VIDEO]);
});

test("a video without a file and a quiz that has closed stay pending", async () => {
  answer("/api/downloadworkout", [], 404);
  // The closing time is in seconds, so 1000 lies in 1970 and the quiz has long closed;
  // `quiz_always` of "0" keeps that date in force.
  quizCalled("Name the angle", { quiz_always: "0", quiz_close: "1000" });
  await openTasks();
  await tapTask(VIDEO);
  expect(message().slice(0, 30)).toBe(RESOURCE_ERROR.slice(0, 30));
  await tapTask(QUIZ);
  expect(message()).toBe(QUIZ_END_DATE_ERROR_MESSAGE);
  // Neither id may appear among the completed tasks, since both attempts ended in a message and
  // not in content.
  expect(completed()).not.toMatch(new RegExp(`${VIDEO}|${QUIZ}`));
});

test.each([VIDEO, DOCUMENT])(
  "with a product for use offline, the task %s offers the file that it lacks",
  async (id) => {
    state.USER_PRODUCT_TYPE = "offline";
    await openTasks();
    await tapTask(id);
    expect(message()).toBe(FILE_NOT_AVAILABLE_AND_DOWNLOAD);
  },
);

test.each([
  [401, "UnsubscribedResource"],
  [403, "Signin"],
])("a video that the portal answers with %i leads to %s", async (status, view) => {
  answer("/api/downloadworkout", [], status);
  await openTasks();
  await tapTask(VIDEO);
  await vi.waitUntil(() => CONTROLLER.activeViewName === view);
});

test.each([
  ["no network", 200, INTERNET_ERROR, ""],
  ["a failure", 500, ERROR_MESSAGE, "No Tasks"],
  ["no JSON", 200, "", "No Tasks"],
])("the list after %s", async (fault, status, said, shown) => {
  answer("/api/gettaskofuser", "<html>", status);
  // Without a network the message appears and no list is drawn, so the notice is empty. The other
  // two faults still draw a list, which says that there are no tasks.
  phone.online = fault !== "no network";
  await openTasks();
  expect([message(), text(".notice")]).toEqual([said, shown]);
});

test("the form of a new task offers the skills that the student's products cover", async () => {
  expectCleanConsole();
  await open("CreateTask");
  expect(text("#select_category option")).toContain("Maths");
  // The second group has no skills to offer, so the form must still open, with an empty choice and
  // a clean console.
  CONTROLLER.setVariable("activegroupid", "13");
  await open("CreateTask");
  expect(text("#select_category option")).toBe("");
});

test.each(["/api/gettaskofuser", "/api/task/update"])("an ended session at %s leads to the sign-in", async (path) => {
  const leavesQuiz = vi.spyOn(QuizView.prototype, "onBack");
  answer(path, [], 403);
  await openTasks();
  // The list's own request already fails for the first path; the update is only sent when a task
  // is opened, so the second path needs a tap.
  if (path === "/api/task/update") await tapTask(QUIZ);
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Signin");
  // The way to the sign-in must not pass through the quiz's own Back handling, which the spy would
  // have noticed.
  expect(leavesQuiz).not.toHaveBeenCalled();
});
