import { CONTROLLER } from "../../core/controller";
import { guarded, logFailure } from "../../core/log";
import type { GroupRecord, ModuleRecord, WorkoutRecord } from "../../core/records";
import { type ListOf, relatedRecords, storedRecord } from "../../core/store";
import { OBJECT_CHAPTER, OBJECT_SUPPORT_DOCS, OBJECT_VIDEO } from "../../edition/words";
import type { Id } from "../../host/contract";

export function getChapterById(chapterid: Id): ModuleRecord | undefined {
  return guarded("getChapterById", () => storedRecord(OBJECT_CHAPTER, chapterid));
}

/** The workouts of a module; with a group, only those that it reaches. */
export function getResourcesForChapter(chapterid: Id, groupid?: Id): ListOf<"workout"> | undefined {
  return guarded("getResourcesForChapter", () => relatedRecords(OBJECT_CHAPTER, chapterid, OBJECT_VIDEO, groupid));
}

export function getSupportDocsForChapter(chapterid: Id): ListOf<"supportdocs"> {
  return relatedRecords(OBJECT_CHAPTER, chapterid, OBJECT_SUPPORT_DOCS);
}

/**
 * The workouts that the user's content groups reach, group after group. One in two groups comes twice; the shell's
 * namesake lists it once.
 */
export function getResourcesForChapterByGroups(chapterid: Id): ListOf<"workout"> | undefined {
  try {
    const groups = contentGroups();
    if (groups.length === 0) throw new Error("no content groups");
    const workout: WorkoutRecord[] = groups.flatMap(
      ({ nid }) => relatedRecords(OBJECT_CHAPTER, chapterid, OBJECT_VIDEO, nid).workout,
    );
    return { workout };
  } catch (failure) {
    Client.closeProgressBar();
    logFailure("getResourcesForChapterByGroups", failure);
    return undefined;
  }
}

export function getContentGroupsForVideViedwedHistory(): string[] {
  return contentGroups().map(({ nid }) => nid);
}

function contentGroups(): GroupRecord[] {
  const groups = CONTROLLER.getVariable("contentGroups");
  if (!groups) throw new Error("content groups are not known yet");
  return groups;
}
