import {
  deleteAllDownloadsOfCourse,
  downloadAllBooksOfCourse,
  downloadAllResourcesOfCourse,
  pauseAllDownloadsOfCourse,
  resumeAllDownloadsOfCourse,
} from "../files/bulk";
import { getAllAssignment, getAssignmentAttempts } from "./assignments";
import {
  getCompletedVideosOfCourseCount,
  getEbookCount,
  getQuizzesCount,
  getResourcesCount,
  getResourcesCountByType,
} from "./counts";
import { getBatchScheduleOfCourse, programSchedule } from "./schedule";
import {
  getChaptersForCourse,
  getCourseById,
  getEbooksForCourse,
  getNumberedTitle,
  getOffsetForCourse,
  getQuizForCourse,
} from "./subskills";

/** The "Course" service: one sub-skill and what it holds. Each operation lives in the module of its subject. */
export class MobileCourseService {
  getChaptersForCourse = getChaptersForCourse;
  getCourseById = getCourseById;
  getEbooksForCourse = getEbooksForCourse;
  getQuizForCourse = getQuizForCourse;
  getOffsetForCourse = getOffsetForCourse;
  getTitle = getNumberedTitle;

  getAllAssignment = getAllAssignment;
  getAssignmentAttempts = getAssignmentAttempts;
  getBatchScheduleOfCourse = getBatchScheduleOfCourse;
  programSchedule = programSchedule;

  getResourcesCount = getResourcesCount;
  getResourcesCountByType = getResourcesCountByType;
  getEbookCount = getEbookCount;
  getQuizzesCount = getQuizzesCount;
  getCompletedVideosOfCourseCount = getCompletedVideosOfCourseCount;

  downloadAllResourcesOfCourse = downloadAllResourcesOfCourse;
  downloadAllBooksOfCourse = downloadAllBooksOfCourse;
  pauseAllDownloadsOfCourse = pauseAllDownloadsOfCourse;
  resumeAllDownloadsOfCourse = resumeAllDownloadsOfCourse;
  deleteAllDownloadsOfCourse = deleteAllDownloadsOfCourse;
}
