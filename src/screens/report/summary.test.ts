/*
 * Drives the report of a taken quiz through the page: the counts, the review that opens from them,
 * the contest of an answer and the Re-Attempt. Many of the tests open the report from a workout's
 * dashboard, tap or press, and read the texts that the document then holds. Screens may appear
 * late, so a step that opens one is mostly followed by a wait. Attempts and points are read from
 * the store before and after a step, to tell what it has changed.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { open, startSignedIn } from "../../../test/app";
import { message, press, tap, text } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { begin, choose, quizCalled, shown } from "../../../test/quiz";
import { enterPasscode, startReview } from "../../../test/teacher";
import { CONTROLLER } from "../../core/controller";
import { all, byId } from "../../core/dom";
import { state } from "../../core/state";
import { saveAttempt, storedAttempts } from "../../services/quiz/attempt-calls";
import { pastReport } from "../../services/quiz/past-report";
import { subskillQuizList } from "../../services/quiz/subskill-quizzes";
import { getUserInfo, storedPoints } from "../../services/user/profile";
import { makeRoomForQuiz } from "../../shell/begin-quiz";
import { raiseContest } from "../question/contest";
import { ReportView } from "./report-view";
import { ReviewOrder } from "./review-order";
import { SummaryView } from "./summary-view";

beforeEach(() => {
  startSignedIn();
  getUserInfo("student@school.test");
});

const MARKET = "12010";
/**
 * Tries again until the text holds the part, so it has to be awaited. A part is enough: "Correct"
 * is found in the counts whatever number stands before it.
 */
const shows = (selector: string, part: string) => vi.waitFor(() => expect(text(selector)).toContain(part));
/**
 * An SVG path has no click method, hence the event made by hand. It doesn't bubble, so a listener
 * for the bubbling phase must sit on the path itself.
 */
const tapSlice = () => document.querySelector("path.wrong")?.dispatchEvent(new MouseEvent("click"));
const attempts = () => storedAttempts(quizCalled("Market warm-up").nid);

async function openReport(index = 0): Promise<void> {
  await open("DashBoardQuiz", MARKET);
  tap(`.quiz_summary[data-index="${index}"]`);
  await shows(".counts", "Correct");
}

// The first expected value is what first gives, and one more follows for each press. Undefined
// means that the way has ended, and an empty list begins with 0. Turning round can give a place
// twice: after 1 and 3, back gives 3 again and only the next back gives 1, while from the last
// place, 6, back gives 3 at once.
test.each<[places: number[], presses: string, shown: (number | undefined)[]]>([
  [[1, 3, 6], "next next next", [1, 3, 6, undefined]],
  [[1, 3, 6], "next next back", [1, 3, 6, 3]],
  [[1, 3, 6], "next back back next", [1, 3, 3, 1, 3]],
  [[1, 3, 6], "back back", [1, 1, undefined]],
  [[4], "back back", [4, 4, undefined]],
  [[], "next", [0, undefined]],
])("the way through %j by %s", (places, presses, expected) => {
  const order = new ReviewOrder(places);
  const first = order.first();
  // The order remembers its position between calls, so the presses must run in sequence on one
  // object.
  const later = presses.split(" ").map((action) => order.getQuiznumberContext(action as "next" | "back"));
  expect([first, ...later]).toEqual(expected);
});

test("the red slice leads through the wrong answers and back to the report, and changes no record", async () => {
  const before = attempts();
  await openReport();
  tapSlice();
  // The wrong answers are questions 2, 4 and 7. The title counts within the whole quiz, not within
  // the group, so the review begins at 2/7 and not at 1/3.
  await shown("2/7");
  CONTROLLER.onBack();
  expect(text(".counts .wrong")).toBe("3Incorrect");
  tapSlice();
  await shown("2/7");
  expect(text(".title_text")).toBe("Incorrect Questions");
  expect([text(".wrongAnswer span"), text(".missed span")]).toEqual(["10 + 5 + 2", "10 + 5 + 5; 4 × 5"]);
  // This answer is contested already. A student sees that as a label, without the button that a
  // teacher gets.
  expect([text(".contest_wrapper:not(.hidden)"), byId("contest_button")]).toEqual(["Contested", null]);
  for (const title of ["4/7", "7/7"]) {
    press("Next");
    await shown(title);
  }
  // 7/7 is the last wrong answer, so Next ends the review and the report is back without a wait.
  press("Next");
  expect([text(".title_text"), text(".counts .wrong")]).toEqual(["Market warm-up", "3Incorrect"]);
  expect(attempts()).toEqual(before);
  CONTROLLER.onBack();
  await shows(".title_text", "Workouts Summary");
});

