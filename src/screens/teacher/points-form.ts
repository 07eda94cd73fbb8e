import "./templates/addpoints.hbs";
import "./teacher.css";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { all, byId, whenSubmitted } from "../../core/dom";
import { renderTemplate } from "../../core/templates";
import type { SubskillQuizList } from "../../services/quiz/subskill-quizzes";
import { openHome } from "../../shell/plain-view";

interface PointsForm {
  choices: string[];
  isLocked?: boolean;
  give(points: number): void;
}

/** Half of the sub-skill's quizzes have their share of a teacher's points. */
export function hasFacultyPoints({ quiz }: SubskillQuizList): boolean {
  return quiz.filter(({ reviewObject }) => reviewObject?.points).length >= Math.floor(quiz.length / 2);
}

/** Offers the points that can be given for a sub-skill. */
export function showPointsForm({ chap_title }: SubskillQuizList, { choices, isLocked, give }: PointsForm): void {
  renderTemplate("addpoints", { chap_title, choices, isLocked }, "#content_wrapper", true);
  whenSubmitted("points_form", () => {
    const [chosen] = all<HTMLInputElement>("#points_form input:checked");
    if (chosen) give(Number(chosen.value));
    else alert("Please add points!");
  });
}

export function returnToReview(quiz_list: SubskillQuizList | undefined): void {
  // A second tap must not give the points again while the next screen loads.
  byId("points_submit")?.setAttribute("disabled", "");
  if (!quiz_list || CONTROLLER.getVariable("previousView") !== "Incorrectanswers") {
    openHome();
    return;
  }
  CONTROLLER.loadView("Incorrectanswers", quiz_list);
  CONTROLLER.setVariable("previousView", "");
}
