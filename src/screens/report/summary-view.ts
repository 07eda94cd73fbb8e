import { CONTROLLER } from "../../core/controller";
import { byId, show, whenChosen } from "../../core/dom";
import { View } from "../../core/view";
import { PRACTICE } from "../../edition/words";
import type { TakenQuiz } from "../../services/quiz/records";
import { quizArea } from "../../shell/quiz-place";
import { languageOf, viewOf } from "../quiz/display";
import type { ReportViewParams } from "./params";

export interface SummaryParams extends ReportViewParams {
  /** The group of questions that is reviewed. */
  mode: "correct" | "wrong" | "unanswered" | "attempted" | "all";
  /** The question list of a series shows one question so, under its own header. */
  parentView?: "QuestionList";
}

/** The answers of a finished attempt beside the right ones, drawn into the quiz's place of the screen that holds it. */
export class SummaryView extends View<SummaryParams> {
  allQuestions!: TakenQuiz;
  currentQuestionIndex = 0;
  parentView?: "QuestionList";

  override render({ report, parentView }: SummaryParams): void {
    this.allQuestions = report;
    this.parentView = parentView;
    if (parentView === "QuestionList") byId("sub_title")?.replaceChildren("Solutions");
    this.renderQuestion();
  }

  renderQuestion(): void {
    const { allQuestions: quizAttrs, currentQuestionIndex: index } = this;
    const question = quizAttrs.questions[index];
    const place = document.querySelector(quizArea());
    CONTROLLER.loadChildView(viewOf(question), (view) => {
      if (!place?.isConnected) return;
      view.renderContent({
        quiz: question,
        index,
        quizAttrs,
        total_questions: quizAttrs.questions.length,
        type: PRACTICE,
        replace_item: quizArea(),
        replace: true,
        mode: "review",
        ...languageOf(quizAttrs, question, CONTROLLER.getVariable("activeQuizLanguage") ?? ""),
      });
      view.setPreviousData(question, quizAttrs.pass_rate, quizAttrs);
      view.showCorrectOptions();
      const isListed = this.parentView === "QuestionList";
      show(`${quizArea()} .question_heading`, isListed);
      show(`${quizArea()} :is(.question_title, .progress)`, !isListed);
      this.bindLanguageChange(view.root);
    });
  }

  private bindLanguageChange(root: HTMLElement): void {
    const choice = byId<HTMLSelectElement>("selectedLang", root);
    show(`${quizArea()} #certificate_placeholder`, choice !== null);
    choice?.previousElementSibling?.replaceChildren("View in :");
    whenChosen(choice, (language) => {
      CONTROLLER.setVariable("activeQuizLanguage", language);
      this.renderQuestion();
    });
  }
}
