import type { TakenQuiz } from "../quiz/records";

/** What a report is drawn from. */
export interface ReportViewParams {
  /** The quiz with its questions, their answers and the attempt. */
  report: TakenQuiz;
  /** Attempts made before this one; the quiz's own number when absent. */
  attempts?: number;
  /** The screen that shows the report; its Back asks what stands there. */
  THIS?: ResultHolder;
  /** "true": the report lies inside a content item and keeps its header. */
  embed?: "true";
  /** A live challenge. */
  gameMode?: boolean;
  /** The answers that a review shows; "" for all. */
  mode?: string;
  activeQuizLanguage?: string;
  replace_item?: string;
  replace?: boolean;
}

export interface ResultHolder {
  /** What the screen shows in place of questions. */
  shownResult: "" | "ReportView" | "SummaryView";
}