test("after a test Back leads from the review to the result and from there out; a contest is found under its new id", async () => {
  await open("HomePage");
  // The last Back of this test leads to the view named here, so it's set before the quiz begins.
  CONTROLLER.setVariables({ previousView: "Weeks", activeParentView: "" });
  const quiz = quizCalled("Bridge check");
  await begin(quiz);
  for (const title of ["1/2", "2/2"]) {
    await shown(title);
    choose("90°");
    press("Next");
  }
  await shows(".quiz_submit", "Submit");
  tap(".quiz_submit");
  await shows(".counts .wrong", "2");
  // A new attempt is stored under a temporary id at first. The contest must be raised after the id
  // has changed, and the attempt is read again below to get the new one.
  await vi.waitFor(() => expect(storedAttempts(quiz.nid)[0].result_id).not.toContain("temp"));
  const [quiz_result] = storedAttempts(quiz.nid);
  raiseContest({ question: quiz_result[0].question_result, quizAttrs: { ...quiz, quiz_result } } as never);

  tap(".counts .wrong");
  await shown("1/2");
  expect(text(".contest_wrapper:not(.hidden), #countDown:not(.hidden), #revise_back:not(.hidden)")).toBe("Contested");
  CONTROLLER.onBack();
  expect(text(".counts .wrong")).toBe("2Incorrect");
  CONTROLLER.onBack();
  await vi.waitUntil(() => byId("weeks"));
});

test("in a video's break a practice review shows the first answer, offline, and leaves header and way back alone", async () => {
  const quiz = quizCalled("Market warm-up");
  const report = pastReport(subskillQuizList(MARKET).quiz[0]);
  const result = report.questions[1].question_result;
  // Gives question 2 a later practice attempt that is right and has an empty answer. The review is
  // still expected to show 10 + 5 + 2, the first one. The spread copies the result before the
  // assignment, so the record doesn't contain itself.
  Object.assign(result ?? {}, { userattemptdata: { ...result, is_correct: 1, user_answer: [] } });
  // The place of a quiz inside a video's page. Its id ends in the same nid that breakquizid gets
  // below.
  const area = `<div id="quiz_wrapper"><div id="break_quiz_wrapper_${quiz.nid}"></div></div><div id="footer_wrapper"></div>`;
  document.body.insertAdjacentHTML("beforeend", `<div id="quiz_breaks_outer_wrapper">${area}</div>`);
  byId("header_wrapper")?.insertAdjacentHTML("beforeend", "<header>Video</header>");
  state.BREAK_MODE = "true";
  CONTROLLER.setVariables({ breakquizid: quiz.nid, previousView: "Weeks", activeParentView: "" });
  phone.online = false;
  new ReportView().renderCertificateReport({ report, embed: "true" });
  tapSlice();
  await shows("#quiz_breaks_outer_wrapper .wrongAnswer", "10 + 5 + 2");
  // The header holds just what was put there, so the review has drawn nothing into the main page,
  // and previousView is unchanged.
  expect([text("#wrapper"), CONTROLLER.getVariable("previousView")]).toEqual(["Video", "Weeks"]);
  // Two presses are needed, which agrees with the table for the order above: back from the first
  // place gives that place again, and the second back ends the way.
  press("Previous");
  press("Previous");
  expect(text("#quiz_breaks_outer_wrapper .counts .wrong")).toBe("3Incorrect");
});

test("a quiz that keeps its answers to itself has no hint and takes no tap", async () => {
  quizCalled("Market warm-up", { display_feedback: "0" });
  await openReport();
  // Watched only from here on, so that views loaded while the report opened don't count.
  const load = vi.spyOn(CONTROLLER, "loadChildView");
  tapSlice();
  expect([load.mock.calls, all(".review_hint, .counts :enabled")]).toEqual([[], []]);
  load.mockRestore();
});

