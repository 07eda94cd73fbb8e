/*
 * Gathers the user's notes into trees of modules and workouts, for one sub-skill or for many. Both
 * exported functions either hand on what the store keeps, where `NOTES_OLD` is set, or build their
 * trees with `treeOf`, which reads the notes of each workout through `notesOn`. Every listed note
 * also carries the ids of its skill, group, sub-skill and module. The callers supply that place
 * and their own way of trimming the text.
 */
import { CONTROLLER } from "../../core/controller";
import { getVideoDurationFromSeconds } from "../../core/dates";
import { readJson } from "../../core/json";
import { withoutRepeats } from "../../core/lists";
import { guarded } from "../../core/log";
import { state } from "../../core/state";
import { groupFilter } from "../../core/store";
import { switches } from "../../edition/switches";
import { OBJECT_CATEGORY, OBJECT_COURSE, OBJECT_NOTES } from "../../edition/words";
import type { Id, NoteRecord } from "../../host/contract";
import { activeGroup, getCoursesForUserGroups } from "./groups";
import { getResourcesForChapter, getResourcesForChapterByGroups } from "./modules";
import { type OwnPlace, ownPlace } from "./place";
import { getCoursesForCategory } from "./skills";
import { getChaptersForCourse } from "./subskills";

/** A note as the lists show it, and where its workout stands. */
export interface ListedNote extends Omit<NoteRecord, "duration"> {
  catid: Id;
  groupid: Id;
  courseid: Id;
  chapterid: Id;
  /** Such as "01:15m". */
  duration: string;
  /** The same in seconds. */
  originalDuration: number;
}

/** Only modules and workouts that have notes. */
interface NotesTree {
  module?: { title: string; workout: { title: string; notes: ListedNote[] }[] }[];
  /** In place of the tree, where an edition keeps its notes in the store. */
  notes?: NoteRecord[];
}

export function getNotesForCourse(courseid: Id): NotesTree | undefined {
  // Here the place is whatever is open now, not looked up from the sub-skill. Line breaks go
  // before tabs and spaces stay: "\n\tText\n" becomes "Text", while "\t\nText" keeps its line
  // break.
  return guarded("getNotesForCourse", () => {
    if (switches.NOTES_OLD) return readJson(Platform.getRelatedObjects(OBJECT_COURSE, courseid, OBJECT_NOTES));
    const place = { catid: CONTROLLER.getVariable("activecatid") ?? "", groupid: activeGroup() };
    return treeOf(courseid, place, (text) => text.replace(/^\n+|\n+$/g, "").replace(/^\t+|\t+$/g, ""));
  });
}

/** A tree for each sub-skill of a skill; without a skill, for those of all the user's groups. */
export function getNotesForCategory(
  catid: Id = "",
  groupid: Id = "",
): ({ subskill?: NotesTree[] } & Pick<NotesTree, "notes">) | undefined {
  return guarded("getNotesByCategory", () => {
    if (switches.NOTES_OLD) {
      return readJson(
        groupid
          ? Platform.getRelatedObjectsFilter(OBJECT_CATEGORY, catid, OBJECT_NOTES, groupFilter(groupid, OBJECT_NOTES))
          : Platform.getRelatedObjects(OBJECT_CATEGORY, catid, OBJECT_NOTES),
      );
    }
    // With `GROUP_SUBSCRIPTION` at "true" the groups decide even when a skill is given. The switch
    // holds text, hence the comparison.
    const isOfSkill = catid && switches.GROUP_SUBSCRIPTION !== "true";
    const list = isOfSkill ? getCoursesForCategory(catid, groupid) : getCoursesForUserGroups(state.OBJECT_USER_GROUPS);
    const trees = list?.subskill.map((subskill) =>
      treeOf(subskill.nid, ownPlace(subskill, { catid, groupid }), (text) => text.trim()),
    );
    return { subskill: trees?.filter(({ module }) => module) ?? [] };
  });
}

/**
 * Modules and workouts without notes drop out on the way, as an empty array vanishes in `flatMap`.
 */
function treeOf(courseid: Id, { catid, groupid }: OwnPlace, trim: (text: string) => string): NotesTree {
  const ofUser = switches.CHECK_CONTENT_BELONGS_TO_USERGROUPS === "true";
  const module = (getChaptersForCourse(courseid)?.module ?? []).flatMap(({ nid: chapterid, title }) => {
    const list = ofUser ? getResourcesForChapterByGroups(chapterid) : getResourcesForChapter(chapterid);
    const place = { catid, groupid, courseid, chapterid };
    // A workout that two of the user's groups reach comes twice from
    // `getResourcesForChapterByGroups`; without this step its notes would be listed twice.
    const workout = withoutRepeats(list?.workout ?? [])
      .map(({ nid, title }) => ({ title, notes: notesOn(nid, trim).map((note) => ({ ...note, ...place })) }))
      .filter(({ notes }) => notes.length > 0);
    return workout.length > 0 ? { title, workout } : [];
  });
  // No `module` at all rather than an empty list: `getNotesForCategory` drops trees by that, and
  // an empty array would count as true.
  return module.length > 0 ? { module } : {};
}

/** What can't be read is left out. */
function notesOn(workout: Id, trim: (text: string) => string) {
  const read = () =>
    readJson<{ notes: NoteRecord[] }>(Platform.getAllNotesByUserID(state.OBJECT_USER_ID, workout)).notes;
  // Trimming comes before the paragraph tags go, so blanks inside a paragraph stay. A duration of
  // 75 becomes "01:15m", with 75 kept in `originalDuration`.
  const shown = (note: NoteRecord) => ({
    ...note,
    note: trim(note.note).replace(/<\/p>|<p[^>]*>/gi, ""),
    originalDuration: note.duration,
    duration: `${getVideoDurationFromSeconds(note.duration)}m`,
  });
  // Two guards: a failed read costs this workout's notes, a note that can't be converted only
  // itself.
  return (guarded("get notes", read) ?? []).flatMap((note) => guarded("notes loop", () => shown(note)) ?? []);
}
