/*
 * Exercises the Quiz service through the controller, on a simulated phone and portal. Before each
 * test the app starts signed in, and a two-language practice quiz is picked from the phone's
 * activities. A test may then take away a record or the network, change a setting or fix the
 * portal's reply for one path, and it checks what the service returns or leaves on the phone. The
 * last test depends on its order: an attempt is started, answered, closed, read and then deleted.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { setForTest, startSignedIn } from "../../../test/app";
import { answer, phone } from "../../../test/phone";
import { readRecord } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { ERROR_MESSAGE, INTERNET_ERROR, NO_QOTD_ERROR } from "../../edition/messages";
import { switches } from "../../edition/switches";
import type { QuizRecord } from "./records";

/**
 * Looked up on each call, because this module loads before beforeEach has started the app.
 */
const quiz = () => CONTROLLER.getService("Quiz");
/** A practice quiz of the sample school in two languages. */
let market: QuizRecord;

beforeEach(() => {
  startSignedIn();
  const all = JSON.parse(Platform.getObjectsOfType("activity")).activity as QuizRecord[];
  market = all.find(({ title }) => title === "At the market") as QuizRecord;
});

test("a quiz comes from the phone, else from the portal, which the phone then keeps", () => {
  // Requests made while signing in are dropped, so that the empty list below speaks for getQuiz
  // alone.
  phone.requests.length = 0;
  expect(quiz().getQuiz(market.nid)).toMatchObject({ title: "At the market" });
  expect(phone.requests).toEqual([]);

  // Without the stored record getQuiz has to ask the portal, and the record read back afterwards
  // shows that it was saved again.
  Platform.removeObject("activity", market.nid);
  expect(quiz().getQuiz(market.nid)).toMatchObject({ title: "At the market" });
  expect(readRecord("activity", market.nid)).toMatchObject({ title: "At the market" });

  vi.spyOn(Platform, "getNetworkState").mockReturnValue(false);
  // The phone holds this quiz again, but `newquiz` skips the stored copy, so the lack of a network
  // shows.
  expect(quiz().getQuiz(market.nid, true)).toBe(INTERNET_ERROR);
  expect(quiz().getQuiz("12345")).toBe(INTERNET_ERROR);
  // The network must be back before the next call: without it getQuiz returns INTERNET_ERROR and
  // never meets the 500.
  vi.restoreAllMocks();
  answer("/api/getactivityfromid", "", 500);
  expect(quiz().getQuiz("12345")).toBe("error");
});

test.each([
  ["/api/getactivityfromid", () => quiz().getQuiz("12345"), "error"],
  ["/api/getquestionsforactivity", () => quiz().getQuestionsForQuiz("12345"), ""],
])("a 403 of %s leads to the sign-in, but not from a video's break", async (path, ask, nothing) => {
  answer(path, "", 403);
  // The break comes first, while no sign-in is required yet; nothing in this loop would clear that
  // mark once it is set.
  for (const inBreak of ["true", "false"] as const) {
    state.BREAK_MODE = inBreak;
    expect(ask()).toBe(nothing);
    // Lets pending microtasks run, so that a sign-in put off until the current code has ended is
    // seen too.
    await Promise.resolve();
    expect(!state.OBJECT_USER_DATA?.loginRequiredOnline).toBe(inBreak === "true");
  }
});

test("questions come in each of their languages", () => {
  const list = quiz().getQuestionsForQuiz(market.nid, market.changed);
  const [first] = list ? list.question : [];
  const spanish = first?.updatedLocale?.["2"];
  expect(first?.updatedLocale?.["1"]?.localeQuestionId).toBe(first?.nid);
  expect(spanish?.body).toContain("Un pan cuesta");
  expect(spanish?.alternatives?.map(({ answer }) => answer)).toEqual(["2,80", "2,20", "3,20", "7,80"]);
  // The translation supplies only the text of an option. Its score is copied from the original
  // question, so right and wrong stay the same in every language.
  expect(spanish?.alternatives?.[1]?.score_if_chosen).toBe(first?.alternatives?.[1]?.score_if_chosen);
  expect(quiz().getQuestionLocaleInfo(market.language ?? [], "2")).toEqual([
    { tid: "1", name: "English", selected: "" },
    { tid: "2", name: "Español", selected: "selected" },
  ]);
});

test("a downloaded quiz works without a network, its pictures taken from the phone", async () => {
  const all = JSON.parse(Platform.getObjectsOfType("activity")).activity as QuizRecord[];
  const fractions = all.find(({ title }) => title === "Name the fraction") as QuizRecord;
  quiz().downloadQuiz(fractions, "", "");
  const file = () => JSON.parse(Platform.isContentAvailable(fractions.nid, "", 480, "hybrid", "activity"));
  // downloadQuiz only queues the package, so the network may go only after the phone reports the
  // file as available.
  await vi.waitFor(() => expect(file().filestatus).toBe("Available"));
  vi.spyOn(Platform, "getNetworkState").mockReturnValue(false);

  // The version asked for is not the downloaded one, yet the questions still have to come from the
  // package.
  const list = quiz().getQuestionsForQuiz(fractions.nid, "another version");
  const [first] = list ? list.question : [];
  const picture = first?.body?.match(/src="([^"]+)"/)?.[1];
  // Only the server's address is replaced, by the phone's own address and the quiz's folder; the
  // path after it stays as it was.
  expect(picture).toBe(
    `${Platform.getLocalServerPath()}/video/${fractions.nid}/sites/default/files/pictures/three-quarters.svg`,
  );
  // getQuestionsForQuiz sets 0 when it reads the package and 1 before it asks the portal, so this
  // tells which way was taken.
  expect(CONTROLLER.getVariable("resourcevvhmode")).toBe(0);
  vi.restoreAllMocks();
});

