/** Pixels that a finger must travel, mostly sideways. */
const DISTANCE = 60;

const TEXTS = "input, textarea, [contenteditable]";

/** What a finger moves by itself. `data-sideways` marks it in the markup. */
const SIDEWAYS = `[data-sideways], table, select, ${TEXTS}`;

/** Something can be written there, which would go with its page. A list with a filter is no form. */
export function isForm(element: HTMLElement): boolean {
  return element.querySelector(TEXTS) !== null;
}

/** Runs when a finger has swiped sideways over the element. */
export function whenSwiped(element: HTMLElement, run: (to: "left" | "right") => void): void {
  let first: Touch | undefined;
  // A browser would take the same swipe as its own way back.
  element.style.touchAction = "pan-y pinch-zoom";
  element.addEventListener("touchstart", ({ touches }) => {
    const [touch] = touches;
    const isFree = touches.length === 1 && touch.target instanceof Element && !touch.target.closest(SIDEWAYS);
    first = isFree ? touch : undefined;
  });
  element.addEventListener("touchend", ({ changedTouches }) => {
    const last = changedTouches[0];
    if (!first || !last) return;
    const [x, y] = [last.clientX - first.clientX, last.clientY - first.clientY];
    if (Math.abs(x) >= DISTANCE && Math.abs(x) > 2 * Math.abs(y)) run(x < 0 ? "left" : "right");
    first = undefined;
  });
}
