import type { ActivityRecord, WorkoutRecord } from "../../core/records";
import {
  CERTIFICATE,
  CHALLENGE_MODES,
  ISAVAILABLE_HTML_TYPE,
  OBJECT_QUIZ,
  PRACTICE,
  RESOURCE_TYPE_ASSESSMENT,
  RESOURCE_TYPE_ASSIGNMENT,
  RESOURCE_TYPE_HTML,
  RESOURCE_TYPE_LINK,
} from "../../edition/words";
import type { FileKind } from "../../host/contract";

/** Whatever can have a file on the phone. */
export type Item = WorkoutRecord | ActivityRecord;

const ACTIVITIES = [PRACTICE, CERTIFICATE, ...Object.values(CHALLENGE_MODES), OBJECT_QUIZ, RESOURCE_TYPE_ASSESSMENT];

export function isActivity(item: Item): item is ActivityRecord {
  return ACTIVITIES.includes(item.type);
}

/** A page that its record holds. */
export function isPage(type: Item["type"]): type is "html" | "HTML" {
  return type.toLowerCase() === "html";
}

/** A web package: it is downloaded whole and unpacked on the phone. */
export function isPackage(type: Item["type"]): type is "HTML5" | `Scorm ${string}` {
  return type === RESOURCE_TYPE_HTML || /scorm/i.test(type);
}

export function isPdf({ filetype }: { filetype?: string }): boolean {
  return filetype?.toLowerCase() === "pdf";
}

/** A video, or what lies behind a link. */
export function isStreamed({ type, source }: WorkoutRecord): boolean {
  return type === "Video" || source === RESOURCE_TYPE_LINK;
}

export function isMedia({ type, filetype }: WorkoutRecord): boolean {
  return filetype === "mp3" || type === "Video";
}

/** The kind under which the phone files the item; "" for one that it doesn't know. */
export function kindOf(item: Item): FileKind | "" {
  if (isActivity(item)) return "activity";
  if (item.type === "Video") return "video";
  if (item.type === "Document") return "ebook";
  const isWeb = isPackage(item.type) || item.type === RESOURCE_TYPE_ASSIGNMENT || /html/i.test(item.type);
  return isWeb ? ISAVAILABLE_HTML_TYPE : "";
}

/** The version of the item's file. */
export function versionOf(item: Item): string {
  return (isActivity(item) ? item.changed : item.youtube_id) ?? "";
}
