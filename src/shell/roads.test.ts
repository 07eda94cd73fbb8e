/*
 * Walks the different roads to one and the same test and records which gates stop each of them. A
 * round closes a single gate, takes the road and waits for either a message or the quiz. The
 * gate's name, or a dash if the quiz came up all the same, is added to a list that must match the
 * row of the table. Gates are closed in the stored records or in the portal's answer, so each has
 * to be opened again before the next round.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { chooseGeneric, open, startSignedIn } from "../../test/app";
import { message, tap } from "../../test/page";
import { answerWith, phone, schoolPortal } from "../../test/phone";
import { readRecord, saveRecord, saveTree } from "../../test/records";
import { CONTROLLER } from "../core/controller";
import { closeDialog } from "../core/dialogs";
import { state } from "../core/state";
import { handleAndroidNotificationClick } from "./openers";
import { watchContent } from "./task-content";

const QUIZ = "221030";
const PLACE = { catid: "71", groupid: "11", courseid: "7", chapterid: "8" };

/** A module with a test between two pages, and a module before it. The test is a supporting document too. */
beforeEach(() => {
  chooseGeneric();
  startSignedIn();
  const page = { title: "Page", type: "html", description: "Read me" };
  // One record serves as workout and as supporting document, so both roads end at number 42, whose
  // url names the activity.
  const supportdocs = { nid: "42", title: "Zebras", type: "Assessment", url: QUIZ };
  const workout = [{ nid: "41", ...page }, supportdocs, { nid: "43", ...page }];
  // With learning_flow "0" the turn gate stands open until GATES sets it to "1" at the sub-skill.
  const branch = { group: "11", skill: "71", subskill: { nid: "7", learning_flow: "0" } };
  saveTree({ ...branch, module: "6", workout: { nid: "40", ...page } });
  saveTree({ ...branch, module: { nid: "8", learning_flow: "0" }, workout, supportdocs });
  CONTROLLER.setVariables({ activecatid: "71", activegroupid: "11" });
});

/** What closes each gate before the test, and then opens it again. */
const GATES = {
  turn: () => change("subskill", "7", { learning_flow: "1" }),
  day: () => change("batch_schedule", "11", { subskill: [{ nid: "7", module: [{ nid: "8", end_date: 1000 }] }] }),
  file() {
    // checkResourceStatus takes a 401 for a missing subscription and refuses the item.
    answerWith("/api/downloadworkout", () => ({ status: 401 }));
    return () => answerWith("/api/downloadworkout", (request) => schoolPortal()(request));
  },
  // quiz_always has to be "0" as well: at "1" the closing time isn't looked at. 1000 counts
  // seconds since 1970 and is long past.
  time: () => change("activity", QUIZ, { quiz_always: "0", quiz_close: "1000" }),
};

/**
 * Keeps the record as it was, and the returned function stores that one again, so no changed field
 * stays behind.
 */
function change(type: string, nid: string, fields: object): () => void {
  const record = readRecord(type, nid);
  saveRecord(type, nid, { ...record, ...fields });
  return () => saveRecord(type, nid, record);
}

async function tapOn(selector: string): Promise<void> {
  await vi.waitUntil(() => !phone.shown.progress && document.querySelector(selector));
  tap(selector);
}

async function move(resourceid: string, arrow: string): Promise<void> {
  await open("Resource", { ...PLACE, resourceid });
  await tapOn(arrow);
}

async function search(): Promise<void> {
  await open("Search", "zebra");
  await tapOn(".search_wrapper");
}

async function openDocument(): Promise<void> {
  tap("#test_tab");
  await tapOn(".docs_main_wrapper #resource_42");
}

async function openLastSeen(): Promise<void> {
  const place = { uid: state.OBJECT_USER_ID, courseid: "7", chapterid: "8", resourceid: "42" };
  const view = { ...place, session: "1", starttime: Date.now(), duration: 1, totalduration: 2 };
  Platform.addOrUpdateVideoViewHistory(JSON.stringify(view));
  // The view is stored before the course is drawn again, so that the screen can offer it.
  await open("Course", "7");
  await tapOn("#video_image_wrapper");
}

/** The test on its own is a card of the week, which no teacher has to open. */
async function openCard(): Promise<void> {
  const subskill = { nid: "9", title: "Test", price: "free" };
  saveTree({ group: "11", skill: "71", subskill, module: "10", workout: "42" });
  const path = { lp_id: "1", lp_title: "", title: "", program: "", uid: "9001", chapter_nid: ["9"] };
  CONTROLLER.setVariables({ activeLearningPath: path, featuresToDisable: ["Sub-Skill Enable/Disable"] });
  await open("Weeks");
  await tapOn(".week");
}

async function practise(): Promise<void> {
  // Hangs module 8 under another branch, so the test is reached outside sub-skill 7, on which the
  // gates of turn and day are set.
  saveTree({ group: "800", skill: "801", subskill: "802", module: "8" });
  state.OBJECT_USER_GROUPS_JSON.unshift({ nid: "800", title: "Freemium", type: "content" });
  await open("Vizi");
  await tapOn("#resource_42");
}

const notify = () =>
  handleAndroidNotificationClick({ c_type: "action", action_type: "video", action_data: { course: "7", video: "42" } });

// A new road to a workout gets its row. A dash stands for a gate that it passes by.
test.each<[string, string, () => unknown]>([
  ["the list", "turn day file time", () => tap("#resource_42")],
  ["the search", "turn day file time", search],
  ["the last seen", "turn day – time", openLastSeen],
  ["next", "turn – file time", () => move("41", ".res-next-icon")],
  ["previous", "– – file time", () => move("43", ".res-prev-icon")],
  ["the documents", "– – file time", openDocument],
  ["a card of the week", "– – file time", openCard],
  ["the practice workouts", "– – file time", practise],
  ["a notification", "– – file time", notify],
  ["a task", "– – file time", () => watchContent({ ...PLACE, resourceid: "42", taskid: "1", task_status: "0" })],
])("by %s a test is reached through the gates: %s", async (_road, gates, go) => {
  const asked: string[] = [];
  for (const [gate, close] of Object.entries(GATES)) {
    // Leaves the quiz of the round before; otherwise the wait after the road would end at once.
    await open("Course", "7");
    await vi.waitUntil(() => !phone.shown.progress);
    // Closed only after the course is drawn, so a list that is already on the page has to ask when
    // it is tapped.
    const reopen = close();
    await go();
    await vi.waitUntil(() => !phone.shown.progress && (message() || CONTROLLER.activeViewName === "Practicequiz"));
    asked.push(CONTROLLER.activeViewName === "Practicequiz" ? "–" : gate);
    // A message left standing would be taken for the next gate's.
    closeDialog(true);
    reopen();
  }
  expect(asked.join(" ")).toBe(gates);
});
