import type { Id } from "../host/contract";
import {
  getCompletedVideosOfSubjectCount,
  getEbookCount,
  getQuizzesCount,
  getResourcesCount,
  getSupportDocsCount,
} from "./counts";
import { addCategoriestoUserGroups } from "./groupskills";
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

  getResourcesCount = getResourcesCount;
  getSupportDocsCount = getSupportDocsCount;
  getCompletedVideosOfSubjectCount = getCompletedVideosOfSubjectCount;
  getCompletedVideosOfCategoryCount = getCompletedVideosOfSubjectCount;

  // These three count the whole skill, whatever sub-skill is named.
  getVideosCount = (catid: Id, _courseid: Id, groupid: Id) => getResourcesCount(catid, "", groupid);
  getEbookCount = (catid: Id, _courseid: Id, groupid: Id) => getEbookCount(catid, "", groupid);
  getQuizzesCount = (catid: Id, _courseid: Id, groupid: Id) => getQuizzesCount(catid, "", groupid);
}
