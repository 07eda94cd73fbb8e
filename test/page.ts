import { expect, onTestFinished, vi } from "vitest";
import { all } from "../src/core/dom";

/** The text of whatever the selector finds, one after the other. */
export function text(selector: string): string {
  return all(selector)
    .map(({ textContent }) => textContent?.replace(/\s+/g, " ").trim())
    .join("; ");
}

/** What the app's dialog says; "" when none is open. */
export function message(): string {
  return text("dialog .dialog_content");
}

export function tap(selector: string): void {
  found(document.querySelector<HTMLElement>(selector), selector).click();
}

/** Taps the button with this text. */
export function press(label: string): void {
  const button = all("button").find(({ textContent }) => textContent?.trim() === label);
  found(button, `a button "${label}"`).click();
}

/** An element that a test can't do without. */
export function found<T>(element: T | null | undefined, name: string): T {
  if (!element) throw new Error(`the page lacks ${name}`);
  return element;
}

/** Moves a finger sideways over an element, so many pixels to the right. */
export function swipe(selector: string, pixels: number): void {
  const target = document.querySelector(selector);
  const touch = (clientX: number) => [{ clientX, clientY: 0, target }];
  target?.dispatchEvent(Object.assign(new Event("touchstart", { bubbles: true }), { touches: touch(200) }));
  target?.dispatchEvent(
    Object.assign(new Event("touchend", { bubbles: true }), { changedTouches: touch(200 + pixels) }),
  );
}

/** The test fails if the app logs anything from now on, as it does for a failure that it has caught. */
export function expectCleanConsole(): void {
  const logged: unknown[] = [];
  const spies = (["log", "warn", "error"] as const).map((level) =>
    vi.spyOn(console, level).mockImplementation((line) => logged.push(line)),
  );
  onTestFinished(() => {
    for (const spy of spies) spy.mockRestore();
    expect(logged).toEqual([]);
  });
}
