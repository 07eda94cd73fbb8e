import "./templates/long_question.hbs";
import type { QuestionResult } from "../../services/quiz/records";
import { NO_MARKS } from "./choice-score";
import { TextView } from "./text-view";

/** A free text, which a teacher marks later. */
export class LongAnswerView extends TextView {
  protected override readonly template = "long_question";
  /** No answer is wrong. */
  protected override readonly help = () => false;

  private get box(): HTMLTextAreaElement | null {
    return this.root.querySelector("textarea");
  }

  protected override read(skip_flag: boolean): QuestionResult {
    const user_answer = this.box?.value.trim() ?? "";
    return this.resultOf("long_answer", skip_flag, { ...NO_MARKS, user_answer, answer_charlength: user_answer.length });
  }

  protected override write(text: string): void {
    if (this.box) this.box.value = text;
  }

  /** There is no key to show. */
  override showCorrectOptions(): void {}
}