// Platform 4 names the file after the phone's stamp, "kept", and starts the path with a slash.
// Platform 3 ignores the folder switch and takes the stamp for an old file, but the requested
// version, "asked", for a new one.
test.each([
  [4, "true", "old", "/video/5/5_kept.quiz"],
  [3, "false", "old", "video/5/5_kept.quiz"],
  [3, "false", "new", "video/5/5_asked.quiz"],
] as const)(
  "platform %i, data folder: %s, reads a file that is %s from %s",
  (PLATFORM_VERSION, fromFolder, version, path) => {
    setForTest(edition, { PLATFORM_VERSION });
    setForTest(switches, { GET_DATA_FROMFILESYSTEM: fromFolder });
    Platform.isContentAvailable = () => JSON.stringify({ filestatus: "Available", version, youtubeid: "kept" });
    // Any other path reads as empty, which makes the service return "" and the test fail.
    Platform.getDataFromFileSystem = (asked) => (asked === path ? `[{"nid":"51","language":["1"]}]` : "");
    expect(quiz().getQuestionsForQuiz("5", "asked")).toMatchObject({ question: [{ nid: "51" }] });
  },
);

test("the questions of several quizzes are kept, also after one that the portal lacks", () => {
  // The quiz that the portal lacks comes first: each id is guarded separately, so its failure must
  // not keep the second from being stored.
  quiz().downloadQuestionsOfQuiz(["12345", market.nid]);
  expect(Platform.getDataFromFileSystem("video1/12345/12345.quiz")).toBe("");
  expect(Platform.getDataFromFileSystem(`video1/${market.nid}/${market.nid}.quiz`)).toContain("Un pan cuesta");
});

// An empty list means that there is no quiz today, which differs from a failed request. A 403 is
// passed on as a number, without leading to the sign-in.
test.each([
  [200, [{ nid: "5" }], { nid: "5" }],
  [200, [], NO_QOTD_ERROR],
  [403, "", 403],
  [500, "", ERROR_MESSAGE],
])("the quiz of the day after %i %j is %j", (status, data, result) => {
  answer("/api/getactivityofday", data, status);
  expect(quiz().getQuizOfTheDay()).toEqual(result);
});

test("attempts are counted and kept: the phone's, else the portal's", () => {
  const nid = "5";
  for (const [id, is_evaluated] of [
    ["a", 1],
    ["b", "1"],
    ["c", 0],
    ["d", ""],
  ] as const) {
    quiz().quizResultSave(id, nid, JSON.stringify({ result_id: id, nid, uid: state.OBJECT_USER_ID, is_evaluated }));
  }
  // Submitted may be 1 or "1", so a and b count while c with 0 and d with "" don't: 2.
  expect(quiz().getQuizAttemptsinOffline(nid)).toBe(2);

  const attempt = { result_id: "77", nid: "6", uid: state.OBJECT_USER_ID, is_evaluated: 1 };
  answer("/api/getquizresults", [attempt]);
  expect(quiz().getQuizResult("6")).toEqual({ quiz_result: [attempt] });
  // Now that the portal fails, the same attempt can come only from what the call before has kept.
  answer("/api/getquizresults", "", 500);
  expect(quiz().getQuizResult("6")).toEqual({ quiz_result: [attempt] });
});

// An empty reply counts as null, while text that isn't JSON becomes an error message.
test.each([
  ["null", null],
  ["", null],
  ["[true]", [true]],
  ["<html>Welcome to the café</html>", ERROR_MESSAGE],
])("an answer that the portal takes with %j has the outcome %j", (data, outcome) => {
  answer("/api/activity/updateresult", data);
  expect(quiz().saveQuestionResult("77", market.nid, "{}")).toEqual(outcome);
});

test("the portal starts an attempt, takes its answers and closes it", async () => {
  const start = (resume: "true" | "false") =>
    new Promise<string>((done) => void quiz().createResultId(market.nid, "temp_quiz_1", resume, done));
  const id = await start("false");
  expect(id).toMatch(/^\d+$/);
  // Resuming gives the same id because the attempt is still open, so this has to come before
  // finishQuiz.
  expect(await start("true")).toBe(id);

  const result = { nid: `${market.nid}01`, is_correct: 1, is_skipped: 0, points_awarded: 1 };
  const outcome = vi.fn();
  quiz().saveQuestionResult(id, market.nid, JSON.stringify(result), outcome);
  // With a callback the outcome arrives later. Waiting for it ensures that the portal has the
  // answer before the attempt is closed and read.
  await vi.waitFor(() => expect(outcome).toHaveBeenCalledWith([true]));
  expect(quiz().finishQuiz(market.nid, id)).toEqual({ eval_completed: "true" });
  expect(quiz().getQuizResultFromResultId(id)).toMatchObject({ is_evaluated: 1, "0": { question_result: result } });
  expect(quiz().getQuizReview(id)).toMatchObject({ status: 200, data: { result_id: id } });
  expect(quiz().deleteQuizAttempt(id)).toBe(200);

  quiz().saveQuestionResult("temp_quiz_1", market.nid, JSON.stringify(result), outcome);
  // An attempt with a temporary id is unknown to the portal: the callback runs at once, without an
  // outcome.
  expect(outcome).toHaveBeenLastCalledWith();
  expect(quiz().finishQuiz(market.nid, "temp_quiz_1")).toBeUndefined();
});