test("the arrows lead through the dashboard's quizzes", async () => {
  await openReport();
  // The report is that of the first quiz, so there is nothing before it. Three quizzes follow, and
  // the fourth step forward leaves them for the workout's summary.
  tap("#res-prev-icon");
  expect(message()).toBe("This is the first workout");
  for (const title of ["Weigh and sort", "At the till", "Your own stall", "Workouts Summary"]) {
    tap("#res-next-icon");
    await shows(".title_text", title);
  }
});

test("a teacher decides a contest in the review, once", async () => {
  startReview();
  const points = storedPoints();
  await openReport();
  tap(".counts .wrong");
  await shown("2/7");
  press("Contested");
  enterPasscode();
  press("ACCEPT");
  // Accepting adds 15 points and leaves the button disabled, so the contest can't be decided a
  // second time.
  expect([text("#contest_button:disabled"), storedPoints()]).toEqual(["Accepted", points + 15]);
  // For arrays toMatchObject also compares the length, so there must be exactly one contest.
  expect(JSON.parse(Platform.getObjectsOfType("contest")).contest).toMatchObject([
    { status: "1", trainer_uid: "9003" },
  ]);
});

// 64 is the highest score that still allows another attempt, and 65 the lowest that doesn't. In
// the last row the feature is switched off: undefined then stands for no button at all, neither
// enabled nor disabled.
test.each([
  [64, [], ":enabled"],
  [65, [], ":disabled"],
  [64, ["Workout ReAttempt"], undefined],
])("Re-Attempt at %i per cent without %j is %s", async (score, featuresToDisable, is) => {
  startReview();
  CONTROLLER.setVariable("featuresToDisable", featuresToDisable);
  saveAttempt({ ...attempts()[0], score });
  await openReport();
  expect(all(`.retake_workout button${is ?? ""}`)).toHaveLength(is ? 1 : 0);
  CONTROLLER.setVariable("featuresToDisable", []);
});

test.each(["Pre-Assessment 1", "Post-Assessment 1"])("nobody takes a %s again", async (title) => {
  startReview();
  const { nid } = quizCalled("Market warm-up", { title, type: "certificate" });
  // A score of 10 would allow another attempt by itself, so it's the kind of quiz that disables
  // the button.
  saveAttempt({ ...storedAttempts(nid)[0], score: 10 });
  await openReport();
  expect(all(".retake_workout button:disabled")).toHaveLength(1);
});

/**
 * The given step runs between the passcode and the Yes, so a broken portal or network affects the
 * deletion and not the way to it.
 */
async function allowAnother(beforeYes: () => void): Promise<void> {
  startReview();
  await openReport();
  press("Re-Attempt");
  enterPasscode();
  beforeYes();
  press("Yes");
}

test.each([
  ["a failing portal", () => answer("/api/deleteactivityresults", "", 500), "Something went wrong."],
  ["no network", () => Object.assign(phone, { online: false }), "Internet is required."],
])("with %s Re-Attempt deletes nothing and says so", async (_name, before, told) => {
  await allowAnother(before);
  await shows("dialog", told);
  expect(attempts()).toHaveLength(1);
});

test("an attempt that the portal never got goes without a network, and its points with it", async () => {
  const [synced] = attempts();
  // Puts two attempts with temporary ids in place of the synced one. The Re-Attempt takes away
  // just temp_quiz_1 and 5 points, and needs no portal for it.
  Platform.removeObject("quiz_result", synced.result_id);
  for (const result_id of ["temp_quiz_1", "temp_quiz_2"]) saveAttempt({ ...synced, result_id });
  const points = storedPoints();
  await allowAnother(() => Object.assign(phone, { online: false }));
  await shows(".title_text", "Workouts Summary");
  expect([attempts().map(({ result_id }) => result_id), storedPoints()]).toEqual([["temp_quiz_2"], points - 5]);
});

test("a group can be listed without its answers", () => {
  // No screen has been opened here that would draw a title, so the test adds the element itself.
  document.body.insertAdjacentHTML("beforeend", `<h1 class="title_text"></h1>`);
  makeRoomForQuiz();
  CONTROLLER.setVariable("previousView", "HomePage");
  new SummaryView().renderSummaryQuestion({ report: pastReport(subskillQuizList(MARKET).quiz[1]), mode: "unanswered" });
  expect(text("#quiz_wrapper .card")).toBe("Q 1 Put the fruit in order, the lightest at the top.");
  expect(text(".title_text")).toBe("Quiz Of the Day");
});
