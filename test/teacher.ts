import { vi } from "vitest";
import { all } from "../src/core/dom";
import { state } from "../src/core/state";
import { press } from "./page";
import { saveRecord } from "./records";

const PASSCODE = "123456";

/** The sample school's teacher reviews on this phone. */
export function startReview(): void {
  Platform.setPreference("teacherreview", "on");
  saveRecord("Currentteacher", 2, { uid: "9003" });
  state.TEACHER_PASSCODE = PASSCODE;
}

/** Answers the passcode dialog, and lets the time pass after which its action runs. */
export function enterPasscode(digits = PASSCODE): void {
  for (const [index, box] of all<HTMLInputElement>("#input_passcode input").entries()) box.value = digits[index];
  vi.useFakeTimers();
  press("VALIDATE");
  vi.advanceTimersByTime(500);
  vi.useRealTimers();
}
