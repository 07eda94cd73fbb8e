import "./templates/question_table.hbs";
import { all } from "../../core/dom";
import { PRACTICE, QUIZ_OPTIONS_ARRAY } from "../../edition/words";
import type { Alternative, ContestRecord, QuestionRecord, UserAnswer } from "../../services/quiz/records";
import { isMultiple, rightOptions, type Score, scoreChoice } from "./choice-score";
import { ChoiceView } from "./choice-view";
import { contestOf } from "./contest";
import { getHints, quizHintClick, showHint } from "./hints";
import type { DisplayedQuestion, QuestionViewParams } from "./question-view";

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
  /** A wrong answer brings a hint. */
  hasHint: boolean;
  contest_data?: ContestRecord;
  contestState: string;
  /** All hints, for a review. */
  reviewHints: string[];
}

/** How far a contest has come, by its status. */
const CONTEST_STATES = { "0": "Contested", "1": "Accepted", "2": "Rejected" };

/** Multiple choice: one right option, several, or one for each blank of a text. */
export class McqView extends ChoiceView {
  protected override readonly template = "question_table";
  protected override readonly resulttype = "mcq";

  protected override prepare({ mode }: QuestionViewParams): void {
    const shown = this.localeQuestion;
    const options = (shown.alternatives ?? []).map((option, index) => ({
      ...option,
      letter: QUIZ_OPTIONS_ARRAY[index] ?? "",
    }));
    const isReview = mode === "review";
    const helps = this.isPractice && !isReview && Number(this.quizAttrs.repeat_until_correct) === 1;
    const contest = contestOf(this)?.contest;
    const isTranslated = shown.localeQuestionId !== this.question.nid;
    const displayed: DisplayedChoice = {
      ...shown,
      options,
      isMultiple: isMultiple(this.question),
      option_json: isMultiple(this.question) && !isTranslated ? blanksOf(this.question) : undefined,
      hasHint: helps && getHints(shown) !== undefined,
      contest_data: contest,
      contestState: CONTEST_STATES[isReview && contest ? contest.status : "0"],
      reviewHints: isReview && getHints(shown) ? (shown.hints ?? []).flatMap(({ value }) => value || []) : [],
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

  protected override score(chosen: string[]): Score & { answer: UserAnswer } {
    const { alternatives = [], choice_boolean } = this.question;
    const counting = isMultiple(this.question) && Number(choice_boolean) === 1 ? chosen : this.rightOptions();
    const answer = alternatives
      .map(({ id }) => String(id))
      .filter((id) => chosen.includes(id) && counting.includes(id));
    return { ...scoreChoice(this.question, chosen), answer };
  }

  /** After a wrong practice answer the right one stands there, unless the quiz goes on with this question. */
  protected override answerToShow(question: QuestionRecord, showuseranswer: boolean): (string | number)[] {
    const own = super.answerToShow(question, showuseranswer);
    const isOver = !showuseranswer && own.length > 0 && question.question_result?.userattemptdata;
    return isOver && this.localeQuestion.mode !== "review" ? this.rightOptions() : own;
  }

  override repeat_until_correct_error(): void {
    if (this.localeQuestion.type !== PRACTICE) return;
    const right = this.rightOptions();
    if (right.length === 1 && right[0] === this.option) return;
    this.offerSolution();
    for (const button of all<HTMLButtonElement>(".hint_for_question", this.root)) button.disabled = false;
    showHint(this);
  }
}

/** A text with blanks carries a call "multichoiceStack(title, columns)"; the options are spread evenly over the columns. */
function blanksOf({ body = "", alternatives = [] }: QuestionRecord): Column[] | undefined {
  const call = /multichoiceStack[^(]*\(([^)]*)\)/.exec(body)?.[1];
  if (call === undefined) return undefined;
  const [title, count] = call.replace(/["']/g, "").split(",");
  const columns = Number(count);
  if (!Number.isInteger(columns) || columns < 1) return undefined;
  return Array.from({ length: columns }, (_, column) => ({
    option_header: `${title || "Blank"}${column + 1}`,
    option_data: alternatives.filter((_, index) => Math.floor((index * columns) / alternatives.length) === column),
  }));
}
