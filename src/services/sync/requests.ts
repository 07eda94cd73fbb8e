/*
 * Turns ids into portal addresses and hands each one to the background download under an event
 * name. The name, mostly a kind followed by the id that was asked for, is the link between a
 * request and the handling of its reply, so changing one changes what the reply is taken for.
 * Requests go out either through ask, which builds the address and calls the platform inside
 * guarded, or through fetchInBackground from the catalog. The user's id and groups are read from
 * the shared state at the moment of the call, so a user has to be signed in first.
 */
import { guarded } from "../../core/log";
import { AUTH_ENABLED, portalAddress, type Query } from "../../core/portal";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { edition } from "../../edition/edition";
import { switches } from "../../edition/switches";
import {
  API_VERSION,
  OBJECT_BOOK,
  OBJECT_CATEGORY,
  OBJECT_CHAPTER,
  OBJECT_COURSE,
  OBJECT_GROUP,
  OBJECT_QUIZ,
  OBJECT_SUPPORT_DOCS,
  OBJECT_VIDEO,
  RESOURCE_FORMAT,
} from "../../edition/words";
import type { Id, Numeric } from "../../host/contract";
import { fetchInBackground } from "../catalog/fetches";

// Each reply comes back as a pending event. Skills and single modules are asked for by their own services.

export function downloadSingleFolder(nid: Id, changed: Numeric): void {
  // The one word serves as part of the address and as the start of the event name, so nid 5 asks
  // getfolderfromid and is answered as folder-5.
  askForPlain("folder", nid, changed);
}

export function downloadSingleFAQ(nid: Id, changed: Numeric): void {
  askForPlain("faq", nid, changed);
}

export function downloadSingleCourse(nid: Id, changed: Numeric, isCreated = false): void {
  // The suffix keeps a newly created sub-skill apart from a changed one: the same id gives a name
  // ending in -5 or in -5-created.
  const event = `${OBJECT_COURSE}-${nid}${isCreated ? "-created" : ""}`;
  fetchInBackground(`/api/get${OBJECT_COURSE}fromid`, nid, event, { changed, version: API_VERSION });
}

/**
 * Starts of the event names by item type. The address is the same for these types, so the name
 * alone tells the replies apart.
 */
const ITEM_EVENTS: Record<string, string | undefined> = {
  [OBJECT_VIDEO]: "resourcecontent",
  [OBJECT_BOOK]: "book",
  [OBJECT_SUPPORT_DOCS]: "supportdoc",
};

/** A workout, a book or a supporting document: the portal has one address for the three. */
export function downloadSingleResourceMeta(nid: Id, changed: Numeric, type: string): void {
  // The index is a second request with its own event, made in addition to the one for the record
  // below.
  if (type === OBJECT_VIDEO && switches.VIDEO_INDEX_ENABLED === "true") {
    ask("/api/getvideoindex", { nid, ts: Date.now() }, `videoindex-${nid}`);
  }
  // A type without an entry gets no event name, rather than one that reads "undefined-5".
  const event = ITEM_EVENTS[type] ? `${ITEM_EVENTS[type]}-${nid}` : "";
  const more = { changed, version: API_VERSION, format: RESOURCE_FORMAT };
  fetchInBackground(`/api/get${OBJECT_VIDEO}fromid`, nid, event, more);
}

export function downloadQuiz(nid: Id): void {
  ask(`/api/get${OBJECT_QUIZ}fromid`, { nid, t: Date.now() }, `quiz-${nid}`);
}

export function downloadUserProducts(): void {
  const uid = state.OBJECT_USER_ID;
  ask("/api/getuserproducts", { uid, auth: AUTH_ENABLED }, `product-${uid}`);
}

export function downloadCoursesForCategoryAsync(skillId: Id, groupId: Id | undefined, time: Numeric): void {
  // The group's title is ignored here, so lists of one skill for different groups arrive under the
  // same name.
  askForSubskills(skillId, groupId, time, () => `${OBJECT_COURSE}-${skillId}`);
}

