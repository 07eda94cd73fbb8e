import { CONTROLLER } from "../../core/controller";
import type { ModuleRecord, WorkoutRecord } from "../../core/records";
import { storedRecord } from "../../core/store";
import { switches } from "../../edition/switches";
import { OBJECT_CATEGORY, OBJECT_VIDEO, RESOURCE_TYPE_ASSESSMENT } from "../../edition/words";
import type { Id, ViewedItem } from "../../host/contract";
import { type BatchScheduleEntry, getBatchScheduleOfCourse } from "../../services/catalog/schedule";
import { getChaptersForCourse } from "../../services/catalog/subskills";
import { viewedItems } from "../../services/files/history";
import { getPosterPath } from "../../services/files/posters";
import { checkScheduleOfChaptersInCourse } from "../../shell/schedule";
import { workoutsOf } from "../../shell/sequence";
import type { Seen, SeenItem } from "../../widgets/workout-row";

export type CourseModule = Omit<ModuleRecord, "workout"> & { workout: SeenItem[] };

interface CourseContent {
  /** Those with workouts. */
  module: CourseModule[];
  /** Further modules open on a later day. */
  isWaiting: boolean;
}

/** The modules of a sub-skill and their workouts, as far as the group's schedule lists them. */
export function getResourcesWithChapter(courseid: Id, groupid: Id): CourseContent {
  const schedule = getBatchScheduleOfCourse(groupid, courseid);
  const batch = switches.GET_VVH_BY_USER_GROUPS === "true" ? CONTROLLER.getVariable("activebatchid") : "";
  const history = viewedItems(courseid, "course", OBJECT_VIDEO, batch);
  // What was seen in one module counts in another once that one has been begun too.
  const historyOf = (chapterid: Id) =>
    viewedItems(chapterid, "chapter", OBJECT_VIDEO, batch).length > 0 ? history : [];
  const filled = (getChaptersForCourse(courseid)?.module ?? [])
    .map((module) => ({ ...module, workout: withSeenState(workoutsOf(module.nid), historyOf(module.nid)) }))
    .filter(({ workout }) => workout.length > 0);
  const module = filled.filter(({ nid }) => isListed(nid, schedule));
  return { module, isWaiting: module.length < filled.length };
}

function isListed(chapterid: Id, schedule: BatchScheduleEntry): boolean {
  return schedule.subskill.status === true || checkScheduleOfChaptersInCourse(schedule, chapterid);
}

/** The skill's poster, where an edition has it above the workouts. Asking for it brings it onto the phone. */
export function skillImage(catid: Id): string | undefined {
  if (switches.SHOW_VIDEO_AT_COURSE_PAGE === "true" || switches.SHOW_IMAGE_AT_CHAPTER_PAGE !== "true") return undefined;
  return getPosterPath(catid, storedRecord(OBJECT_CATEGORY, catid)?.thumbnail_filename);
}

export function withSeenState(items: WorkoutRecord[], history: ViewedItem[]): SeenItem[] {
  return items.map((item) => ({ ...item, seen: seenState(item, history) }));
}

const TESTS = [RESOURCE_TYPE_ASSESSMENT, "Test Collection"];

/** The last record decides. Videos and tests have an end to reach; everything else counts once it was opened. */
function seenState(item: WorkoutRecord, history: ViewedItem[]): Seen {
  const record = history.findLast(({ resourceid, status }) => resourceid === item.nid && status !== "null");
  if (!record) return "false";
  const hasEnd = (item.type === "Video" && item.source === "Upload") || TESTS.includes(item.type);
  return hasEnd && switches.CHECK_VIDEO_STATUS === "true" && record.status !== "completed" ? "inprogress" : "completed";
}
