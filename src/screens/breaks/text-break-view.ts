import "../question/text.css";
import "./templates/break_long_and_short_question.hbs";
import { byId } from "../../core/dom";
import { BreakView } from "./break-view";

const TEMPLATE = "break_long_and_short_question";

/** A question to think about in a video: the typed answer is shown back, not checked. */
export class ShortandLongQuestionBreakView extends BreakView {
  protected override renderContent(): boolean {
    this.draw(TEMPLATE, { isLong: this.question.type === "long_answer" }, () => this.checkUserAnswer());
    return true;
  }

  private checkUserAnswer(): void {
    this.showAnswer(byId<HTMLInputElement | HTMLTextAreaElement>("edit-tries", this.root)?.value ?? "");
  }

  private showAnswer(text: string): void {
    this.draw(TEMPLATE, { isAnswered: true, text });
  }
}
