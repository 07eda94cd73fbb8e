import { CONTROLLER } from "../../core/controller";
import { readJson } from "../../core/json";
import type { BookRecord } from "../../core/records";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { switches } from "../../edition/switches";
import {
  OBJECT_BOOK,
  OBJECT_CATEGORY,
  OBJECT_CHAPTER,
  OBJECT_COURSE,
  OBJECT_GROUP,
  OBJECT_VIDEO,
} from "../../edition/words";
import type { Id, RelationPath } from "../../host/contract";
import type { WorkoutPlace } from "../course/opening";

/** No further page is asked for. */
const LIMIT = 100;

/** An item that was found, where it stands, and the title of its module or, for a book, its sub-skill. */
export interface Hit {
  item: BookRecord;
  place: WorkoutPlace;
  chapter_title: string;
}

/** The workouts that match, inside the sub-skill that is open or else anywhere. */
export function findWorkouts(text: string): Hit[] {
  const subskill = CONTROLLER.getVariable("activecourseid");
  const way = subskill
    ? [{ object_type: OBJECT_COURSE, object_id: subskill }, { object_type: OBJECT_CHAPTER }]
    : [{ object_type: "chapter" }, { object_type: "topic" }];
  const own = ownSubskills();
  return find(text, OBJECT_VIDEO, way).flatMap((item) => getVideoSearchAttributes(item, own) ?? []);
}

export function findBooks(text: string): Hit[] {
  const subskill = CONTROLLER.getVariable("activecourseid");
  const own = ownSubskills();
  const way = [{ object_type: "chapter", object_id: subskill ? subskill : undefined }];
  return find(text, OBJECT_BOOK, way).flatMap((item) => getEbookSearchAttributes(item, own) ?? []);
}

/** Nothing for a workout that stands in no sub-skill on the phone. */
function getVideoSearchAttributes(item: BookRecord, own: Set<string>): Hit | undefined {
  const module = storedRecord(OBJECT_CHAPTER, item.module?.[0] ?? "");
  const courseid = module && subskillOf(OBJECT_CHAPTER, module.nid, own);
  return module && courseid ? hit(item, courseid, module.nid, module.title) : undefined;
}

function getEbookSearchAttributes(item: BookRecord, own: Set<string>): Hit | undefined {
  const holder = storedRecord(OBJECT_COURSE, subskillOf(OBJECT_BOOK, item.nid, own) ?? "");
  return holder && hit(item, holder.nid, "", holder.title);
}

function hit(item: BookRecord, courseid: Id, chapterid: Id, chapter_title: string): Hit {
  // The item counts for a group that has it, and follows that group's schedule.
  const groupid = [activeGroup(), ...state.OBJECT_USER_GROUPS].find((nid) => item.group?.includes(nid)) ?? "";
  const place = { resourceid: item.nid, chapterid, courseid, catid: item.skill?.[0] ?? "", groupid };
  return { item, place, chapter_title };
}

function find(text: string, type: typeof OBJECT_VIDEO | typeof OBJECT_BOOK, way: RelationPath): BookRecord[] {
  const skill = CONTROLLER.getVariable("activecatid") ?? "";
  const path = JSON.stringify([...way, { object_type: type }]);
  const uid = state.OBJECT_USER_ID;
  const reply = Platform.searchObject(text, type, LIMIT, 0, uid, activeGroup(), OBJECT_CATEGORY, skill, path, "");
  // Some phones leave line breaks inside the texts.
  const { search = [] }: { search?: { nid: string }[] } = readJson(reply.replace(/[\r\n]/g, "") || "{}");
  return [...new Set(search.map(({ nid }) => nid))]
    .flatMap((nid) => storedRecord(type, nid) ?? [])
    .filter(isForStudent);
}

function isForStudent({ group = [] }: BookRecord): boolean {
  const { GROUP_SUBSCRIPTION, GROUP_SPECIFIC_DATA } = switches;
  if (GROUP_SUBSCRIPTION === "true" || GROUP_SPECIFIC_DATA === undefined) {
    return group.some((nid) => state.OBJECT_USER_GROUPS.includes(nid));
  }
  return GROUP_SPECIFIC_DATA === "true" && group.includes(activeGroup());
}

function activeGroup(): string {
  return CONTROLLER.getVariable("activegroupid") ?? "";
}

function ownSubskills(): Set<string> {
  const lists = state.OBJECT_USER_GROUPS.map((group) =>
    Platform.getRelationsOfType(OBJECT_GROUP, group, OBJECT_COURSE),
  );
  return new Set(lists.flatMap((list): Id[] => readJson(list || "[]")));
}

/** Of several sub-skills that hold it, the first that the student's groups have. */
function subskillOf(type: string, nid: Id, own: Set<string>): string | undefined {
  const reply = Platform.getObjectFromRelations(type, nid, OBJECT_COURSE);
  const { subskill = [] }: { subskill?: { objectid: Id }[] } = readJson(reply || "{}");
  const parents = subskill.map(({ objectid }) => objectid);
  return parents.find((parent) => own.has(parent)) ?? parents[0];
}
