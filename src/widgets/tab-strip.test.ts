/*
 * Tests, on a strip of two groups, that a tap reports its group without moving the mark, and that
 * arrow keys wrap the focus.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { tap, text } from "../../test/page";
import { all, rebuildPage } from "../core/dom";
import { chosenTab, setTabStyles, showGroupTabs } from "./tab-strip";

const GROUPS = [
  { nid: "4", title: "Class 4 A", display_name: "Four <A>" },
  { nid: "5", title: "Class 5" },
];

beforeEach(rebuildPage);

test("a tap tells the screen, which moves the mark or refuses", () => {
  const onTap = vi.fn();
  // An empty choice matches no tab, so the first is marked.
  showGroupTabs("#content_wrapper", GROUPS, "", onTap);
  expect(text("[role=tab]")).toBe("Four <A>; Class 5");
  tap("#group_5");
  expect([onTap.mock.calls, chosenTab()]).toEqual([[["5"]], "group_4"]);
  setTabStyles("group_5");
  // The strip lacks this tab, so the mark stays on group_5.
  setTabStyles("group_6");
  expect(text("[aria-selected=true]")).toBe("Class 5");
});

test("arrow keys go round the tabs", () => {
  showGroupTabs("#content_wrapper", GROUPS, "5", vi.fn());
  const [first, last] = all("[role=tab]");
  last.focus();
  // From index 1 of two tabs, (1 + 1) % 2 gives 0, the first.
  last.dispatchEvent(new KeyboardEvent("keydown", { key: "ArrowRight", bubbles: true }));
  expect(document.activeElement).toBe(first);
});
