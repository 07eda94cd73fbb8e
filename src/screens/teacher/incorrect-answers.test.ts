/*
 * Runs the review screen against a test phone with prepared portal replies: which questions are
 * listed, when points can be given, what happens offline, and how remarks and a rejected contest
 * are handled. Each test starts signed in, in review mode and with no features disabled. The
 * helper review goes through the dashboard of sub-skill 12010, and save fills in the remark box
 * and clicks its button.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { open, startSignedIn } from "../../../test/app";
import { message, press, text } from "../../../test/page";
import { answer, answerWith, phone } from "../../../test/phone";
import { quizCalled } from "../../../test/quiz";
import { enterPasscode, startReview } from "../../../test/teacher";
import { CONTROLLER } from "../../core/controller";
import { all, byId } from "../../core/dom";
import { saveAttempt, storedAttempts } from "../../services/quiz/attempt-calls";
import { getUserInfo, storedPoints } from "../../services/user/profile";

beforeEach(() => {
  startSignedIn();
  getUserInfo("student@school.test");
  startReview();
  CONTROLLER.setVariable("featuresToDisable", []);
});

async function review(): Promise<void> {
  await open("DashBoardQuiz", "12010");
  press("Review All Workouts");
  await vi.waitUntil(() => byId("incorrect_answers"));
}

function save(remark: string): void {
  const box = byId<HTMLTextAreaElement>("remark_text");
  if (box) box.value = remark;
  byId("remark_save")?.click();
}

test("wrong and skipped answers of first attempts stand beside the right ones, typed ones as text", async () => {
  // The answer looks like markup so that the last expectation can prove that it creates no element
  // inside .typed_answer.
  const typed = "<img src=x onerror=alert(1)> a < b";
  const [first] = storedAttempts(quizCalled("Your own stall").nid);
  first[1].question_result.user_answer = typed;
  saveAttempt(first);
  // A later attempt with a wrong first answer must not change the list, which is built from first
  // attempts.
  saveAttempt({
    ...first,
    result_id: "temp_quiz_1",
    0: { question_result: { ...first[0].question_result, is_correct: 0 } },
  });
  quizCalled("Weigh and sort", { sections: [{ title: "Scales", body: "Look!", questions: ["12010102002"] }] });
  await review();
  expect(
    all(".wrong_workout").map((workout) => all(".question_title", workout).map((title) => title.textContent)),
  ).toEqual([
    ["Q 2/7", "Q 4/7", "Q 7/7"],
    ["Q 2/5", "Q 4/5", "Q 5/5"],
    ["Q 1/4", "Q 2/4", "Q 3/4", "Q 4/4"],
    ["Q 2/2"],
  ]);
  expect(text(".wrongAnswer")).toBe("10 + 5 + 2; True; 45°; 10");
  expect(text(".wrong_question > b")).toBe("Gap 1; Gap 2");
  expect(text(".match_question")).toMatch(/^Q:2.1 Half a kilo; .*Q:5.2 Twelve; Q:3.1 Ten/);
  expect(text(".question_section h3")).toBe("Scales");
  expect([text(".typed_answer"), all(".typed_answer *")]).toEqual([`8.5; ; ${typed}`, []]);
});

test("points wait until every quiz is finished, and a programme can do without faculty points and contests", async () => {
  CONTROLLER.setVariable("featuresToDisable", ["Question Review", "iContest"]);
  // The lookup of earlier parent points fails here, and the parent's button must still be enabled.
  answer("/api/getuserpointsbyid", "", 500);
  await review();
  expect(text(".points_row :enabled, .contest_button")).toBe("Parent Points");
  // An attempt that isn't evaluated makes its quiz incomplete: its workout drops out, and the
  // points row is empty.
  saveAttempt({ ...storedAttempts(quizCalled("At the till").nid)[0], is_evaluated: 0 });
  await review();
  expect([all(".wrong_workout").length, text(".points_row")]).toEqual([3, ""]);
});

test("offline it says so and returns", async () => {
  await open("DashBoardQuiz", "12010");
  const dashboard = CONTROLLER.activeView;
  phone.online = false;
  press("Review All Workouts");
  // The view's name is already right before the press, so the wait also needs a new view object.
  await vi.waitUntil(() => CONTROLLER.activeView !== dashboard && CONTROLLER.activeViewName === "DashBoardQuiz");
  expect(message()).toBe("Internet is required.");
});

test("a remark is sent unless it is blank or what the portal had all along", async () => {
  answer("/api/get/userremarks", { total_items: 1, 0: { remark: "Good" } });
  const sent: string[] = [];
  answerWith("/api/set/userremarks", ({ body }) => {
    sent.push(JSON.parse(String(body)).remark);
    return { status: sent.length > 2 ? 500 : 200 };
  });
  await review();
  // "Good" is what the portal had, so it isn't sent; "Poor" is. The second "Good" now differs from
  // the last saved text and is sent, and the blank one only raises the message.
  for (const remark of ["Good", "Poor", "Good", " \n"]) save(remark);
  expect([sent, message()]).toEqual([["Poor", "Good"], "Please add your comments!"]);

  save('"Lost"');
  // The third request is answered with 500, so the error appears and the box keeps its text.
  expect([sent[2], message()]).toEqual(["%5C%22Lost%5C%22", expect.stringContaining("Something went wrong.")]);
  expect(byId<HTMLTextAreaElement>("remark_text")?.value).toBe('"Lost"');
});

test("a remark that can't be read leaves an empty form", async () => {
  answer("/api/get/userremarks", "", 500);
  await review();
  expect(message()).toContain("problem while retrieving Comments");
  expect(text("#remark_form:not(.hidden) button")).toBe("Comment");
});

test("REJECT gives no points and stays", async () => {
  await review();
  // Read before the rejection, so that the comparison at the end shows an unchanged total.
  const points = storedPoints();
  press("Contested");
  enterPasscode();
  press("REJECT");
  await review();
  expect([text(".contest_button:disabled"), storedPoints()]).toEqual(["Rejected", points]);
});
