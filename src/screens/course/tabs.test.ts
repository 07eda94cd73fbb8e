/*
 * Runs a sub-skill with its tabs in the whole app on a simulated phone: which tabs show, what a
 * tap or a swipe does, how refusals look and where going back leads. `openTabs` enters the
 * sub-skill and waits until progress is gone; tests then change the network, the product or stored
 * records and act on the page. Most expectations pair the message told with the tab that is still
 * chosen, because a refused tab must leave the present one standing. Switches and state are shared
 * objects, so each test sets what it needs on top of the common preparation.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { chooseGeneric, open, startSignedIn } from "../../../test/app";
import { message, press, swipe, tap, text } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { readRecord, saveRecord, saveTree } from "../../../test/records";
import { handleBackClick } from "../../core/back";
import { CONTROLLER } from "../../core/controller";
import { all, byId } from "../../core/dom";
import type { WorkoutType } from "../../core/records";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { switches } from "../../edition/switches";
import type { ViewedItem } from "../../host/contract";
import { callQuizListView } from "../../shell/openers";
import { chosenTab } from "../../widgets/tab-strip";
import { bindReDownloadEbookClick } from "./downloads";
import { withSeenState } from "./workouts";

/**
 * `BRIDGE` has workouts, books, activities and documents; `GARDEN` has workouts only, so a test
 * can add just the content it is about. `LICENCE` is a workout of `BRIDGE` that holds a collection
 * of tests.
 */
const [BRIDGE, GARDEN, BOOK, QUIZ, LICENCE] = ["18010", "18040", "18010161", "180101030", "180300"];

beforeEach(() => {
  chooseGeneric();
  // These tabs are off so that the tab strip depends on the stored content alone. Tests about
  // forum or tasks turn theirs on before opening.
  Object.assign(switches, { FORUM_ENABLE: "false", TASK_ENABLED: "false", SHOW_ASSIGNMENT_TAB: "false" });
  startSignedIn();
  CONTROLLER.setVariables({ activecatid: "180001", activegroupid: "11", previousView: "" });
});
// Spies on the controller and the platform would otherwise reach into the following tests.
afterEach(() => vi.restoreAllMocks());

const settled = () => vi.waitUntil(() => !phone.shown.progress);
/**
 * The name of the view can change before its content has loaded, so both conditions are needed.
 */
const shown = (view: string) => vi.waitUntil(() => CONTROLLER.activeViewName === view && !phone.shown.progress);

async function openTabs(courseid = BRIDGE): Promise<void> {
  await open("Course", courseid);
  await settled();
}

test.each([
  ["false", 1],
  ["true", 0],
] as const)("with the last seen workout hidden: %s, there are %i ways back to it", async (hidden, count) => {
  switches.HIDE_LAST_SEEN_CONTENT = hidden;
  await openTabs();
  expect(all("#video_image_wrapper")).toHaveLength(count);
});

// The two ways ask for the schedule separately: the picture through `passesGates`, the download
// button through the condition given when its row is bound. The first message is closed so that
// the second can't be mistaken for it.
test("a module that isn't open today gives neither its video nor a download", async () => {
  CONTROLLER.setVariable("activecatid", "71");
  await openTabs("33");
  for (const way of ["#video_image_wrapper", ".item_row .download_button"]) {
    tap(way);
    expect(message()).toContain("The content is scheduled");
    press("OK");
  }
});

// Order matters: a view after a completion puts a video back to "inprogress". A document has no
// middle state, so one view completes it, while an assessment that was only viewed is in progress.
test.each<[WorkoutType, string[], string]>([
  ["Video", ["viewed"], "inprogress"],
  ["Video", ["viewed", "completed"], "completed"],
  ["Video", ["completed", "viewed", "null"], "inprogress"],
  ["Assessment", ["viewed"], "inprogress"],
  ["Document", ["viewed"], "completed"],
  ["Document", [], "false"],
])("a %s with the records %j is seen: %s", (type, statuses, seen) => {
  const item = { nid: "41", title: "", type, source: "Upload" } as const;
  // Only the two fields that decide the state are given, hence the cast.
  const history = statuses.map((status) => ({ resourceid: "41", status }) as ViewedItem);
  expect(withSeenState([item], history)[0].seen).toBe(seen);
});

