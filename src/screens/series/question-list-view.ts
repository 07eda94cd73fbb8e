import "./templates/questionlist.hbs";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { all, byId, whenChosen, whenTapped } from "../../core/dom";
import { withProgress } from "../../core/progress";
import { ERROR_MESSAGE } from "../../edition/messages";
import { ANSWER } from "../../services/quiz/answers";
import { getQuestionLocaleInfo } from "../../services/quiz/languages";
import type { QuestionRecord, TakenQuiz } from "../../services/quiz/records";
import { getQuestionsResultData } from "../../services/quiz/series";
import type { QuestionFigures } from "../../services/quiz/series-records";
import type { ReportViewParams } from "../report/params";
import { chosenResultId, ResultView } from "./result-view";

const STATUS = {
  correct: { status: "correct", icon: "check-circle", mode: "correct" },
  wrong: { status: "wrong", icon: "x-circle", mode: "wrong" },
  skipped: { status: "skipped", icon: "minus-circle", mode: "unanswered" },
} as const;

/** Every question of an attempt, with how the student and the others did on it, and the way to its solution. */
export class QuestionListView extends ResultView<ReportViewParams> {
  protected override readonly subtitle = "Question list";
  private params!: ReportViewParams;
  /** How far the list was scrolled, while a solution stands in its place. */
  private leftAt: number | undefined;

  protected override renderResult(params: ReportViewParams): void {
    this.params = params;
    const { nid, groups } = params.report;
    const place = byId("quiz_wrapper");
    withProgress("Loading...", () => {
      if (!place?.isConnected) return;
      const reply = getQuestionsResultData(nid, chosenResultId(nid), groups?.[0] ?? "");
      if (typeof reply === "object" && "result_data" in reply) this.drawList(params.report, reply.result_data);
      else if (reply) alert(typeof reply === "string" ? reply : ERROR_MESSAGE);
      place.scrollTop = this.leftAt ?? 0;
      this.leftAt = undefined;
    });
  }

  private drawList({ questions, language = [] }: TakenQuiz, figures: QuestionFigures[]): void {
    const active = language.length > 1 ? CONTROLLER.getVariable("activeQuizLanguage") || language[0] : "";
    const rows = questions.map((question, at) => ({
      ...figures.find(({ nid }) => nid === question.nid),
      ...statusOf(question),
      nid: question.nid,
      number: at + 1,
      body: (question.updatedLocale?.[active] ?? question).body,
    }));
    this.draw("questionlist", { rows, localeInfo: active && getQuestionLocaleInfo(language, active) });
    this.bindQuestionLanguageChange();
    for (const [at, card] of all(".listed_question").entries()) {
      whenTapped(".read_more, .read_less", () => card.classList.toggle("unfolded"), card);
      whenTapped(".show_answer", () => this.showSolution(questions[at]), card);
      const body = card.querySelector(".listed_body");
      card.classList.toggle("whole", !!body?.clientHeight && body.scrollHeight <= body.clientHeight + 1);
    }
  }

  private bindQuestionLanguageChange(): void {
    whenChosen(byId("selectedLang"), (tid) => {
      CONTROLLER.setVariable("activeQuizLanguage", tid);
      this.render(this.params);
    });
  }

  private showSolution(question: QuestionRecord): void {
    const report = { ...this.params.report, questions: [question] };
    const place = byId("quiz_wrapper");
    CONTROLLER.loadChildView("Report", (view) => {
      if (!place?.isConnected) return;
      this.leftAt = place.scrollTop;
      view.renderSummaryGraphReport({ report, mode: statusOf(question).mode, parentView: "QuestionList" });
    });
  }

  override onBack(): void {
    if (this.leftAt === undefined) super.onBack();
    else this.render(this.params);
  }
}

function statusOf({ question_result: result }: QuestionRecord) {
  if (!result || Number(result.is_skipped) !== ANSWER.given) return STATUS.skipped;
  return Number(result.is_correct) === 1 ? STATUS.correct : STATUS.wrong;
}
