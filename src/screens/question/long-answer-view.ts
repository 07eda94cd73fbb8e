import "./templates/long_question.hbs";
import type { QuestionResult } from "../../services/quiz/records";
import { NO_MARKS } from "./choice-score";
import { TextView } from "./text-view";

/** A free text, which a teacher marks later. */
export class LongAnswerView extends TextView {
  protected override readonly template = "long_question";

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

  /** There is no key to show, and no answer is wrong. */
  override showCorrectOptions(): void {}

  override repeat_until_correct_error(): boolean {
    return false;
  }
}
