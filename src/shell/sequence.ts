import { CONTROLLER } from "../core/controller";
import { alert } from "../core/dialogs";
import { guarded } from "../core/log";
import type { LearningFlow, SubskillRecord, WorkoutRecord } from "../core/records";
import { state } from "../core/state";
import { type ListOf, storedRecord } from "../core/store";
import { RECOMMENDED_COURSE_ERROR, SEQUENTIAL_LEARNING_ERROR } from "../edition/messages";
import { switches } from "../edition/switches";
import type { Id } from "../host/contract";
import {
  getCompletedVideosOfChapterCount,
  getCompletedVideosOfCourseCount,
  getResourcesCount,
} from "../services/catalog/counts";
import { getResourcesForChapter } from "../services/catalog/modules";
import { getCoursesForCategory } from "../services/catalog/skills";
import { getChaptersForCourse } from "../services/catalog/subskills";
import { isWorkoutCompleted } from "../services/files/history";
import { getResourcesForChapterByGroups } from "./groups";
import { getSubscribedCourses } from "./subscriptions";

/** A workout and what holds it. */
interface Place {
  catid: Id;
  courseid: Id;
  chapterid: Id;
  resourceid: Id;
}

/** Keeps the order of a skill's sub-skills for the gate below; the skill's screen calls it. */
export function getAllCourses(catid: Id, courses: ListOf<"subskill">): void {
  state.COURSES_MAP = courses.subskill.map(({ nid }) => nid);
  state.ALL_COURSES = { [catid]: state.COURSES_MAP };
}

/** Whether the workout may be opened, or earlier material comes first: false after telling so. */
export function isVideoViewable(place: Place): boolean | undefined {
  if (!switches.SEQUENTIAL_LEARNING_ENABLED) return true;
  return guarded("isVideoViewable", () => {
    const { catid, courseid, chapterid } = place;
    const subskill = storedRecord("subskill", courseid);
    const module = storedRecord("module", chapterid);
    const skill = storedRecord("skill", catid);
    if (!subskill || !module || !skill) throw new Error("what holds the workout is not stored");

    const missing = switches.RECOMMENDED_COURSES && unfinishedPrerequisite(subskill, catid);
    if (missing) {
      state.COURSE_INDEX = state.COURSES_MAP.indexOf(missing) + 1;
      alert(RECOMMENDED_COURSE_ERROR);
      return false;
    }
    if (module.learning_flow === undefined) return true;
    const passed = rulesFor(flow(skill), flow(subskill), flow(module)).every((rule) => rule(place));
    if (!passed) alert(SEQUENTIAL_LEARNING_ERROR);
    return passed;
  });
}

/** A sub-skill may ask for others first; the first one of its skill never does. */
function unfinishedPrerequisite({ nid, enforce, recommended_courses }: SubskillRecord, catid: Id): string | undefined {
  if (Number(enforce) !== 1 || before(state.COURSES_MAP, nid) === undefined) return undefined;
  return recommended_courses?.find(
    (id) => getCompletedVideosOfCourseCount("", id) < (getResourcesCount(catid, id, "") ?? 0),
  );
}

type Rule = (place: Place) => boolean;

/** Flow 1 asks for the order on its level; -1 takes over what the level above asks for. */
function rulesFor(skill = 0, subskill?: number, module?: number): Rule[] {
  const moduleRules = module === 1 || module === -1 ? [checkChapterLevelSequentialLearning] : [];
  if (skill === 1) {
    const subskillRules = subskill === 1 || subskill === -1 ? [checkCourseLevelSequentialLearning] : [];
    return [previousSubskillDone, ...subskillRules, ...moduleRules];
  }
  if (skill === 0 && subskill === 1) return [checkCourseLevelSequentialLearning, ...moduleRules];
  return subskill === 0 && module === 1 ? [checkChapterLevelSequentialLearning] : [];
}

function flow({ learning_flow }: { learning_flow?: LearningFlow }): number | undefined {
  return learning_flow === undefined ? undefined : Number(learning_flow);
}

function previousSubskillDone({ catid, courseid }: Place): boolean {
  const previous = before(orderOf(catid), courseid);
  return previous === undefined || modulesOf(previous).every(isModuleDone);
}

/** The skill's sub-skills as its screen has listed them, or would. */
function orderOf(catid: Id): string[] {
  const listed = state.ALL_COURSES[catid];
  if (listed) return listed;
  const subskills = getCoursesForCategory(catid, CONTROLLER.getVariable("activegroupid"))?.subskill ?? [];
  return getSubscribedCourses(catid, subskills).map(({ nid }) => nid);
}

/** The module before this one is complete. */
function checkCourseLevelSequentialLearning({ courseid, chapterid }: Place): boolean {
  const previous = before(modulesOf(courseid), chapterid);
  return previous === undefined || isModuleDone(previous);
}

/** The workout before this one is complete. */
function checkChapterLevelSequentialLearning({ chapterid, resourceid }: Place): boolean {
  const previous = before(
    workoutsOf(chapterid).map(({ nid }) => nid),
    resourceid,
  );
  return previous === undefined || isWorkoutCompleted(chapterid, previous);
}

function before(ids: string[], id: Id): string | undefined {
  return ids[ids.indexOf(id) - 1];
}

function isModuleDone(chapterid: string): boolean {
  return getCompletedVideosOfChapterCount("", chapterid) >= workoutsOf(chapterid).length;
}

function modulesOf(courseid: Id): string[] {
  return (getChaptersForCourse(courseid)?.module ?? []).map(({ nid }) => nid);
}

/** The workouts of a module that the student may see. */
export function workoutsOf(chapterid: Id): WorkoutRecord[] {
  const ofUser = switches.CHECK_CONTENT_BELONGS_TO_USERGROUPS === "true";
  const list = ofUser ? getResourcesForChapterByGroups(chapterid) : getResourcesForChapter(chapterid);
  return list?.workout ?? [];
}

/** Whether students may skip ahead in a module's videos. -1 takes over the sub-skill's setting. */
export function checkSeekEnabled(courseid: Id, chapterid: Id): boolean {
  const seek = Number(storedRecord("module", chapterid)?.seek ?? 1);
  return Number(seek === -1 ? (storedRecord("subskill", courseid)?.seek ?? 1) : seek) !== 0;
}
