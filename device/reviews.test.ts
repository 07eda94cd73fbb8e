/*
 * Follows contests and points from the app's screens and services through the phone's store to the
 * portal and back. The setup signs a student in, stores a teacher and picks an attempt that the
 * tests share. Tests act on the phone, let a sync or upload carry the news, and then often empty
 * the phone and sign in again, so that what they read can only have come from the portal. Points
 * start at 240, and each expected sum builds on that.
 */
import { beforeEach, describe, expect, test, vi } from "vitest";
import { CONTROLLER } from "../src/core/controller";
import { state } from "../src/core/state";
import { type Contested, raiseContest, withdrawContest } from "../src/screens/question/contest";
import type { ContestRecord } from "../src/services/quiz/records";
import { subskillQuizList } from "../src/services/quiz/subskill-quizzes";
import { getUserInfo, getUserInfoOffline } from "../src/services/user/profile";
import { addUserPoints, getUserPointsById, submitParentFeedback } from "../src/services/user/reviewer";
import { corvath_contest_dialog_show } from "../src/widgets/contest-dialog";
import { open, startSignedIn } from "../test/app";
import { message, press, tap, text } from "../test/page";
import { answer, answerWith, phone, schoolPortal } from "../test/phone";
import { readRecord, saveRecord } from "../test/records";

const QUESTION = "7";
let attempt: string;

beforeEach(() => {
  startSignedIn();
  const [teacher] = getUserInfo("", "teacher@school.test") ?? [];
  saveRecord("Currentteacher", 2, Object(teacher));
  Platform.setPreference("teacherreview", "on");
  attempt = subskillQuizList("21").quiz[0].quiz_results[0].result_id;
  // Besides checking the start value, this asks the portal for the student's record, which
  // storedPoints() later reads offline.
  expect(portalPoints()).toBe(240);
});

/**
 * Holds just the fields that these tests hand to raising and withdrawing a contest; the cast
 * covers the rest.
 */
const about = (result_id: string) =>
  ({ question: { nid: QUESTION }, quizAttrs: { quiz_result: { result_id } } }) as Contested;
const storedPoints = (): number => Number(getUserInfoOffline(state.OBJECT_USER_ID)?.[0].points);

/**
 * Asks the portal first and then reads the phone's record, whereas storedPoints() alone shows what
 * the phone believes without asking.
 */
function portalPoints(): number {
  getUserInfo("", "student@school.test");
  return storedPoints();
}

async function sync(): Promise<void> {
  const asked = () => phone.requests.filter(({ address }) => address.includes("getallnotifications")).length;
  // A sync that is under way may have read the records before.
  for (let round = 0; round < 2; round++) {
    // The count is taken before the job starts. Taken afterwards, it could already include the
    // request that the wait is for, and the wait might not end.
    const before = asked();
    Platform.startBackGroundJOB(true);
    await vi.waitUntil(() => asked() > before);
  }
}

/** The contests of an attempt by their ids. */
function contests(result_id = attempt): [string, ContestRecord | undefined][] {
  // Without relations the platform gives an empty string, which JSON.parse() would refuse.
  const ids: string[] = JSON.parse(Platform.getRelationsOfType("quiz_result", result_id, "contest") || "[]");
  return ids.map((id) => [id, readRecord<ContestRecord>("contest", id)]);
}

/**
 * Decides the first contest of the shared attempt and fails when there is none. The button has to
 * be in the page beforehand, since the decision's caption is read from it.
 */
function decide(button: "ACCEPT" | "REJECT"): void {
  const [[id, contest]] = contests();
  document.body.insertAdjacentHTML("beforeend", `<button id="contest_button" class="contested_btn"></button>`);
  if (contest) corvath_contest_dialog_show("Accept or Reject Contest", QUESTION, id, contest, "ACCEPT", "REJECT");
  press(button);
}

/** Another phone of the same student. */
function changePhone(): void {
  Platform.deleteDatabase();
  startSignedIn();
}

test.each([
  ["ACCEPT", "Accepted", "1", 255],
  ["REJECT", "Rejected", "2", 240],
] as const)(
  "%s on a synced contest reaches the portal, with its points once",
  async (button, caption, status, points) => {
    raiseContest(about(attempt));
    await sync();
    decide(button);
    // Checked before the second sync: the phone shows the decision and its points at once, 240 +
    // 15 = 255 when accepted and 240 when rejected.
    expect([text("#contest_button:disabled"), storedPoints()]).toEqual([caption, points]);
    await sync();
    changePhone();
    // On the emptied phone, status and points come from the portal. Had the 15 points been given
    // by both the phone and the portal, this would be 270.
    expect([contests().map(([, contest]) => contest?.status), portalPoints()]).toEqual([[status], points]);
  },
);

/** Hands over what is new. The portal's reply may get lost. */
function upload(isReplyLost: boolean): void {
  const portal = schoolPortal();
  answerWith("/api/phone/sync", (request) => {
    // The portal takes the report in either case. Status 0 counts as no reply, so the phone gets
    // no receipt for a contest that the portal now has.
    const reply = portal(request);
    return isReplyLost ? { status: 0 } : reply;
  });
  Platform.uploadQuiz();
  answerWith("/api/phone/sync", portal);
}

