import { getSyncedServerTime } from "../../core/clock";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { all, byId, show } from "../../core/dom";
import { INTERNET_ERROR, SKIP_ERROR } from "../../edition/messages";
import { ANSWER, textFault } from "../../services/quiz/answers";
import type { QuestionRecord, QuestionResult } from "../../services/quiz/records";
import { isOfSeries, quizArea, quizFooter } from "../../shell/quiz-place";
import type { QuestionView } from "../question/question-view";
import { questionResultSave } from "../quiz/attempt";
import { draftOf } from "../quiz/draft";
import { currentQuestion, isLastQuestion, move, show_legend as openQuestionList } from "../quiz/navigation";
import type { CertificatequizView, Mode } from "./certificate-quiz-view";
import { timeTaken } from "./time-left";

/** A test of a series can't go on without a network. */
export function isCutOff(): boolean {
  return isOfSeries() && !Platform.getNetworkState();
}

/** Says so when nothing goes on for want of a network. */
export function mustWait(): boolean {
  const cutOff = isCutOff();
  if (cutOff) alert(INTERNET_ERROR);
  return cutOff;
}

/** The answer on screen, with the seconds spent on it over all visits. */
export function takeAnswer(screen: CertificatequizView, answer = screen.readAnswer(screen.revise)): QuestionResult {
  const earlier = screen.allQuestions.quiz_result?.[screen.currentQuestionIndex]?.question_result.time_taken ?? 0;
  return { ...answer, time_taken: earlier + timeTaken(screen) };
}

/** Keeps an answer; from now on the time on its question counts anew. */
export function keep(screen: CertificatequizView, answer: QuestionResult): void {
  questionResultSave(screen, answer);
  if (screen.currentQuestionView) screen.currentQuestionView.start_time = getSyncedServerTime();
}

/** A long answer counts as far as it is written when the test ends. */
export function takeDraft(screen: CertificatequizView): void {
  const draft = draftOf(screen);
  if (draft) keep(screen, takeAnswer(screen, draft));
}

export function quizNext(screen: CertificatequizView): void {
  if (mustWait()) return;
  const answer = takeAnswer(screen);
  const isMandatory = Number(screen.allQuestions.all_questions_mandatory) === 1;
  const fault = isMandatory
    ? answer.is_skipped === ANSWER.missing && SKIP_ERROR
    : textFault(currentQuestion(screen), answer);
  if (fault) {
    alert(fault);
    return;
  }
  if (isLastQuestion(screen)) {
    screen.quizEnd();
    return;
  }
  keep(screen, answer);
  if (screen.mode === "none") {
    move(screen, 1);
    return;
  }
  screen.modeCount = screen.currentQuestionIndex + 1;
  if (getSelectedModeQuestions(screen, "next")) {
    screen.renderQuestion(true);
  } else {
    screen.canMove = false;
    const end = (): void => {
      // A test that still wants an answer goes on here.
      screen.canMove = true;
      screen.quizEnd(false);
    };
    setTimeout(CONTROLLER.whileActive(end), 300);
  }
}

export function quizBack(screen: CertificatequizView): void {
  if (mustWait()) return;
  keep(screen, takeAnswer(screen));
  if (screen.mode === "none") {
    move(screen, -1);
    return;
  }
  getSelectedModeQuestions(screen, "back");
  screen.modeCount = screen.currentQuestionIndex;
  screen.renderQuestion(true);
}

/** Shows another question, or the same one in another language. */
export function goQuestion(screen: CertificatequizView, index: number): void {
  if (mustWait()) return;
  keep(screen, takeAnswer(screen));
  screen.currentQuestionIndex = index;
  screen.renderQuestion(true);
}

/** The list shows the answer on screen as it is, without keeping it, and only questions of the present mode. */
export function show_legend(screen: CertificatequizView): void {
  if (mustWait()) return;
  const question = currentQuestion(screen);
  const kept = question.question_result;
  question.question_result = screen.readAnswer(screen.revise);
  openQuestionList(screen);
  all("#question_nav_show li").forEach((entry, index) => {
    const listed = screen.allQuestions.questions[index];
    entry.classList.toggle("hidden", !listed || !belongs(listed, screen.mode));
  });
  question.question_result = kept;
}

/** A question can be marked for later, as it was when it was left. */
export function bindReviseLater(screen: CertificatequizView, view: QuestionView): void {
  show(`${quizArea()} #revise_back`);
  const toggle = byId("revise_back", view.root);
  const mark = (isMarked: boolean): void => {
    screen.revise = isMarked;
    toggle?.setAttribute("aria-pressed", String(isMarked));
  };
  mark(view.question.question_result?.is_skipped === ANSWER.later);
  toggle?.addEventListener("click", () => mark(!screen.revise));
}

/** Where a mode begins there is nothing to go back to. */
export function quizStyleBack({ mode, flagCount }: CertificatequizView): void {
  if (mode === "none" || flagCount.length > 0) return;
  for (const button of all<HTMLButtonElement>(`${quizFooter()} .quiz_back`)) {
    button.disabled = true;
    button.classList.add("flipQuestionback_light");
  }
}

function belongs({ question_result: result }: QuestionRecord, mode: Mode): boolean {
  if (mode === "answered") return result?.is_skipped === ANSWER.given;
  if (mode === "revise") return result?.is_skipped === ANSWER.later;
  return mode === "none" || !result || (result.is_correct === 0 && result.is_skipped === ANSWER.missing);
}

/**
 * Goes to the nearest question of the mode in this direction; false when there is none. After a step forward the search
 * backwards first finds the question on screen again.
 */
export function getSelectedModeQuestions(screen: CertificatequizView, action: "next" | "back"): boolean {
  const { mode, modeCount, allQuestions } = screen;
  if (mode === "none") return true;
  const places = allQuestions.questions.flatMap((question, index) => (belongs(question, mode) ? index : []));
  if (action === "next") {
    const next = places.find((index) => index >= modeCount);
    if (next === undefined) return false;
    screen.currentQuestionIndex = next;
    screen.modeCount = next + 1;
    screen.flagCount.push(next);
    return true;
  }
  const here = places.indexOf(modeCount);
  const back = places[here - 1];
  if (here < 0 || back === undefined) return false;
  if (back !== screen.currentQuestionIndex) screen.flagCount.pop();
  screen.currentQuestionIndex = back;
  screen.modeCount = back;
  return true;
}
