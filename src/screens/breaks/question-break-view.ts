import { CONTROLLER } from "../../core/controller";
import type { QuestionKind } from "../../services/quiz/records";
import { BreakView } from "./break-view";

const SCREENS: Record<QuestionKind, "McqBreak" | "TrueFalseBreak" | "MatchBreak" | "ShortandLongQuestionBreak"> = {
  multichoice: "McqBreak",
  truefalse: "TrueFalseBreak",
  matching: "MatchBreak",
  short_answer: "ShortandLongQuestionBreak",
  long_answer: "ShortandLongQuestionBreak",
};

/** Finds the screen for a break's question. */
export class QuestionBreakView extends BreakView {
  protected override renderContent(): boolean {
    CONTROLLER.loadChildView(SCREENS[this.question.type] ?? "McqBreak", (view) => {
      if (this.root.isConnected) view.render(this.question.nid);
    });
    return true;
  }
}
