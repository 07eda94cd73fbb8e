import { retry } from "../core/retry";
import { downloadAllResourcesOfCategory } from "../files/bulk";
import type { Id } from "../host/contract";
import * as changes from "./changes";
import * as counts from "./counts";
import * as fetches from "./fetches";
import * as groupskills from "./groupskills";
import * as skills from "./skills";

/** The "Category" service: skills and their sub-skills. */
export class MobileCategoryService {
  getAllCategories = skills.getAllCategories;
  getCategoriesForGroup = skills.getCategoriesForGroup;
  getCoursesForCategory = skills.getCoursesForCategory;
  getTitle = skills.getTitle;
  getSearchedChapters = skills.getSearchedChapters;
  addCategoriestoUserGroups = groupskills.addCategoriestoUserGroups;
  getAllCategoriesOnline = groupskills.getAllCategoriesOnline;
  retry = retry;
  downloadSingleCategory = fetches.downloadSingleCategory;
  downloadAllCategoriesAsync = fetches.downloadAllCategoriesAsync;
  downloadModifiedCategory = changes.downloadModifiedCategory;
  downloadPendingCategories = changes.downloadPendingCategories;
  downloadAllResourcesOfCategory = downloadAllResourcesOfCategory;

  getResourcesCount = counts.getResourcesCount;
  getSupportDocsCount = counts.getSupportDocsCount;
  getCompletedVideosOfSubjectCount = counts.getCompletedVideosOfSubjectCount;
  getCompletedVideosOfCategoryCount = counts.getCompletedVideosOfSubjectCount;

  // These three count the whole skill, whatever sub-skill is named.
  getVideosCount = (catid: Id, _courseid: Id, groupid: Id) => counts.getResourcesCount(catid, "", groupid);
  getEbookCount = (catid: Id, _courseid: Id, groupid: Id) => counts.getEbookCount(catid, "", groupid);
  getQuizzesCount = (catid: Id, _courseid: Id, groupid: Id) => counts.getQuizzesCount(catid, "", groupid);
}
