import { serverSeconds } from "../../core/clock";
import { alert } from "../../core/dialogs";
import { stopQuizTimer } from "../../core/session";
import { state } from "../../core/state";
import { QUIZ_NO_INTERNET_TIME_UP, RUN_OUT_OF_TIME_MESSAGE, TIME_REMAINS_MESSAGE } from "../../edition/messages";
import type { QuizRecord } from "../../services/quiz/records";
import { quizArea } from "../../shell/quiz-place";
import type { CertificatequizView } from "./certificate-quiz-view";
import { submitAtOnce } from "./end";
import { showTime } from "./time-left";

/** An unfinished attempt then goes on with the time that it had left. */
export function setClock(screen: CertificatequizView): void {
  screen.MAX_TIME = Number(screen.allQuestions.time_limit) || null;
}

export function startClock(screen: CertificatequizView): void {
  stopQuizTimer();
  if (screen.MAX_TIME !== null) state.QUIZ_TIMER = setInterval(() => countDown(screen), 1000);
}

/** One second has passed. */
export function countDown(screen: CertificatequizView): void {
  if (screen.MAX_TIME === null) return;
  if (!document.querySelector(quizArea())) {
    stopQuizTimer();
    return;
  }
  screen.MAX_TIME -= 1;
  const { quiz_result: attempt, time_reminder } = screen.allQuestions;
  if (attempt) attempt.time_left = screen.MAX_TIME;
  showTime(screen);
  if (screen.MAX_TIME <= 0) {
    submitAtOnce(screen, QUIZ_NO_INTERNET_TIME_UP, "Time Up");
  } else if (isOver(screen.allQuestions)) {
    submitAtOnce(screen, QUIZ_NO_INTERNET_TIME_UP, RUN_OUT_OF_TIME_MESSAGE);
  } else if (screen.MAX_TIME === Number(time_reminder)) {
    alert(`Alert : ${Math.floor(screen.MAX_TIME / 60)}${TIME_REMAINS_MESSAGE}`);
  }
}

/** The quiz has closed, and attempts at it don't outlast that. */
function isOver({ quiz_close, quiz_always, attempt_expired_quiz }: QuizRecord): boolean {
  const end = Number(quiz_close) || 0;
  if (end <= 1 || Number(quiz_always) === 1 || Number(attempt_expired_quiz) === 1) return false;
  return end < serverSeconds();
}
