/*
 * Copies the portal's content tree into the phone's store, from groups and skills down to
 * workouts, books and activities. The async functions call one another downwards from
 * `downloadAllCategories`; a record and its relation to its parent are saved before anything below
 * it is fetched. They go through their lists in `eachOf`, which catches failures, so a broken list
 * costs its own branch and not the whole walk. The group record is handed down as a parameter,
 * since it decides what is asked for, which relations are made and what a failure marks. The
 * synchronous downloads run in `guarded` instead.
 */
import { guarded, logFailure } from "../../core/log";
import { asSent, type PortalAnswer, portalAddress, portalGet, type Query, readReply } from "../../core/portal";
import { sleep } from "../../core/progress";
import type {
  ActivityRecord,
  BookRecord,
  GroupRecord,
  LanguageRecord,
  ModuleRecord,
  SkillRecord,
  SubskillRecord,
  WorkoutRecord,
} from "../../core/records";
import { retry } from "../../core/retry";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { edition } from "../../edition/edition";
import { ERROR_MESSAGE } from "../../edition/messages";
import { switches } from "../../edition/switches";
import { BOOTSTRAP_QUIZ_LIMIT, OBJECT_GROUPS, OBJECT_PRESET, RESOURCE_FORMAT } from "../../edition/words";
import { setBootstrapStatus } from "../catalog/bootstrap-status";
import { saveTrimmed } from "../catalog/trim";

export function downloadAllLanguages(): void {
  guarded("downloadAllLanguages", () => {
    const { status, data } = portalGet<LanguageRecord[]>("/api/getalllanguages", { uid: state.OBJECT_USER_ID });
    // Languages are stored under their `tid`, not a `nid`; entries without one are skipped.
    if (status === 200)
      for (const language of data ?? []) if (language?.tid) saveTrimmed("lang", language.tid, language);
  });
}

/** Gives whether the portal has sent its list. */
export function downloadAllGroups(): boolean {
  const isListed = guarded("downloadAllGroups", () => {
    const query = { uid: state.OBJECT_USER_ID, preset: OBJECT_PRESET };
    const { status, data } = portalGet<GroupRecord[]>(`/api/getall${OBJECT_GROUPS}`, query);
    // An empty list still counts as sent and gives true; only a different status or missing data
    // gives false.
    if (status !== 200 || !data) return false;
    for (const group of data) if (group?.nid) saveTrimmed("group", group.nid, group);
    return true;
  });
  // `guarded` may give undefined, which counts as not listed.
  return isListed === true;
}

/** The skills of a group and everything below them. */
export async function downloadAllCategories(groupId: string): Promise<void> {
  showWaiting();
  // The group may be unknown, as with an empty id. The walk then runs without group relations, and
  // the title comes from the edition.
  const group = storedRecord("group", groupId);
  const query = { uid: state.OBJECT_USER_ID, preset: OBJECT_PRESET, groups: titleOf(group) };
  await eachOf<SkillRecord>("/api/getallskills", query, group, async (skill) => {
    // Must come before the sub-skills are fetched, because `downloadCoursesForCategory` reads the
    // skill's `tid` back from the store.
    saveTrimmed("skill", skill.nid, skill);
    if (group) Platform.addRelation("group", group.nid, "skill", skill.nid);
    await downloadCoursesForCategory(skill.nid, group);
  });
}

/**
 * The portal is asked by the skill's `tid`, while the store relates by its `nid`: a skill with nid
 * 3 and tid 13 is sent as 13, but its sub-skills hang under 3. The skill must therefore be stored
 * already.
 */
export async function downloadCoursesForCategory(skillId: string, group?: GroupRecord): Promise<void> {
  const title = titleOf(group);
  const query = {
    nid: storedRecord("skill", skillId)?.tid,
    uid: state.OBJECT_USER_ID,
    preset: OBJECT_PRESET,
    groups: title,
  };
  await eachOf<SubskillRecord>("/api/getsubskillsforskill", query, group, async (subskill, position) => {
    saveTrimmed("subskill", subskill.nid, subskill);
    Platform.addRelation("skill", skillId, "subskill", subskill.nid);
    if (group) Platform.addRelation("group", group.nid, "subskill", subskill.nid, position);
    await downloadChaptersForCourse(subskill.nid, group);
    // Without a title, or with "Classic" in it, the sub-skill gets no books or activities. This
    // leaves only the current record; the loop in `eachOf` goes on with the next sub-skill.
    if (!title || title.includes("Classic")) return;
    await downloadEbooksForCourse(subskill.nid, group);
    // Compared as text: only the string "true" switches the activities off.
    if (switches.BS_QUIZ_DISABLE !== "true") await downloadQuizForCourse(subskill, group);
  });
}

