import { CONTROLLER } from "../core/controller";
import { alert } from "../core/dialogs";
import type { WorkoutRecord } from "../core/records";
import type { ParamsOf } from "../core/screens";
import { edition } from "../edition/edition";
import { NO_QUESTIONS, QUIZ_ERROR_MESSAGE, TRY_LATER_ERROR } from "../edition/messages";
import { OBJECT_QUIZ, OBJECT_SUPPORT_DOCS, OBJECT_VIDEO, RESOURCE_TYPE_ASSESSMENT } from "../edition/words";
import type { Id } from "../host/contract";
import { getQuestionsForQuiz, getQuiz } from "../services/quiz/quiz-data";
import type { QuizRecord } from "../services/quiz/records";
import { isResourcePlayable } from "./playable";
import { isQuizOpen } from "./quiz-gate";
import { nextTest } from "./test-collection";

/** The quiz that an assessment opens, if it may be taken now; nothing after telling why not. */
export function quizToTake({ url = "" }: WorkoutRecord, courseid: Id): QuizRecord | undefined {
  const quiz = getQuiz(url);
  if (typeof quiz !== "object") {
    alert(quiz === "error" ? QUIZ_ERROR_MESSAGE : (quiz ?? TRY_LATER_ERROR));
    return undefined;
  }
  const isOpen = isResourcePlayable(quiz.nid, courseid, OBJECT_QUIZ) !== false && isQuizOpen(quiz);
  return isOpen ? quiz : undefined;
}

/**
 * What the viewer is opened with for a workout or supporting document whose file or portal allows it now; nothing after
 * telling why not. An assessment asks for its quiz, a collection for its next test.
 */
export function admit(item: WorkoutRecord, params: ParamsOf<"Resource">): ParamsOf<"Resource"> | undefined {
  const { courseid = "", catid, type } = params;
  if (item.type === edition.RESOURCE_TYPE_TEST_COLLECTION) return nextTest(params);
  if (item.type === RESOURCE_TYPE_ASSESSMENT) {
    const quiz = quizToTake(item, courseid);
    return quiz && hasQuestions(quiz) ? params : undefined;
  }
  const store = type === OBJECT_SUPPORT_DOCS ? type : OBJECT_VIDEO;
  return isResourcePlayable(item.nid, courseid, store, { catid, params }) === false ? undefined : params;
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
