import type { WorkoutRecord } from "../../core/records";
import {
  RESOURCE_TYPE_ASSESSMENT,
  RESOURCE_TYPE_ASSIGNMENT,
  RESOURCE_TYPE_HTML,
  RESOURCE_TYPE_LINK,
  RESOURCE_TYPE_QUIZ,
} from "../../edition/words";
import { isPdf } from "../../services/files/kinds";

/** Ways to show an item. "file": a link to the document's file; "page": the record's own text. */
export type Display =
  "video" | "book" | "file" | "page" | "webpage" | "package" | "assessment" | "assignment" | "activity";

/** How an item is shown; `isMove`: when it is reached by next or previous. */
export function displayOf({ type, source, filetype }: WorkoutRecord, isMove = false): Display {
  const isLink = source === RESOURCE_TYPE_LINK;
  if (/scorm/i.test(type)) return "package";
  if (type.toLowerCase() === "html") return "page";
  switch (type) {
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
      return type === "Video" || isLink || !isMove ? "video" : "book";
  }
}