export async function downloadChaptersForCourse(subskillId: string, group?: GroupRecord): Promise<void> {
  const query = { nid: subskillId, uid: state.OBJECT_USER_ID, preset: OBJECT_PRESET };
  await eachOf<ModuleRecord>("/api/getmodulesforsubskill", query, group, async (module, position) => {
    saveTrimmed("module", module.nid, module);
    Platform.addRelation("subskill", subskillId, "module", module.nid, position);
    // Links the module to the groups named in its own record, in addition to the path from the
    // group being downloaded.
    linkToGroups(module.group, "module", module.nid);
    await downloadResourcesForChapter(module.nid, group);
    await downloadSupportDocsForChapter(module.nid, group);
  });
}

export async function downloadResourcesForChapter(moduleId: string, group?: GroupRecord): Promise<void> {
  const query = { nid: moduleId, uid: state.OBJECT_USER_ID, preset: OBJECT_PRESET, format: RESOURCE_FORMAT };
  await eachOf<WorkoutRecord>("/api/getworkoutsformodule", query, group, async (workout) => {
    saveItem("workout", workout, moduleId);
    // Awaited, so a video index that is still being prepared holds up the next workout. The
    // workout is stored first, and the index is then related to it.
    if (switches.VIDEO_INDEX_ENABLED === "true") await downloadIndexForResource(workout.nid);
  });
}

export async function downloadSupportDocsForChapter(moduleId: string, group?: GroupRecord): Promise<void> {
  const query = { nid: moduleId, uid: state.OBJECT_USER_ID, preset: OBJECT_PRESET };
  await eachOf<WorkoutRecord>("/api/getsupportdocs", query, group, (document) => {
    saveItem("supportdocs", document, moduleId);
  });
}

/**
 * Without a module id the item is stored and linked to its groups, but hangs under no module.
 * Captions get places from 1, in the order in which the record lists them.
 */
export function saveItem(type: "workout" | "supportdocs", item: WorkoutRecord, moduleId?: string): void {
  saveTrimmed(type, item.nid, item);
  if (moduleId) Platform.addRelation("module", moduleId, type, item.nid);
  for (const [at, caption] of (item.captions ?? []).entries()) {
    saveTrimmed("clipping_caption", caption.nid, caption);
    // Readers look for the captions of both kinds under "workout".
    Platform.addRelation("workout", item.nid, "clipping_caption", caption.nid, at + 1);
  }
  linkToGroups(item.group, type, item.nid);
}

/** The sections of a video. Its group can do without them, so no failure here marks it. */
export async function downloadIndexForResource(workoutId: string): Promise<void> {
  try {
    // Being offline goes through the catch below and sets the overall status to "failed", without
    // naming a group.
    if (!Platform.getNetworkState()) throw new Error("no network");
    const address = portalAddress("/api/getvideoindex", { nid: workoutId, ts: Date.now() });
    const { status, data } = await whenPrepared<{ nid: string | null }>(address);
    // A status other than 200 is only logged and leaves the bootstrap status as it was, unlike an
    // exception.
    if (status !== 200) logFailure("downloadIndexForResource", `status ${status} for ${address}`);
    // A reply with status 200 but no `nid` stores nothing and is not logged either.
    if (status !== 200 || !data?.nid) return;
    saveTrimmed("videoindex", data.nid, data);
    Platform.addRelation("workout", workoutId, "videoindex", data.nid);
  } catch (failure) {
    logFailure("downloadIndexForResource", failure);
    setBootstrapStatus("failed");
  }
}

export async function downloadEbooksForCourse(subskillId: string, group?: GroupRecord): Promise<void> {
  const query = { nid: subskillId, uid: state.OBJECT_USER_ID };
  await eachOf<BookRecord>("/api/getbooksofsubskill", query, group, (book, position) => {
    saveBook(book, subskillId, position);
  });
}

/**
 * Without a sub-skill the position has no use, and the book is reachable only through its groups.
 */
export function saveBook(book: BookRecord, subskillId: string | undefined, position: number): void {
  saveTrimmed("book", book.nid, book);
  if (subskillId) Platform.addRelation("subskill", subskillId, "book", book.nid, position);
  linkToGroups(book.group, "book", book.nid);
}

export async function downloadQuizForCourse(subskill: SubskillRecord, group?: GroupRecord): Promise<void> {
  await eachOf<ActivityRecord>("/api/getactivityofsubskill", { nid: subskill.nid }, group, (activity, position) => {
    saveActivity(activity, subskill.nid, position);
    // Fetches the questions before the next activity is taken. Its failures stay inside `guarded`,
    // so they neither end this list nor mark the group.
    downloadgetQuizQuestion(activity.nid);
  });
}

export function saveActivity(activity: ActivityRecord, subskillId: string | undefined, position: number): void {
  saveTrimmed("activity", activity.nid, activity);
  if (subskillId) Platform.addRelation("subskill", subskillId, "activity", activity.nid, position);
  // Activities name their groups in `groups`, whereas modules, workouts and books use `group`.
  linkToGroups(activity.groups, "activity", activity.nid);
}

