import type { WorkoutRecord } from "../../core/records";
import { edition } from "../../edition/edition";
import {
  OBJECT_QUIZ,
  RESOURCE_TYPE_ASSESSMENT,
  RESOURCE_TYPE_ASSIGNMENT,
  RESOURCE_TYPE_HTML,
  RESOURCE_TYPE_LINK,
  RESOURCE_TYPE_QUIZ,
} from "../../edition/words";
import { isPage, isPdf } from "../../services/files/kinds";

/** Ways to show an item. "file": a link to the document's file; "page": the record's own text. */
export type Display =
  "video" | "book" | "file" | "page" | "webpage" | "package" | "assessment" | "assignment" | "activity" | "collection";

/** How an item is shown; `isMove`: when it is reached by next or previous. */
export function displayOf({ type: kind, source, filetype }: WorkoutRecord, isMove = false): Display {
  const isLink = source === RESOURCE_TYPE_LINK;
  if (/scorm/i.test(kind)) return "package";
  if (kind === edition.RESOURCE_TYPE_TEST_COLLECTION) return "collection";
  if (isPage(kind)) return "page";
  switch (kind) {
    case RESOURCE_TYPE_HTML:
      return "webpage";
    case RESOURCE_TYPE_ASSESSMENT:
      return "assessment";
    case RESOURCE_TYPE_ASSIGNMENT:
      return "assignment";
    case RESOURCE_TYPE_QUIZ:
      return "activity";
    case "Document":
      if (!isPdf({ filetype }) && (isMove || !isLink)) return "file";
      return isLink ? "webpage" : "book";
    default:
      kind satisfies "Video" | "Test Collection" | `Scorm ${string}`;
      return kind === "Video" || isLink || !isMove ? "video" : "book";
  }
}

/** A SCORM package of these versions reports to the run-time; any other is a page like the rest. */
export function hasRuntime({ type }: WorkoutRecord): boolean {
  return /scorm (1\.2|2004)/i.test(type);
}

/** A link that is marked for the phone's browser. */
export function isForNewTab(item: WorkoutRecord): boolean {
  return displayOf(item) === "webpage" && /new_tab=(1|true)/.test(item.url ?? "");
}

/** The activity that an assessment names, or that an address leads to. */
export function quizOf({ type, url = "" }: WorkoutRecord): string | undefined {
  return type === RESOURCE_TYPE_ASSESSMENT ? url : new RegExp(`${OBJECT_QUIZ}/([^/?#]+)`).exec(url)?.[1];
}
