/*
 * Turns the profile's score and maximum into a percentage for the dial, and adds the attendance
 * chart where the edition switches it on. Back leads home.
 */
import "./templates/scorecard.hbs";
import "./rewards.css";
import type { ProfileRecord } from "../../core/records";
import { edition } from "../../edition/edition";
import { SCORECARD_MYSCORE_TITLE, SCORECARD_TITLE } from "../../edition/messages";
import { DYNAMETER_UNIT } from "../../edition/words";
import { openHome, PlainView } from "../../shell/plain-view";
import { showAttendanceChart } from "../../widgets/attendance-chart";

/** The student's score on a dial and, where the edition keeps it, the attendance. */
export class ScoreCardView extends PlainView<ProfileRecord[]> {
  override getTitle(): string {
    return SCORECARD_TITLE;
  }

  override renderContent([profile]: ProfileRecord[]): void {
    const score = Number.parseInt(String(profile?.score), 10) || 0;
    // A missing maximum, "" or the number 0 counts as 100. The text "0" is truthy, so it is parsed
    // and stays 0.
    const max = profile?.max_score ? Number.parseInt(String(profile.max_score), 10) || 0 : 100;
    const enabled = edition.ATTENDANCE_ENABLE === "true";
    // 42 of 60 gives 70, and 150 of 100 is cut to 100. The check of max avoids a division by zero.
    const done = max > 0 ? Math.min(100, Math.max(0, (score * 100) / max)) : 0;
    const context = { enabled, score, max, done, unit: DYNAMETER_UNIT, title: SCORECARD_MYSCORE_TITLE };
    this.renderTemplate("scorecard", context, "#content_wrapper", true);
    if (enabled) showAttendanceChart();
  }

  override onBack(): void {
    openHome();
  }
}
