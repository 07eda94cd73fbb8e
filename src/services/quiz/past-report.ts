import { isFileAvailable } from "../files/availability";
import { answersOf, showAttempt } from "./answers";
import { getQuestionsForQuiz, getQuiz } from "./quiz-data";
import type { QuestionRecord, QuizResultRecord, TakenQuiz } from "./records";
import { type AttemptedQuiz, scoredAttempt } from "./subskill-quizzes";

/** The quiz with the attempt that counts, as a report shows it. Without its questions the answers can't be reviewed. */
export function pastReport(quiz: AttemptedQuiz): TakenQuiz {
  const attempt = scoredAttempt(quiz.quiz_results) ?? quiz.quiz_results[0];
  const record = getQuiz(quiz.nid);
  const whole = { ...quiz, ...(typeof record === "object" && record), title: quiz.title };
  const questions = questionsOf(quiz);
  const report: TakenQuiz = questions
    ? { ...whole, questions }
    : { ...whole, questions: standIns(quiz, attempt), display_feedback: 0 };
  showAttempt(report, attempt);
  return report;
}

function questionsOf({ nid, changed }: AttemptedQuiz): QuestionRecord[] | undefined {
  const isAtHand = Platform.getNetworkState() || isFileAvailable(nid, changed, "", "quiz")?.filestatus === "Available";
  const list = isAtHand && getQuestionsForQuiz(nid, changed);
  return list ? list.question : undefined;
}

/** Enough of the questions to count the answers and add up the marks. */
function standIns({ question_count, max_score }: AttemptedQuiz, attempt: QuizResultRecord): QuestionRecord[] {
  const answers = answersOf(attempt);
  const length = Math.max(Number(question_count) || 0, answers.length);
  return Array.from({ length }, (_, index) => ({
    nid: answers[index]?.[1].nid ?? "",
    type: "multichoice",
    language: [],
    max_score: Number(max_score) / length,
  }));
}
