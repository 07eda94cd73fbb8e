import "./templates/quiz_footer.hbs";
import "./quiz.css";
import { CONTROLLER } from "../../core/controller";
import { all, byId, show, whenChosen, whenTapped } from "../../core/dom";
import type { ScreenName } from "../../core/screens";
import { state } from "../../core/state";
import { whenSwiped } from "../../core/swipe";
import { renderTemplate } from "../../core/templates";
import { switches } from "../../edition/switches";
import { getQuestionLocaleInfo } from "../../services/quiz/languages";
import type { QuestionKind, QuestionRecord, TakenQuiz } from "../../services/quiz/records";
import type { QuizLaunchParams } from "../../shell/begin-quiz";
import { quizArea, quizFooter } from "../../shell/quiz-place";
import type { QuestionView, QuestionViewParams } from "../question/question-view";
import { keepAttempt, questionResultSave } from "./attempt";
import { clearOptionsSelected } from "./navigation";
import type { QuizView } from "./quiz-view";

/** Draws the footer and gives the controls of header and footer their actions. */
export function renderFooter(screen: QuizView, params: QuizLaunchParams): void {
  const footer = quizFooter();
  show(footer);
  renderTemplate("quiz_footer", {}, footer, true);
  const isTimed = CONTROLLER.targetViewname === "Certificatequiz" && !params.gamemode;
  show(`${footer} .flipQuestion_clearresponse`, isTimed && switches.ENABLE_QUIZ_CLEAR_RESPONSE === "true");
  show(`${footer} .flipQuestion_endquiz`, state.BREAK_MODE === "true");

  const whenFree = (run: () => void) => () => {
    if (screen.canMove) run();
  };
  const next = whenFree(() => screen.quizNext());
  const back = whenFree(() => {
    if (all(`${footer} .flipQuestionback_light`).length === 0) screen.quizBack();
  });
  const controls: [selector: string, run: () => void][] = [
    [`${footer} .quiz_next`, next],
    [`${footer} .quiz_back`, back],
    [`${footer} .flipQuestion_endquiz`, whenFree(() => screen.quizEnd())],
    [`${footer} .flipQuestion_showanswer`, whenFree(() => screen.currentQuestionView?.showSolution())],
    [`${footer} .flipQuestion_clearresponse`, whenFree(() => clearOptionsSelected(screen))],
    [".quiz_menu_button", whenFree(() => screen.show_legend())],
  ];
  for (const [selector, run] of controls) whenTapped(selector, run);
  whenQuestionSwiped(next, back);
}

/** A swipe over the quiz's place turns the question. */
export function whenQuestionSwiped(next: () => void, back: () => void): void {
  const [area] = all(quizArea());
  if (area) whenSwiped(area, (to) => (to === "left" ? next() : back()));
}

const QUESTION_VIEWS = {
  multichoice: "Mcq",
  truefalse: "Truefalse",
  matching: "Match",
  short_answer: "ShortAnswer",
  long_answer: "LongAnswer",
} satisfies Record<QuestionKind, ScreenName>;

export function viewOf({ questiontype, type }: QuestionRecord) {
  return QUESTION_VIEWS[questiontype ?? type] ?? "Mcq";
}

/**
 * Shows the question at `currentQuestionIndex`. `type`: with its saved answer; `showuseranswer`: the latest of a practice
 * quiz, not the first.
 */
export function renderQuestion(screen: QuizView, type = false, showuseranswer = false): void {
  screen.canMove = false;
  const quiz = screen.allQuestions;
  const question = quiz.questions[screen.currentQuestionIndex];
  const place = document.querySelector(quizArea());
  if (!question || !place) return;
  question.questiontype ??= question.type;
  const params: QuestionViewParams = {
    quiz: question,
    index: screen.currentQuestionIndex,
    total_questions: quiz.questions.length,
    type: quiz.type,
    replace_item: quizArea(),
    quizAttrs: quiz,
    replace: true,
    mode: "all",
    questiontype: question.questiontype,
    ...languageOf(quiz, question, screen.activeQuizLanguage),
  };
  CONTROLLER.loadChildView(
    viewOf(question),
    (view) => screen.renderView(type, view, params, showuseranswer),
    // A test may have ended meanwhile. In a game, a player who is out watches on.
    () => place.isConnected && (!quiz.isSubmitted || screen.gameMode),
  );
}

/** The language that the student has chosen, and the choice for a question that there is in several. */
export function languageOf(
  { language = [] }: TakenQuiz,
  { updatedLocale = {} }: QuestionRecord,
  activeQuizLanguage: string,
): Pick<QuestionViewParams, "activeQuizLanguage" | "localeInfo"> {
  if (language.length < 2 || Object.keys(updatedLocale).length < 2) return { activeQuizLanguage };
  return { activeQuizLanguage, localeInfo: getQuestionLocaleInfo(language, activeQuizLanguage || language[0]) };
}

export function renderView(
  screen: QuizView,
  type: boolean,
  view: QuestionView,
  params: QuestionViewParams,
  showuseranswer: boolean,
): void {
  view.renderContent(params);
  const { draft, currentQuestionView: before } = screen;
  screen.currentQuestionView = view;
  screen.draft = undefined;
  view.keepAnswer = () => questionResultSave(screen, screen.handedInAnswer());
  if (draft) view.goOnFrom(before, draft);
  else if (type) view.setPreviousData(params.quiz, "", screen.allQuestions, showuseranswer);
  show(`${quizArea()} #certificate_placeholder`);
  bindLanguageChange(screen, view);
  screen.quizStyleBack();
  screen.canMove = true;
}

function bindLanguageChange(screen: QuizView, { root }: QuestionView): void {
  whenChosen(byId("selectedLang", root), (language) => {
    screen.activeQuizLanguage = language;
    keepAttempt(screen);
    screen.redrawQuestion();
  });
}

/** Nothing lies before the first question. */
export function quizStyleBack(screen: QuizView): void {
  for (const button of all<HTMLButtonElement>(`${quizFooter()} .quiz_back`)) {
    button.disabled = screen.currentQuestionIndex === 0;
    button.classList.toggle("flipQuestionback_light", button.disabled);
  }
}
