import type { TakenQuiz } from "../../services/quiz/records";

/** What a report is drawn from. */
export interface ReportViewParams {
  /** The quiz with its questions, their answers and the attempt. */
  report: TakenQuiz;
  /** Attempts made before this one; the quiz's own number when absent. */
  attempts?: number;
}

declare module "../../core/blackboard" {
  interface Blackboard {
    /** The report that was shown last, and a series' report that is to come. */
    ReportParams: ReportViewParams;
    quizreport: ReportViewParams & { show_results?: number | string };
  }
}
