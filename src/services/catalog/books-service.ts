/*
 * Gathers the e-book functions behind one service object: the downloads are the shared functions
 * themselves, while the lookup runs through `guarded` under its own name and may give undefined.
 */
import { guarded } from "../../core/log";
import type { ListOf } from "../../core/store";
import type { Id } from "../../host/contract";
import { downloadChaptersForCourseAsync, downloadSingleChapter } from "./fetches";
import { getEbooksForCourse } from "./subskills";

/** The "Books" service: the e-books of a sub-skill. */
export class MobileBooksService {
  downloadSingleChapter = downloadSingleChapter;
  downloadChaptersForCourseAsync = downloadChaptersForCourseAsync;

  getBooksForCourse(courseid: Id): ListOf<"book"> | undefined {
    return guarded("getBooksForCourse", () => getEbooksForCourse(courseid));
  }
}
