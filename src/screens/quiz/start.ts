import { guarded } from "../../core/log";
import { INTERNET_ERROR, NO_QUESTIONS, PROBLEM_STARTING_QUIZ_MSG } from "../../edition/messages";
import { switches } from "../../edition/switches";
import { OBJECT_QUIZ } from "../../edition/words";
import type { Id } from "../../host/contract";
import { isLeftOpen } from "../../services/quiz/attempt-calls";
import type { QuizAttemptsReply } from "../../services/quiz/records";
import { isOfSeries } from "../../shell/quiz-place";
import { QuizResume } from "./attempt";
import { noteQuizOpened, updateVideoViewHistroy } from "./history";
import { getQuizInstructions } from "./instructions";
import { exitFromQuiz } from "./leave";
import type { QuizView } from "./quiz-view";
import { showReport } from "./submit";

/** Reads the quiz and starts an attempt, as long as one is left. */
export function beginQuiz(screen: QuizView, nid: Id): void {
  const quiz = screen.quiz.getQuiz(nid);
  if (typeof quiz !== "object") {
    exitFromQuiz(screen, quiz === INTERNET_ERROR ? quiz : PROBLEM_STARTING_QUIZ_MSG);
    return;
  }
  screen.allQuestions = { ...quiz, questions: [] };
  // The `takes` of a game are lives, not attempts.
  if (screen.gameMode || switches.CHECK_QUIZ_ATTEMPTS !== "true") {
    screen.renderQuiz(nid);
    return;
  }
  const isOnline = Platform.getNetworkState();
  screen.checkOnAttempts(isOnline ? screen.quiz.getQuizAttempts(nid) : screen.quiz.getQuizAttemptsinOffline(nid), nid);
}

/** What tells how many attempts the student has made; a text or nothing counts as none. */
export type AttemptCount = number | { attempts: QuizAttemptsReply } | string | undefined;

export type PortalAttempt = QuizAttemptsReply["quiz_attempt_data"][number];

export function checkOnAttempts(screen: QuizView, quiz_attempts: AttemptCount, nid: Id): void {
  const quiz = screen.allQuestions;
  const { made, open } = earlierAttempts(quiz_attempts);
  quiz.attempts = made;
  const allowed = Number(quiz.takes) || 0;
  if (allowed === 0 || made < allowed) {
    screen.renderQuiz(nid, open?.result_id);
    return;
  }
  if (!loadQuestions(screen, nid)) return;
  noteQuizOpened(quiz);
  updateVideoViewHistroy();
  showReport(screen);
}

/** How many attempts are used, and the one that the portal has open: only quizzes of a series go on with that. */
export function earlierAttempts(quiz_attempts: AttemptCount): { made: number; open?: PortalAttempt } {
  const list = typeof quiz_attempts === "object" ? quiz_attempts.attempts : undefined;
  const total = Number(list ? list.total_attempts : quiz_attempts) || 0;
  const last = isOfSeries() ? list?.quiz_attempt_data?.at(-1) : undefined;
  return last && isLeftOpen(last) && last.macaddress !== undefined ? { made: total - 1, open: last } : { made: total };
}

/** False when there are none: the quiz is left with a message. */
export function loadQuestions(screen: QuizView, nid: Id): boolean {
  const list = screen.quiz.getQuestionsForQuiz(nid, screen.allQuestions.changed);
  if (typeof list === "object" && list.question.length) {
    screen.allQuestions.questions = list.question;
    return true;
  }
  const isOffline = !Platform.getNetworkState();
  exitFromQuiz(screen, list ? NO_QUESTIONS : isOffline ? INTERNET_ERROR : PROBLEM_STARTING_QUIZ_MSG);
  return false;
}

/**
 * Starts the attempt: an unfinished one goes on at once, a new one begins with the instructions. `result_id`: the
 * portal's attempt to go on with.
 */
export function renderQuiz(screen: QuizView, nid: Id, result_id?: string): void {
  const host = switches.GA_ENABLED === "true" ? Platform : Client;
  guarded("trackScreen", () => host.trackScreen(`${OBJECT_QUIZ}-${screen.allQuestions.title}`));
  if (!loadQuestions(screen, nid)) return;
  const isResumed = !screen.gameMode && QuizResume(screen, result_id);
  // The session is over.
  if (!screen.gameMode && !screen.allQuestions.quiz_result) return;
  if (screen.gameMode || isResumed) screen.startQuiz();
  else getQuizInstructions(screen);
  noteQuizOpened(screen.allQuestions);
}

/** Shows the first question that is still open, else the last one. */
export function startQuiz(screen: QuizView): void {
  const last = screen.allQuestions.questions.length - 1;
  const isOpen = screen.currentQuestionIndex <= last;
  if (!isOpen) screen.currentQuestionIndex = last;
  screen.renderQuestion(true, isOpen);
}