// `GARDEN` shows that tabs without content are left out, `BRIDGE` that those with content appear
// in their fixed order.
test("only tabs with content show, above the modules with their notes and workouts", async () => {
  await openTabs(GARDEN);
  expect(text("[role=tab]")).toBe("Workouts");
  await openTabs();
  expect(text("[role=tab]")).toBe("Workouts; eBooks; Activities; Documents");
  expect(text(".list_heading")).toBe("1. Plan your bridge; 2. Build and test it");
  // The pattern is anchored at the start only; the rows after the third are left open.
  expect(text(".resource_row")).toMatch(/^Angles in a plan 00:43; Shapes that hold 1 Pages; Strong or wobbly\?;/);
  expect(text("#video_image_wrapper")).toBe("Get Started Angles in a plan 00:43");
  tap(".chap_desc_read_more");
  expect(all("#chapter_description p")).toHaveLength(2);
});

// Two settings of the edition lead to two different calls of the platform, both with the same four
// arguments and no type.
test.each([
  [{ PLATFORM_VERSION: 3 }, "getVideoViewHistory"],
  [{ VIDEOVIEW_HISTORY_VERSION: "2.0" }, "getVideoViewHistoryByType"],
] as const)("with %j what the batch has seen is read by %s, without a type", async (values, operation) => {
  Object.assign(edition, values);
  Object.assign(switches, { GET_VVH_BY_USER_GROUPS: "true", SHOW_VIDEO_AT_COURSE_PAGE: "false" });
  CONTROLLER.setVariables({ activecatid: "71", activebatchid: "11" });
  // The spy must stand before the sub-skill opens, since the history is read while it loads. It
  // still calls through, so the completed marks come from real records.
  const read = vi.spyOn(phone.Platform, operation);
  await openTabs("22");
  expect(read).toHaveBeenCalledWith(state.OBJECT_USER_ID, "11", "22", "course");
  expect(all("[data-seen=completed]")).toHaveLength(4);
  expect([all(".category_image_wrapper img").length, byId("video_image_wrapper")]).toEqual([1, null]);
});

// A negative distance goes to the next tab, a positive one to the tab before. At the first tab a
// positive swipe has nowhere to go.
test("swipes go from tab to tab, and one that is refused leaves the tab as it was", async () => {
  switches.FORUM_ENABLE = "true";
  // With this activity and the forum switch the strip is workouts, activities, forum.
  saveTree({ subskill: GARDEN, activity: QUIZ });
  await openTabs(GARDEN);
  swipe("#chapter_content_wrapper", 100);
  expect(chosenTab()).toBe("videos");
  swipe("#chapter_content_wrapper", -100);
  // The forum needs a network, the activities already shown don't. The refused swipe must
  // therefore keep both the chosen tab and its list of one activity.
  phone.online = false;
  swipe("#chapter_content_wrapper", -100);
  expect([message(), chosenTab(), all(".quiz_list_atag").length]).toEqual(["Internet is required.", "quiz_tab", 1]);
  swipe("#chapter_content_wrapper", 100);
  await vi.waitUntil(() => byId("topic_contentpanel"));

  phone.online = true;
  tap("#forum");
  await shown("ForumTopics");
  // A form opened from the forum isn't a tab's panel, so a swipe inside it changes nothing; the
  // list of assignments is one and does react.
  CONTROLLER.loadView("PostQuestion");
  await vi.waitUntil(() => byId("question_text"));
  swipe(".forum_form", 100);
  expect(chosenTab()).toBe("forum");
  CONTROLLER.loadView("Assignment");
  await vi.waitUntil(() => byId("assignment_status_filter"));
  swipe("#assignment_list", 100);
  await vi.waitUntil(() => chosenTab() !== "forum");
});

test("activities are listed with their counted questions, start, and lead back to their tab", async () => {
  // Without a stored count the questions have to be counted when the list is drawn; the check
  // below shows that the result, 2, is stored again.
  saveRecord("activity", QUIZ, { ...readRecord<object>("activity", QUIZ), question_count: undefined });
  await openTabs();
  tap("#quiz_tab");
  expect(text("#quiz_wrapper")).toBe(
    "Practice Quiz 1 Strong or wobbly? 2 Questions New version Timed Exam 1 Bridge check 2 Questions New version",
  );
  expect(readRecord("activity", QUIZ)?.question_count).toBe(2);
  tap(".quiz_list_atag");
  await shown("Practicequiz");
  // Going back leaves an item, so the sub-skill reopens with the tab that was noted last.
  CONTROLLER.onBack();
  await vi.waitUntil(() => chosenTab() === "quiz_tab");
});

