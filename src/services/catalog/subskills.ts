import { readJson } from "../../core/json";
import { guarded } from "../../core/log";
import type { SubskillRecord } from "../../core/records";
import { state } from "../../core/state";
import { groupFilter, type ListOf, relatedRecords, storedRecord } from "../../core/store";
import { OBJECT_BOOK, OBJECT_CATEGORY, OBJECT_CHAPTER, OBJECT_COURSE, OBJECT_QUIZ } from "../../edition/words";
import type { Id } from "../../host/contract";

/** The modules of a sub-skill. */
export function getChaptersForCourse(courseid: Id): ListOf<"module"> | undefined {
  return guarded("getChaptersForCourse", () => relatedRecords(OBJECT_COURSE, courseid, OBJECT_CHAPTER));
}

export function getCourseById(courseid: Id): SubskillRecord | undefined {
  return guarded("getCourseById", () => storedRecord(OBJECT_COURSE, courseid));
}

export function getEbooksForCourse(courseid: Id): ListOf<"book"> {
  return relatedRecords(OBJECT_COURSE, courseid, OBJECT_BOOK);
}

export function getQuizForCourse(courseid: Id): ListOf<"activity"> | undefined {
  return guarded("getQuizForCourse", () => relatedRecords(OBJECT_COURSE, courseid, OBJECT_QUIZ));
}

/** The sub-skill with its place, from 1, among those of the skill that the group reaches; "" when it isn't one. */
export function getOffsetForCourse(catid: Id, courseid: Id, groupid: Id): (SubskillRecord & { offset: number }) | "" {
  const filter = groupFilter(groupid, OBJECT_COURSE, courseid);
  const read = () =>
    readJson<SubskillRecord & { offset: number }>(
      Platform.getRelatedObjectByOffset(OBJECT_CATEGORY, catid, OBJECT_COURSE, courseid, filter),
    );
  return guarded("getOffsetForCourse", read) ?? "";
}

/** The title with the number under which the screens show the sub-skill: "3. Fractions". */
export function getNumberedTitle(catid: Id, courseid: Id, groupid: Id): string {
  const subskill = getOffsetForCourse(catid, courseid, groupid);
  return subskill ? `${state.COURSE_INDEX || subskill.offset}. ${subskill.title}` : "";
}
