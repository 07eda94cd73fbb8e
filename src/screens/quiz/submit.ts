import { getSyncedServerTime } from "../../core/clock";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { guarded } from "../../core/log";
import { withProgress } from "../../core/progress";
import { signInIfOver } from "../../core/session";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { ERROR_MESSAGE, INTERNET_ERROR, QUIZ_SKIP_ERROR } from "../../edition/messages";
import type { Id } from "../../host/contract";
import { ANSWER, answersOf, getTotalMarks as getExactMarks, isMissing } from "../../services/quiz/answers";
import { isTemporary, saveAttempt } from "../../services/quiz/attempt-calls";
import type { QuestionRecord, QuizResultRecord, TakenQuiz } from "../../services/quiz/records";
import { embedding, quizArea } from "../../shell/quiz-place";
import { forget, questionResultSave, sendAnswer } from "./attempt";
import { noteQuizTaken } from "./history";
import type { QuizView } from "./quiz-view";

/** Keeps the answer on screen and submits. */
export function quizEnd(screen: QuizView): void {
  questionResultSave(screen, screen.readAnswer(true));
  screen.reportRender(false);
}

/** Whether the quiz wants every question answered and one has no answer, be it that nobody has seen it. */
export function lacksAnswer(screen: QuizView): boolean {
  const { all_questions_mandatory, questions } = screen.allQuestions;
  if (Number(all_questions_mandatory) !== 1) return false;
  return getResultsLength(screen) < questions.length || containsSkip(screen);
}

/** Whether the attempt ends now: not while an answer is wanted, which the student is told. `action`: see `reportRender`. */
export function mayEnd(screen: QuizView, action = false): boolean {
  if (action) questionResultSave(screen, screen.handedInAnswer());
  screen.canMove = lacksAnswer(screen);
  if (screen.canMove) alert(QUIZ_SKIP_ERROR);
  return !screen.canMove;
}

/** How many questions of the attempt have an answer, if only an empty one. */
export function getResultsLength({ allQuestions }: QuizView): number {
  return allQuestions.quiz_result ? answersOf(allQuestions.quiz_result).length : 0;
}

/** Whether a question that was seen has no answer. */
export function containsSkip({ allQuestions }: QuizView): boolean {
  const answers = allQuestions.quiz_result ? answersOf(allQuestions.quiz_result) : [];
  return answers.some(([, answer]) => isMissing(answer));
}

/** Ends the attempt and shows its report, unless an answer is still wanted; `action`: the one on screen counts too. */
export async function reportRender(screen: QuizView, action?: boolean): Promise<void> {
  if (mayEnd(screen, action) && (await quizResultSave(screen))) showReport(screen);
}

/** Draws the report of the latest attempt in the quiz's place. */
export function showReport({ allQuestions }: QuizView): void {
  const place = document.querySelector(quizArea());
  CONTROLLER.loadChildView("Report", (report) => {
    if (place?.isConnected) report.render({ report: allQuestions, embed: embedding() });
  });
}

/**
 * Scores the attempt and keeps it on the phone as submitted, at once. Settles after the hand-over to the portal: false
 * when the quiz is gone from the page by then, since the session was over.
 */
export async function quizResultSave(screen: QuizView): Promise<boolean> {
  const place = document.querySelector(quizArea());
  const attempt = screen.allQuestions.quiz_result;
  if (!attempt) return false;
  guarded("quizResultSave", () => {
    for (const [, answer] of answersOf(attempt)) {
      if (answer.is_skipped === ANSWER.later) answer.is_skipped = isMissing(answer) ? ANSWER.missing : ANSWER.given;
    }
    const collection = testCollection();
    Object.assign(attempt, collection);
    attempt.score = getTotalScore(screen);
    attempt.is_evaluated = 1;
    attempt.draft = undefined;
    screen.handedIn = undefined;
    attempt.time_left = screen.MAX_TIME || 0;
    attempt.time_end = getSyncedServerTime();
    screen.allQuestions.isSubmitted = true;
    saveAttempt(attempt, collection?.testCollectionId);
    noteQuizTaken(screen.allQuestions);
  });
  await saveResultstoAdmin(screen, attempt.result_id);
  return place?.isConnected ?? false;
}

/** The collection of tests through which the quiz was opened. */
function testCollection(): { testCollectionId?: Id; courseid: Id; resourceid: Id } | undefined {
  const workout = state.QUIZ_RESOURCE_PARAMS;
  const type = edition.RESOURCE_TYPE_TEST_COLLECTION;
  if (!workout || type === undefined || workout.type !== type) return undefined;
  return { testCollectionId: workout.url, courseid: workout.courseid, resourceid: workout.resourceid };
}

/** The marks that the questions can bring, as scores count them: the quiz service's namesake adds fractions too. */
export function getTotalMarks(questions: readonly QuestionRecord[]): number {
  return questions.reduce((sum, { max_score }) => sum + (Number.parseInt(String(max_score), 10) || 0), 0);
}

/** Per cent of the marks, from 0 to 100; also kept in the attempt. */
export function getTotalScore({ allQuestions }: { allQuestions: TakenQuiz }): number {
  const { questions, quiz_result } = allQuestions;
  // Marks below one each would count as none.
  const total = getTotalMarks(questions) || getExactMarks(questions);
  const points = questions.reduce(
    (sum, { question_result }) => sum + (Number.parseFloat(String(question_result?.points_awarded)) || 0),
    0,
  );
  const score = total > 0 ? Math.min(100, Math.max(0, (points * 100) / total)) : 0;
  if (quiz_result) quiz_result.total_score = score;
  return score;
}

/** Hands the attempt to the portal: closes one that it knows, else the phone uploads what the portal lacks. */
export async function saveResultstoAdmin(
  screen: QuizView,
  result_id: string,
): Promise<typeof INTERNET_ERROR | undefined> {
  if (!Platform.getNetworkState()) return INTERNET_ERROR;
  if (result_id && !isTemporary(result_id)) await withProgress("Loading...", () => finishOnPortal(screen, result_id));
  else await withProgress("Submitting quiz results...", () => void Platform.uploadQuiz());
  return undefined;
}

function finishOnPortal(screen: QuizView, result_id: string): void {
  const { quiz_result: attempt, nid } = screen.allQuestions;
  if (!attempt) return;
  for (const position of screen.unsent) sendAnswer(screen, position);
  const reply = screen.unsent.size ? false : screen.quiz.finishQuiz(nid, result_id);
  if (typeof reply !== "object") {
    alert(ERROR_MESSAGE);
    attempt.is_evaluated = 0;
    saveAttempt(attempt);
    // The phone hands it in, unless the student goes on with it first.
    Platform.startBackGroundJOB(true);
    if (screen.unsent.size) signInIfOver();
  } else if (reply.eval_completed !== undefined && String(reply.eval_completed) !== "true") {
    holdForEvaluation(screen, attempt);
  }
}

/** Whoever has only looked into an attempt that he had handed in leaves it to the phone as before. */
export function handInAgain({ handedIn }: QuizView): void {
  if (!handedIn) return;
  saveAttempt(handedIn);
  Platform.startBackGroundJOB(true);
}

/** A teacher still has to mark answers: the attempt is kept under another id until the portal sends the result. */
function holdForEvaluation(screen: QuizView, attempt: QuizResultRecord): void {
  forget(attempt);
  screen.quiz.quizResultSave(`eval_${attempt.result_id}`, attempt.nid, JSON.stringify(attempt));
}
