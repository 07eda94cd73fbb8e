import { getCompletedVideosOfChapterCount, getResourcesCountOfChapter } from "./counts";
import { downloadChaptersForCourseAsync, downloadSingleChapter } from "./fetches";
import {
  getChapterById,
  getContentGroupsForVideViedwedHistory,
  getResourcesForChapter,
  getResourcesForChapterByGroups,
  getSupportDocsForChapter,
} from "./modules";

/** The "Chapter" service: one module and what it holds. Each operation lives in the module of its subject. */
export class MobileChapterService {
  getChapterById = getChapterById;
  getResourcesForChapter = getResourcesForChapter;
  getResourcesForChapterByGroups = getResourcesForChapterByGroups;
  getSupportDocsForChapter = getSupportDocsForChapter;
  getContentGroupsForVideViedwedHistory = getContentGroupsForVideViedwedHistory;
  downloadSingleChapter = downloadSingleChapter;
  downloadChaptersForCourseAsync = downloadChaptersForCourseAsync;

  getResourcesCount = getResourcesCountOfChapter;
  getCompletedVideosOfChapterCount = getCompletedVideosOfChapterCount;
}
