/*
 * Draws multiple choice and true-false questions through the controller and checks the resulting
 * page, and for scoring the result that the view returns. The tests share `question` and
 * `quizAttrs` and spread their changes into copies, so one test's settings don't reach the next.
 * `draw` puts each view into `#content_wrapper` and hands it back once it is drawn; what the view
 * looks up while drawing, such as a contest, must be stored before that.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { startSignedIn } from "../../../test/app";
import { text } from "../../../test/page";
import { readRecord, saveRecord } from "../../../test/records";
import { CONTROLLER } from "../../core/controller";
import { all } from "../../core/dom";
import type { QuestionRecord, TakenQuiz } from "../../services/quiz/records";
import { raiseContest } from "./contest";
import type { QuestionView, QuestionViewParams } from "./question-view";

beforeEach(() => startSignedIn());

/**
 * Ids are the positions as text, so the right options are "0" (sky) and "2" (blue). The empty hint
 * in the middle checks that a hint without text does no harm.
 */
const question: QuestionRecord = {
  nid: "71",
  type: "multichoice",
  language: ["1"],
  max_score: "2",
  body: "The ___ is ___.",
  choice_multi: "1",
  alternatives: ["sky", "sea", "blue", "red", "wet"].map((answer, index) => ({
    id: String(index),
    answer,
    score_if_chosen: answer === "sky" || answer === "blue" ? "1" : "0",
  })),
  hints: [{ value: "Look up." }, {}, { value: "What colour is it?" }],
  solution: { type: "Video", content: "See the film.", clipping_nid: "9" },
};
/**
 * The cast lets the tests leave out fields of a taken quiz that they don't need.
 */
const quizAttrs = { nid: "7", type: "practice", quiz_result: { result_id: "temp_1" } } as TakenQuiz;

/**
 * `params` is spread last, so a test can override any default. The view is noted only after
 * `renderContent` returns, and the wait ends then, so callers never get a half-drawn question.
 */
async function draw(params: Partial<QuestionViewParams>, screen: "Mcq" | "Truefalse" = "Mcq"): Promise<QuestionView> {
  let shown: QuestionView | undefined;
  CONTROLLER.loadChildView(screen, (view) => {
    view.renderContent({
      quiz: question,
      index: 0,
      total_questions: 1,
      type: "practice",
      quizAttrs,
      replace_item: "#content_wrapper",
      replace: true,
      mode: "all",
      ...params,
    });
    shown = view;
  });
  return vi.waitUntil(() => shown);
}

test("a review marks every answer and tells hints, solution and contest", async () => {
  raiseContest({ question, quizAttrs });
  // A sync may bring its ids as numbers.
  const contest = `temp_contest_${question.nid}`;
  saveRecord("contest", contest, { ...readRecord<object>("contest", contest), question_nid: Number(question.nid) });
  const answered = { ...question, question_result: { user_answer: ["0", "3"] } } as QuestionRecord;
  const view = await draw({ quiz: answered, mode: "review" });
  view.setPreviousData(answered, 60);
  view.showCorrectOptions();
  const marks = all(".choice").map(({ classList }) =>
    ["correctAnswer", "missed", "wrongAnswer"].find((mark) => classList.contains(mark)),
  );
  // The student chose 0 and 3 while 0 and 2 are right: 0 is correct, 2 was missed, 3 is wrong, and
  // the untouched wrong options 1 and 4 carry no mark.
  expect(marks).toEqual(["correctAnswer", undefined, "missed", "wrongAnswer", undefined]);
  expect(all(".choice input:enabled")).toEqual([]);
  expect(text(".contest_wrapper:not(.hidden)")).toBe("Contested");
  for (const part of ["Look up.", "What colour is it?", "See the film.", "Show Solution"])
    expect(text(".question")).toContain(part);
});

test.each([
  ["multichoiceStack('', 2)", ["Blank1", "Blank2"], [3, 2]],
  ['<b>multichoiceStack("Word",3,1)</b>', ["Word1", "Word2", "Word3"], [2, 2, 1]],
  ["multichoiceStack('Word', x)", [], []],
])("the options of %s stand in columns %j", async (call, titles, counts) => {
  // An option goes to column floor(index * columns / 5). With two columns, indexes 0 to 2 give 0
  // and 3 and 4 give 1, hence 3 and 2; with three, the split is 2, 2, 1. A count of "x" is no
  // number, so there are no columns, yet all five options must still be drawn.
  await draw({ quiz: { ...question, body: `${question.body} ${call}` } });
  expect(all("legend").map(({ textContent }) => textContent)).toEqual(titles);
  expect(all("fieldset").map((column) => all(".choice", column).length)).toEqual(counts);
  expect(all(".choice")).toHaveLength(5);
});

