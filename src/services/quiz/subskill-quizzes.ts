import { getFormattedDate } from "../../core/dates";
import { withoutRepeats } from "../../core/lists";
import type { WorkoutRecord } from "../../core/records";
import { storedRecord } from "../../core/store";
import { OBJECT_REVIEW, RESOURCE_TYPE_ASSESSMENT } from "../../edition/words";
import type { Id } from "../../host/contract";
import { assessmentTitle, displayName } from "../catalog/display-names";
import { getResourcesForChapter } from "../catalog/modules";
import { ZolvaneOrderQuizListDashboard } from "../catalog/programme";
import { getChaptersForCourse, getCourseById, getQuizForCourse } from "../catalog/subskills";
import { isFinished, storedAttempts } from "./attempt-calls";
import type { QuizRecord, QuizResultRecord } from "./records";

/** A quiz under its workout's title, with what the student has done at it. */
export interface AttemptedQuiz extends QuizRecord {
  /** What the portal calls its workout and itself. Students read `title`. */
  portalTitles: string[];
  attempts: number;
  /** The first attempt first. */
  quiz_results: QuizResultRecord[];
  /** The day of the first attempt; "" without one. */
  quiz_taken_date: string;
  /** What a teacher has given for one of the attempts. */
  reviewObject?: { points?: number | string };
}

export interface SubskillQuizList {
  /** In the order of the workouts that open them, then those that no workout names. */
  quiz: AttemptedQuiz[];
  chap_title: string;
}

export function subskillQuizList(courseid: string): SubskillQuizList {
  const stored = (getQuizForCourse(courseid)?.activity ?? []) as QuizRecord[];
  const workouts = workoutsByModule(courseid).flat();
  const quiz = withoutRepeats([...ZolvaneOrderQuizListDashboard(stored, courseid), ...stored]).map((record) => {
    const quiz_results = storedAttempts(record.nid);
    const title = workouts.find(({ url }) => url === record.nid)?.title ?? record.title;
    return {
      ...record,
      title: assessmentTitle(title),
      portalTitles: [title, record.title],
      attempts: quiz_results.length,
      quiz_results,
      quiz_taken_date: quiz_results[0] ? dayOf(quiz_results[0]) : "",
      reviewObject: quiz_results.map(reviewOf).findLast(Boolean),
    };
  });
  return { quiz, chap_title: displayName(getCourseById(courseid)?.title ?? "") };
}

/** The phone stores milliseconds, the portal seconds. */
function dayOf({ time_start }: QuizResultRecord): string {
  const time = Number(time_start);
  return time ? getFormattedDate(time > 1e11 ? time / 1000 : time) : "";
}

function reviewOf({ result_id }: QuizResultRecord): AttemptedQuiz["reviewObject"] {
  return storedRecord(OBJECT_REVIEW, `temp_review_${result_id}`) ?? storedRecord(OBJECT_REVIEW, result_id);
}

/** The attempt whose score counts: the first that was taken to its end. */
export function scoredAttempt(attempts: readonly QuizResultRecord[]): QuizResultRecord | undefined {
  return attempts.find(isFinished);
}

/** The scores that count, in per cent, of those quizzes that have one. */
export function firstScores(quizzes: Id[]): number[] {
  return quizzes.flatMap((nid) => scoredAttempt(storedAttempts(nid)) ?? []).map(({ score }) => Number(score) || 0);
}

/** The workouts of each module of a sub-skill that has any. */
export function workoutsByModule(courseid: Id): WorkoutRecord[][] {
  const modules = getChaptersForCourse(courseid)?.module ?? [];
  return modules.map(({ nid }) => getResourcesForChapter(nid)?.workout ?? []).filter(({ length }) => length > 0);
}

/** An assessment with at least one stored attempt. */
export function isAttempted({ type, url = "" }: WorkoutRecord): boolean {
  return type === RESOURCE_TYPE_ASSESSMENT && url !== "" && storedAttempts(url).length > 0;
}

/** How many assessments of the sub-skill's first module were attempted. */
export function checkSubskillAttempt(courseid: Id): number {
  return workoutsByModule(courseid)[0]?.filter(isAttempted).length ?? 0;
}

/** Per cent from which a score shows proficiency. */
export const PROFICIENT = 60;

interface SubskillScores {
  /** Mean first score of the attempted assessments, in per cent. */
  avg: number;
  /** How many of them were proficient. */
  prof_score: number;
  /** All assessments of the sub-skill. */
  no_of_workouts: number;
  proficiency_graph_percentage: number;
}

export function getAverageNProficiencyScore(courseid: Id): SubskillScores {
  const assessments = workoutsByModule(courseid)
    .flat()
    .filter(({ type, url }) => type === RESOURCE_TYPE_ASSESSMENT && url);
  const scores = firstScores(assessments.map(({ url = "" }) => url));
  const prof_score = scores.filter((score) => score >= PROFICIENT).length;
  return {
    avg: scores.reduce((sum, score) => sum + score, 0) / (scores.length || 1),
    prof_score,
    no_of_workouts: assessments.length,
    proficiency_graph_percentage: (prof_score * 100) / (assessments.length || 1),
  };
}
