import * as assignments from "../catalog/assignments";
import * as counts from "../catalog/counts";
import { getNotesForCourse } from "../catalog/notes";
import * as schedule from "../catalog/schedule";
import * as subskills from "../catalog/subskills";
import * as bulk from "./bulk";

/** The "Course" service: one sub-skill and what it holds. */
export class MobileCourseService {
  getChaptersForCourse = subskills.getChaptersForCourse;
  getCourseById = subskills.getCourseById;
  getEbooksForCourse = subskills.getEbooksForCourse;
  getQuizForCourse = subskills.getQuizForCourse;
  getOffsetForCourse = subskills.getOffsetForCourse;
  getTitle = subskills.getNumberedTitle;
  getNotesForCourse = getNotesForCourse;

  getAllAssignment = assignments.getAllAssignment;
  getAssignmentAttempts = assignments.getAssignmentAttempts;
  getBatchScheduleOfCourse = schedule.getBatchScheduleOfCourse;
  programSchedule = schedule.programSchedule;

  getResourcesCount = counts.getResourcesCount;
  getResourcesCountByType = counts.getResourcesCountByType;
  getEbookCount = counts.getEbookCount;
  getQuizzesCount = counts.getQuizzesCount;
  getCompletedVideosOfCourseCount = counts.getCompletedVideosOfCourseCount;

  downloadAllResourcesOfCourse = bulk.downloadAllResourcesOfCourse;
  downloadAllBooksOfCourse = bulk.downloadAllBooksOfCourse;
  pauseAllDownloadsOfCourse = bulk.pauseAllDownloadsOfCourse;
  resumeAllDownloadsOfCourse = bulk.resumeAllDownloadsOfCourse;
  deleteAllDownloadsOfCourse = bulk.deleteAllDownloadsOfCourse;
}
