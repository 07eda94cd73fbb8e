/*
 * Draws the question's dealt rows as a list to order or as pairs to match, then on "Submit" reads
 * the values from the control and draws the answered rows in place of the question.
 */
import "./templates/break_type_match.hbs";
import "./templates/break_type_sequence.hbs";
import "./templates/match_summary_break.hbs";
import { byId } from "../../core/dom";
import { makeSortable } from "../../widgets/sortable";
import { dropDowns, itemOrder } from "../question/match-controls";
import { answeredRows, deal } from "../question/match-rows";
import { BreakView } from "./break-view";

/** Pairs to find or items to put in order, in a video. A grid has no room there. */
export class MatchBreakView extends BreakView {
  protected override renderContent(): boolean {
    const { match_type } = this.question;
    // False makes the base class end the break, so other match types give the video back.
    if (match_type !== "matching" && match_type !== "sequence") return false;
    const isSequence = match_type === "sequence";
    const template = isSequence ? "break_type_sequence" : "break_type_match";
    // The callback names control before its declaration. That works because it runs on a tap,
    // after the next line has set it; the control itself needs the drawn markup.
    this.draw(template, { matchanswers: deal(this.question) }, () => this.checkUserScore(control.read()));
    const control = isSequence ? itemOrder(this.root) : dropDowns(this.root);
    this.initDragDrop();
    return true;
  }

  private initDragDrop(): void {
    const list = byId("sortable", this.root);
    if (list) makeSortable(list);
  }

  private checkUserScore(values: string[]): void {
    this.draw("match_summary_break", { number: 1, rows: answeredRows(this.question, values) });
  }
}
