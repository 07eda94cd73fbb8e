import { CONTROLLER } from "../../core/controller";
import { readJson } from "../../core/json";
import type { BookRecord } from "../../core/records";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { switches } from "../../edition/switches";
import { OBJECT_BOOK, OBJECT_CATEGORY, OBJECT_CHAPTER, OBJECT_COURSE, OBJECT_VIDEO } from "../../edition/words";
import type { Id, RelationPath } from "../../host/contract";
import { activeGroup } from "../../services/catalog/groups";
import { type OwnPlace, ownPlace, ownPlaceInModule, standsIn } from "../../services/catalog/place";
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
  return find(text, OBJECT_VIDEO, way).flatMap((item) => getVideoSearchAttributes(item) ?? []);
}

export function findBooks(text: string): Hit[] {
  const subskill = CONTROLLER.getVariable("activecourseid");
  const way = [{ object_type: "chapter", object_id: subskill || undefined }];
  return find(text, OBJECT_BOOK, way).flatMap((item) => getEbookSearchAttributes(item) ?? []);
}

/** Nothing for a workout that stands in no sub-skill on the phone. */
function getVideoSearchAttributes(item: BookRecord): Hit | undefined {
  const place = ownPlaceInModule(item);
  const module = storedRecord(OBJECT_CHAPTER, place.chapterid);
  const courseid = module && subskillOf(OBJECT_CHAPTER, module.nid, place);
  return courseid ? hit(item, { ...place, courseid }, module.title) : undefined;
}

function getEbookSearchAttributes(item: BookRecord): Hit | undefined {
  const place = { ...ownPlace(item), chapterid: "" };
  const holder = storedRecord(OBJECT_COURSE, subskillOf(OBJECT_BOOK, item.nid, place) ?? "");
  return holder && hit(item, { ...place, courseid: holder.nid }, holder.title);
}

function hit(item: BookRecord, place: Omit<WorkoutPlace, "resourceid">, chapter_title: string): Hit {
  return { item, place: { ...place, resourceid: item.nid }, chapter_title };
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

/** Of several sub-skills that hold it, the one that is open, or else one that stands in the same place. */
function subskillOf(type: string, nid: Id, place: OwnPlace): string | undefined {
  const reply = Platform.getObjectFromRelations(type, nid, OBJECT_COURSE);
  const { subskill = [] }: { subskill?: { objectid: string }[] } = readJson(reply || "{}");
  const parents = subskill.map(({ objectid }) => objectid);
  const open = CONTROLLER.getVariable("activecourseid") ?? "";
  if (parents.includes(open)) return open;
  const isOwn = (id: string) => {
    const record = storedRecord(OBJECT_COURSE, id);
    return record !== undefined && standsIn(record, place);
  };
  return (parents.length > 1 && parents.find(isOwn)) || parents[0];
}
