import { all, whenTapped } from "../core/dom";
import { openSolution } from "../quiz/solution";
import type { QuestionView } from "./questionview";

/** A review shows the solution below the question, and a button where a video or document explains it. */
export function showSolutionForReview({ root, localeQuestion }: QuestionView): void {
  const { solution } = localeQuestion;
  if (!solution) return;
  const isEmpty = solution.type === "HTML5" && !solution.content;
  for (const block of all("#solution_content_wrapper", root)) block.classList.toggle("hidden", isEmpty);
  const hasItem = solution.type === "Video" || solution.type === "Document";
  for (const link of all("#solution_text_wrapper", root)) link.classList.toggle("hidden", !hasItem);
  whenTapped("#solution_text_wrapper", () => openSolution(solution, null), root);
}
