import "./templates/mcq_break.hbs";
import "./templates/question_result.hbs";
import { chosenOptions, inputOf, mark, markChosen, optionRows } from "../question/choice-rows";
import { isMultiple, rightOptions } from "../question/choice-score";
import { BreakView } from "./break-view";

/** Options to choose from in a video. Each tells at once whether it is right. */
export class McqBreakView extends BreakView {
  protected override renderContent(): boolean {
    this.draw("mcq_break", { isMultiple: isMultiple(this.question) }, () => this.breakSubmit());
    for (const row of optionRows(this.root)) inputOf(row).addEventListener("click", () => this.selectAnswer());
    return true;
  }

  private selectAnswer(): void {
    this.resetOptions();
    this.checkUserCorrectAnswer();
  }

  private resetOptions(): void {
    for (const row of optionRows(this.root)) mark(row);
  }

  private checkUserScore(): { chosen: string[]; isCorrect: boolean } {
    return { chosen: chosenOptions(this.root), isCorrect: this.checkUserCorrectAnswer() };
  }

  /** Marks the chosen options. Right ones that were left out do no harm. */
  private checkUserCorrectAnswer(): boolean {
    return markChosen(this.root, rightOptions(this.question));
  }

  /** One wrong option makes all chosen ones wrong. */
  private breakSubmit(): void {
    const right = rightOptions(this.question);
    const { chosen, isCorrect } = this.checkUserScore();
    const options = this.question.alternatives?.map((option) => {
      const isChosen = chosen.includes(option.id);
      const isKey = right.includes(option.id);
      return { ...option, isKey, isRight: isChosen && isCorrect, isWrong: isChosen && !isCorrect };
    });
    this.draw("question_result", { options });
  }
}
