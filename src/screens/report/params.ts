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
  /** Draws again what has opened the report, or a review of it, in its own place. */
  opener?: () => void;
}

declare module "../../core/blackboard" {
  interface Blackboard {
    /** A series' report that is to come. */
    quizreport: ReportViewParams;
    /** The dashboard's quizzes that have attempts, in its order. */
    DashboardQuizList: AttemptedQuiz[];
  }
}
