import "./templates/scorecard.hbs";
import "./rewards.css";
import { byId } from "../../core/dom";
import { AUTH_ENABLED, portalAddress } from "../../core/portal";
import type { ProfileRecord } from "../../core/records";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { SCORECARD_MYSCORE_TITLE, SCORECARD_TITLE } from "../../edition/messages";
import { ATTENDANCE_NID, DYNAMETER_UNIT } from "../../edition/words";
import { openHome, PlainView } from "../../shell/plain-view";
import { corvathReport } from "../../widgets/chart/chart";

/** The student's score on a dial and, where the edition keeps it, the attendance. */
export class ScoreCardView extends PlainView<ProfileRecord[]> {
  override getTitle(): string {
    return SCORECARD_TITLE;
  }

  override renderContent([profile]: ProfileRecord[]): void {
    const score = Number.parseInt(String(profile?.score), 10) || 0;
    const max = profile?.max_score ? Number.parseInt(String(profile.max_score), 10) || 0 : 100;
    const enabled = edition.ATTENDANCE_ENABLE === "true";
    const done = max > 0 ? Math.min(100, Math.max(0, (score * 100) / max)) : 0;
    const context = { enabled, score, max, done, unit: DYNAMETER_UNIT, title: SCORECARD_MYSCORE_TITLE };
    this.renderTemplate("scorecard", context, "#content_wrapper", true);
    if (enabled) drawAttendance();
  }

  override onBack(): void {
    openHome();
  }
}

function drawAttendance(): void {
  const area = byId("attendance_div");
  const query = { reportid: "330009", uid: state.OBJECT_USER_ID, auth: AUTH_ENABLED };
  corvathReport("#attendance_div", {
    nid: ATTENDANCE_NID,
    url: Platform.getAuthenticatedURL(portalAddress("/api/executereport", query), "POST", "cloud"),
    legend: true,
    colorScheme: [["#61bc47"], ["#f98f39"]],
    onAjaxErrorCallback: () => area?.replaceChildren("No data to display."),
  });
}
