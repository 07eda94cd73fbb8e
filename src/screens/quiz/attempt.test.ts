/*
 * Takes quizzes from the first answer to the handing in, against a simulated portal whose replies
 * a test can replace, spoil or delay. The first two tables check pure conversions: the codes for
 * skipped answers and the total score. The others play a student's steps and then compare what the
 * phone has stored with what the portal knows. Much of this happens after the tap that causes it,
 * so the tests wait for a request, a message or a record before they judge.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { open, startSignedIn } from "../../../test/app";
import { found, message } from "../../../test/page";
import { answer, answerWith, phone, schoolPortal } from "../../../test/phone";
import { begin, openQuiz, quizCalled, shown, solve } from "../../../test/quiz";
import { CONTROLLER } from "../../core/controller";
import { all } from "../../core/dom";
import { ERROR_MESSAGE } from "../../edition/messages";
import type { PortalReply, PortalRequest } from "../../host/exchange";
import { getQuizAttempts, isFinished, storedAttempts } from "../../services/quiz/attempt-calls";
import type { QuestionResult, QuizResultRecord } from "../../services/quiz/records";
import { attemptsAt } from "../../shell/quiz-gate";
import { fixIsSkippedState, forPortal } from "./attempt";
import { getTotalScore } from "./submit";

beforeEach(() => startSignedIn());
// beginOnPortal() sets this variable on the shared controller. Left in place, it would make the
// next test's quiz count as part of a series too.
afterEach(() => CONTROLLER.setVariable("previousView", ""));

// The two sides number the cases differently: 2 means "for later" here but "nothing" on the
// portal. In the last row an object whose values are all "0" counts as empty, so 2 becomes 3
// rather than 1.
test.each([
  // what the student did, the screens' code, the portal's
  ["answered", ["5"], 0, 0],
  ["nothing", [], 1, 2],
  ["an answer for later", ["5"], 2, 1],
  ["nothing yet, for later", { 7: "0", 8: "0" }, 2, 3],
])("%s: %j is %i here and %i on the portal", (_what, user_answer, here, there) => {
  const result = { user_answer, is_skipped: here } as QuestionResult;
  const sent = forPortal(result);
  expect(sent.is_skipped).toBe(there);
  // Only an open record is converted back, hence is_evaluated "0". The result must survive the way
  // there and back unchanged.
  const record = { is_evaluated: "0", 0: { question_result: sent } } as unknown as QuizResultRecord;
  expect(fixIsSkippedState(record)[0]?.question_result).toEqual(result);
});

// In the first row 5.5 points are measured against 6, although the marks add up to 6.5. The other
// rows hold the bounds: 2.5 points for a mark of 2.5 stay at 100, a negative sum gives 0, and so
// does a quiz whose marks are 0.
test.each([
  [["2", "2", "2.5"], [2, 1, 2.5], 550 / 6],
  [["2.5"], [2.5], 100],
  [["1", "1"], [-1, undefined], 0],
  [["0"], [1], 0],
  [["0.5", "0.5"], [0.5, 0.5], 100],
])("marks %j and points %j give %d per cent", (marks, points, score) => {
  const questions = marks.map((max_score, index) => ({
    max_score,
    question_result: points[index] === undefined ? undefined : { points_awarded: points[index] },
  }));
  expect(getTotalScore({ allQuestions: { questions } } as never)).toBeCloseTo(score);
});

const UPDATE = "/api/activity/updateresult";

/** A quiz of which the portal knows each answer at once. */
async function beginOnPortal(title = "Name the fraction") {
  // As part of a series, the attempt asks the portal for an id at its start, and answers can then
  // be sent one by one.
  CONTROLLER.setVariable("previousView", "TestSeries");
  const quiz = quizCalled(title);
  await begin(quiz);
  await vi.waitFor(() => expect(phone.requests.at(-1)?.address).toContain("/api/activity/start"));
  // The request being out doesn't mean that its reply has been dealt with. This pause lets the
  // attempt exchange its temporary id for the portal's.
  await new Promise((over) => setTimeout(over, 20));
  return quiz;
}

/**
 * Answers all three questions correctly, which is why later tests expect a score of 100. The last
 * answer also hands the attempt in.
 */
async function answerAll(): Promise<void> {
  await solve("1/3", "3/4");
  await solve("2/3", "2/8", "1/4");
  await solve("3/3", "True");
}

test("an answer that the portal has missed reaches it before the attempt is closed", async () => {
  const quiz = await beginOnPortal();
  // Only the first update fails. Later ones reach the portal, including the repeat of the lost
  // answer.
  let isLost = true;
  answerWith(UPDATE, (request) => {
    if (!isLost) return schoolPortal()(request);
    isLost = false;
    return { status: 500 };
  });
  await answerAll();
  const id = storedAttempts(quiz.nid).at(-1)?.result_id ?? "";
  const known = () => CONTROLLER.getService("Quiz").getQuizResultFromResultId(id);
  // The portal still lacks the answer at position 0 here. The full score below is possible only if
  // that answer arrives before the attempt is closed.
  expect(known()).not.toHaveProperty("0");
  await vi.waitFor(() => expect(known()).toMatchObject({ is_evaluated: 1, score: 100 }));
});

