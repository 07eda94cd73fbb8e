import "./templates/player_menu.hbs";
import { all, whenTapped } from "../../core/dom";
import { state } from "../../core/state";
import { renderMarkup } from "../../core/templates";

interface Choice {
  id: string;
  title: string;
}

interface Menu {
  id: string;
  /** What is chosen here, for people who don't see the button. */
  name: string;
  /** Text of the button; the chosen title when absent. */
  label?: string;
  choices: Choice[];
  active: string;
  choose(choice: Choice): void;
}

/** Adds a button with a list of choices to the bar of the player in this place. */
export function addMenu(place: HTMLElement, menu: Menu): void {
  const bar = place.querySelector(".player_bar");
  bar?.insertAdjacentHTML("beforeend", renderMarkup("player_menu", menu));
  const button = bar?.querySelector(".player_menu:last-child > button");
  const list = button?.nextElementSibling;
  if (!button || !list) return;

  const mark = (active: string): void => {
    const chosen = menu.choices.find(({ id }) => id === active);
    if (!menu.label) button.textContent = chosen?.title ?? "";
    button.ariaLabel = `${menu.name}: ${button.textContent}`;
    for (const entry of all("[data-choice]", list)) entry.ariaChecked = String(entry.dataset.choice === active);
  };
  mark(menu.active);

  button.addEventListener("click", () => {
    const isOpen = !list.classList.contains("hidden");
    closeMenus();
    list.classList.toggle("hidden", isOpen);
    button.ariaExpanded = String(!isOpen);
    // A list goes with the controls: time to read it.
    if (!isOpen) state.player?.showControls(8);
  });
  whenTapped(
    "[data-choice]",
    (entry) => {
      closeMenus();
      const choice = menu.choices.find(({ id }) => id === entry.dataset.choice);
      if (!choice) return;
      mark(choice.id);
      menu.choose(choice);
    },
    list,
  );
}

export function closeMenus(): void {
  for (const list of all(".player_choices")) list.classList.add("hidden");
  for (const button of all(".player_menu > button")) button.ariaExpanded = "false";
}
