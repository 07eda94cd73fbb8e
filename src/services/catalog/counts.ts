import { guarded } from "../../core/log";
import { state } from "../../core/state";
import { switches } from "../../edition/switches";
import {
  OBJECT_BOOK,
  OBJECT_CATEGORY,
  OBJECT_CHAPTER,
  OBJECT_COURSE,
  OBJECT_QUIZ,
  OBJECT_SUPPORT_DOCS,
  OBJECT_VIDEO,
} from "../../edition/words";
import type { Id, IgnoreFilter, RelationPath } from "../../host/contract";

// The phone counts without reading the records. A group, and the sub-skills of getResourcesCountByType and
// getCompletedVideosOfCourseCount, may be one id or several in double quotes joined by commas; "" means all groups.

/** A kind of item that isn't counted. */
export type LeftOut = [filetype?: string, type?: string];

/** The workouts of a skill, or of one of its sub-skills. */
export function getResourcesCount(catid: Id, courseid: Id, groupid: Id, ...left: LeftOut): number | undefined {
  const path = [level(OBJECT_COURSE, courseid), level(OBJECT_CHAPTER), level(OBJECT_VIDEO)];
  return count("getResourcesCount", groupid, OBJECT_CATEGORY, catid, path, ignoring(...left));
}

/** The workouts of a module. */
export function getResourcesCountOfChapter(catid: Id, courseid: Id, groupid: Id, chapterid: Id): number | undefined {
  const path = [level(OBJECT_COURSE, courseid), level(OBJECT_CHAPTER, chapterid), level(OBJECT_VIDEO)];
  return count("getResourcesCount", groupid, OBJECT_CATEGORY, catid, path);
}

/** The workouts of a sub-skill, whichever skill it is reached through. */
export function getResourcesCountByType(courseid: Id, groupid: Id = "", ...left: LeftOut): number | undefined {
  const path = [level(OBJECT_CHAPTER), level(OBJECT_VIDEO)];
  return count("getResourcesCountByType", ownGroup(groupid), OBJECT_COURSE, courseid, path, ignoring(...left));
}

export function getSupportDocsCount(catid: Id, courseid: Id, groupid: Id, ...left: LeftOut): number | undefined {
  const path = [level(OBJECT_COURSE, courseid), level(OBJECT_CHAPTER), level(OBJECT_SUPPORT_DOCS)];
  return count("getSupportDocsCount", ownGroup(groupid), OBJECT_CATEGORY, catid, path, ignoring(...left));
}

export function getEbookCount(catid: Id, courseid: Id, groupid: Id): number | undefined {
  const path = [level(OBJECT_COURSE, courseid), level(OBJECT_BOOK)];
  return count("getEbookCount", groupid, OBJECT_CATEGORY, catid, path);
}

export function getQuizzesCount(catid: Id, courseid: Id, groupid: Id): number | undefined {
  const path = [level(OBJECT_COURSE, courseid), level(OBJECT_QUIZ)];
  return count("getQuizzesCount", groupid, OBJECT_CATEGORY, catid, path);
}

/** The workouts of a skill that the user has completed. */
export function getCompletedVideosOfSubjectCount(groupid: Id, catid: Id, ...left: LeftOut): number {
  return completed(groupid, catid, "subject", ignoring(...left));
}

export function getCompletedVideosOfCourseCount(groupid: Id, courseid: Id, ...left: LeftOut): number {
  return completed(ownGroup(groupid), courseid, "course", ignoring(...left));
}

/** Completion of a module is the same in all groups. */
export function getCompletedVideosOfChapterCount(_groupid: Id, chapterid: Id): number {
  return completed("", chapterid, "chapter");
}

function count(
  operation: string,
  groupid: Id,
  rootType: string,
  rootId: Id,
  path: RelationPath,
  ignore = "",
): number | undefined {
  return guarded(operation, () =>
    Platform.getRelationObjectCount(groupid, rootType, rootId, JSON.stringify(path), ignore),
  );
}

function completed(groupid: Id, nodeId: Id, level: "subject" | "course" | "chapter", ignore = ""): number {
  return Platform.getVideoViewHistoryCompletedCountByType(state.OBJECT_USER_ID, groupid, nodeId, level, ignore);
}

function level(object_type: string, id: Id = ""): RelationPath[number] {
  return id === "" ? { object_type } : { object_type, object_id: id };
}

/** Both values are needed to leave a kind of item out. */
function ignoring(filetype = "", type = ""): string {
  const filter: IgnoreFilter = [{ filetype, type }];
  return filetype && type ? JSON.stringify(filter) : "";
}

/** These counts cover all groups, unless the edition keeps the view history by group. */
function ownGroup(groupid: Id): Id {
  return switches.GET_VVH_BY_USER_GROUPS === undefined ? "" : groupid;
}