// An activity is enough for the tab to show, but without questions it refuses, and the workouts
// stay chosen.
test("a tab whose activities have no questions says so", async () => {
  saveTree({ subskill: GARDEN, activity: { nid: "77", title: "Lost", type: "practice" } });
  await openTabs(GARDEN);
  tap("#quiz_tab");
  expect([message(), chosenTab()]).toEqual(["There are no activity under this subskill", "videos"]);
});

test("a programme without activities says so in its own words", async () => {
  saveTree({ subskill: GARDEN, activity: { nid: "77", title: "Lost", type: "practice" } });
  await openTabs(GARDEN);
  // The product is saved after the tabs have opened, so the tap itself must read it. The message
  // turns the title "Classic 6" into "Classic Program".
  saveRecord("userproducts", state.OBJECT_USER_ID, [{ title: "Classic 6", type: "course" }]);
  tap("#quiz_tab");
  expect(message()).toMatch(/^You have enrolled for Classic Program which does not include activity\. Please/);
});

// The product decides the reason: "online" streams everything and lacks the internet, "offline"
// reads from a card and is asked to insert it. Either way the workouts stay chosen.
test.each([
  ["online", "#ebooks", "Internet is required to view ebooks"],
  ["online", "#quiz_tab", "Internet is required."],
  ["offline", "#ebooks", "Please insert SD card and try again"],
  ["offline", "#quiz_tab", "Please insert SD card and try again"],
] as const)("without a network the product %s refuses %s", async (product, tab, told) => {
  await openTabs();
  // Changed only now, because the sub-skill has to load first.
  state.USER_PRODUCT_TYPE = product;
  phone.online = false;
  tap(tab);
  expect([message(), chosenTab()]).toEqual([told, "videos"]);
});

// For an online product the single book counts as at hand, so a tap opens it directly. A swipe
// asks for the list in any case, so that passing through the tabs doesn't throw the student into a
// book.
test("a single book that can be read opens at once, but not for a swipe", async () => {
  saveTree({ subskill: GARDEN, book: BOOK });
  state.USER_PRODUCT_TYPE = "online";
  await openTabs(GARDEN);
  swipe("#chapter_content_wrapper", -100);
  await shown("EbookList");
  tap("#ebooks");
  await shown("BookItem");
});

test("an activity is downloaded from its tab, and then offered again", async () => {
  await openTabs();
  tap("#quiz_tab");
  tap(".download_button");
  // Status 1 is what a finished download gives; only then does the same button offer to download
  // again or delete.
  await vi.waitUntil(() => CONTROLLER.getService("ContentUtils").checkResourceDownloadStatus(QUIZ, "activity") === 1);
  await settled();
  tap(".download_button");
  await vi.waitFor(() => expect(message()).toBe("Are you sure, you want to re-download or delete this activity?"));
});

// Follows one book through its states: arriving, paused and resumed, stored, deleted. `BRIDGE` has
// two books, so the tab shows the list and the button can be watched.
test("a book is refused while it downloads, then opens without a network and is deleted", async () => {
  const fetched = phone.fetched;
  // The promise runs its function at once, so `arrive` is the real release before anything is
  // fetched. Until it is called, the wrapped `fetched` holds replies back and the download stays
  // in progress.
  let arrive = () => {};
  const arrival = new Promise<void>((done) => (arrive = done));
  phone.fetched = (...request) => arrival.then(() => fetched(...request));
  // Looked up anew at each call, since the list is drawn again after coming back from the book.
  const button = () => document.querySelector(".download_button")?.classList;
  await openTabs();
  tap("#ebooks");
  await shown("EbookList");
  expect(text(".ebook-title-wrapper")).toBe("1 A builder's words 4 Pages; 2 Patterns to cut out 2 Pages");
  tap(".download_button");
  await vi.waitUntil(() => button()?.contains("inprogress"));
  tap(".ebook-title-wrapper");
  expect(message()).toBe("File download is in progress.");
  press("OK");
  // The button offers the opposite of the present state: first "Pause", and after that "Resume".
  for (const action of ["Pause", "Resume"]) {
    tap(".download_button");
    await vi.waitFor(() => expect(text("dialog button")).toContain(action));
    press(action);
  }

  arrive();
  await vi.waitUntil(() => CONTROLLER.getService("ContentUtils").checkResourceDownloadStatus(BOOK, "book") === 1);
  // Without a network only the stored copy can open.
  phone.online = false;
  tap(".ebook-title-wrapper");
  await shown("BookItem");
  phone.online = true;
  CONTROLLER.onBack();
  await shown("EbookList");
  tap(".download_button");
  await vi.waitUntil(message);
  press("Delete");
  expect(button()?.contains("download")).toBe(true);
});

