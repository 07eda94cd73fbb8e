import "./templates/certificate_graph_report.hbs";
import { alert } from "../../core/dialogs";
import { hide, scrollToTop, show, whenTapped } from "../../core/dom";
import { stopQuizTimer } from "../../core/session";
import { state } from "../../core/state";
import { renderTemplate } from "../../core/templates";
import { QUIZ_SKIP_ERROR, SKIP_ERROR } from "../../edition/messages";
import { ANSWER, isMissing } from "../../services/quiz/answers";
import type { TakenQuiz } from "../../services/quiz/records";
import { quizArea, quizFooter } from "../../shell/quiz-place";
import { exitFromQuiz } from "../quiz/leave";
import { closeQuestionList } from "../quiz/navigation";
import { getResultsLength, lacksAnswer } from "../quiz/submit";
import type { CertificatequizView, Mode } from "./certificate-quiz-view";
import { getSelectedModeQuestions, isCutOff, keep, mustWait, takeAnswer, takeDraft } from "./navigation";
import { alertBeside, handIn, QuizCertificateSubmit } from "./result";
import { showTime } from "./time-left";

/** Keeps the answer on screen, unless `action` is false, and shows the summary that comes before the submit. */
export function quizEnd(screen: CertificatequizView, action?: boolean): void {
  if (mustWait()) return;
  if (action !== false) keep(screen, takeAnswer(screen));
  if (isComplete(screen)) quizReportShow(screen);
}

/** False, with a message, while a quiz that wants every question answered lacks an answer. */
export function isComplete(screen: CertificatequizView): boolean {
  const fault = lacksAnswer(screen) && faultOfLastAnswer(screen);
  if (!fault) return true;
  alert(fault);
  // The summary's choice would hide the question that lacks its answer.
  screen.mode = "none";
  screen.quizStyleBack();
  if (screen.currentQuestionView) return false;
  // An attempt that goes on at its end has no question on screen yet.
  screen.currentQuestionIndex = screen.allQuestions.questions.findIndex(
    ({ question_result }) => !question_result || isMissing(question_result),
  );
  screen.renderQuestion(true);
  return false;
}

/** What to tell a student who has left questions open. The answer on screen is taken first. */
function faultOfLastAnswer(screen: CertificatequizView): string | undefined {
  const answer = screen.currentQuestionView && takeAnswer(screen);
  if (answer && !isMissing(answer)) keep(screen, answer);
  if (!lacksAnswer(screen)) return undefined;
  const { questions, quiz_result } = screen.allQuestions;
  const isOnlyOne = !quiz_result?.[screen.currentQuestionIndex] && getResultsLength(screen) === questions.length - 1;
  return isOnlyOne && answer?.is_skipped === ANSWER.missing ? SKIP_ERROR : QUIZ_SKIP_ERROR;
}

/** How many questions each choice of the summary holds. */
function summaryCounts({ questions, quiz_result }: TakenQuiz): Record<Mode, number> {
  const states = questions.map(({ question_result }, index) => quiz_result?.[index] && question_result?.is_skipped);
  const answered = states.filter((code) => code === ANSWER.given).length;
  const revise = states.filter((code) => code === ANSWER.later).length;
  return { none: questions.length, answered, revise, unanswered: questions.length - answered - revise };
}

function quizReportShow(screen: CertificatequizView): void {
  const counts = summaryCounts(screen.allQuestions);
  closeQuestionList();
  screen.canMove = false;
  const area = quizArea();
  const choices = CHOICES.map(([mode, text]) => ({ mode, text, count: counts[mode] }));
  renderTemplate("certificate_graph_report", { choices }, area, true);
  scrollToTop(area);
  hide(`${quizFooter()}, .quiz_menu_button`);
  showTime(screen);
  whenTapped(`${area} .summary_choice`, ({ dataset }) => {
    screen.mode = choices.find(({ mode }) => mode === dataset.mode)?.mode ?? "none";
    certificateRenderReport(screen);
  });
  whenTapped(`${area} .quiz_submit`, () => {
    if (!mustWait()) submit(screen);
  });
}

const CHOICES: [mode: Mode, text: string][] = [
  ["none", "All Questions"],
  ["answered", "Answered"],
  ["unanswered", "Unanswered"],
  ["revise", "Revise Later"],
];

/** Goes back to the questions, to the first one of the chosen mode. */
function certificateRenderReport(screen: CertificatequizView): void {
  screen.modeCount = 0;
  if (screen.mode === "none") screen.currentQuestionIndex = 0;
  getSelectedModeQuestions(screen, "next");
  screen.flagCount = [];
  show(quizFooter());
  if (state.BREAK_MODE !== "true") show(".quiz_menu_button");
  screen.renderQuestion(true);
}

/** Ends a running test, past its summary. One of a series is left with `refusal` when there is no network. */
export function submitAtOnce(screen: CertificatequizView, refusal: string, message?: string): void {
  if (isCutOff()) {
    stopQuizTimer();
    exitFromQuiz(screen, refusal);
  } else {
    takeDraft(screen);
    submit(screen, message);
  }
}

/** Ends the attempt with the answers kept so far and shows its result. */
async function submit(screen: CertificatequizView, message?: string): Promise<void> {
  stopQuizTimer();
  if (screen.allQuestions.isSubmitted) return;
  screen.canMove = false;
  closeQuestionList();
  if (!(await handIn(screen))) return;
  if (message) alertBeside(screen, message);
  QuizCertificateSubmit(screen);
}
