/*
 * Holds no logic of its own: its fields hand on functions from the counts, fetches and modules
 * files, so callers reach them through one service object.
 */
import * as counts from "./counts";
import * as fetches from "./fetches";
import * as modules from "./modules";

/** The "Chapter" service: one module and what it holds. */
export class MobileChapterService {
  getChapterById = modules.getChapterById;
  getResourcesForChapter = modules.getResourcesForChapter;
  getResourcesForChapterByGroups = modules.getResourcesForChapterByGroups;
  getSupportDocsForChapter = modules.getSupportDocsForChapter;
  getContentGroupsForVideViedwedHistory = modules.getContentGroupsForVideViedwedHistory;
  downloadSingleChapter = fetches.downloadSingleChapter;
  downloadChaptersForCourseAsync = fetches.downloadChaptersForCourseAsync;

  /**
   * Counts one module, with the module's id as fourth argument, unlike the function called
   * `getResourcesCount` in the counts file.
   */
  getResourcesCount = counts.getResourcesCountOfChapter;
  getCompletedVideosOfChapterCount = counts.getCompletedVideosOfChapterCount;
}