// The same call asks for two different things: outside the subscription it tells so, inside it
// asks whether to download again.
test("a book is fetched again only within a subscription", () => {
  bindReDownloadEbookClick(BOOK, BRIDGE, "180001");
  expect(message()).toContain("not subscribed");
  press("Cancel");
  bindReDownloadEbookClick("22161", "22", "71");
  expect(message()).toBe("Are you sure, you want to re-download this file?");
});

// Going back reopens the sub-skill on its workouts and then activates the noted tab. The tasks
// need a network, so without one that step is refused and the workouts remain. A notification
// starts with the workouts.
test.each([
  ["Back", true, handleBackClick, "task_tab"],
  ["Back without a network", false, handleBackClick, "videos"],
  ["a notification", true, () => callQuizListView("?sid=32&cat_id=171"), "videos"],
] as const)("%s after a task, online: %s, opens the sub-skill with its tab", async (_way, online, leave, tab) => {
  switches.TASK_ENABLED = "true";
  CONTROLLER.setVariable("activecatid", "71");
  await openTabs("22");
  tap("#task_tab");
  await shown("ListTask");
  // An id that begins with a digit can't be written as a `#` selector without escaping.
  tap("[id='190103']");
  await shown("Practicequiz");
  // The network changes only once the task is open, so it affects nothing but the way back.
  phone.online = online;
  leave();
  await vi.waitUntil(() => CONTROLLER.activeViewName !== "Practicequiz");
  await settled();
  expect(chosenTab()).toBe(tab);
});

// Both results belong to another user, so the attempts must stay 0 of 2 although the results are
// related to the collection.
test("a collection of tests starts its next activity, whatever others have done on this phone", async () => {
  for (const id of ["1", "2"]) {
    saveRecord("quiz_result", id, { result_id: id, nid: "180301", uid: "9002" });
    Platform.addRelation("test_collection", "180303", "quiz_result", id);
  }
  await openTabs();
  // Replaced only after the tabs have opened, which needs the real method. From here on loading is
  // recorded but no screen changes.
  const loadView = vi.spyOn(CONTROLLER, "loadView").mockReturnValue();
  tap(`#resource_${LICENCE}`);
  await settled();
  expect(loadView).toHaveBeenCalledWith("Resource", expect.objectContaining({ resourceid: LICENCE, quizid: "180301" }));
  expect([state.TEST_COLLECTION_USER_ATTEMPTS, state.TEST_COLLECTION_MAX_ATTEMPTS]).toEqual([0, 2]);
});

// The collection allows 2 attempts. With 2 used and no next quiz, a completed workout earns
// congratulations and an uncompleted one the message about the number of attempts. With 3 used,
// completion no longer matters, and with 2 used a named next quiz doesn't help either.
test.each([
  // the portal's reply, whether the workout is completed; then the start of the message
  [{ attempts: 0, quiznid: "" }, false, "There are no activitys added"],
  [{ attempts: 2, quiznid: "" }, true, "You have successfully completed"],
  [{ attempts: 2, quiznid: "" }, false, "You have crossed the number of attempts"],
  [{ attempts: 3, quiznid: "" }, true, "You have crossed the number of attempts"],
  [{ attempts: 2, quiznid: "180302" }, false, "You have crossed the number of attempts"],
  [{ attempts: 0, quiznid: "unknown" }, false, "There is some problem while starting"],
  [undefined, false, "There is some problem while starting"],
])("a collection at %j, completed: %s, says: %s", async (reply, isCompleted, said) => {
  const view = { uid: state.OBJECT_USER_ID, resourceid: LICENCE, starttime: 1, session: "1", status: "completed" };
  if (isCompleted) Platform.addOrUpdateVideoViewHistory(JSON.stringify(view));
  // A missing reply stands for a portal that fails, with status 500; it must end in the same
  // message as an unknown quiz.
  answer("/api/downloadworkout", [reply], reply ? 200 : 500);
  await openTabs();
  tap(`#resource_${LICENCE}`);
  await settled();
  expect(message()).toContain(said);
});

// The refusal has to come before the collection's record is written, so nothing may be found under
// its id afterwards.
test("without a network a collection stores nothing", async () => {
  await openTabs();
  phone.online = false;
  tap(`#resource_${LICENCE}`);
  await settled();
  expect([message(), readRecord("test_collection", "180303")]).toEqual(["Internet is required.", undefined]);
});
