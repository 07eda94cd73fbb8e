import { McqBreakView } from "./mcq-break-view";

/** A statement in a video: a choice of two. Without a key neither is right. */
export class TrueFalseBreakView extends McqBreakView {
  protected override renderContent(): boolean {
    const key = String(this.question.correct_answer ?? "");
    this.question.choice_multi = 0;
    this.question.alternatives = [
      { id: "1", answer: "TRUE", score_if_chosen: Number(key === "1") },
      { id: "0", answer: "FALSE", score_if_chosen: Number(key !== "" && key !== "1") },
    ];
    return super.renderContent();
  }
}
