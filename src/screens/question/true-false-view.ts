import "./templates/truefalse_question.hbs";
import type { UserAnswer } from "../../services/quiz/records";
import { NO_MARKS, rightAnswer, type Score, wrongAnswer } from "./choice-score";
import { ChoiceView } from "./choice-view";
import { showHelpDialog } from "./help-dialog";

export const TRUE_OR_FALSE = [
  { id: "1", answer: "True" },
  { id: "0", answer: "False" },
];

/** A statement that is true or false. */
export class TruefalseView extends ChoiceView {
  protected override readonly template = "truefalse_question";
  protected override readonly resulttype = "truefalse";
  protected override readonly help = showHelpDialog;

  protected override prepare(): void {
    this.localeQuestion = Object.assign({ options: TRUE_OR_FALSE }, this.localeQuestion);
  }

  protected override rightOptions(): string[] {
    return TRUE_OR_FALSE.map(({ id }) => id).filter((id) => id === String(this.question.correct_answer));
  }

  protected override checkUserCorrectAnswer(chosen: string[]): Score & { answer: UserAnswer } {
    const key = String(this.question.correct_answer);
    if (chosen.includes(key)) return { ...rightAnswer(this.question), answer: [key] };
    return { ...(chosen.length ? wrongAnswer(this.question) : NO_MARKS), answer: [] };
  }

  /** Where an answer has to be put right, a tap shows at once whether it is right. So it counts, and brings help. */
  override selectAnswer(row: HTMLElement, id: string): void {
    super.selectAnswer(row, id);
    if (!this.isPractice || !this.repeats) return;
    this.keepAnswer?.();
    this.repeat_until_correct_error();
  }
}