test("answers that the portal lacks hold a reset back, until the test is taken up again", async () => {
  const quiz = await beginOnPortal("Triangles test");
  answer(UPDATE, "", 500);
  await solve("1/4", "90°");
  await shown("2/4");
  // The refused answer exists only on the phone, so uploadQuiz() must say no. Opening the quiz
  // again sends it once more, after which nothing holds the upload back.
  expect(Platform.uploadQuiz()).toBe(false);
  answerWith(UPDATE, schoolPortal());
  await openQuiz(quiz);
  await shown("2/4");
  expect(Platform.uploadQuiz()).toBe(true);
});

test.each<[what: string, path: string, reply: (request: PortalRequest) => Partial<PortalReply>]>([
  ["the line was bad", "/api/phone/sync", () => ({ status: 500 })],
  ["its receipt got lost", "/api/phone/sync", (request) => ({ ...schoolPortal()(request), status: 500 })],
  ["the portal doesn't tell", "/api/getquizattempts", () => ({ status: 500 })],
])("what was handed in counts as one attempt, though %s", async (_what, path, reply) => {
  const quiz = quizCalled("Name the fraction");
  // The quiz may already have attempts, so the test compares with the count before instead of a
  // fixed number.
  const before = attemptsAt(quiz.nid);
  await begin(quiz);
  answerWith(path, reply);
  await answerAll();
  await vi.waitFor(() => expect(phone.requests.at(-1)?.address).toContain("/api/phone/sync"));
  expect(attemptsAt(quiz.nid)).toBe(before + 1);
});

test("an attempt that is handed in before the portal has given it an id counts once", async () => {
  const { carried } = phone;
  let arrive = () => {};
  const late = new Promise<void>((over) => {
    arrive = over;
  });
  phone.carried = async (request) => {
    // The portal handles the start at once and only its reply is held back, so it knows an attempt
    // whose id the phone hasn't heard of.
    const reply = await carried(request);
    if (request.address.includes("/start")) await late;
    return reply;
  };
  const quiz = await beginOnPortal();
  const finished = () => {
    const known = getQuizAttempts(quiz.nid);
    return typeof known === "object" && known.attempts.quiz_attempt_data.filter(isFinished).length;
  };
  // One finished attempt exists beforehand, so the one handed in below makes two.
  expect(finished()).toBe(1);
  await answerAll();
  await vi.waitFor(() => expect(finished()).toBe(2));
  // The id arrives after the attempt was handed in under its temporary one. updateResultId() must
  // then leave it alone, or the upload that follows would add a third.
  arrive();
  await new Promise((over) => setTimeout(over, 20));
  Platform.uploadQuiz();
  expect(finished()).toBe(2);
});

// Either the closing call or the answers before it are refused. Both times the student sees the
// error, and the attempt still reaches the portal with its full score by way of the phone's own
// upload.
test.each(["/api/activity/finish", UPDATE])(
  "an attempt whose end the portal refuses at %s says so, and the phone hands it in",
  async (path) => {
    const quiz = await beginOnPortal();
    answer(path, "", 500);
    await answerAll();
    await vi.waitFor(() => expect(message()).toBe(ERROR_MESSAGE));
    const { result_id } = found(storedAttempts(quiz.nid).at(-1), "an attempt");
    const known = () => CONTROLLER.getService("Quiz").getQuizResultFromResultId(result_id);
    await vi.waitFor(() => expect(known()).toMatchObject({ is_evaluated: 1, score: 100 }));
  },
);

test("whoever only looks into an attempt that the portal has refused leaves it handed in", async () => {
  const quiz = await beginOnPortal();
  // With the upload refused as well, the attempt stays on the phone, handed in but not delivered,
  // while the student opens it again.
  const refused = ["/api/activity/finish", "/api/phone/sync"];
  for (const path of refused) answer(path, "", 500);
  await answerAll();
  await vi.waitFor(() => expect(message()).toBe(ERROR_MESSAGE));
  await openQuiz(quiz);
  await shown("3/3");
  const { result_id } = found(storedAttempts(quiz.nid).at(-1), "an attempt");
  for (const path of refused) answerWith(path, schoolPortal());
  // Leaving without a new answer must not reopen the attempt. Once the portal accepts again, it
  // arrives as finished.
  await open("HomePage");
  const known = () => CONTROLLER.getService("Quiz").getQuizResultFromResultId(result_id);
  await vi.waitFor(() => expect(known()).toMatchObject({ is_evaluated: 1, score: 100 }));
});

test.each(["/api/activity/finish", UPDATE])(
  "the end of the session at %s leads to the sign-in, not to a report, and the attempt stays open",
  async (path) => {
    const quiz = await beginOnPortal();
    // The sign-in check and the phone's upload are refused too. Otherwise the upload could still
    // hand the attempt in, and it would no longer be open at the end.
    for (const refused of [path, "/api/user/isloggedin", "/api/phone/sync"]) answer(refused, "", 403);
    await answerAll();
    await vi.waitFor(() => expect(CONTROLLER.activeViewName).toBe("Signin"));
    expect([message(), all("#signin_form").length]).toEqual(["", 1]);
    expect(storedAttempts(quiz.nid).at(-1)).toMatchObject({ is_evaluated: 0 });
  },
);

test("a quiz that can't begin since the session is over says nothing above the sign-in", async () => {
  answer("/api/getquestionsforactivity", "", 403);
  void openQuiz(quizCalled("Name the fraction"));
  await vi.waitFor(() => expect(CONTROLLER.activeViewName).toBe("Signin"));
  // A message could come up after the sign-in has opened, so an immediate check would prove
  // nothing.
  await new Promise((over) => setTimeout(over, 300));
  expect([message(), CONTROLLER.activeViewName]).toEqual(["", "Signin"]);
});
