import "./templates/certificate_summary_report.hbs";
import "../quiz/templates/quiz_header.hbs";
import "../quiz/templates/quiz_footer.hbs";
import { CONTROLLER } from "../../core/controller";
import { all, byId, hide, show, whenChosen, whenTapped } from "../../core/dom";
import { state } from "../../core/state";
import { renderMarkup } from "../../core/templates";
import { View } from "../../core/view";
import { PRACTICE } from "../../edition/words";
import { activeGroup } from "../../services/catalog/groups";
import { getNumberedTitle } from "../../services/catalog/subskills";
import { ANSWER } from "../../services/quiz/answers";
import { storedAttempt } from "../../services/quiz/attempt-calls";
import type { TakenQuiz } from "../../services/quiz/records";
import { isInDashboard, isOfSeries, openedIn, quizArea, quizFooter } from "../../shell/quiz-place";
import type { QuestionView } from "../question/question-view";
import { languageOf, viewOf, whenQuestionSwiped } from "../quiz/display";
import { QUIZ_OF_THE_DAY } from "../quiz/header";
import type { ReportViewParams } from "./params";
import { getQuizQuestions, getSelectedModeQuestions, type ReviewMode, ReviewOrder } from "./review-order";

export interface SummaryParams extends ReportViewParams {
  /** The group of questions that is reviewed. */
  mode: ReviewMode;
  /** The question list of a series shows one question so, under its own header. */
  parentView?: "QuestionList";
}

const TITLES: Partial<Record<ReviewMode, string>> = {
  correct: "Correct Questions",
  unanswered: "Unattempted Questions",
  wrong: "Incorrect Questions",
  attempted: "Attempted Questions",
  all: "Review all",
};

/** The answers of a finished attempt beside the right ones, drawn into the quiz's place of the screen that holds it. */
export class SummaryView extends View<SummaryParams> {
  allQuestions!: TakenQuiz;
  currentQuestionIndex = 0;
  /** The attempt was a live challenge. */
  gameMode = false;
  parentView?: "QuestionList";

  private order = new ReviewOrder([]);
  private opener?: () => void;
  /** What this review has drawn last. Once it has left the page, so has the review. */
  private shown: Element | null = null;
  private restoreHeader?: () => void;

  override render(params: SummaryParams): void {
    this.gameMode = params.gameMode ?? this.gameMode;
    this.parentView = params.parentView;
    this.opener = params.opener;
    this.renderHeader(params);
    this.renderContent(params);
    this.renderFooter();
  }

  private renderHeader({ mode }: SummaryParams): void {
    const standing = document.querySelector("#wrapper header");
    if (this.parentView) {
      byId("sub_title")?.replaceChildren("Solutions");
    } else if (standing && state.BREAK_MODE !== "true") {
      // The header of a workout can't be drawn again from here, so it is put aside with its actions.
      standing.insertAdjacentHTML("afterend", renderMarkup("quiz_header", { title: TITLES[mode] }));
      const own = standing.nextElementSibling;
      own?.classList.toggle("game_header", this.gameMode);
      standing.remove();
      this.restoreHeader = () => own?.replaceWith(standing);
      hide(".quiz_menu_button");
    }
  }

  private renderContent({ report, mode }: SummaryParams): void {
    // The attempt's contests follow to its present id.
    const quiz_result = storedAttempt(report) ?? report.quiz_result;
    this.allQuestions = { ...report, mode: "review", quiz_result };
    this.order = getQuizQuestions(mode, report.questions);
    this.currentQuestionIndex = this.order.first();
    this.shown = document.querySelector(`${quizArea()} > *`);
    this.renderQuestion();
  }

  private renderFooter(): void {
    if (this.parentView) return;
    const footer = quizFooter();
    this.renderTemplate("quiz_footer", {}, footer, true);
    show(footer);
    whenTapped(`${footer} .quiz_back`, () => this.quizBack());
    whenTapped(`${footer} .quiz_next`, () => this.quizNext());
    whenQuestionSwiped(
      () => this.quizNext(),
      () => this.quizBack(),
    );
    state.closeReview = () => this.end();
  }

  quizNext(): void {
    this.move("next");
  }

  quizBack(): void {
    this.move("back");
  }

  private move(action: "next" | "back"): void {
    if (!this.shown?.isConnected) return;
    const index = this.order.getQuiznumberContext(action);
    if (index === undefined) {
      this.end();
      return;
    }
    this.currentQuestionIndex = index;
    this.renderQuestion();
  }

  /** False when the review had gone already. */
  private end(): boolean {
    if (!this.shown?.isConnected) return false;
    this.shown = null;
    this.restoreHeader?.();
    this.opener?.();
    return true;
  }

  renderQuestion(): void {
    const { allQuestions: quizAttrs, currentQuestionIndex: index } = this;
    const question = quizAttrs.questions[index];
    CONTROLLER.loadChildView(viewOf(question), (view) => {
      if (!this.shown?.isConnected || index !== this.currentQuestionIndex) return;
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
      this.renderView(view);
    });
  }

  private renderView(view: QuestionView): void {
    const { question, quizAttrs, root } = view;
    this.shown = root.firstElementChild;
    // A review may have no control from which a keyboard could scroll it.
    this.shown?.setAttribute("tabindex", "0");
    view.setPreviousData(question, this.gameMode ? "" : quizAttrs.pass_rate, quizAttrs);
    view.showCorrectOptions();
    const isListed = this.parentView === "QuestionList";
    show(`${quizArea()} .question_heading`, isListed);
    show(`${quizArea()} :is(.question_title, .progress)`, !isListed);
    this.bindLanguageChange(root);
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

  /** The questions of a group as a list, without their answers. */
  renderSummaryQuestion({ report, mode }: SummaryParams): void {
    const questions = getSelectedModeQuestions(mode, report.questions).map(({ body, question_result }, index) => ({
      body,
      number: index + 1,
      isMarked: Number(question_result?.is_skipped) === ANSWER.later,
    }));
    this.renderTemplate("certificate_summary_report", { title: report.title, questions }, "#quiz_wrapper", true);
    this.setSummaryTitle();
  }

  private setSummaryTitle(): void {
    if (isOfSeries()) return;
    const title =
      CONTROLLER.getVariable("previousView") === "HomePage"
        ? QUIZ_OF_THE_DAY
        : getNumberedTitle(openedIn("catid"), openedIn("courseid"), activeGroup());
    for (const heading of all(".title_text")) heading.textContent = title;
  }

  /** Only where the review is a screen of its own. */
  override onBack(): void {
    if (CONTROLLER.getVariable("activeParentView") === "Game") {
      Client.showProgressBar("Loading...");
      CONTROLLER.loadView("ChallengeTab");
    } else {
      CONTROLLER.loadView(isInDashboard() ? "DashBoardQuiz" : "Course", openedIn("courseid"));
    }
  }
}
