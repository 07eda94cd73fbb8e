/*
 * Fetches a break's question to learn its type, then loads the matching screen into the same
 * dialog and gives it the question's id.
 */
import { CONTROLLER } from "../../core/controller";
import type { ScreenName } from "../../core/screens";
import type { QuestionKind } from "../../services/quiz/records";
import { BreakView } from "./break-view";

const SCREENS = {
  multichoice: "McqBreak",
  truefalse: "TrueFalseBreak",
  matching: "MatchBreak",
  short_answer: "ShortandLongQuestionBreak",
  long_answer: "ShortandLongQuestionBreak",
} satisfies Record<QuestionKind, ScreenName>;

/** Finds the screen for a break's question. */
export class QuestionBreakView extends BreakView {
  protected override renderContent(): boolean {
    // A type missing from the table falls back to options; the last argument tells whether the
    // dialog's content is still in the page.
    CONTROLLER.loadChildView(
      SCREENS[this.question.type] ?? "McqBreak",
      (view) => view.render(this.question.nid),
      () => this.root.isConnected,
    );
    return true;
  }
}
