import { ANSWER } from "../../services/quiz/answers";
import type { QuestionRecord, QuestionResult } from "../../services/quiz/records";
import { outcomeOf } from "./counts";

const isAttempted = (result?: QuestionResult): boolean => Number(result?.is_skipped) === ANSWER.given;

/** Which answers each group of questions holds. */
const GROUPS = {
  correct: (result) => outcomeOf(result) === "correct",
  wrong: (result) => outcomeOf(result) === "wrong",
  unanswered: (result) => outcomeOf(result) === "skip",
  attempted: isAttempted,
  answered: isAttempted,
  revise: (result) => Number(result?.is_skipped) === ANSWER.later,
  all: () => true,
} satisfies Record<string, (result?: QuestionResult) => boolean>;

export type ReviewMode = keyof typeof GROUPS;

export function getSelectedModeQuestions(id: ReviewMode, questions: readonly QuestionRecord[]): QuestionRecord[] {
  return questions.filter(({ question_result }) => GROUPS[id](question_result));
}

export function getQuizQuestions(id: ReviewMode, questions: readonly QuestionRecord[]): ReviewOrder {
  return new ReviewOrder(getSelectedModeQuestions(id, questions).map((question) => questions.indexOf(question)));
}

/**
 * The way through a group of questions. It stands between two of them, as a cursor does in a text, so a change of
 * direction first shows the same question again; only at either end of the group does it move on at once.
 */
export class ReviewOrder {
  /** How many of the group's questions lie behind. */
  private passed = 0;

  /** `places`: of the group's questions in the quiz. */
  constructor(private readonly places: readonly number[]) {}

  /** An empty group shows the quiz's first question. */
  first(): number {
    this.passed = Math.min(1, this.places.length);
    return this.places[0] ?? 0;
  }

  /** The place of the question that comes; nothing when the review is over. */
  getQuiznumberContext(action: "next" | "back"): number | undefined {
    const { places } = this;
    if (action === "next") {
      this.passed += this.passed === 0 ? 2 : 1;
      return places[this.passed - 1];
    }
    this.passed = this.passed === places.length ? Math.max(0, this.passed - 2) : this.passed - 1;
    return places[this.passed];
  }
}
