import "./templates/truefalse_question.hbs";
import { sameId } from "../../core/ids";
import type { UserAnswer } from "../../services/quiz/records";
import { NO_MARKS, rightAnswer, type Score, wrongAnswer } from "./choice-score";
import { ChoiceView } from "./choice-view";
import { showHelpDialog } from "./help-dialog";
import { getHints } from "./hints";

export const TRUE_OR_FALSE = [
  { id: "1", answer: "True" },
  { id: "0", answer: "False" },
];

/** A statement that is true or false. */
export class TruefalseView extends ChoiceView {
  protected override readonly template = "truefalse_question";
  protected override readonly resulttype = "truefalse";

  protected override prepare(): void {
    this.localeQuestion = Object.assign({ options: TRUE_OR_FALSE }, this.localeQuestion);
  }

  protected override rightOptions(): string[] {
    return TRUE_OR_FALSE.map(({ id }) => id).filter((id) => sameId(id, this.question.correct_answer));
  }

  protected override checkUserCorrectAnswer(chosen: string[]): Score & { answer: UserAnswer } {
    const { correct_answer: key = "" } = this.question;
    if (chosen.some((id) => sameId(id, key))) return { ...rightAnswer(this.question), answer: [key] };
    return { ...(chosen.length ? wrongAnswer(this.question) : NO_MARKS), answer: [] };
  }

  /** One tap is the answer: in practice the first one counts, and a wrong one brings help at once. */
  override selectAnswer(row: HTMLElement, id: string): void {
    super.selectAnswer(row, id);
    if (this.repeats) this.repeat_until_correct_error();
    this.checkUserScore(false, this.quizAttrs);
  }

  override repeat_until_correct_error(): void {
    if (!this.isPractice || this.getChosen_value().length > 0) return;
    this.offerSolution();
    showHelpDialog(this, getHints(this.localeQuestion), this.offeredSolution);
  }
}
