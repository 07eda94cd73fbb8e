import "./templates/question_table.hbs";
import { QUIZ_OPTIONS_ARRAY } from "../../edition/words";
import type { Alternative, QuestionRecord, UserAnswer } from "../../services/quiz/records";
import { isInDashboard } from "../../shell/quiz-place";
import { isMultiple, rightOptions, type Score, scoreChoice } from "./choice-score";
import { ChoiceView } from "./choice-view";
import { contestMark } from "./contest";
import { checkQuestionhasHintsAndSolution, offerHint, quizHintClick } from "./hints";
import type { DisplayedQuestion } from "./question-view";

/** An option with its letter; the ninth and later ones have none. */
type Option = Alternative & { letter?: string };

interface Column {
  option_header: string;
  option_data: Alternative[];
}

interface DisplayedChoice extends DisplayedQuestion {
  isMultiple: boolean;
  options: Option[];
  /** The options of a text with blanks: one column for each blank. */
  option_json?: Column[];
}

/** Multiple choice: one right option, several, or one for each blank of a text. */
export class McqView extends ChoiceView {
  protected override readonly template = "question_table";
  protected override readonly resulttype = "mcq";
  protected override readonly help = offerHint;

  protected override prepare(): void {
    const shown = this.localeQuestion;
    const options = (shown.alternatives ?? []).map((option, index) => ({
      ...option,
      letter: QUIZ_OPTIONS_ARRAY[index] ?? "",
    }));
    const isTranslated = shown.localeQuestionId !== this.question.nid;
    const displayed: DisplayedChoice = {
      ...shown,
      options,
      isMultiple: isMultiple(this.question),
      option_json: isMultiple(this.question) && !isTranslated ? blanksOf(this.question) : undefined,
      ...checkQuestionhasHintsAndSolution(this),
      ...contestMark(this, isInDashboard()),
    };
    this.localeQuestion = displayed;
  }

  protected override bindAnswer(): void {
    super.bindAnswer();
    quizHintClick(this);
  }

  protected override rightOptions(): string[] {
    return rightOptions(this.question);
  }

  protected override checkUserCorrectAnswer(chosen: string[]): Score & { answer: UserAnswer } {
    const { alternatives = [], choice_boolean } = this.question;
    const counting = isMultiple(this.question) && Number(choice_boolean) === 1 ? chosen : this.rightOptions();
    const answer = alternatives.map(({ id }) => id).filter((id) => chosen.includes(id) && counting.includes(id));
    return { ...scoreChoice(this.question, chosen), answer };
  }

  /** After a wrong practice answer the right one stands there, unless the quiz goes on with this question. */
  protected override answerToShow(showuseranswer: boolean): string[] {
    const own = super.answerToShow(showuseranswer);
    const isOver = !showuseranswer && own.length > 0 && this.question.question_result?.userattemptdata;
    return isOver && !this.isReview ? this.rightOptions() : own;
  }
}

/** A text with blanks carries a call "multichoiceStack(title, columns)". */
export function blanksOf({ body = "", alternatives = [] }: QuestionRecord): Column[] | undefined {
  const call = /multichoiceStack[^(]*\(([^)]*)\)/.exec(body)?.[1];
  if (call === undefined) return undefined;
  const [title, count] = call.replace(/["']/g, "").split(",");
  const columns = Number(count);
  return Number.isInteger(columns) && columns > 0
    ? multichoiceBlankTypeQuestions(title, columns, alternatives)
    : undefined;
}

/** Spreads the options evenly over the columns. */
function multichoiceBlankTypeQuestions(title: string, columns: number, alternatives: Alternative[]): Column[] {
  return Array.from({ length: columns }, (_, column) => ({
    option_header: `${title || "Blank"}${column + 1}`,
    option_data: alternatives.filter((_, index) => Math.floor((index * columns) / alternatives.length) === column),
  }));
}
