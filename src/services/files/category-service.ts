/*
 * Puts the skill functions of several modules behind one object: reading from the store, fetching,
 * applying changes, counting and downloading files. Nearly all fields are the functions
 * themselves, so arguments and results pass through unchanged; the last three are wrappers that
 * replace an argument. The class adds no state of its own.
 */
import { retry } from "../../core/retry";
import type { Id } from "../../host/contract";
import * as counts from "../catalog/counts";
import * as fetches from "../catalog/fetches";
import * as groupskills from "../catalog/group-skills";
import { getNotesForCategory } from "../catalog/notes";
import * as skills from "../catalog/skills";
import { downloadAllResourcesOfCategory } from "./bulk";
import * as changes from "./changes";

/** The "Category" service: skills and their sub-skills. */
export class MobileCategoryService {
  getAllCategories = skills.getAllCategories;
  getCategoriesForGroup = skills.getCategoriesForGroup;
  getCoursesForCategory = skills.getCoursesForCategory;
  getTitle = skills.getTitle;
  getNotesForCategory = getNotesForCategory;
  getSearchedChapters = skills.getSearchedChapters;
  addCategoriestoUserGroups = groupskills.addCategoriestoUserGroups;
  getAllCategoriesOnline = groupskills.getAllCategoriesOnline;
  retry = retry;
  downloadSingleCategory = fetches.downloadSingleCategory;
  downloadAllCategoriesAsync = fetches.downloadAllCategoriesAsync;
  downloadModifiedCategory = changes.downloadModifiedCategory;
  downloadPendingCategories = changes.downloadPendingCategories;
  /**
   * When the sub-skills can't be read, the list counts as empty and nothing is downloaded.
   */
  downloadAllResourcesOfCategory = downloadAllResourcesOfCategory;

  /**
   * Passed on as it is, so a sub-skill that the caller names reaches the count; `getVideosCount`
   * below calls the same function with "" in that place.
   */
  getResourcesCount = counts.getResourcesCount;
  getSupportDocsCount = counts.getSupportDocsCount;
  getCompletedVideosOfSubjectCount = counts.getCompletedVideosOfSubjectCount;
  /**
   * The same function as in the field above under a second name: a change to it alters both.
   */
  getCompletedVideosOfCategoryCount = counts.getCompletedVideosOfSubjectCount;

  // These three count the whole skill, whatever sub-skill is named.
  getVideosCount = (catid: Id, _courseid: Id, groupid: Id) => counts.getResourcesCount(catid, "", groupid);
  getEbookCount = (catid: Id, _courseid: Id, groupid: Id) => counts.getEbookCount(catid, "", groupid);
  getQuizzesCount = (catid: Id, _courseid: Id, groupid: Id) => counts.getQuizzesCount(catid, "", groupid);
}
