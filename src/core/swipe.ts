/** Pixels that a finger must travel, mostly sideways. */
const DISTANCE = 60;

/** Runs when a finger has swiped sideways over the element; `start` is what it touched first. */
export function whenSwiped(element: HTMLElement, run: (to: "left" | "right", start: Element) => void): void {
  let first: Touch | undefined;
  // A browser would take the same swipe as its own way back.
  element.style.touchAction = "pan-y pinch-zoom";
  element.addEventListener("touchstart", ({ touches }) => {
    first = touches.length === 1 ? touches[0] : undefined;
  });
  element.addEventListener("touchend", ({ changedTouches }) => {
    const last = changedTouches[0];
    if (!first || !last || !(first.target instanceof Element)) return;
    const [x, y] = [last.clientX - first.clientX, last.clientY - first.clientY];
    if (Math.abs(x) >= DISTANCE && Math.abs(x) > 2 * Math.abs(y)) run(x < 0 ? "left" : "right", first.target);
    first = undefined;
  });
}