describe.each([
  ["has its receipt", false],
  ["has got none", true],
])("a contest that the portal has is taken back there too when the phone %s", (_state, isReplyLost) => {
  test("at once", async () => {
    raiseContest(about(attempt));
    upload(isReplyLost);
    // Without a receipt there is no portal copy to compare with. Reviews.toSend() therefore also
    // looks for withdrawals among the contests that were merely offered.
    withdrawContest(about(attempt));
    await sync();
    expect(contests()).toEqual([]);
    changePhone();
    // The first check could pass with a contest that vanished from the phone alone; this one shows
    // that the portal dropped it too.
    expect(contests()).toEqual([]);
  });

  test("and when it was raised anew while the portal heard of its first withdrawal", async () => {
    const { carried } = phone;
    raiseContest(about(attempt));
    await sync();
    withdrawContest(about(attempt));
    phone.carried = async (request) => {
      // Puts the usual carrier back first, so that this detour is taken once and later requests
      // pass normally.
      phone.carried = carried;
      // The portal has handled the first withdrawal here, but the phone hasn't seen the reply.
      // Whatever follows happens in that gap, and the old receipt must not wipe out the news of
      // the second withdrawal.
      const reply = carried(request);
      raiseContest(about(attempt));
      upload(isReplyLost);
      withdrawContest(about(attempt));
      return reply;
    };
    await sync();
    expect(contests()).toEqual([]);
  });
});

test("a contest waits for its attempt, and the decision of an earlier one leaves it alone", async () => {
  raiseContest(about(attempt));
  await sync();
  const later = { result_id: "temp_quiz_9", nid: "9", uid: state.OBJECT_USER_ID };
  // A "temp_" attempt that isn't evaluated counts as running, so toSend() holds its contest back.
  saveRecord("quiz_result", later.result_id, { ...later, is_evaluated: 0 });
  raiseContest(about(later.result_id));
  decide("REJECT");
  await sync();
  // The first contest took the portal's id at the sync, which freed "temp_contest_7" for this one.
  // The rejection belongs to the first attempt, so the status here stays "0".
  expect(contests(later.result_id)).toEqual([["temp_contest_7", expect.objectContaining({ status: "0" })]]);

  // Once the attempt is evaluated, its contest may go too. The new phone then has two contests of
  // question 7, both under the portal's ids.
  saveRecord("quiz_result", later.result_id, { ...later, is_evaluated: 1 });
  await sync();
  changePhone();
  expect(Platform.getObjectsOfType("contest")).not.toContain("temp_");
  expect(
    JSON.parse(Platform.getObjectsOfType("contest")).contest.filter(
      ({ question_nid }: ContestRecord) => question_nid === QUESTION,
    ),
  ).toHaveLength(2);
});

test("faculty points are given once and hold on another phone", async () => {
  // Adds a second quiz entry, a copy whose attempt has the id "5", so the form deals with more
  // than one attempt.
  const quiz_list = () => {
    const { quiz, chap_title } = subskillQuizList("21");
    return {
      chap_title,
      quiz: [quiz[0], { ...quiz[0], quiz_results: [{ ...quiz[0].quiz_results[0], result_id: "5" }] }],
    };
  };
  await open("AddPoints", { quiz_list: quiz_list() });
  press("Submit");
  expect(message()).toBe("Please add points!");
  tap("[value='100']");
  press("Submit");
  // The second press must change nothing: 240 + 100 = 340, not 440.
  press("Submit");
  expect(storedPoints()).toBe(340);
  await sync();
  changePhone();
  expect(portalPoints()).toBe(340);
  await open("AddPoints", { quiz_list: quiz_list() });
  expect(text("#points_form .message-note")).toBe("Points have already been added.");
});

test("parent points count once the portal has taken them", async () => {
  const give = async (): Promise<void> => {
    await open("AddParentPoints", { quiz_list: subskillQuizList("21"), subskill_id: "21" });
    tap("[value='50']");
    press("Submit");
    // Submitting returns before the reply is there, so the closed progress display marks the end
    // of the request.
    await vi.waitUntil(() => phone.shown.progress === undefined);
  };
  await give();
  await vi.waitUntil(() => CONTROLLER.activeViewName === "HomePage");
  expect([portalPoints(), getUserPointsById("21")]).toEqual([290, { bonus_points: 50 }]);
  // With a 500 from the portal the phone must not credit anything, so the stored points stay at
  // 240 + 50 = 290.
  answer("/api/adduserpoints", [], 500);
  await give();
  expect([message(), storedPoints()]).toEqual([expect.stringContaining("Something went wrong."), 290]);
});

test("points that are sent again after a lost reply are given once", () => {
  const twice = [1, 2];
  expect(twice.map(() => submitParentFeedback("5", 20, "21", "MYP"))).toEqual([200, 200]);
  // Both calls report success each time, yet the sum is 240 + 20 + 30 = 290. Counting the
  // repetitions would make it 340.
  expect(twice.map(() => addUserPoints({ uid: "9001", rule: "", resource: "22", points: 30 }))).toEqual([true, true]);
  expect(portalPoints()).toBe(290);
});

test("two students of one phone contest the same question, and each contest reaches its attempt", async () => {
  const contested = (): (string | undefined)[] => contests(attempt).map(([, contest]) => contest?.uid);
  const other = "temp_quiz_7_1";
  // Offline, the contest can't get a portal id and keeps "temp_contest_7", the very name that the
  // second student's contest will want.
  phone.online = false;
  raiseContest(about(attempt));
  phone.online = true;
  Platform.setUserID("9002");
  saveRecord("quiz_result", other, { result_id: other, nid: "7", uid: "9002", is_evaluated: 1 });
  state.OBJECT_USER_ID = "9002";
  raiseContest(about(other));
  // Reviews.changeUser() moves the absent student's contest to "temp_contest_7 9001", so neither
  // overwrites the other and each stays linked to its own attempt.
  expect([contested(), contests(other).map(([id]) => id)]).toEqual([["9001"], ["temp_contest_7"]]);

  // The first student's return gives his contest its plain name back before it is sent.
  startSignedIn();
  await sync();
  changePhone();
  expect(contested()).toEqual(["9001"]);
});
