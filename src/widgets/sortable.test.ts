/*
 * Tests dragging and arrow keys on a three-row list whose geometry is stubbed. Each test starts
 * with a new list and a cleared `sorted`, whose calls count the reported orders.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { text } from "../../test/page";
import { all } from "../core/dom";
import { makeSortable } from "./sortable";

const sorted = vi.fn();
let rows: HTMLElement[];
let fix: () => void;

// Three rows of 50 px, one below the other.
beforeEach(() => {
  sorted.mockClear();
  const list = document.createElement("ol");
  list.innerHTML = "<li>A</li><li>B</li><li>C</li>";
  document.body.replaceChildren(list);
  list.getBoundingClientRect = () => new DOMRect(0, 0, 300, 150);
  // Keeps the first order, so an index names a row and not its present place.
  rows = all("li");
  for (const row of rows) {
    // Reckoned from the row's present place, so a move in mid-drag shows in the next measurement.
    row.getBoundingClientRect = () => new DOMRect(0, 50 * all("li").indexOf(row), 300, 50);
    Object.defineProperty(row, "offsetHeight", { value: 50 });
  }
  fix = makeSortable(list, sorted);
});

function drag(row: number, from: number, ...way: number[]): void {
  rows[row]?.dispatchEvent(new PointerEvent("pointerdown", { clientY: from }));
  for (const clientY of way) window.dispatchEvent(new PointerEvent("pointermove", { clientY }));
  window.dispatchEvent(new PointerEvent("pointerup"));
}

const key = (row: number, key: string) => rows[row]?.dispatchEvent(new KeyboardEvent("keydown", { key }));

test("a dragged row stays where it is dropped, and only a new order is reported", () => {
  // The grip is 25: y 10 puts B's top at 0, above A's middle 25; y 80 puts its bottom at 105, past
  // A's middle 75, so B returns.
  drag(1, 75, 10, 80);
  expect([text("li"), sorted.mock.calls.length]).toEqual(["A; B; C", 0]);
  drag(0, 25, 900);
  expect([text("li"), sorted.mock.calls.length]).toEqual(["B; C; A", 1]);
});

test("arrow keys move a row, which keeps the focus, until the list is fixed", () => {
  rows[2]?.focus();
  // The third press finds no row above, so only two moves are reported.
  for (let press = 0; press < 3; press++) key(2, "ArrowUp");
  expect([text("li"), sorted.mock.calls.length, document.activeElement]).toEqual(["C; A; B", 2, rows[2]]);
  fix();
  key(2, "ArrowDown");
  drag(2, 25, 140);
  expect(text("li")).toBe("C; A; B");
});
