import "./templates/mcq_break.hbs";
import "./templates/question_result.hbs";
import { chosenOptions, inputOf, mark, optionRows } from "../question/choice-rows";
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
    const right = rightOptions(this.question);
    for (const row of optionRows(this.root)) {
      const { checked, value } = inputOf(row);
      if (checked) mark(row, right.includes(value) ? "correctAnswer" : "wrongAnswer");
      else mark(row);
    }
  }

  /** Right options that were left out do no harm; one wrong option makes all chosen ones wrong. */
  private breakSubmit(): void {
    const right = rightOptions(this.question);
    const chosen = chosenOptions(this.root);
    const isCorrect = chosen.every((id) => right.includes(id));
    const options = this.question.alternatives?.map((option) => {
      const isChosen = chosen.includes(String(option.id));
      const isKey = right.includes(String(option.id));
      return { ...option, isKey, isRight: isChosen && isCorrect, isWrong: isChosen && !isCorrect };
    });
    this.draw("question_result", { options });
  }
}
