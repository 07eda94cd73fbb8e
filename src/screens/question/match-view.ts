/*
 * Draws the questions answered by pairing, ordering or ticking, and carries their answers between
 * controls and stored results. The question's kind picks an entry of `KINDS`, which gives the
 * template and the control; after that an answer is a plain list of strings that the control reads
 * and writes. `renderContent` calls `prepare` before the template is drawn and `bindAnswer` once
 * `root` is set, so `control` can't be used earlier and stays undefined in a review. The
 * `user_sorted` variable lives in the controller, not in the view, because a new view is made at
 * each showing.
 */
import "./templates/match_summary.hbs";
import "./templates/matrix_summary.hbs";
import "./templates/put_in_sequence.hbs";
import "./templates/question_table_match.hbs";
import "./templates/question_table_matrix.hbs";
import "./templates/question_table_multimatch.hbs";
import { CONTROLLER } from "../../core/controller";
import { all, byId } from "../../core/dom";
import { switches } from "../../edition/switches";
import { isEmptyAnswer } from "../../services/quiz/answers";
import type { QuestionRecord, QuestionResult, TakenQuiz } from "../../services/quiz/records";
import { makeSortable } from "../../widgets/sortable";
import { contestMark } from "./contest";
import { checkQuestionhasHintsAndSolution, offerHint, quizHintClick } from "./hints";
import { dropDowns, itemOrder, type MatchControl, ticks } from "./match-controls";
import { answeredRows, deal, isGrid, kindOf, type MatchKind, rowIds, valuesOf } from "./match-rows";
import { checkUserCorrectAnswer } from "./match-score";
import { column, getMatrixOptions } from "./matrix";
import { QuestionView } from "./question-view";

declare module "../../core/blackboard" {
  interface Blackboard {
    /** The student has moved an item of a sequence. */
    user_sorted: boolean;
  }
}

/**
 * A new kind needs an entry here, or the type check fails; its template must also be imported
 * above.
 */
const KINDS: Record<MatchKind, { template: string; control: (root: HTMLElement) => MatchControl }> = {
  matching: { template: "question_table_match", control: dropDowns },
  sequence: { template: "put_in_sequence", control: itemOrder },
  matrix: { template: "question_table_matrix", control: ticks },
  multimatching: { template: "question_table_multimatch", control: ticks },
};

/** Pairs to find, items to put in order, or a grid to tick. */
export class MatchView extends QuestionView {
  protected override readonly help = offerHint;

  /** A review has none. */
  private control: MatchControl | undefined;

  private get matchtype(): MatchKind {
    return kindOf(this.question);
  }

  /**
   * The base reads this after `prepare`, when `question` and `localeQuestion` are both set.
   */
  protected override get template(): string {
    if (!this.isReview) return KINDS[this.matchtype].template;
    return isGrid(this.question) ? "matrix_summary" : "match_summary";
  }

  protected override prepare(): void {
    const shown = this.localeQuestion;
    const result = shown.question_result;
    // Without a result this stays undefined, so grid lines get no `status`; an empty list would
    // mark them "skipped".
    const values = result && valuesOf(shown, result.user_answer);
    const rows = answeredRows(shown, values);
    const entries = isGrid(shown)
      ? { matrixquestions: getMatrixOptions(shown, values), matrixanswers: column(shown, "answer") }
      : { matchanswers: deal(shown) };
    // Fills the same object that `renderContent` hands to the template next. It was built afresh
    // for this view, so the quiz's own record gains none of these fields.
    Object.assign(shown, { rows }, entries, checkQuestionhasHintsAndSolution(this), contestMark(this));
  }

  protected override bindAnswer(): void {
    this.control = KINDS[this.matchtype].control(this.root);
    if (this.matchtype === "sequence" && this.mayDrag()) this.initDragDrop();
    quizHintClick(this);
  }

  /** A sequence that was sorted, shown again and left again stays as it is, unless it has to be put right. */
  private mayDrag(): boolean {
    const stored = this.question.question_result;
    if (this.repeats || !stored) return true;
    // One flag serves every sequence, so a result not yet marked by `checkUserScore` clears what
    // an earlier question left behind. Only with a marked result can the flag forbid dragging.
    if (!stored.user_attemted) CONTROLLER.setVariable("user_sorted", false);
    return !CONTROLLER.getVariable("user_sorted");
  }

  private initDragDrop(): void {
    const list = byId("sortable", this.root);
    if (list) makeSortable(list, () => CONTROLLER.setVariable("user_sorted", true));
  }

  override checkUserScore(skip_flag = false, isHandedIn = false): { user_result_answer: QuestionResult } {
    const { question } = this;
    const values = this.control?.read() ?? [];
    const ids = rowIds(question);
    // Rows are kept by id: ids "4" and "7" with values ["7"] give {"4": "7", "7": ""}. A grid
    // keeps its ticked pairs as a list.
    const answers = isGrid(question)
      ? { answer: [], user_answer: values }
      : { answer: ids, user_answer: Object.fromEntries(ids.map((id, index) => [id, values[index] ?? ""])) };
    // Marks the result stored so far, not the new one; `mayDrag` reads this mark. A first answer
    // has nothing to mark.
    if (this.matchtype === "sequence" && question.question_result) question.question_result.user_attemted = "true";
    const result = this.resultOf("matching", skip_flag, { ...answers, ...checkUserCorrectAnswer(question, values) });
    return { user_result_answer: isHandedIn ? this.withFirstAttempt(result) : result };
  }

  override setPreviousData(
    question: QuestionRecord,
    passrate: number | string = "",
    _quizAttrs?: TakenQuiz,
    showuseranswer = false,
  ): void {
    const stored = question.question_result;
    if (!stored) return;
    if (this.isReview) {
      // `Number("")` is 0, so a missing rate must be ruled out first, or it would pass for a quiz
      // that nobody can fail.
      if (passrate !== "" && Number(passrate) === 0) this.acceptAnyAnswer(stored);
    } else if (this.matchtype === "sequence" && stored.userattemptdata && !showuseranswer) {
      // A practice sequence that lies behind shows its right order.
      this.control?.write(rowIds(question));
    } else {
      // Kinds other than a sequence show the latest attempt whatever `showuseranswer` says.
      this.control?.write(valuesOf(question, (stored.userattemptdata ?? stored).user_answer));
    }
  }

  /** A quiz that nobody can fail asks for opinions: its rows show no key, and no answer is wrong. */
  private acceptAnyAnswer({ is_correct, user_answer, userattemptdata }: QuestionResult): void {
    if (switches.CHECK_ON_PASS_RATE !== "true" || isGrid(this.question)) return;
    // Only the page changes below; the stored `is_correct` and marks stay.
    if (is_correct === 1 || userattemptdata || isEmptyAnswer(user_answer)) return;
    for (const line of all(".correct_answer", this.root)) line.classList.add("hidden");
    for (const mark of all(".status.wrong", this.root)) {
      mark.classList.replace("wrong", "correct");
      mark.setAttribute("aria-label", "correct");
    }
  }

  /** A review shows the key by itself. */
  override showCorrectOptions(): void {
    const { question } = this;
    // Each row's right value is its own id, so the ids in order are the key. Writing it replaces
    // the student's answer in the control, which must therefore be scored beforehand.
    this.control?.write(isGrid(question) ? (question.matrix_answers ?? []) : rowIds(question));
  }

  override clearAnswer(): void {
    this.control?.write([]);
  }
}
