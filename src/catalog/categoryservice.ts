import { retry } from "../core/retry";
import { downloadAllResourcesOfCategory } from "../files/bulk";
import type { Id } from "../host/contract";
import { downloadModifiedCategory, downloadPendingCategories } from "./changes";
import {
  getCompletedVideosOfSubjectCount,
  getEbookCount,
  getQuizzesCount,
  getResourcesCount,
  getSupportDocsCount,
} from "./counts";
import { downloadAllCategoriesAsync, downloadSingleCategory } from "./fetches";
import { addCategoriestoUserGroups, getAllCategoriesOnline } from "./groupskills";
import {
  getAllCategories,
  getCategoriesForGroup,
  getCoursesForCategory,
  getSearchedChapters,
  getTitle,
} from "./skills";

/** The "Category" service: skills and their sub-skills. Each operation lives in the module of its subject. */
export class MobileCategoryService {
  getAllCategories = getAllCategories;
  getCategoriesForGroup = getCategoriesForGroup;
  getCoursesForCategory = getCoursesForCategory;
  getTitle = getTitle;
  getSearchedChapters = getSearchedChapters;
  addCategoriestoUserGroups = addCategoriestoUserGroups;
  getAllCategoriesOnline = getAllCategoriesOnline;
  retry = retry;
  downloadSingleCategory = downloadSingleCategory;
  downloadAllCategoriesAsync = downloadAllCategoriesAsync;
  downloadModifiedCategory = downloadModifiedCategory;
  downloadPendingCategories = downloadPendingCategories;
  downloadAllResourcesOfCategory = downloadAllResourcesOfCategory;

  getResourcesCount = getResourcesCount;
  getSupportDocsCount = getSupportDocsCount;
  getCompletedVideosOfSubjectCount = getCompletedVideosOfSubjectCount;
  getCompletedVideosOfCategoryCount = getCompletedVideosOfSubjectCount;

  // These three count the whole skill, whatever sub-skill is named.
  getVideosCount = (catid: Id, _courseid: Id, groupid: Id) => getResourcesCount(catid, "", groupid);
  getEbookCount = (catid: Id, _courseid: Id, groupid: Id) => getEbookCount(catid, "", groupid);
  getQuizzesCount = (catid: Id, _courseid: Id, groupid: Id) => getQuizzesCount(catid, "", groupid);
}
