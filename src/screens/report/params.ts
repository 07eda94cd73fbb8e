import type { TakenQuiz } from "../../services/quiz/records";
import type { AttemptedQuiz } from "../../services/quiz/subskill-quizzes";

/** What a report is drawn from. */
export interface ReportViewParams {
  /** The quiz with its questions, their answers and the attempt. */
  report: TakenQuiz;
  /** Attempts made before this one; the quiz's own number when absent. */
  attempts?: number;
  /** "true": the report lies inside a workout or a video, whose header stays. */
  embed?: "true";
  /** The attempt was a live challenge. */
  gameMode?: boolean;
  /** The quiz's own text stays away; as the blackboard's `hidetemplatemessage` says when absent. */
  hidesText?: boolean;
}

declare module "../../core/blackboard" {
  interface Blackboard {
    /** The report that was shown last, and a series' report that is to come. */
    ReportParams: ReportViewParams;
    quizreport: ReportViewParams;
    /** The dashboard's quizzes that have attempts, in its order, and the report that it has opened last. */
    DashboardQuizList: AttemptedQuiz[];
    dashboardParams: ReportViewParams;
  }
}
