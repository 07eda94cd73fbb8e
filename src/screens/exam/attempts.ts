import { CONTROLLER } from "../../core/controller";
import { ERROR_MESSAGE, QUIZ_ALREADY_STARTED_MSG } from "../../edition/messages";
import { switches } from "../../edition/switches";
import type { Id } from "../../host/contract";
import { showAttempt } from "../../services/quiz/answers";
import { isFinished, isLeftOpen } from "../../services/quiz/attempt-calls";
import type { QuizAttemptsReply, QuizResultRecord } from "../../services/quiz/records";
import { isOfSeries } from "../../shell/quiz-place";
import { wantsSummary } from "../../shell/series";
import { noteQuizOpened, noteTestTaken } from "../quiz/history";
import { exitFromQuiz } from "../quiz/leave";
import { type AttemptCount, loadQuestions } from "../quiz/start";
import type { CertificatequizView } from "./certificate-quiz-view";
import { showResult, showSeriesResult } from "./result";

type Attempt = QuizAttemptsReply["quiz_attempt_data"][number];

/** Starts an attempt, goes on with the one that the portal has open, or shows the last result when none is left. */
export function checkOnAttempts(screen: CertificatequizView, quiz_attempts: AttemptCount, nid: Id): void {
  if (quiz_attempts === ERROR_MESSAGE) {
    exitFromQuiz(screen, ERROR_MESSAGE);
    return;
  }
  const list = typeof quiz_attempts === "object" ? quiz_attempts.attempts : undefined;
  const open = list && openAttempt(list);
  if (open && !isQuizAttemptOnSameDevice(open)) {
    exitFromQuiz(screen, QUIZ_ALREADY_STARTED_MSG);
    return;
  }
  const quiz = screen.allQuestions;
  const attempts = Number(list ? list.total_attempts : quiz_attempts) || 0;
  quiz.attempts = open ? attempts - 1 : attempts;
  const allowed = Number(quiz.takes) || 0;
  if (allowed > 0 && quiz.attempts >= allowed) {
    const known = screen.quiz.getQuizResult(nid);
    const last = known ? known.quiz_result.at(-1) : undefined;
    if (last && isFinished(last)) {
      showQuiz(screen, last, nid);
      return;
    }
  }
  screen.renderQuiz(nid, open?.result_id);
}

/** Only tests of a series go on with an attempt that the portal keeps. */
function openAttempt({ quiz_attempt_data }: QuizAttemptsReply): Attempt | undefined {
  if (!isOfSeries()) return undefined;
  const last = quiz_attempt_data?.at(-1);
  const isOpen = last && isLeftOpen(last);
  return isOpen && last.macaddress !== undefined ? last : undefined;
}

function isQuizAttemptOnSameDevice({ macaddress, source }: Attempt): boolean {
  if (switches.ALLOW_ONLINE_RESUME === "true") return true;
  if (macaddress && macaddress === Platform.getDeviceMacAddress()) return true;
  return source?.toLowerCase() === "android" && /android/i.test(navigator.userAgent);
}

/** The result of the last attempt. */
function showQuiz(screen: CertificatequizView, attempt: QuizResultRecord, nid: Id): void {
  if (!loadQuestions(screen, nid)) return;
  showAttempt(screen.allQuestions, attempt);
  noteQuizOpened();
  noteTestTaken(screen.allQuestions);
  CONTROLLER.setVariable("activeParentView", "Course");
  if (wantsSummary()) showSeriesResult(screen);
  else showResult(screen);
}
