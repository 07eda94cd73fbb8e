import { all } from "../../core/dom";
import { cleanMarkup } from "../../core/markup";
import type { Id } from "../../host/contract";
import type { QuizRecord, QuizSection } from "../../services/quiz/records";
import { foldText } from "../../widgets/read-more";

/** Those of a quiz's sections that hold the question. A translation without any has null. */
export function sectionsOf(question: Id, sections: QuizRecord["sections"] | null): QuizSection[] {
  return Object.values(sections ?? []).filter((section) => section?.questions?.includes(question));
}

/** What belongs to several questions, such as a text to read, stands above the one in `root`, the last on top. */
export function showSections(root: HTMLElement, sections: QuizSection[]): void {
  const markup = sections.map(
    ({ title, body }) =>
      `<section class="question_section"><h3>${cleanMarkup(title)}</h3><div>${cleanMarkup(body)}</div></section>`,
  );
  root.querySelector(".question_title")?.insertAdjacentHTML("beforebegin", markup.reverse().join(""));
  all(".question_section > div", root).forEach(foldText);
}
