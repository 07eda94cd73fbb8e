import { CONTROLLER } from "../../core/controller";
import { ERROR_MESSAGE, QUIZ_ALREADY_STARTED_MSG } from "../../edition/messages";
import { switches } from "../../edition/switches";
import type { Id } from "../../host/contract";
import { showAttempt } from "../../services/quiz/answers";
import { isFinished } from "../../services/quiz/attempt-calls";
import type { QuizResultRecord } from "../../services/quiz/records";
import { wantsSummary } from "../../shell/series";
import { noteQuizOpened, noteTestTaken } from "../quiz/history";
import { exitFromQuiz } from "../quiz/leave";
import { type AttemptCount, earlierAttempts, loadQuestions, type PortalAttempt } from "../quiz/start";
import type { CertificatequizView } from "./certificate-quiz-view";
import { showResult, showSeriesResult } from "./result";

/** Starts an attempt, goes on with the one that the portal has open, or shows the last result when none is left. */
export function checkOnAttempts(screen: CertificatequizView, quiz_attempts: AttemptCount, nid: Id): void {
  if (quiz_attempts === ERROR_MESSAGE) {
    exitFromQuiz(screen, ERROR_MESSAGE);
    return;
  }
  const { made, open } = earlierAttempts(quiz_attempts);
  if (open && !isQuizAttemptOnSameDevice(open)) {
    exitFromQuiz(screen, QUIZ_ALREADY_STARTED_MSG);
    return;
  }
  const quiz = screen.allQuestions;
  quiz.attempts = made;
  const allowed = Number(quiz.takes) || 0;
  if (allowed > 0 && made >= allowed) {
    const known = screen.quiz.getQuizResult(nid);
    const last = known ? known.quiz_result.at(-1) : undefined;
    if (last && isFinished(last)) {
      showQuiz(screen, last, nid);
      return;
    }
  }
  screen.renderQuiz(nid, open?.result_id);
}

function isQuizAttemptOnSameDevice({ macaddress, source }: PortalAttempt): boolean {
  if (switches.ALLOW_ONLINE_RESUME === "true") return true;
  if (macaddress && macaddress === Platform.getDeviceMacAddress()) return true;
  return source?.toLowerCase() === "android" && /android/i.test(navigator.userAgent);
}

/** The result of the last attempt. */
function showQuiz(screen: CertificatequizView, attempt: QuizResultRecord, nid: Id): void {
  if (!loadQuestions(screen, nid)) return;
  showAttempt(screen.allQuestions, attempt);
  noteQuizOpened(screen.allQuestions);
  noteTestTaken(screen.allQuestions, true);
  CONTROLLER.setVariable("activeParentView", "Course");
  if (wantsSummary()) showSeriesResult(screen);
  else showResult(screen);
}
