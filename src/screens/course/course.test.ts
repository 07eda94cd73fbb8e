/*
 * Runs the sub-skill's path against a simulated phone and sample records, from the drawing to
 * taps, downloads and the way back. Tests prepare records, switches and spies first where the
 * drawing depends on them, then open the path and wait for its progress bar to go. Where only the
 * tap matters, the network or the loading of views is changed after the opening. Outcomes are read
 * from the page, the message shown, or the calls that spies recorded.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { open, setForTest, startSignedIn } from "../../../test/app";
import { message } from "../../../test/page";
import { phone } from "../../../test/phone";
import { saveRecord, saveTree } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import { all, byId } from "../../core/dom";
import { state } from "../../core/state";
import { switches } from "../../edition/switches";

/** "Angles and Turns" of the sample school: a video, a page, a quiz, two worksheets and a test. */
const ANGLES = "22";

beforeEach(() => {
  startSignedIn();
  CONTROLLER.setVariables({ activecatid: "71", activegroupid: "11" });
});
// Spies sit on shared objects such as the controller and the platform, so one left in place would
// reach into the next test.
afterEach(() => vi.restoreAllMocks());

async function openPath(courseid = ANGLES): Promise<void> {
  await open("Course", courseid);
  // The path is drawn inside the progress wrapper; before the bar has gone there may be no rows to
  // look at.
  await vi.waitUntil(() => phone.shown.progress === undefined);
}

const node = (workout: string) => byId(`chapter_item_wrapper_${workout}`);

test("the path shows every workout and how far the student has come", async () => {
  await openPath();
  expect(all(".title_text")[0].textContent).toContain("Angles and Turns");
  expect(all(".title_text p")[0].textContent).toBe("6 Workouts");
  // Each ring is read as its label and the percentage in its style property, so "W5 0" is a
  // workout not yet done.
  const rings = all(".workout").map((ring) => `${ring.textContent} ${ring.style.getPropertyValue("--done")}`);
  expect(rings).toEqual(["W1 100", "W2 100", "W3 100", "W4 100", "W5 0", "W6 0"]);
  // Four workouts are complete, so the fifth is the one marked as next.
  expect(all(".next .workout")[0].textContent).toBe("W5");
});

test.each([
  // results in the order of the attempts; then the state of the disc and the stars that were earned
  [[["9", 0]], "submitted", 0],
  [[["9", 59]], "submitted", 1],
  [
    [
      ["9", 60],
      ["10", 100],
    ],
    "submitted",
    2,
  ],
  [[["9", 80]], "submitted", 3],
  [
    [
      ["9", 80],
      ["temp_11", 20],
    ],
    "attempted",
    undefined,
  ],
  [[], undefined, undefined],
] as const)("a test with the results %j is %s, with stars: %s", async (attempts, result, stars) => {
  const quiz_result = attempts.map(([result_id, score]) => ({ result_id, score }));
  // Has to be in place before the path opens, since the disc is drawn from these results. The
  // platform answers with JSON text, not with an object.
  vi.spyOn(phone.Platform, "getQuizResultsByUid").mockReturnValue(JSON.stringify({ quiz_result }));
  await openPath();
  const classes = ["submitted", "attempted"].filter((name) => node("22106")?.classList.contains(name));
  // Compares the whole list of matching classes, so a disc that had both states at once would
  // fail.
  expect(classes).toEqual(result ? [result] : []);
  const arc = node("22106")?.querySelector(".stars");
  // Gives undefined where no arc is drawn and 0 where an arc has no filled star. This separates an
  // unfinished attempt from a submitted score of 0.
  expect(arc?.querySelectorAll(".icon-star-filled").length).toBe(stars);
});

test.each([
  ["42", "There are no modules scheduled in this subskill."],
  ["77", "There are no modules with workout"],
])("without anything to do in sub-skill %s the student is told and returns to the week", async (course, text) => {
  // Gives sub-skill 77 a module but no workout, so it leads to the second message rather than the
  // one about scheduling.
  saveTree({ skill: "71", subskill: "77", module: "78" });
  CONTROLLER.setVariable("activeModule", "M1");
  await open("Course", course);
  // Replaced so that the return to the week is recorded without that screen being opened.
  const loadView = vi.spyOn(CONTROLLER, "loadView").mockReturnValue(undefined);
  await vi.waitUntil(message);
  expect(message()).toBe(text);
  expect(loadView).toHaveBeenCalledWith("Weeks", "M1");
});

test.each([
  // the sub-skill, its workout, whether there is a network; then the screen that opens or the start of the message
  [ANGLES, "22101", true, "Resource"],
  [ANGLES, "22102", true, "BookItem"],
  [ANGLES, "22103", true, "Resource"],
  [ANGLES, "22105", true, "BookItem"],
  [ANGLES, "22105", false, "Internet is required."],
  [ANGLES, "22106", false, "Internet is required."],
  ["33", "33101", true, "The content is scheduled to be available"],
  ["25", "25101", true, "You are not subscribed to this subskill"],
])("in sub-skill %s a tap on workout %s, network %s, leads to: %s", async (course, workout, online, result) => {
  await openPath(course);
  // Set after the path is drawn, so the missing network affects the tap alone.
  phone.online = online;
  const loadView = vi.spyOn(CONTROLLER, "loadView").mockReturnValue(undefined);
  byId(`resource_${workout}`)?.click();
  // A tap ends either in a screen or in a message, so whichever comes first ends the wait.
  await vi.waitUntil(() => loadView.mock.calls.length > 0 || message());
  await vi.waitUntil(() => phone.shown.progress === undefined);
  // Without a call to load a view, the message takes the view's place and there is no place to
  // check; one expectation then serves both outcomes.
  const [view, place] = loadView.mock.calls[0] ?? [message()];
  expect(view).toContain(result);
  // In the sample data a module's id is that of its sub-skill with a 1 behind it: "22" gives
  // "221".
  if (place) expect(place).toMatchObject({ courseid: course, chapterid: `${course}1` });
});

