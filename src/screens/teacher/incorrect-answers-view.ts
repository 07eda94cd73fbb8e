/*
 * Shows what the student got wrong in the first attempts at a sub-skill's practice quizzes. The
 * view builds a report for each completed quiz that has wrong questions, renders them all in one
 * template and then binds the actions of the question cards. The remark form and two buttons for
 * points belong to the same screen, and a tap on either button asks for the passcode before the
 * points form loads. Drawing needs a network; without one the view says so and goes back to the
 * dashboard.
 */
import "./templates/incorrectanswerslist.hbs";
import "../question/question.css";
import "../question/choice.css";
import "./teacher.css";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { all, byId, hide, whenTapped } from "../../core/dom";
import { withProgress } from "../../core/progress";
import { View } from "../../core/view";
import { INTERNET_ERROR, QUIZZES_TITLE } from "../../edition/messages";
import { PRACTICE } from "../../edition/words";
import type { Id } from "../../host/contract";
import { hasFeature } from "../../services/catalog/features";
import type { AttemptedQuiz, SubskillQuizList } from "../../services/quiz/subskill-quizzes";
import { getUserPointsById, isReviewing } from "../../services/user/reviewer";
import { drawHeader } from "../../shell/header";
import { corvath_ask_validate_passcode } from "../../widgets/passcode";
import { bindAudioClick } from "../question/audio";
import { bindContestButtonClick } from "../question/contest";
import { sectionsOf, showSections } from "../question/sections";
import { displaySolutionContent } from "../question/solution";
import { hasFacultyPoints } from "./points-form";
import { bindRemark, storedRemark } from "./remark";
import { getQuestionsWithWrongAnswers, type WrongQuestion } from "./wrong-questions";

/** A teacher goes through what the student got wrong in a sub-skill's practice, leaves a remark and gives points. */
export class IncorrectanswersView extends View<SubskillQuizList> {
  override render(quiz_list: SubskillQuizList): void {
    this.renderHeader();
    this.renderContent(quiz_list);
  }

  private renderHeader(): void {
    drawHeader({ title: `${QUIZZES_TITLE} Summary`, reviewer: isReviewing() });
    hide("#search_wrapper, #right-menu-icon");
  }

  private renderContent(quiz_list: SubskillQuizList): void {
    if (Platform.getNetworkState()) {
      withProgress("Loading..", () => this.draw(quiz_list));
    } else {
      alert(INTERNET_ERROR);
      this.onBack();
    }
  }

  private draw(quiz_list: SubskillQuizList): void {
    // The same id finds the parent's earlier points here and goes along with a new parent award.
    const subskill_id = CONTROLLER.getVariable("activecourseid") ?? "";
    // add_points compares this list with all quizzes, not the reports. If 4 of 4 quizzes are
    // completed and 3 have mistakes, 3 reports are drawn and add_points is true.
    const completed = quiz_list.quiz.filter(isCompleted);
    const reports = completed
      .map((quiz) => ({ ...quiz, questions_with_incorrect_ans: getQuestionsWithWrongAnswers(quiz) }))
      .filter(({ questions_with_incorrect_ans }) => questions_with_incorrect_ans.length > 0);
    const context = {
      reports,
      comments: storedRemark(quiz_list.chap_title),
      add_points: completed.length === quiz_list.quiz.length,
      enable_review_feature: hasFeature("Question Review"),
      hasFacultyPoints: hasFacultyPoints(quiz_list),
      hasParentPoints: Number(getUserPointsById(subskill_id)?.bonus_points) > 0,
    };
    this.renderTemplate("incorrectanswerslist", context, "#content_wrapper", true);
    // returnToReview reads this variable: the points forms come back to this screen only while it
    // holds this name, and otherwise open the home screen.
    CONTROLLER.setVariable("previousView", "Incorrectanswers");
    for (const content of all("#content_wrapper")) {
      content.scrollTop = 0;
      bindAudioClick(content);
    }
    // Workouts are paired with reports by position, and cards with questions likewise, so the
    // template has to render both lists in order and without gaps.
    all(".wrong_workout").forEach((workout, place) => {
      const quiz = reports[place];
      for (const [at, card] of all(".wrong_question", workout).entries()) {
        bindQuestion(card, quiz.questions_with_incorrect_ans[at], quiz);
      }
    });
    bindRemark(quiz_list.chap_title, context.comments);
    bindAddPointsClick(quiz_list);
    bindAddParentPointsClck(quiz_list, subskill_id);
  }

  override onBack(): void {
    byId("remark_text")?.blur();
    CONTROLLER.loadView("DashBoardQuiz", CONTROLLER.getVariable("activecourseid") ?? "");
  }
}

function isCompleted({ type, quiz_results: [first] }: AttemptedQuiz): boolean {
  // Only the first attempt counts. Number() lets "1" pass like 1, and a quiz without attempts
  // gives NaN, so it isn't completed.
  return type === PRACTICE && Number(first?.is_evaluated) === 1;
}

function bindQuestion(card: HTMLElement, { nid, result_id, solution }: WrongQuestion, quiz: AttemptedQuiz): void {
  showSections(card, sectionsOf(nid, quiz.sections));
  bindContestButtonClick(card, result_id, nid);
  // The selector is the same for each card; passing the card ties the tap to this question's
  // solution.
  whenTapped("#solution_text_wrapper", () => displaySolutionContent(solution), card);
}

function bindAddPointsClick(quiz_list: SubskillQuizList): void {
  whenAllowed("#add_points", () => CONTROLLER.loadView("AddPoints", { quiz_list }));
}

function bindAddParentPointsClck(quiz_list: SubskillQuizList, subskill_id: Id): void {
  whenAllowed("#add_parent_points", () => CONTROLLER.loadView("AddParentPoints", { quiz_list, subskill_id }));
}

/** A tap, and then the teacher's passcode. */
function whenAllowed(selector: string, run: () => void): void {
  whenTapped(selector, () => corvath_ask_validate_passcode(run));
}
