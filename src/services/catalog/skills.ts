import { readJson } from "../../core/json";
import { guarded } from "../../core/log";
import type { ModuleRecord } from "../../core/records";
import { groupFilter, type ListOf, relatedRecords, storedRecord, storedRecords } from "../../core/store";
import { OBJECT_CATEGORY, OBJECT_CHAPTER, OBJECT_COURSE, OBJECT_GROUP } from "../../edition/words";
import type { Id } from "../../host/contract";

export function getAllCategories(): ListOf<"skill"> | undefined {
  return guarded("getAllCategories", () => storedRecords(OBJECT_CATEGORY));
}

export function getCategoriesForGroup(groupid: Id): ListOf<"skill"> {
  return relatedRecords(OBJECT_GROUP, groupid, OBJECT_CATEGORY);
}

/** The sub-skills of a skill; with a group, only those that it reaches. */
export function getCoursesForCategory(catid: Id, groupid?: Id): ListOf<"subskill"> | undefined {
  return guarded("getCoursesForCategory", () => relatedRecords(OBJECT_CATEGORY, catid, OBJECT_COURSE, groupid));
}

export function getTitle(catid: Id): string {
  return storedRecord(OBJECT_CATEGORY, catid)?.title ?? "";
}

/** Whether the skill's sub-skills and modules show without their numbers. */
export function hidesNumbers(catid: Id): boolean {
  return Number(storedRecord(OBJECT_CATEGORY, catid)?.hide_label) === 1;
}

/** At most 100 modules of a skill whose text holds what was typed. */
export function getSearchedChapters(groupid: Id, catid: Id, text: string): { search: ModuleRecord[] } {
  const filter = groupFilter(groupid, OBJECT_CATEGORY, catid);
  return readJson(Platform.searchObject(text, OBJECT_CHAPTER, 100, 0, filter));
}
