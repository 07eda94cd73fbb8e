import { all } from "../core/dom";
import "./sortable.css";

/** Pixels from the edge of what scrolls, within which a dragged row scrolls it; and how far in one frame. */
const EDGE = 48;
const SCROLL_STEP = 8;

const KEY_STEPS: Record<string, number> = { ArrowUp: -1, ArrowDown: 1 };

/**
 * Lets a list's rows be put in order: by dragging, or with the arrow keys. The order is that of the list's children;
 * `onSorted` runs after every move that changed it. Answers a function that fixes the rows where they are.
 */
export function makeSortable(list: HTMLElement, onSorted: () => void = () => {}): () => void {
  const fixed = new AbortController();
  const { signal } = fixed;
  list.classList.add("sortable");
  for (const row of rowsOf(list)) {
    row.tabIndex = 0;
    row.setAttribute("aria-description", "Move it with the up and down arrow keys.");
    row.addEventListener("pointerdown", (down) => drag(list, row, down, onSorted), { signal });
    // The row's finger is no swipe for the screen around it, and a picture in it is not dragged by itself.
    row.addEventListener("touchstart", (touch) => touch.stopPropagation(), { signal, passive: true });
    row.addEventListener("dragstart", (start) => start.preventDefault(), { signal });
    row.addEventListener(
      "keydown",
      (press) => {
        const step = KEY_STEPS[press.key];
        if (!step) return;
        press.preventDefault();
        if (!move(row, step)) return;
        row.scrollIntoView?.({ block: "nearest" });
        onSorted();
      },
      { signal },
    );
  }
  return () => {
    fixed.abort();
    list.classList.remove("sortable");
    for (const row of rowsOf(list)) {
      row.removeAttribute("tabindex");
      row.removeAttribute("aria-description");
    }
  };
}

function rowsOf(list: HTMLElement): HTMLElement[] {
  return all(":scope > *", list);
}

/** One place up or down. It is the neighbour that moves: a row taken out of the page would lose focus and finger. */
function move(row: HTMLElement, step: number): boolean {
  const neighbour = step < 0 ? row.previousElementSibling : row.nextElementSibling;
  if (neighbour) row.insertAdjacentElement(step < 0 ? "afterend" : "beforebegin", neighbour);
  return neighbour !== null;
}

function drag(list: HTMLElement, row: HTMLElement, down: PointerEvent, onSorted: () => void): void {
  if (down.button !== 0 || list.querySelector(".dragged")) return;
  const from = rowsOf(list).indexOf(row);
  const grip = down.clientY - row.getBoundingClientRect().top;
  const scroller = scrollerOf(list);
  const dropped = new AbortController();
  let y = down.clientY;
  let frame = 0;

  const follow = () => {
    row.style.translate = "";
    const { top, bottom } = list.getBoundingClientRect();
    const wanted = Math.max(top, Math.min(y - grip, bottom - row.offsetHeight));
    while (wanted < middleOf(row.previousElementSibling)) move(row, -1);
    while (wanted + row.offsetHeight > middleOf(row.nextElementSibling)) move(row, 1);
    row.style.translate = `0 ${wanted - row.getBoundingClientRect().top}px`;
  };
  const scrollAlong = () => {
    if (!scroller || !row.isConnected) return;
    const { top, bottom } = scroller.getBoundingClientRect();
    if (y < top + EDGE && y < down.clientY) scroller.scrollTop -= SCROLL_STEP;
    if (y > bottom - EDGE && y > down.clientY) scroller.scrollTop += SCROLL_STEP;
    follow();
    frame = requestAnimationFrame(scrollAlong);
  };
  const drop = () => {
    dropped.abort();
    cancelAnimationFrame(frame);
    row.classList.remove("dragged");
    row.style.translate = "";
    if (rowsOf(list).indexOf(row) !== from) onSorted();
  };
  const on = (type: "pointermove" | "pointerup" | "pointercancel", run: (event: PointerEvent) => void) =>
    window.addEventListener(type, (event) => event.pointerId === down.pointerId && run(event), {
      signal: dropped.signal,
    });

  row.classList.add("dragged");
  on("pointermove", ({ clientY }) => {
    y = clientY;
    follow();
  });
  on("pointerup", drop);
  on("pointercancel", drop);
  scrollAlong();
}

/** Not a number where there is no row, so that every comparison fails. */
function middleOf(row: Element | null): number {
  const box = row?.getBoundingClientRect();
  return box ? box.top + box.height / 2 : Number.NaN;
}

/** The nearest element around this one that has more to show than fits. */
function scrollerOf({ parentElement: parent }: HTMLElement): HTMLElement | null {
  if (!parent) return null;
  const scrolls = parent.scrollHeight > parent.clientHeight && /auto|scroll/.test(getComputedStyle(parent).overflowY);
  return scrolls ? parent : scrollerOf(parent);
}
