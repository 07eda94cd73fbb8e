import { CONTROLLER } from "../core/controller";
import { alert } from "../core/dialogs";
import type { WorkoutRecord } from "../core/records";
import { NO_QUESTIONS, QUIZ_ERROR_MESSAGE, TRY_LATER_ERROR } from "../edition/messages";
import { OBJECT_QUIZ, OBJECT_VIDEO, RESOURCE_TYPE_ASSESSMENT } from "../edition/words";
import type { Id } from "../host/contract";
import { getQuestionsForQuiz, getQuiz } from "../services/quiz/quiz-data";
import type { QuizRecord } from "../services/quiz/records";
import { isResourcePlayable, type Purpose } from "./playable";
import { isQuizViewable } from "./quiz-gate";

/** The quiz that an assessment opens, if it may be taken now; nothing after telling why not. */
export function quizToTake({ url = "" }: WorkoutRecord, courseid: Id): QuizRecord | undefined {
  const quiz = getQuiz(url);
  if (typeof quiz !== "object") {
    alert(quiz === "error" ? QUIZ_ERROR_MESSAGE : (quiz ?? TRY_LATER_ERROR));
    return undefined;
  }
  const isOpen = isResourcePlayable(quiz.nid, courseid, OBJECT_QUIZ) !== false && isQuizViewable(quiz);
  return isOpen ? quiz : undefined;
}

/** Whether an assessment's quiz may be taken now and has questions; tells it when not. */
export function mayTakeQuiz(workout: WorkoutRecord, courseid: Id): boolean {
  const quiz = quizToTake(workout, courseid);
  return quiz !== undefined && hasQuestions(quiz);
}

/** Whether a workout or supporting document may be opened now. The gate of an assessment is that of its quiz. */
export function isWorkoutOpen(
  workout: WorkoutRecord,
  courseid: Id,
  purpose: Purpose,
  type: string = OBJECT_VIDEO,
): boolean {
  if (workout.type === RESOURCE_TYPE_ASSESSMENT) return mayTakeQuiz(workout, courseid);
  return isResourcePlayable(workout.nid, courseid, type, purpose) !== false;
}

/** Whether a quiz has questions and they can be had; tells it when not. */
export function hasQuestions({ nid, changed }: Pick<QuizRecord, "nid" | "changed">): boolean {
  const list = getQuestionsForQuiz(nid, changed);
  if (!list) alert(QUIZ_ERROR_MESSAGE);
  else if (list.question.length === 0) alert(NO_QUESTIONS);
  return !!list && list.question.length > 0;
}

/** The assessments around a module are taken once. */
export function allowQuizReAttempt(quizTitle: string): boolean {
  return !/Pre-Assessment|Post-Assessment/.test(quizTitle);
}

/** Lets the next quiz report add its points again. */
export function checkIsPointsAdded(): void {
  if (CONTROLLER.getVariable("pointsadded") !== undefined) CONTROLLER.setVariable("pointsadded", "");
}
