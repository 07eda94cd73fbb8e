import { onTestFinished, vi } from "vitest";
import { CONTROLLER } from "../src/core/controller";
import { getQuiz } from "../src/services/quiz/quiz-data";
import type { QuizRecord } from "../src/services/quiz/records";

/** The sample's games: two that start after five and ten minutes, two that are open, one that is over, a template. */
export const [SPRINT, LAST_ONE, DASH, PERFECT, PLAYED] = ["160001", "160002", "160003", "160004", "160005"];
export const TEMPLATE = "160011";

/** Friday noon. */
const NOON = new Date(2026, 2, 6, 12);

/** Until the test ends, the clock of phone and portal stands still but for `pass`. */
export function stopClock(): void {
  vi.useFakeTimers({ now: NOON, toFake: ["Date", "setInterval", "clearInterval"] });
  onTestFinished(() => {
    CONTROLLER.activeView?.leave();
    vi.useRealTimers();
  });
}

/** Replies and screens that are on their way arrive. */
export async function settle(): Promise<void> {
  for (let turn = 0; turn < 3; turn++) await vi.dynamicImportSettled();
}

export async function pass(seconds: number): Promise<void> {
  for (let second = 0; second < seconds; second++) {
    vi.advanceTimersByTime(1000);
    await settle();
  }
}

/** Moves the clock without a tick, to so many seconds after noon. */
export function jumpTo(seconds: number): void {
  vi.setSystemTime(NOON.getTime() + seconds * 1000);
}

/** As `vi.waitFor`, which would move the stopped clock. */
export async function eventually(check: () => void): Promise<void> {
  for (const limit = performance.now() + 10_000; ; await new Promise((later) => setTimeout(later, 5))) {
    try {
      return check();
    } catch (failure) {
      if (performance.now() > limit) throw failure;
    }
  }
}

export function gameOf(nid: string): QuizRecord {
  const game = getQuiz(nid, true);
  if (typeof game !== "object") throw new Error(`the school has no game ${nid}`);
  return game;
}
