/*
 * Checks which links the bar draws for a width, a total and a page, and which taps reach the
 * callback.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { startPage } from "../../test/app";
import { message, tap } from "../../test/page";
import { phone } from "../../test/phone";
import { all } from "../core/dom";
import { initPagination } from "./page-bar";

beforeEach(() => startPage());

/**
 * The arrows have no text, so the first letter of their label stands for them: P and N.
 */
const bar = () =>
  all(".page_bar > *")
    .map((link) => link.textContent || link.getAttribute("aria-label")?.[0])
    .join(" ");

// With 100 items on page 4 a wide window keeps 0, 1, 4, 5, 8 and 9, shown as 1 2 … 5 6 … 9 10.
test.each([
  [361, 10, 0, ""],
  [361, 11, 0, "1 2 N"],
  [361, 100, 4, "P 1 2 … 5 6 … 9 10 N"],
  [360, 100, 4, "P 1 … 5 … 10 N"],
  [360, 100, 9, "P 1 … 10"],
])("%i px wide, with %i items on page %i, the bar reads '%s'", (innerWidth, total, page, links) => {
  Object.assign(window, { innerWidth });
  initPagination("#content_wrapper", total, page, () => {});
  expect(bar()).toBe(links);
});

test("a tap opens its page; offline the bar stays where the list is", () => {
  const open = vi.fn();
  initPagination("#content_wrapper", 30, 0, open);
  tap("[aria-current]");
  tap("[data-page='2']");
  phone.online = false;
  tap("[data-page='1']");
  expect(open.mock.calls).toEqual([[2]]);
  expect(message()).toBe("Internet is required.");
});
