import { getServerClientOffset } from "../core/clock";
import {
  createResultId,
  deleteQuizAttempt,
  finishQuiz,
  getQuizAttempts,
  getQuizAttemptsinOffline,
  getQuizResult,
  getQuizResultFromResultId,
  getQuizReview,
  quizResultSave,
  saveQuestionResult,
} from "./attemptcalls";
import { getQuestionLocaleInfo, updateQuestionLocale, updateQuizLocale } from "./languages";
import { downloadQuiz, getAllModuleQuizzes, getAllQuiz, getAllQuizzes, getQuizByGroup } from "./lists";
import { downloadQuestionsOfQuiz, getQuestionFromId, getQuestionsForQuiz, getQuiz, getQuizOfTheDay } from "./quizdata";

/** The "Quiz" service: quizzes, questions and attempts. Each operation lives in the module of its subject. */
export class MobileQuizService {
  getQuiz = getQuiz;
  getQuizOfTheDay = getQuizOfTheDay;
  getQuestionsForQuiz = getQuestionsForQuiz;
  getQuestionFromId = getQuestionFromId;
  downloadQuestionsOfQuiz = downloadQuestionsOfQuiz;
  updateQuestionLocale = updateQuestionLocale;
  updateQuizLocale = updateQuizLocale;
  getQuestionLocaleInfo = getQuestionLocaleInfo;

  getQuizByGroup = getQuizByGroup;
  getAllQuizzes = getAllQuizzes;
  getAllModuleQuizzes = getAllModuleQuizzes;
  getAllQuiz = getAllQuiz;
  downloadQuiz = downloadQuiz;

  getQuizAttempts = getQuizAttempts;
  getQuizAttemptsinOffline = getQuizAttemptsinOffline;
  getQuizResult = getQuizResult;
  getQuizResultFromResultId = getQuizResultFromResultId;
  quizResultSave = quizResultSave;
  createResultId = createResultId;
  saveQuestionResult = saveQuestionResult;
  finishQuiz = finishQuiz;
  deleteQuizAttempt = deleteQuizAttempt;
  getQuizReview = getQuizReview;

  getServerClientOffset = getServerClientOffset;
}
