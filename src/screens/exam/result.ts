import { getSyncedServerTime } from "../../core/clock";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { all, hide } from "../../core/dom";
import { stopQuizTimer } from "../../core/session";
import { CHAMP_QUIZ_SUBMIT_MSG, ERROR_MESSAGE } from "../../edition/messages";
import { isOfSeries, quizArea, quizFooter } from "../../shell/quiz-place";
import type { CertificatequizView } from "./certificate-quiz-view";

/** Leads from a finished attempt to whatever shows its result. */
export function QuizCertificateSubmit(screen: CertificatequizView): void {
  stopQuizTimer();
  screen.MAX_TIME = null;
  screen.flagCount = [];
  if (CONTROLLER.getVariable("previousView") === "Championship") {
    alertBeside(CHAMP_QUIZ_SUBMIT_MSG);
    screen.QuizOnBack();
  } else if (isOfSeries()) {
    showSeriesResult(screen);
  } else {
    showResult(screen);
  }
}

/** The report in the quiz's place. */
export function showResult(screen: CertificatequizView): void {
  const place = document.querySelector(quizArea());
  CONTROLLER.setVariable("hidetemplatemessage", "");
  CONTROLLER.loadChildView("Report", (report) => {
    if (place?.isConnected) report.renderCertificateReport({ report: screen.allQuestions });
  });
}

/** A series shows its results together, often later. */
function showSeriesResult(screen: CertificatequizView): void {
  const { show_results, show_basic_user_stats } = screen.allQuestions;
  const params = { report: screen.allQuestions, show_results };
  CONTROLLER.setVariable("quizreport", params);
  const time = Number(show_results) * 1000 || 0;
  if (time <= getSyncedServerTime()) {
    CONTROLLER.loadView("TestSummary", params);
  } else if (String(show_basic_user_stats) === "1") {
    CONTROLLER.loadView("UserStatistics", params);
  } else {
    const date = new Date(time);
    const clock = `${date.toTimeString().slice(0, 8)} ${date.getHours() < 12 ? "AM" : "PM"}`;
    const text = `Thank you for taking quiz. Results will be announced after ${date.toDateString()} ${clock}`;
    for (const area of all(quizArea())) area.innerHTML = `<p class="notice" id="end_dtate_message">${text}</p>`;
  }
  hide(`${quizFooter()}, .quiz_menu_button`);
}

/** Shows a message; one that tells of a failure and still stands is kept above it. */
export function alertBeside(message: string): void {
  const hasFailed = document.querySelector("#alert_dialog")?.textContent?.includes(ERROR_MESSAGE);
  alert(hasFailed ? `${ERROR_MESSAGE}<br>${message}` : message);
}
