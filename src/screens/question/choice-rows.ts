import { all } from "../../core/dom";

/** What the tick or cross of an option says. */
const MARKS = { correctAnswer: "Right", wrongAnswer: "Wrong", missed: "Right" };

/** The options of a question: each is a row with a radio button or a check box. */
export function optionRows(root: HTMLElement): HTMLElement[] {
  return all(".option_selected", root);
}

/** Ids of the options that are chosen. */
export function chosenOptions(root: HTMLElement): string[] {
  return optionRows(root).flatMap((row) => (inputOf(row).checked ? [inputOf(row).value] : []));
}

export function inputOf(row: HTMLElement): HTMLInputElement {
  const input = row.querySelector("input");
  if (!input) throw new Error("an option without its input");
  return input;
}

export function mark(row: HTMLElement, as?: keyof typeof MARKS): void {
  row.classList.remove(...Object.keys(MARKS));
  if (!as) return;
  row.classList.add(as);
  row.querySelector(".icon")?.setAttribute("aria-label", MARKS[as]);
}

/** Gives each chosen option its tick or cross. True when none got a cross. */
export function markChosen(root: HTMLElement, right: readonly string[]): boolean {
  for (const row of optionRows(root)) {
    const { value, checked } = inputOf(row);
    if (checked) mark(row, right.includes(value) ? "correctAnswer" : "wrongAnswer");
  }
  return chosenOptions(root).every((id) => right.includes(id));
}
