import { getSyncedServerTime } from "../../core/clock";
import { counterText } from "../../core/dates";
import { all, show } from "../../core/dom";
import { quizArea } from "../../shell/quiz-place";
import type { CertificatequizView } from "./certificate-quiz-view";

/** Writes the time left wherever the screen has a place for it. */
export function showTime({ MAX_TIME }: CertificatequizView): void {
  if (MAX_TIME === null) return;
  const text = counterText(MAX_TIME);
  for (const place of all(`${quizArea()} #countDown`)) place.textContent = text;
  show(`${quizArea()} :is(#countDown, .report_header)`);
}

/** Whole seconds since the question on screen was drawn. */
export function timeTaken({ currentQuestionView }: CertificatequizView): number {
  const start = currentQuestionView?.start_time ?? getSyncedServerTime();
  return Math.round((getSyncedServerTime() - start) / 1000);
}
