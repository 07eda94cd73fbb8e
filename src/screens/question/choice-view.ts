import "./choice.css";
import { getSyncedServerTime } from "../../core/clock";
import { all, hide, show, whenTapped } from "../../core/dom";
import { PRACTICE } from "../../edition/words";
import type { QuestionRecord, QuestionResult, TakenQuiz, UserAnswer } from "../../services/quiz/records";
import { quizFooter } from "../../shell/quiz-place";
import type { Score } from "./choice-score";
import { QuestionView } from "./question-view";

/** What the tick or cross of an option says. */
const MARKS = { correctAnswer: "Right", wrongAnswer: "Wrong", missed: "Right" };

/** A question that is answered by choosing among options. Each is a row with a radio button or a check box. */
export abstract class ChoiceView extends QuestionView {
  /** Id of the option that was tapped last. */
  protected option = "";

  /** Name of this type in results. */
  protected abstract readonly resulttype: string;

  /** Ids of the right options. */
  protected abstract rightOptions(): string[];

  protected abstract score(chosen: string[]): Score & { answer: UserAnswer };

  protected override bindAnswer(): void {
    for (const row of this.rows()) {
      inputOf(row).addEventListener("click", () => this.selectAnswer(row, inputOf(row).value));
    }
  }

  protected override bindReview(): void {
    for (const row of this.rows()) inputOf(row).disabled = true;
    whenTapped("#solution_text_wrapper", () => this.showSolution(), this.root);
  }

  /** An option was tapped. */
  selectAnswer(row: HTMLElement, id: string): void {
    this.option = id;
    hide(`${quizFooter()} .flipQuestion_showanswer`);
    for (const cleared of inputOf(row).type === "radio" ? this.rows() : [row]) mark(cleared);
  }

  override checkUserScore(skip_flag = false, quizAttrs?: TakenQuiz): { user_result_answer: QuestionResult } {
    const chosen = this.chosen();
    this.markChosen();
    const result: QuestionResult = {
      nid: this.question.nid,
      is_skipped: skip_flag ? 2 : chosen.length ? 0 : 1,
      answer_timestamp: getSyncedServerTime(),
      user_answer: chosen,
      ...this.score(chosen),
      questiontype: this.resulttype,
      start_time_per_question: this.start_time,
    };
    return { user_result_answer: quizAttrs?.type === PRACTICE ? this.withFirstAttempt(result) : result };
  }

  override setPreviousData(
    question: QuestionRecord,
    _passrate?: number | string,
    _quizAttrs?: TakenQuiz,
    showuseranswer = false,
  ): void {
    const ids = this.answerToShow(question, showuseranswer).map(String);
    for (const row of this.rows()) inputOf(row).checked = ids.includes(inputOf(row).value);
    this.markChosen();
  }

  /** Ids of the options that show as chosen when the question comes back. In practice, what was put right stays so. */
  protected answerToShow({ question_result }: QuestionRecord, showuseranswer: boolean): (string | number)[] {
    const latest = this.localeQuestion.mode === "review" ? undefined : question_result?.userattemptdata;
    return chosenIn(latest && (showuseranswer || latest.is_correct === 1) ? latest : question_result);
  }

  override showCorrectOptions(): void {
    for (const row of this.rows()) {
      const { value, checked } = inputOf(row);
      const isRight = this.rightOptions().includes(value);
      if (checked) mark(row, isRight ? "correctAnswer" : "wrongAnswer");
      else mark(row, isRight ? "missed" : undefined);
    }
  }

  /** "Show Solution" comes with the first wrong answer to a question that has one. */
  protected offerSolution(): void {
    show(`${quizFooter()} .flipQuestion_showanswer`, this.question.solution !== undefined);
  }

  private rows(): HTMLElement[] {
    return all(".option_selected", this.root);
  }

  private chosen(): string[] {
    return this.rows().flatMap((row) => (inputOf(row).checked ? [inputOf(row).value] : []));
  }

  /** Ticks and crosses show only where a wrong answer has to be put right: nothing else gives the answer away. */
  private markChosen(): void {
    if (!this.isPractice || Number(this.quizAttrs.repeat_until_correct) !== 1) return;
    for (const row of this.rows()) {
      const { value, checked } = inputOf(row);
      if (checked) mark(row, this.rightOptions().includes(value) ? "correctAnswer" : "wrongAnswer");
    }
  }
}

function chosenIn(result: QuestionResult | undefined): (string | number)[] {
  return Array.isArray(result?.user_answer) ? result.user_answer : [];
}

function inputOf(row: HTMLElement): HTMLInputElement {
  const input = row.querySelector("input");
  if (!input) throw new Error("an option without its input");
  return input;
}

function mark(row: HTMLElement, as?: keyof typeof MARKS): void {
  row.classList.remove(...Object.keys(MARKS));
  if (!as) return;
  row.classList.add(as);
  row.querySelector(".icon")?.setAttribute("aria-label", MARKS[as]);
}
