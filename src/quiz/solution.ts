import { CONTROLLER } from "../core/controller";
import type { QuestionView } from "../question/questionview";
import { showSolutionofTypeHtml } from "../question/solutiondialog";
import { openedIn, solutionStore } from "./place";
import type { QuizView } from "./quizview";
import type { Solution } from "./records";

/** "Show Solution" of the question on screen. */
export function showSolution({ allQuestions, currentQuestionIndex, currentQuestionView }: QuizView): void {
  const solution = allQuestions.questions[currentQuestionIndex]?.solution;
  if (solution) openSolution(solution, currentQuestionView);
}

/** Markup opens as a dialog; a video or document opens above the quiz, which stays the active screen. */
export function openSolution(solution: Solution, view: QuestionView | null): void {
  if (solution.type === "HTML5") {
    showSolutionofTypeHtml(solution.content, view);
    return;
  }
  const params = {
    catid: openedIn("catid"),
    groupid: CONTROLLER.getVariable("activegroupid"),
    chapterid: openedIn("chapterid"),
    courseid: openedIn("courseid"),
    resourceid: solution.clipping_nid,
    solution_embed: true,
    solutionDuration: solution.duration,
    type: solutionStore(solution.type),
    // What counts as seen is the workout that holds the quiz.
    updateVideoViewHistory: "false",
  };
  // The quiz stays the active screen: Back closes the solution.
  CONTROLLER.loadChildView("Resource", (screen) => screen.render(params));
}
