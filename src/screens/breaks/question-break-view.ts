import { CONTROLLER } from "../../core/controller";
import { BreakView } from "./break-view";

/** Question types and their screens; multiple choice takes the rest. */
const SCREENS: Record<string, "TrueFalseBreak" | "MatchBreak" | "ShortandLongQuestionBreak"> = {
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
