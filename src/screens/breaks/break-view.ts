import "../question/choice.css";
import "../question/question.css";
import "./breaks.css";
import { byId, whenTapped } from "../../core/dom";
import { guarded } from "../../core/log";
import { withProgress } from "../../core/progress";
import { renderMarkup } from "../../core/templates";
import { View } from "../../core/view";
import { getQuestionFromId } from "../../services/quiz/quiz-data";
import type { QuestionRecord } from "../../services/quiz/records";
import { EndBreak } from "../../shell/video";

/** The base of the screens that ask one question in a video's break, by its id. Nothing is stored or sent. */
export abstract class BreakView extends View<string> {
  question!: QuestionRecord;
  /** The content of the break's dialog. It leaves the page when the break ends. */
  protected root!: HTMLElement;

  /** A question that can't be had or shown doesn't keep the video waiting. */
  override render(nid: string): void {
    const root = byId("breaks_inner_wrapper");
    if (!root) return;
    this.root = root;
    withProgress("Loading", () => {
      if (!root.isConnected) return;
      const reply = getQuestionFromId(nid);
      const question = typeof reply === "object" ? reply.questiondata[0] : undefined;
      if (question) this.question = question;
      if (!question || !guarded("renderContent", () => this.renderContent())) EndBreak();
    });
  }

  /** Asks the question; false when this screen has no way to. */
  protected abstract renderContent(): boolean;

  /** Draws the question or its result; "Submit" runs `submit`, "Continue" gives the video back. */
  protected draw(template: string, context: object, submit = () => {}): void {
    const markup = renderMarkup(template, { ...this.question, ...context });
    this.root.innerHTML = `<div id="question_break_wrapper">${markup}</div>`;
    this.root.scrollTop = 0;
    this.root.focus();
    whenTapped("#break_next", submit, this.root);
    whenTapped("#break_continue, #video_continue", EndBreak, this.root);
  }

  override onBack(): void {
    EndBreak();
  }
}
