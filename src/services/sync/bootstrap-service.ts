/*
 * Gathers the download functions, the retry helper and the status setter on one object, without
 * any logic or state of its own.
 */
import { retry } from "../../core/retry";
import { setBootstrapStatus } from "../catalog/bootstrap-status";
import * as bootstrap from "./bootstrap";

/** The "Bootstrap" service: fills the phone's store from the portal, group by group, one request after the other. */
export class BootstrapService {
  /**
   * The fields refer to plain functions that do not use `this`, so they also work when detached
   * from the object. Those functions call one another directly in their module: replacing a field
   * here changes only calls made through this object, not the nested downloads.
   */
  downloadAllLanguages = bootstrap.downloadAllLanguages;
  downloadAllGroups = bootstrap.downloadAllGroups;
  downloadAllCategories = bootstrap.downloadAllCategories;
  downloadCoursesForCategory = bootstrap.downloadCoursesForCategory;
  downloadChaptersForCourse = bootstrap.downloadChaptersForCourse;
  downloadResourcesForChapter = bootstrap.downloadResourcesForChapter;
  downloadIndexForResource = bootstrap.downloadIndexForResource;
  downloadSupportDocsForChapter = bootstrap.downloadSupportDocsForChapter;
  downloadEbooksForCourse = bootstrap.downloadEbooksForCourse;
  downloadQuizForCourse = bootstrap.downloadQuizForCourse;
  downloadgetQuizQuestion = bootstrap.downloadgetQuizQuestion;
  downloadAllQuiz = bootstrap.downloadAllQuiz;
  getAllActivities = bootstrap.getAllActivities;
  getQuestionsForQuiz = bootstrap.getQuestionsForQuiz;
  retry = retry;
  setBootstrapStatus = setBootstrapStatus;
}
