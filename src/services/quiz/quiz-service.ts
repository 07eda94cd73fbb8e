/*
 * Gathers the functions of the quiz modules into one object, which callers get from the controller
 * under the name "Quiz". The class adds no state or logic of its own. The modules reach each other
 * by import, not through this object: getQuiz calls updateQuizLocale directly, so replacing that
 * field on an instance doesn't change what getQuiz does.
 */
import { getServerClientOffset } from "../../core/clock";
import * as attemptcalls from "./attempt-calls";
import * as gamecalls from "./game-calls";
import * as languages from "./languages";
import * as lists from "./lists";
import * as quizdata from "./quiz-data";
import * as series from "./series";

/** The "Quiz" service: quizzes, questions and attempts. */
export class MobileQuizService {
  getQuiz = quizdata.getQuiz;
  getQuizOfTheDay = quizdata.getQuizOfTheDay;
  getQuestionsForQuiz = quizdata.getQuestionsForQuiz;
  getQuestionFromId = quizdata.getQuestionFromId;
  downloadQuestionsOfQuiz = quizdata.downloadQuestionsOfQuiz;
  /**
   * getQuestionsForQuiz has already applied this to its list, but getQuestionFromId has not. A
   * second run rebuilds the copies instead of nesting them, since the earlier `updatedLocale` is
   * left out.
   */
  updateQuestionLocale = languages.updateQuestionLocale;
  updateQuizLocale = languages.updateQuizLocale;
  getQuestionLocaleInfo = languages.getQuestionLocaleInfo;

  getQuizByGroup = lists.getQuizByGroup;
  /**
   * Given a callback, this returns undefined and passes the list to the callback later; otherwise
   * the list is the return value.
   */
  getAllQuizzes = lists.getAllQuizzes;
  getAllModuleQuizzes = lists.getAllModuleQuizzes;
  getAllQuiz = lists.getAllQuiz;
  downloadQuiz = lists.downloadQuiz;

  getTestCollection = series.getTestCollection;
  getTestSeriesCount = series.getTestSeriesCount;
  getActiveQuizzes = series.getActiveQuizzes;
  getUpcomingQuizzes = series.getUpcomingQuizzes;
  getAttemptedQuizzes = series.getAttemptedQuizzes;
  getMissedQuizzes = series.getMissedQuizzes;
  getAttemptedQuizzesScorecard = series.getAttemptedQuizzesScorecard;
  getQuizzesComparisonChart = series.getQuizzesComparisonChart;
  getQuizzesAccuracyManagementChart = series.getQuizzesAccuracyManagementChart;
  getQuizzesTimeManagementChart = series.getQuizzesTimeManagementChart;
  getTopicWiseReport = series.getTopicWiseReport;
  getLevelWiseReport = series.getLevelWiseReport;
  getQuestionsResultData = series.getQuestionsResultData;

  getQuizAttempts = attemptcalls.getQuizAttempts;
  getQuizAttemptsinOffline = attemptcalls.getQuizAttemptsinOffline;
  getQuizResult = attemptcalls.getQuizResult;
  getTestCollectionQuizResult = attemptcalls.getTestCollectionQuizResult;
  getQuizResultFromResultId = attemptcalls.getQuizResultFromResultId;
  quizResultSave = attemptcalls.quizResultSave;
  createResultId = attemptcalls.createResultId;
  saveQuestionResult = attemptcalls.saveQuestionResult;
  /**
   * Needs the id that createResultId got from the portal; for a temporary id the result is
   * undefined.
   */
  finishQuiz = attemptcalls.finishQuiz;
  deleteQuizAttempt = attemptcalls.deleteQuizAttempt;
  getQuizReview = attemptcalls.getQuizReview;

  getServerClientOffset = getServerClientOffset;
  replicateQuiz = gamecalls.replicateQuiz;
  getActiveAttemptDetails = gamecalls.getActiveAttemptDetails;
}
