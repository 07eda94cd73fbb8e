/*
 * Checks where the bootstrap pages lead when no user is stored. Each row loads a page's module,
 * which acts as soon as it is imported, and compares all calls of the mocked `openPage` with the
 * one expected.
 */
import { afterEach, expect, test, vi } from "vitest";
import { openPage } from "../src/core/pages";
import { tap } from "../test/page";

vi.mock("../src/core/pages");
afterEach(() => void vi.useRealTimers());

test.each([
  ["bootstrap", "completed", () => import("./bootstrap"), ["index"]],
  ["bootstrap", "ready", () => import("./bootstrap"), ["index", { username: "a b" }]],
  ["networkbootstrap", "completed", () => import("./networkbootstrap"), ["index"]],
  ["bootstrapfailed", "failed", () => import("./bootstrapfailed"), ["bootstrap", { classname: "Class 4" }]],
])("without a user the page %s with content that is %s leads on", async (page, status, load, next) => {
  // Without the reset the second `bootstrap` row would get the module from the cache, and its code
  // wouldn't run again.
  vi.resetModules();
  vi.mocked(openPage).mockClear();
  vi.useFakeTimers({ toFake: ["setTimeout"] });
  window.history.replaceState(null, "", `/pages/${page}.html?username=a%20b&classname=Class%204`);
  document.body.innerHTML = `<button id="retry"></button>`;
  Platform.setBootstrapStatus(status);
  await load();
  if (status === "failed") tap("#retry");
  // Covers the 5000 ms that `bootstrap` waits when the content is "ready"; the "completed" rows
  // have moved on before.
  vi.advanceTimersByTime(5000);
  expect(vi.mocked(openPage).mock.calls).toEqual([next]);
});