test("a document that is still on its way says so without a network, whatever its kind", async () => {
  saveRecord("workout", "22102", {
    nid: "22102",
    title: "Notes",
    type: "Document",
    source: "Upload",
    filetype: "docx",
  });
  await openPath();
  phone.online = false;
  // Put in after the drawing, so the tap meets a file that is on its way although the path was
  // drawn without that answer.
  vi.spyOn(Platform, "isContentAvailable").mockReturnValue(
    JSON.stringify({ filestatus: "In Progress", version: "new" }),
  );
  byId("resource_22102")?.click();
  await vi.waitUntil(() => message() && !phone.shown.progress);
  expect(message()).toBe("File download is in progress.");
});

test("an edition may track the sub-skill, and add its documents to the path as a bonus", async () => {
  setForTest(switches, { GA_ENABLED: "true", SHOW_BONUS_WORKOUTS: "true" });
  const trackScreen = vi.spyOn(Platform, "trackScreen");
  saveRecord("supportdocs", "990", { nid: "990", title: "More", type: "Document", source: "Upload", filetype: "pdf" });
  // Hangs the document on module 221 of the sub-skill; the saved record alone wouldn't place it on
  // the path.
  Platform.addRelation("module", "221", "supportdocs", "990");
  const asked = vi.spyOn(Platform, "isContentAvailable");
  await openPath();
  // The bonus document's file status must be asked for as well, not only that of the six workouts.
  expect(asked.mock.calls.map(([nid]) => nid)).toContain("990");
  expect(trackScreen).toHaveBeenCalledWith("subskill-Angles and Turns");
  expect(all(".title_text p")[0].textContent).toBe("6 Workouts | 1 Bonus");
  // The bonus is left out of the count of workouts but carries on their numbering, after W6.
  expect(all(".supportdocs .workout")[0].textContent).toBe("W7");
});

test("a quiz chosen on the path leads back to it, though a notification has opened something before", async () => {
  // Left over from an earlier notification; it must not divert the way back from the quiz.
  CONTROLLER.setVariable("notificationType", "action");
  await openPath();
  byId("resource_22103")?.click();
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Practicequiz");
  CONTROLLER.onBack();
  await vi.waitUntil(() => CONTROLLER.activeViewName !== "Practicequiz");
  expect(CONTROLLER.activeViewName).toBe("Course");
  await vi.waitUntil(() => phone.shown.progress === undefined);
});

test("an earlier step must be completed first where the sub-skill asks for the order", async () => {
  // The flow setting makes the order binding. W5 is still open in the sample data, so a tap on W6
  // has to be refused.
  saveRecord("subskill", ANGLES, { nid: ANGLES, title: "Angles", learning_flow: "1" });
  await openPath();
  byId("resource_22106")?.click();
  expect(message()).toContain("It is not yet time for you to view this section.");
});

test("a workout's file is downloaded beside its disc; an assessment's is that of its quiz", async () => {
  const downloadFile = vi.spyOn(phone.Platform, "downloadFile");
  await openPath();
  phone.online = false;
  // Looks the button up anew at each call, so a redrawn row can't leave the test with a stale
  // element.
  const button = (workout: string) => node(workout)?.querySelector<HTMLElement>(".download_button");
  button("22105")?.click();
  expect(message()).toBe("Internet is required.");

  phone.online = true;
  // A promise that never settles holds the download in its running state, so the button can be
  // seen in progress.
  phone.fetched = () => new Promise(() => {});
  for (const [workout, file] of [
    ["22105", "22105"],
    ["22106", "221060"],
  ]) {
    button(workout)?.click();
    await vi.waitUntil(() => button(workout)?.classList.contains("inprogress"));
    expect(downloadFile.mock.calls.map(([request]) => JSON.parse(request).objectid)).toContain(file);
  }
});

test("a tap goes by the file as it is now, not as the row last showed it; a title is text", async () => {
  saveRecord("subskill", ANGLES, { nid: ANGLES, title: "Is a<b? Sides & angles" });
  await openPath();
  expect(document.querySelector(".title_text")?.textContent).toContain("Is a<b? Sides & angles");
  const button = node("22105")?.querySelector<HTMLElement>(".download_button");
  button?.click();
  // The first tap must have put the file on the phone before the second, or the second would meet
  // a running download.
  await vi.waitUntil(() => Platform.isFileAvailableInInternalMemory("22105"));
  button?.click();
  // Repeats the expectation until it holds, because the dialog comes only after the progress
  // wrapper has run.
  await vi.waitFor(() => expect(message()).toContain("re-download or delete"));
});

test("the path is where it was left after a workout", async () => {
  await openPath();
  const content = byId("content_wrapper");
  if (content) content.scrollTop = 120;
  const loadView = vi.spyOn(CONTROLLER, "loadView").mockReturnValue(undefined);
  byId("resource_22101")?.click();
  // Checked straight after the click: the position is stored before the workout opens.
  expect(state.SCROLL_POSITION).toBe(120);
  await vi.waitUntil(() => loadView.mock.calls.length > 0);
  // The real method is back before the path is opened a second time.
  loadView.mockRestore();
  await openPath();
  // The stored position is used up by the drawing, while the page itself stands at 120 again.
  expect(state.SCROLL_POSITION).toBe("");
  expect(byId("content_wrapper")?.scrollTop).toBe(120);
});
