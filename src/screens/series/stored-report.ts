/*
 * Rebuilds a report from an attempt that the phone holds and picks its screen by the quiz's type
 * and the date of its results. Whatever stands in the way is told in a dialog, and the screen
 * stays.
 */
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { ERROR_MESSAGE, INTERNET_ERROR } from "../../edition/messages";
import { CERTIFICATE, PRACTICE } from "../../edition/words";
import type { Id } from "../../host/contract";
import { checkContentAvailableInSdcard, dependsOnCards } from "../../services/files/sd-cards";
import { showAttempt } from "../../services/quiz/answers";
import { isFinished, storedAttempts } from "../../services/quiz/attempt-calls";
import { getQuestionsForQuiz, getQuiz } from "../../services/quiz/quiz-data";
import type { QuizResultRecord, TakenQuiz } from "../../services/quiz/records";
import { makeRoomForQuiz } from "../../shell/begin-quiz";
import { openedIn } from "../../shell/quiz-place";
import { areResultsOut, showResultsLater } from "../../shell/series";

/** Opens the report of the student's last finished attempt that the phone holds. */
export function viewReport(nid: Id): void {
  // A phone that lives on cards needs the right card but no network; any other needs the network.
  // A falsy value means that nothing is in the way.
  const obstacle = dependsOnCards()
    ? checkContentAvailableInSdcard(openedIn("courseid"), openedIn("catid"))?.[1]
    : !Platform.getNetworkState() && INTERNET_ERROR;
  const attempt = storedAttempts(nid).findLast(isFinished);
  if (obstacle || !attempt) alert(obstacle || ERROR_MESSAGE);
  else showQuiz(attempt);
}

function showQuiz(attempt: QuizResultRecord): void {
  const quiz = getQuiz(attempt.nid);
  // Other types end in the error message, as does a quiz without questions.
  const list = typeof quiz === "object" && [PRACTICE, CERTIFICATE].includes(quiz.type) && getQuestionsForQuiz(quiz.nid);
  if (typeof quiz !== "object" || !list) {
    alert(quiz === INTERNET_ERROR ? quiz : ERROR_MESSAGE);
    return;
  }
  const report: TakenQuiz = { ...quiz, questions: list.question };
  // The answers must be in the report before a screen draws it.
  showAttempt(report, attempt);
  const params = { report };
  CONTROLLER.setVariable("activeParentView", "TestSeries");
  if (quiz.type === PRACTICE) {
    CONTROLLER.loadChildView("Report", (view) => {
      makeRoomForQuiz();
      CONTROLLER.setVariable("resultType", "practice");
      view.render(params);
    });
  } else if (areResultsOut(quiz)) {
    // Set before the view loads, because `takenTest` reads the attempt from here and throws
    // without it.
    CONTROLLER.setVariable("quizreport", params);
    CONTROLLER.loadView("TestSummary");
  } else {
    makeRoomForQuiz();
    showResultsLater(quiz);
  }
}
