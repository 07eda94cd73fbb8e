import { CONTROLLER } from "../core/controller";
import { state } from "../core/state";

/** What holds a quiz: the page, or the dialog of a video's break. Both have a content and a footer of the same ids. */
function frame(): string {
  return state.BREAK_MODE === "true" ? "#quiz_breaks_outer_wrapper " : "";
}

/** Selector of the element that questions and the report are drawn into. */
export function quizArea(): string {
  const area = `${frame()}#quiz_wrapper`;
  return state.BREAK_MODE === "true" ? `${area} #break_quiz_wrapper_${CONTROLLER.getVariable("breakquizid")}` : area;
}

/** Selector of the quiz's own footer. */
export function quizFooter(): string {
  return `${frame()}#footer_wrapper`;
}

/** Where the quiz was opened: in the workout that holds it, else where the student was. */
export function openedIn(level: "courseid" | "catid" | "chapterid"): string {
  const workout = state.QUIZ_RESOURCE_PARAMS;
  return String((workout ? workout[level] : CONTROLLER.getVariable(`active${level}`)) ?? "");
}

/** The test belongs to a series, which needs the network all along and reports on all its tests together. */
export function isOfSeries(): boolean {
  return CONTROLLER.getVariable("previousView") === "TestSeries";
}

/** The report stands in the list of a sub-skill's results. */
export function isInDashboard(): boolean {
  return CONTROLLER.getVariable("activeParentView") === "DashBoardQuiz";
}