export function downloadCoursesForCategoryAsyncWithOrder(skillId: Id, groupId: Id | undefined, time: Numeric): void {
  // The title is part of the name, so the ordered lists of one skill for two groups stay separate
  // events.
  askForSubskills(skillId, groupId, time, (title) => `${OBJECT_COURSE}order-${skillId}-${title}`);
}

export function downloadChaptersForCourseAsync(subskillId: Id): void {
  askForModules(subskillId, OBJECT_CHAPTER);
}

export function downloadChaptersForCourseWithOrderAsync(subskillId: Id): void {
  // Asks the same address as the function above; the name alone marks the reply as the ordered
  // list.
  askForModules(subskillId, `${OBJECT_CHAPTER}order`);
}

export function downloadResourcesForChapterAsync(moduleId: Id): void {
  const more = { format: RESOURCE_FORMAT, ts: Date.now() };
  fetchInBackground(`/api/get${OBJECT_VIDEO}sfor${OBJECT_CHAPTER}`, moduleId, `resourcesforchapter-${moduleId}`, more);
}

export function downloadBooksforCourseAsync(subskillId: Id): void {
  askForChildren(`/api/getbooksof${OBJECT_COURSE}`, subskillId, "booksforcourse");
}

export function downloadQuizOfCourseAsync(subskillId: Id): void {
  askForChildren(`/api/get${OBJECT_QUIZ}of${OBJECT_COURSE}`, subskillId, "quizofcourse");
}

export function downloadSupportingDocsforChapterAsync(moduleId: Id): void {
  askForChildren("/api/getsupportdocs", moduleId, "supportdocsforchapter");
}

/** The ids of the signed-in user's groups; only the first where an edition allows one. */
export function getUserGroups(): string[] | undefined {
  // slice with an undefined end keeps the whole list, so ["11", "12"] stays as it is unless the
  // switch cuts it to ["11"].
  return guarded("getUserGroups", () => ownGroups().slice(0, switches.UNIQUE_GROUPS === "true" ? 1 : undefined));
}

export function ownGroups(): string[] {
  // Throwing keeps "no user" distinct from a user without groups, who gets an empty list.
  if (!state.OBJECT_USER_DATA) throw new Error("nobody is signed in");
  // Accepts a list, a single value or nothing: "11" becomes ["11"], and missing groups become [].
  return [state.OBJECT_USER_DATA.groups ?? []].flat();
}

/** The portal knows a skill by its term id and a group by its title. Without either nothing is asked. */
function askForSubskills(skillId: Id, groupId: Id | undefined, t: Numeric, event: (title: string) => string): void {
  guarded("askForSubskills", () => {
    const skill = storedRecord(OBJECT_CATEGORY, skillId);
    // A group id whose record isn't stored gives undefined and ends at the next line; it doesn't
    // fall back to the edition's group.
    const groups = groupId ? storedRecord(OBJECT_GROUP, groupId)?.title : edition.CLIENT_GROUP;
    if (!skill || !groups) return;
    // The address gets the skill's tid, while the event name was built by the caller from skillId.
    fetchInBackground(`/api/get${OBJECT_COURSE}sfor${OBJECT_CATEGORY}`, skill.tid, event(groups), { groups, t });
  });
}

function askForModules(nid: Id, kind: string): void {
  fetchInBackground(`/api/get${OBJECT_CHAPTER}sfor${OBJECT_COURSE}`, nid, `${kind}-${nid}`, { ts: Date.now() });
}

function askForChildren(path: string, nid: Id, kind: string): void {
  ask(path, { nid, uid: state.OBJECT_USER_ID, t: Date.now() }, `${kind}-${nid}`);
}

/** A record without a picture. */
function askForPlain(type: string, nid: Id, changed: Numeric): void {
  ask(`/api/get${type}fromid`, { nid, uid: state.OBJECT_USER_ID, changed, version: API_VERSION }, `${type}-${nid}`);
}

function ask(path: string, query: Query, event: string): void {
  // The address is built inside the guarded callback too, so a failure there is handled like one
  // of the download itself.
  guarded(path, () => Platform.downloadForm(portalAddress(path, query), event));
}
