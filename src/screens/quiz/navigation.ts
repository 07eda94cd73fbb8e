import "./templates/nav_list.hbs";
import { alert } from "../../core/dialogs";
import { all, byId, whenFocusLeaves, whenTapped } from "../../core/dom";
import { renderTemplate } from "../../core/templates";
import { CORRECT_IT, FILL_IT } from "../../edition/messages";
import { CERTIFICATE } from "../../edition/words";
import { ANSWER, isEmptyAnswer, isMarkedByHand, textFault } from "../../services/quiz/answers";
import type { QuestionRecord, QuestionResult } from "../../services/quiz/records";
import { questionResultSave } from "./attempt";
import type { QuizView } from "./quiz-view";

export function currentQuestion({ allQuestions, currentQuestionIndex }: QuizView): QuestionRecord {
  const question = allQuestions.questions[currentQuestionIndex];
  if (!question) throw new Error(`no question ${currentQuestionIndex}`);
  return question;
}

export function isLastQuestion({ allQuestions, currentQuestionIndex }: QuizView): boolean {
  return currentQuestionIndex >= allQuestions.questions.length - 1;
}

/** Shows the question that lies so many places further, with its answer. */
export function move(screen: QuizView, places: number): void {
  screen.currentQuestionIndex += places;
  screen.renderQuestion(true);
}

/** Only a right answer leads on. */
export function quizNext(screen: QuizView): void {
  if (isLastQuestion(screen)) {
    screen.reportRender(true);
    return;
  }
  const answer = screen.handedInAnswer();
  if (answer.is_correct !== 1) {
    alert(answer.is_skipped === ANSWER.missing ? FILL_IT : CORRECT_IT);
    return;
  }
  questionResultSave(screen, answer);
  move(screen, 1);
}

/** A text for the teacher is kept wherever the student goes; others count only where every answer has to be right. */
export function quizBack(screen: QuizView): void {
  if (screen.currentQuestionIndex === 0) return;
  const answer = screen.handedInAnswer();
  if (answer.is_skipped !== ANSWER.missing) {
    if (mustStay(screen, answer)) return;
    if (repeats(screen) || isMarkedByHand(currentQuestion(screen))) questionResultSave(screen, answer);
  }
  move(screen, -1);
}

function repeats({ allQuestions }: QuizView): boolean {
  return Number(allQuestions.repeat_until_correct) === 1;
}

/** In a quiz that wants every answer right: tells what is missing, or helps with a wrong answer. */
export function mustStay(screen: QuizView, answer: QuestionResult): boolean {
  if (!repeats(screen)) return false;
  const question = currentQuestion(screen);
  const fault = textFault(question, answer);
  if (fault) {
    alert(fault);
    return true;
  }
  if (answer.is_correct === 1 || isMarkedByHand(question)) return false;
  if (!screen.currentQuestionView?.repeat_until_correct_error()) alert(CORRECT_IT);
  questionResultSave(screen, answer);
  return true;
}

let listTaps = new AbortController();

/** Opens the list of the questions; a tap anywhere else closes it. */
export function show_legend(screen: QuizView): void {
  closeQuestionList();
  const { questions, type } = screen.allQuestions;
  const entries = questions.map(({ nid, question_result }, index) => ({
    nid,
    number: index + 1,
    ...(type === CERTIFICATE && legendOf(question_result)),
  }));
  renderTemplate("nav_list", { questions: entries }, "#quiz_wrapper");
  for (const button of all(".quiz_menu_button")) button.classList.add("active_legend");
  whenTapped("#question_nav_show .question_nav_title_no", (entry) => {
    const index = Number(entry.dataset.page);
    closeQuestionList();
    screen.modeCount = index + 1;
    screen.goQuestion(index);
  });
  whenTapped("#question_nav_show .quiz_submit", () => {
    closeQuestionList();
    screen.quizEnd();
  });
  byId("question_nav_show")?.querySelector("button")?.focus();
  whenFocusLeaves("#question_nav_show", closeQuestionList);
  listTaps = new AbortController();
  document.addEventListener("click", closeBeside, { signal: listTaps.signal, capture: true });
}

function closeBeside({ target }: MouseEvent): void {
  if (target instanceof Element && !target.closest("#question_nav_show, .active_legend")) closeQuestionList();
}

export function closeQuestionList(): void {
  listTaps.abort();
  byId("question_nav_show")?.remove();
}

/** The circle beside a question of a test, and what it says. */
function legendOf(result: QuestionResult | undefined): { legend: string; meaning: string } {
  if (result?.is_skipped === ANSWER.given) return { legend: "answer", meaning: "Answered" };
  if (result?.is_skipped === ANSWER.later) return { legend: "resume", meaning: "Revise Later" };
  return { legend: "unanswer", meaning: "Unanswered" };
}

/** Keeps the answer on screen as it is, marked for later, and shows another question. */
export function goQuestion(screen: QuizView, index: number): void {
  questionResultSave(screen, screen.readAnswer(true));
  screen.currentQuestionIndex = index;
  screen.renderQuestion(true);
}

/** Empties the answer on screen. The next move keeps it so, or the end of a test that is left from here. */
export function clearOptionsSelected(screen: QuizView): void {
  screen.currentQuestionView?.clearAnswer();
  const result = currentQuestion(screen).question_result;
  if (!result || isEmptyAnswer(result.user_answer)) return;
  const is_skipped = ANSWER.missing;
  Object.assign(result, { is_correct: 0, is_skipped, points_awarded: 0, answer: "", user_answer: "" });
  screen.unsent.add(screen.currentQuestionIndex);
}
