import "./results.css";
import { CONTROLLER } from "../../core/controller";
import { guarded } from "../../core/log";
import { TITIE_TEST_SUMMARY } from "../../edition/messages";
import type { Id } from "../../host/contract";
import { getQuizResult } from "../../services/quiz/attempt-calls";
import type { TakenQuiz } from "../../services/quiz/records";
import { makeRoomForQuiz } from "../../shell/begin-quiz";
import { SeriesView } from "./series-view";

/** The base of the screens that tell of one attempt. They draw into the quiz's place, and lead back to the summary. */
export abstract class ResultView<P = void> extends SeriesView<P> {
  protected readonly subtitle: string = "";

  override getTitle(): string {
    return this.subtitle ? `${TITIE_TEST_SUMMARY}<p id="sub_title">${this.subtitle}</p>` : TITIE_TEST_SUMMARY;
  }

  override renderContent(params: P): void {
    makeRoomForQuiz();
    guarded("renderContent", () => this.renderResult(params));
  }

  protected abstract renderResult(params: P): void;

  protected draw(template: string, context: unknown): void {
    this.renderTemplate(template, context, "#quiz_wrapper", true);
  }

  override onBack(): void {
    CONTROLLER.loadView("TestSummary");
  }
}

/** The test that the results are about, with the student's answers. */
export function takenTest(): TakenQuiz {
  const params = CONTROLLER.getVariable("quizreport");
  if (!params) throw new Error("there is no attempt to report on");
  return params.report;
}

/** In a sub-skill the reports are on the last stored attempt; in a series the portal chooses. */
export function chosenResultId(nid: Id): string {
  const results = CONTROLLER.getVariable("contextView") === "course" && getQuizResult(nid);
  return results ? (results.quiz_result.at(-1)?.result_id ?? "") : "";
}
