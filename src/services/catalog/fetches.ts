/*
 * Builds portal addresses for catalog records and lists and has the phone download them in the
 * background. Each exported helper settles a path and an event name; all of them end in
 * `fetchInBackground`, which adds the user and the preset. Nothing is returned, so the event name
 * is what tells one reply from another.
 */
import { guarded } from "../../core/log";
import { portalAddress } from "../../core/portal";
import { state } from "../../core/state";
import {
  API_VERSION,
  OBJECT_CATEGORY,
  OBJECT_CHAPTER,
  OBJECT_COURSE,
  OBJECT_PRESET,
  OBJECT_VIDEO,
} from "../../edition/words";
import type { Id, Numeric } from "../../host/contract";

// The phone fetches these in the background and keeps each reply as a pending event, which the sync applies.

export function downloadSingleCategory(nid: Id, changed: Numeric): void {
  fetchRecord(OBJECT_CATEGORY, nid, changed, `${OBJECT_CATEGORY}-${nid}`);
}

export function downloadSingleChapter(nid: Id, changed: Numeric): void {
  fetchRecord(OBJECT_CHAPTER, nid, changed, `${OBJECT_CHAPTER}-${nid}`);
}

/**
 * The event starts with `resourcecontent`, unlike the path: events that start with the video type
 * carry a chapter's id and its whole list.
 */
export function downloadSingleResourceMeta(nid: Id, changed: Numeric): void {
  fetchRecord(OBJECT_VIDEO, nid, changed, `resourcecontent-${nid}`);
}

export function downloadAllCategoriesAsync(): void {
  fetchInBackground(`/api/getall${OBJECT_CATEGORY}s`, undefined, OBJECT_CATEGORY);
}

export function downloadChaptersForCourseAsync(courseid: Id): void {
  fetchInBackground(`/api/get${OBJECT_CHAPTER}sfor${OBJECT_COURSE}`, courseid, `${OBJECT_CHAPTER}-${courseid}`);
}

export function downloadResourcesForChapterAsync(chapterid: Id): void {
  fetchInBackground(`/api/get${OBJECT_VIDEO}sfor${OBJECT_CHAPTER}`, chapterid, `${OBJECT_VIDEO}-${chapterid}`);
}

function fetchRecord(type: string, nid: Id, changed: Numeric, event: string): void {
  fetchInBackground(`/api/get${type}fromid`, nid, event, { changed, version: API_VERSION });
}

export function fetchInBackground(
  path: string,
  nid: Id | undefined,
  event: string,
  more: Record<string, Numeric> = {},
): void {
  // `more` is spread last, so an entry named `nid`, `uid` or `preset` would replace the value set
  // here.
  guarded("fetchInBackground", () =>
    Platform.downloadForm(
      portalAddress(path, { nid, uid: state.OBJECT_USER_ID, preset: OBJECT_PRESET, ...more }),
      event,
    ),
  );
}