test("of two sections that hold a question the later one stands on top", async () => {
  // The first two sections hold question 71, the third only 72, so it must not appear.
  const sections = ["First", "Second", "Other"].map((title, at) => ({
    title,
    body: "",
    questions: [at < 2 ? "71" : "72"],
  }));
  await draw({ quizAttrs: { ...quizAttrs, sections } });
  expect(all(".question_section h3").map(({ textContent }) => textContent)).toEqual(["Second", "First"]);
});

test("a further language has its own solution, and a passage that isn't translated stays as it is", async () => {
  const inSpanish = { ...question, localeQuestionId: "710", solution: { type: "HTML5", content: "Azul" } };
  // A translation is used only when `updatedLocale` has more than one entry, so language 1 has to
  // be listed as well.
  const quiz = { ...question, updatedLocale: { 1: { ...question, localeQuestionId: "71" }, 2: inSpanish } };
  const sections = [{ title: "Colours", body: "", questions: ["71"] }];
  // Language 2 has no passages and no section names "710", so the lookup falls back to the
  // question's own nid, "71".
  const updatedLocale = { quiz_section: { 2: null } };
  const view = await draw({ quiz, quizAttrs: { ...quizAttrs, sections, updatedLocale }, activeQuizLanguage: "2" });
  view.showSolution();
  expect([text(".question_section h3"), text(".solution_content_inner_wrapper")]).toEqual(["Colours", "Azul"]);
});

test.each([
  ["1", 2],
  ["0", -0.5],
  [undefined, 0],
])("a true statement answered with %s brings %d marks", async (chosen, points_awarded) => {
  const quiz: QuestionRecord = { ...question, type: "truefalse", correct_answer: "1", negative_score: "0.5" };
  const view = await draw({ quiz }, "Truefalse");
  // For `undefined` no input matches and nothing is clicked: an open answer brings 0, whereas a
  // wrong one costs the `negative_score` of 0.5.
  all<HTMLInputElement>(".choice input")
    .find(({ value }) => value === chosen)
    ?.click();
  expect(view.checkUserScore().user_result_answer).toMatchObject({ points_awarded });
});

test("one sound of a question plays at a time, and a second tap pauses it", async () => {
  await draw({
    quiz: { ...question, body: `<img class="audio" audiofile="/a.mp3"><img class="audio" audiofile="/b.mp3">` },
  });
  for (const sound of all<HTMLAudioElement>("audio")) {
    const turn = (event: string) => () => {
      // `paused` has only a getter on media elements, so it is defined on the element itself.
      // Without `configurable`, changing it at a later tap would throw.
      Object.defineProperty(sound, "paused", { value: event === "pause", configurable: true });
      sound.dispatchEvent(new Event(event));
    };
    Object.assign(sound, { play: turn("play"), pause: turn("pause") });
  }
  const icons = all("img.audio");
  // The icons are read right after each tap: the first sound starts, the second takes its place,
  // and the second tap on it leaves none playing.
  const playing = [0, 1, 1].map((tapped) => {
    icons[tapped].click();
    return all(".pauseAudioImage").map((icon) => icon.getAttribute("audiofile"));
  });
  expect(playing).toEqual([["/a.mp3"], ["/b.mp3"], []]);
});

test("a question may have no section, hint or solution, and a section no questions", async () => {
  // The button is added by hand so that there is something to count. Drawing hides it, and after a
  // wrong answer it must stay hidden because there is no solution to show.
  document.querySelector("#footer_wrapper")?.insertAdjacentHTML("beforeend", `<i class="flipQuestion_showanswer"></i>`);
  const view = await draw({
    quiz: { ...question, hints: undefined, solution: undefined },
    quizAttrs: { ...quizAttrs, repeat_until_correct: 1 },
  });
  view.repeat_until_correct_error();
  expect(all(".flipQuestion_showanswer.hidden")).toHaveLength(1);
  // This section has no `questions` list at all, which must count as holding none.
  await draw({ quiz: question, quizAttrs: { ...quizAttrs, sections: [{ title: "Read", body: "A text" }] } });
  expect(all(".hint_for_question, .question_section")).toEqual([]);
});
