import "./text.css";
import { all, whenTapped } from "../../core/dom";
import { switches } from "../../edition/switches";
import { isMarkedByHand, textFault } from "../../services/quiz/answers";
import type { QuestionRecord, QuestionResult, TakenQuiz } from "../../services/quiz/records";
import { QuestionView } from "./question-view";

/** A question whose answer is a text: typed, or put together from what is offered. */
export abstract class TextView extends QuestionView {
  /** The answer on screen, scored. */
  protected abstract read(skip_flag: boolean): QuestionResult;

  /** Puts a text into the controls. */
  protected abstract write(text: string): void;

  protected override bindAnswer(): void {
    whenTapped("#edit-clear-fieldset", () => this.clearAnswer(), this.root);
    // The footer has the button then.
    if (switches.ENABLE_QUIZ_CLEAR_RESPONSE === "true") {
      for (const button of all("#edit-clear-fieldset", this.root)) button.classList.add("hidden");
    }
  }

  override checkUserScore(skip_flag = false, isHandedIn = false): { user_result_answer: QuestionResult } {
    const result = this.read(skip_flag);
    // Neither a text that will be refused nor one that is only carried into another language is a first answer.
    const isRefused = this.repeats && textFault(this.question, result) !== undefined;
    const counts = !isRefused && (skip_flag || isHandedIn);
    return { user_result_answer: this.withFirstAttempt(result, counts) };
  }

  override setPreviousData(
    question: QuestionRecord,
    _passrate?: number | string,
    _quizAttrs?: TakenQuiz,
    showuseranswer = false,
  ): void {
    const answer = this.resultToShow(showuseranswer || isMarkedByHand(question))?.user_answer;
    if (typeof answer === "string" && answer) this.write(answer);
  }
}
