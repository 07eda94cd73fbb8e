import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { byId, hide } from "../../core/dom";
import { replaceBody, stopQuizTimer } from "../../core/session";
import { CHAMP_QUIZ_SUBMIT_MSG, ERROR_MESSAGE } from "../../edition/messages";
import { OBJECT_TEST_COLLECTION } from "../../edition/words";
import { isFinished } from "../../services/quiz/attempt-calls";
import { embedding, quizArea, quizFooter } from "../../shell/quiz-place";
import { areResultsOut, getsSummary, showResultsLater } from "../../shell/series";
import { noteTestTaken } from "../quiz/history";
import { quizResultSave } from "../quiz/submit";
import type { CertificatequizView } from "./certificate-quiz-view";

/** Ends the attempt. False when the test is gone from the page by the time the portal has answered. */
export function handIn(screen: CertificatequizView): Promise<boolean> {
  const handOver = quizResultSave(screen);
  // The student may leave before the result stands.
  noteTestTaken(screen.allQuestions);
  return handOver;
}

/** Leads from a finished attempt to whatever shows its result. */
export function QuizCertificateSubmit(screen: CertificatequizView): void {
  stopQuizTimer();
  screen.MAX_TIME = null;
  screen.flagCount = [];
  if (CONTROLLER.getVariable("previousView") === "Championship") {
    alertBeside(screen, CHAMP_QUIZ_SUBMIT_MSG);
    screen.QuizOnBack();
  } else if (getsSummary(screen.allQuestions.nid)) {
    showSeriesResult(screen);
  } else if (screen.gameMode) {
    replaceBody();
    CONTROLLER.loadView("ChallengeResult", { quiz: screen.allQuestions });
  } else {
    showResult(screen);
  }
  if (CONTROLLER.getVariable("content_type") === OBJECT_TEST_COLLECTION) Platform.startBackGroundJOB(true);
}

/** The report in the quiz's place. */
export function showResult(screen: CertificatequizView): void {
  const place = document.querySelector(quizArea());
  CONTROLLER.setVariable("hidetemplatemessage", "");
  CONTROLLER.loadChildView("Report", (report) => {
    if (place?.isConnected) report.renderCertificateReport({ report: screen.allQuestions, embed: embedding() });
  });
}

/** A series shows its results together, often later. */
export function showSeriesResult({ allQuestions: report }: CertificatequizView): void {
  CONTROLLER.setVariable("quizreport", { report });
  if (areResultsOut(report)) CONTROLLER.loadView("TestSummary");
  else if (String(report.show_basic_user_stats) === "1") CONTROLLER.loadView("UserStatistics");
  else showResultsLater(report);
  hide(`${quizFooter()}, .quiz_menu_button`);
}

/** Shows a message. One that still tells that the portal hasn't taken the attempt is kept above it. */
export function alertBeside({ allQuestions }: CertificatequizView, message: string): void {
  const isRefused = allQuestions.quiz_result && !isFinished(allQuestions.quiz_result);
  alert(isRefused && byId("alert_dialog") ? `${ERROR_MESSAGE}<br>${message}` : message);
}
