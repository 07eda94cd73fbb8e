import type { ModuleRecord, SkillRecord, StoreRecords, SubskillRecord } from "../../core/records";
import { saveRecord, storedAsSent } from "../../core/store";
import { switches } from "../../edition/switches";
import { OBJECT_CATEGORY, OBJECT_CHAPTER, OBJECT_COURSE, OBJECT_GROUP, OBJECT_VIDEO } from "../../edition/words";
import type { PendingEvent } from "../../host/contract";
import { saveTrimmed } from "../catalog/trim";
import { deleteMetaImage, downloadImage } from "../files/posters";
import { applyAtOnce, applyInTurn } from "./pending";
import {
  addManyToManyRelation,
  addManyToOneRelation,
  addOneToManyRelation,
  leaveGroups,
  removeManyToManyRelation,
  removeManyToOneRelation,
  removeOneToManyRelation,
} from "./relations";
import * as requests from "./requests";

// Skills, sub-skills and modules. A single sub-skill or module doesn't tell its place among its neighbours, so it only
// leads to a request for the whole list, and is stored from there.

/** Milliseconds between two sub-skills of a list. */
const PAUSE = 1500;

export function downloadPendingCategories(skills: SkillRecord[], event: PendingEvent): void {
  applyAtOnce(skills, event, (skill) => {
    const stored = replacePicture(OBJECT_CATEGORY, skill);
    saveRecord(OBJECT_CATEGORY, skill.nid, skill);
    leaveGroups(OBJECT_CATEGORY, skill.nid, stored?.group, skill.group);
    addManyToOneRelation(OBJECT_GROUP, skill.group, OBJECT_CATEGORY, skill.nid);
    for (const group of skill.group ?? []) {
      requests.downloadCoursesForCategoryAsyncWithOrder(skill.nid, group, Date.now());
    }
  });
}

export function downloadPendingCoursesforCategory(subskills: SubskillRecord[], event: PendingEvent): void {
  applyInTurn(subskills, event, PAUSE, (subskill) => downloadPendingCoursesforCategoryTimeOut(event, subskill));
}

function downloadPendingCoursesforCategoryTimeOut(event: PendingEvent, subskill: SubskillRecord): void {
  if (!subskill?.nid) return;
  replacePicture(OBJECT_COURSE, subskill);
  if (switches.CHAPTER_ORDER_REQUIRED && event.name.includes("-")) {
    const seconds = Math.floor(Date.now() / 1000);
    for (const group of requests.ownGroups()) {
      for (const skill of subskill.skill ?? [])
        requests.downloadCoursesForCategoryAsyncWithOrder(skill, group, seconds);
    }
  }
  requests.downloadBooksforCourseAsync(subskill.nid);
  requests.downloadQuizOfCourseAsync(subskill.nid);
}

/** The sub-skills of one skill for one group. */
export function downloadPendingCoursesforCategoryWithOrder(subskills: SubskillRecord[], event: PendingEvent): void {
  applyInTurn(subskills, event, PAUSE, downloadPendingCoursesforCategoryWithOrderTimeOut);
}

function downloadPendingCoursesforCategoryWithOrderTimeOut(subskill: SubskillRecord, position: number): void {
  if (!subskill?.nid) return;
  const { nid, skill, group, module } = subskill;
  const stored = replacePicture(OBJECT_COURSE, subskill);
  saveRecord(OBJECT_COURSE, nid, subskill);
  removeManyToOneRelation(OBJECT_CATEGORY, both(stored?.skill, skill), OBJECT_COURSE, nid);
  removeManyToOneRelation(OBJECT_GROUP, stored?.group, OBJECT_COURSE, nid);
  removeOneToManyRelation(OBJECT_COURSE, nid, OBJECT_CHAPTER, stored?.module);
  addManyToOneRelation(OBJECT_CATEGORY, skill, OBJECT_COURSE, nid);
  addManyToOneRelation(OBJECT_GROUP, group, OBJECT_COURSE, nid, switches.CHAPTER_ORDER_REQUIRED, position);
  addOneToManyRelation(OBJECT_COURSE, nid, OBJECT_CHAPTER, module, true);
}

export function downloadPendingChaptersforCourse(modules: ModuleRecord[], event: PendingEvent): void {
  applyAtOnce(modules, event, (module) => {
    replacePicture(OBJECT_CHAPTER, module);
    for (const subskill of module.subskill ?? []) requests.downloadChaptersForCourseWithOrderAsync(subskill);
    requests.downloadSupportingDocsforChapterAsync(module.nid);
    requests.downloadResourcesForChapterAsync(module.nid);
  });
}

/** The modules of one sub-skill. */
export function downloadPendingChaptersforCourseWithOrder(modules: ModuleRecord[], event: PendingEvent): void {
  applyAtOnce(modules, event, (module, position) => {
    const { nid, subskill, group, workout } = module;
    const stored = replacePicture(OBJECT_CHAPTER, module);
    saveTrimmed(OBJECT_CHAPTER, nid, module);
    removeManyToOneRelation(OBJECT_COURSE, stored?.subskill, OBJECT_CHAPTER, nid);
    removeOneToManyRelation(OBJECT_CHAPTER, nid, OBJECT_VIDEO, both(stored?.workout, workout));
    leaveGroups(OBJECT_CHAPTER, nid, stored?.group, group);
    addManyToOneRelation(OBJECT_COURSE, subskill, OBJECT_CHAPTER, nid, true, position);
    addOneToManyRelation(OBJECT_CHAPTER, nid, OBJECT_VIDEO, workout);
    addManyToOneRelation(OBJECT_GROUP, group, OBJECT_CHAPTER, nid);
    linkSubskills(stored, module);
  });
}

/**
 * Hangs a module's sub-skills below its skills. Where a sub-skill is stored, its own record decides: it stays in its
 * place when a module leaves it, and joins no other skill by sharing a module.
 */
function linkSubskills(stored: ModuleRecord | undefined, module: ModuleRecord): void {
  for (const id of both(stored?.subskill, module.subskill)) {
    const named = module.subskill?.includes(id) ? module.skill : [];
    const skills = storedAsSent(OBJECT_COURSE, id)?.skill ?? named;
    const left = stored?.skill?.filter((skill) => !skills?.includes(skill));
    removeManyToManyRelation(OBJECT_CATEGORY, left, OBJECT_COURSE, [id]);
    addManyToManyRelation(OBJECT_CATEGORY, skills, OBJECT_COURSE, [id]);
  }
}

/** A link without a position goes to the end only when it is made anew, and another event may have made it already. */
function both(before: string[] = [], now: string[] = []): string[] {
  return [...new Set([...before, ...now])];
}

/** Drops the picture of the stored record if it has another one now, and queues the new one. Gives the stored record. */
function replacePicture<Type extends "skill" | "subskill" | "module">(
  type: Type,
  { nid, thumbnail_id, thumbnail_filename }: StoreRecords[Type],
): StoreRecords[Type] | undefined {
  const stored = storedAsSent(type, nid);
  if (stored && stored.thumbnail_id !== thumbnail_id) deleteMetaImage(type, nid);
  downloadImage(nid, thumbnail_filename);
  return stored;
}
