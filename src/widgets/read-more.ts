import "./read-more.css";

/** Folds a long text to its first lines, with a button that opens and folds it. A short one stays as it is. */
export function foldText(text: HTMLElement): void {
  const button = document.createElement("button");
  button.className = "text_button read_more";
  const fold = (isFolded: boolean): void => {
    text.classList.toggle("folded", isFolded);
    button.textContent = isFolded ? "Read More" : "Read Less";
    button.ariaExpanded = String(!isFolded);
  };
  fold(true);
  // Pictures take their room only when they have arrived.
  if (text.scrollHeight <= text.clientHeight && !text.querySelector("img")) {
    fold(false);
    return;
  }
  button.addEventListener("click", () => fold(!text.classList.contains("folded")));
  text.after(button);
}
