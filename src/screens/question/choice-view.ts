import { all, hide } from "../../core/dom";
import type { QuestionRecord, QuestionResult, TakenQuiz, UserAnswer } from "../../services/quiz/records";
import { quizFooter } from "../../shell/quiz-place";
import { chosenOptions, inputOf, mark, markChosen, optionRows } from "./choice-rows";
import type { Score } from "./choice-score";
import { QuestionView } from "./question-view";

/** A question that is answered by choosing among options. */
export abstract class ChoiceView extends QuestionView {
  /** Id of the option that was tapped last. */
  private option = "";

  /** Name of this type in results. */
  protected abstract readonly resulttype: string;

  /** Ids of the right options. */
  protected abstract rightOptions(): string[];

  protected abstract checkUserCorrectAnswer(chosen: string[]): Score & { answer: UserAnswer };

  protected override bindAnswer(): void {
    for (const row of optionRows(this.root)) {
      inputOf(row).addEventListener("click", () => this.selectAnswer(row, inputOf(row).value));
    }
  }

  protected override bindReview(): void {
    for (const row of optionRows(this.root)) inputOf(row).disabled = true;
  }

  /** An option was tapped. */
  selectAnswer(row: HTMLElement, id: string): void {
    this.option = id;
    this.resetOptions(row);
  }

  /** What was said of an earlier choice goes; the other check boxes keep their marks. */
  private resetOptions(row: HTMLElement): void {
    hide(`${quizFooter()} .flipQuestion_showanswer`);
    for (const cleared of inputOf(row).type === "radio" ? optionRows(this.root) : [row]) mark(cleared);
  }

  /** Holds the option that was tapped last, if that alone is right. */
  protected getChosen_value(): string[] {
    const right = this.rightOptions();
    return right.length === 1 ? right.filter((id) => id === this.option) : [];
  }

  override checkUserScore(skip_flag = false, isHandedIn = false): { user_result_answer: QuestionResult } {
    const chosen = chosenOptions(this.root);
    this.giveFeedback();
    const result = this.resultOf(this.resulttype, skip_flag, {
      user_answer: chosen,
      ...this.checkUserCorrectAnswer(chosen),
    });
    return { user_result_answer: isHandedIn ? this.withFirstAttempt(result) : result };
  }

  override setPreviousData(
    _question: QuestionRecord,
    _passrate?: number | string,
    _quizAttrs?: TakenQuiz,
    showuseranswer = false,
  ): void {
    const ids = this.answerToShow(showuseranswer);
    for (const row of optionRows(this.root)) inputOf(row).checked = ids.includes(inputOf(row).value);
    this.giveFeedback();
  }

  /** Where a wrong choice is marked, a solution beside it is word enough. */
  override repeat_until_correct_error(): boolean {
    if (this.getChosen_value().length > 0) return false;
    const isMarked = all(".wrongAnswer", this.root).length > 0;
    return super.repeat_until_correct_error() || (isMarked && this.solution?.show_solution === "true");
  }

  /** Ids of the options that show as chosen when the question comes back. */
  protected answerToShow(showuseranswer: boolean): string[] {
    const answer = this.resultToShow(showuseranswer)?.user_answer;
    return Array.isArray(answer) ? answer : [];
  }

  override showCorrectOptions(): void {
    const right = this.rightOptions();
    for (const row of optionRows(this.root)) mark(row, right.includes(inputOf(row).value) ? "missed" : undefined);
    markChosen(this.root, right);
  }

  /** Ticks and crosses show only where a wrong answer has to be put right: nothing else gives the answer away. */
  private giveFeedback(): void {
    if (this.isPractice && this.repeats) markChosen(this.root, this.rightOptions());
  }
}