/** The questions of an activity go into a file of their own. */
export function downloadgetQuizQuestion(activityId: string): void {
  guarded("downloadgetQuizQuestion", () => {
    const { status, data, text } = portalGet("/api/getquestionsforactivity", { nid: activityId });
    // Saves the reply's text as it came, not the parsed data: activity 30 goes to
    // video/30/30.quiz. An empty list counts as data, so it gets a file too.
    if (status === 200 && data) Platform.saveDataToFileSystem(`video/${activityId}/${activityId}.quiz`, text);
  });
}

/** Every activity of the user, also those that hang under no sub-skill. */
export function downloadAllQuiz(): void {
  // Asks page by page from 0 and ends on an empty page, on a failed request or on a repeated one.
  // If page 0 ends with activity 40 and page 1 does too, page 1 is not stored again and no page 2
  // is asked for.
  guarded("downloadAllQuiz", () => {
    let last: string | undefined;
    for (let page = 0; ; page++) {
      const found = getAllActivities(state.OBJECT_USER_ID, BOOTSTRAP_QUIZ_LIMIT, page);
      // A refusal arrives as a string and a caught failure as undefined; both count as an empty
      // page and end the loop.
      const activities = typeof found === "object" ? found.activity : [];
      // Behind its last page the portal may send that page again.
      if (!activities?.length || activities.at(-1)?.nid === last) return;
      last = activities.at(-1)?.nid;
      for (const activity of activities) if (activity?.nid) saveTrimmed("activity", activity.nid, activity);
    }
  });
}

export function getAllActivities(
  uid: string,
  limit?: number,
  page?: number,
): { activity: ActivityRecord[] } | string | undefined {
  return guarded("getAllActivities", () => {
    const { status, text } = portalGet("/api/getallactivity", { uid, limit, page });
    // Text that is not JSON throws here, inside `guarded`, so callers have to expect undefined
    // besides the list and the error message.
    return status === 200 ? { activity: JSON.parse(text) } : ERROR_MESSAGE;
  });
}

/** The questions that are linked to an activity. */
export function getQuestionsForQuiz(activityId: string): { question: unknown[] } | undefined {
  // Reads only what the phone has stored; no request goes to the portal.
  return guarded("getQuestionsForQuiz", () =>
    JSON.parse(Platform.getRelatedObjects("activity", activityId, "question")),
  );
}

/**
 * Fetches one list and hands its records over one after the other, with their places from 1. Whatever goes wrong marks
 * the group as failed, and the download goes on with the next list.
 */
async function eachOf<T extends { nid: string | null }>(
  path: string,
  query: Query,
  group: GroupRecord | undefined,
  take: (record: T, position: number) => void | Promise<void>,
): Promise<void> {
  // The phone's wait dialog moves only between requests.
  await sleep(0);
  // An exception from `take` drops the remaining records of this list. Nested downloads catch
  // their own failures, so a sub-skill whose modules cannot be fetched does not keep the next
  // sub-skill from its turn.
  try {
    if (!Platform.getNetworkState()) throw new Error("no network");
    const address = portalAddress(path, { ...query, t: Date.now() });
    const answer = await whenPrepared<T[]>(address);
    if (answer.status !== 200 || !answer.data) throw new Error(`status ${answer.status} for ${address}`);
    // The place is that in the portal's list, and skipped records count: if the second of three
    // has no `nid`, the third still gets 3. Each record is awaited, which keeps the requests one
    // after the other.
    for (const [at, record] of asSent(answer).entries()) if (record?.nid) await take(record, at + 1);
  } catch (failure) {
    logFailure("bootstrap", failure);
    // With no group given, the failure is set without one.
    setBootstrapStatus("failed", group);
  }
}

/** The portal's answer, asked for again while the portal is still preparing it. */
async function whenPrepared<T>(address: string): Promise<PortalAnswer<T>> {
  // Only status 103 leads to further requests; any other answer, failed or not, goes straight back
  // to the caller.
  const first = readReply<T>(Platform.makeHttpGetCall(address));
  if (first.status !== 103) return first;
  // If the retries end without an answer, the first one with its 103 is returned, which callers
  // treat as a failure because it is not 200. `showWaiting` is passed along to bring the wait
  // dialog back after the user was asked.
  return (await retry<T>(address, showWaiting)) ?? first;
}

function showWaiting(): void {
  Client.showDialog();
  Client.showMessage("Initializing content");
}

/** By this the portal knows whose content is asked for. */
function titleOf(group: GroupRecord | undefined): string {
  // An empty title is kept, since `??` replaces only null and undefined; the edition's group
  // stands in when there is no group or no title at all.
  return group?.title ?? edition.CLIENT_GROUP ?? "";
}

/**
 * Adds the relations without a place, and does nothing for a record that names no groups.
 */
function linkToGroups(groups: string[] | undefined, type: string, id: string): void {
  for (const group of groups ?? []) Platform.addRelation("group", group, type, id);
}
