import "./match.css";
import { all, whenTapped } from "../../core/dom";
import { NO_CHOICE } from "./match-rows";

/** What a matching question is answered with on screen. Writing no values takes the answer back. */
export interface MatchControl {
  read(): string[];
  write(values: readonly string[]): void;
}

/** A drop-down in every row. Its options are markup, which a `<select>` can't hold. */
export function dropDowns(root: HTMLElement): MatchControl {
  const labels = all(".user_option", root);
  const prompt = labels[0]?.innerHTML ?? "";
  const optionsOf = (label: HTMLElement) => all("[data-id]", label.nextElementSibling ?? label);
  const open = (wanted?: HTMLElement): void => {
    for (const label of labels) label.setAttribute("aria-expanded", String(label === wanted));
    wanted?.parentElement?.scrollIntoView?.({ block: "nearest" });
  };
  const choose = (label: HTMLElement, id: string | undefined): void => {
    const option = optionsOf(label).find(({ dataset }) => dataset.id === id);
    label.innerHTML = option?.innerHTML ?? prompt;
    label.dataset.chosen = option?.dataset.id ?? NO_CHOICE;
    for (const other of optionsOf(label)) other.setAttribute("aria-pressed", String(other === option));
  };
  whenTapped(".user_option", (label) => open(label.getAttribute("aria-expanded") === "true" ? undefined : label), root);
  for (const label of labels) {
    for (const option of optionsOf(label)) {
      option.addEventListener("click", () => {
        choose(label, option.dataset.id);
        open();
        label.focus();
      });
    }
  }
  return {
    read: () => labels.map(({ dataset }) => dataset.chosen ?? NO_CHOICE),
    write: (values) => {
      for (const [index, label] of labels.entries()) choose(label, values[index]);
    },
  };
}

/** The items of a sequence, from the top. Without an answer they stand as they were dealt. */
export function itemOrder(root: HTMLElement): MatchControl {
  const items = () => all("#sortable > .slide", root);
  const dealt = items();
  return {
    read: () => items().map(({ dataset }) => dataset.id ?? ""),
    write: (values) => {
      const named = values.flatMap((id) => dealt.filter(({ dataset }) => dataset.id === id));
      for (const item of [...dealt, ...named]) item.parentElement?.append(item);
    },
  };
}

/** The boxes of a grid. */
export function ticks(root: HTMLElement): MatchControl {
  const boxes = all<HTMLInputElement>(".matrix_table input", root);
  return {
    read: () => boxes.filter(({ checked }) => checked).map(({ value }) => value),
    write: (pairs) => {
      for (const box of boxes) box.checked = pairs.includes(box.value);
    },
  };
}
