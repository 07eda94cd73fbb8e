/*
 * Runs the break screens in a real dialog, with the phone's replies and the student's taps
 * simulated. The helper ask sets the reply for question 5, opens the dialog and loads
 * QuestionBreak, which passes the question on to the screen for its type; the tests then choose,
 * submit and read the marks from the page. The last two tests build the thanks screen directly and
 * check how it leaves a break. The signed-in state is set up anew before each test.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { chooseGeneric, startSignedIn } from "../../../test/app";
import { press, tap, text } from "../../../test/page";
import { answer, phone } from "../../../test/phone";
import { choose } from "../../../test/quiz";
import { CONTROLLER } from "../../core/controller";
import { openDialog } from "../../core/dialogs";
import { all } from "../../core/dom";
import { state } from "../../core/state";
import type { QuestionRecord } from "../../services/quiz/records";
import { BreakThankyouView } from "./break-thankyou-view";

beforeEach(() => {
  chooseGeneric();
  startSignedIn();
});

const isOpen = () => document.querySelector("dialog") !== null;

/** Waits until the question stands, or the break has ended. */
async function ask(question: Partial<QuestionRecord>, status = 200): Promise<void> {
  // The reply needs a nid, because QuestionBreakView hands this.question.nid to the next screen,
  // which asks for the question again.
  answer("/api/getQuestionFromId", [{ nid: "5", ...question }], status);
  // The inner wrapper must be in the page before the view renders: without it BreakView.render
  // returns at once and neither draws nor ends the break.
  openDialog({ id: "quiz_breaks_outer_wrapper", content: `<div id="breaks_inner_wrapper"></div>` });
  CONTROLLER.loadChildView("QuestionBreak", (view) => view.render("5"));
  await vi.waitUntil(() => document.querySelector("#break_next") || !isOpen());
}

const ids = (selector: string) => all(selector).map(({ id }) => id);

test("an option is marked at once; one wrong box makes all ticked ones wrong", async () => {
  const alternatives = ["Rain", "Sand", "Snow"].map((answer, id) => ({
    id: String(id),
    answer,
    score_if_chosen: answer === "Sand" ? 0 : 1,
  }));
  const question = { choice_multi: "1", alternatives, body: "Water?<script>alert(1)</script>" };
  await ask(question);
  expect(all("dialog script")).toEqual([]);
  choose("Rain", "Sand");
  expect([ids(".correctAnswer"), ids(".wrongAnswer")]).toEqual([["option0"], ["option1"]]);
  press("Submit");
  // Rain and Snow are the key, so both have a selected mark. Sand spoils the answer, so the chosen
  // Rain turns from right to wrong as well.
  expect(ids(".choice [id]")).toEqual(["selected_0", "wrong_0", "wrong_1", "selected_2"]);
  press("Continue");
  expect(isOpen()).toBe(false);

  await ask(question);
  // The second tap on Sand unticks it. Rain alone then counts as correct, although Snow was left
  // out.
  choose("Rain", "Sand", "Sand");
  press("Submit");
  expect(ids(".choice [id]")).toEqual(["selected_0", "correct_0", "selected_2"]);
});

// The key 0 makes FALSE right and "1" makes TRUE right. With no key both scores are 0, so no
// option has a selected mark and the choice is wrong.
test.each([
  [0, ["selected_0", "correct_0"]],
  ["1", ["selected_1", "wrong_0"]],
  [undefined, ["wrong_0"]],
])("FALSE for a statement with the key %j", async (correct_answer, marks) => {
  await ask({ type: "truefalse", correct_answer });
  choose("FALSE");
  press("Submit");
  expect(ids(".choice [id]")).toEqual(marks);
});

test("a row that was left open is wrong", async () => {
  const match = ["1", "2"].map((match_id) => ({ match_id, question: "?", answer: `<b>${match_id}</b>` }));
  await ask({ type: "matching", match_type: "matching", match });
  tap('#match_options_1 [data-id="1"]');
  press("Submit");
  expect(all(".user_answer .status").map((mark) => mark.classList.contains("wrong"))).toEqual([false, true]);
  expect(text(".user_answer b")).toBe("1");
});

test("a typed answer comes back as text", async () => {
  await ask({ type: "long_answer" });
  for (const box of all<HTMLTextAreaElement>("textarea")) box.value = "<img onerror=alert(1)>";
  press("Submit");
  expect(text("#summary_text")).toBe("<img onerror=alert(1)>");
});

test.each<[Partial<QuestionRecord>, number]>([
  [{ type: "matching", match_type: "matrix" }, 200],
  [{}, 500],
])("%j with the status %d ends the break", async (question, status) => {
  // A matrix gets as far as MatchBreakView, whose renderContent returns false; a failed request
  // gives no question at all. Both lead to EndBreak.
  await ask(question, status);
  expect(isOpen()).toBe(false);
  await vi.waitFor(() => expect(phone.shown.progress).toBeUndefined());
});

test("the thanks after a quiz lead back to the video", () => {
  state.BREAK_MODE = "true";
  CONTROLLER.setVariable("breakquizid", "7");
  const content = `<div id="quiz_wrapper"><div id="break_quiz_wrapper_7"></div></div>`;
  openDialog({ id: "quiz_breaks_outer_wrapper", content });
  new BreakThankyouView().render("Angles");
  expect(text("dialog .notice")).toBe("Quiz : Angles Thank You Continue To Video");
  press("Continue To Video");
  expect(isOpen()).toBe(false);
});

test("Back from the thanks ends a break; outside a video it leads to the sub-skill", async () => {
  CONTROLLER.setVariable("activecourseid", "22");
  const loadView = vi.spyOn(CONTROLLER, "loadView").mockReturnValueOnce();
  state.BREAK_MODE = "true";
  openDialog({ id: "quiz_breaks_outer_wrapper", content: "" });
  new BreakThankyouView().onBack();
  expect([isOpen(), loadView.mock.calls]).toEqual([false, []]);

  // Outside a break the view is loaded in a callback of whenTurned, so the call has to be waited
  // for.
  state.BREAK_MODE = "false";
  new BreakThankyouView().onBack();
  await vi.waitFor(() => expect(loadView).toHaveBeenCalledWith("Course", "22"));
});
