import { byId } from "../core/dom";
import { AUTH_ENABLED, portalAddress } from "../core/portal";
import { state } from "../core/state";
import { ATTENDANCE_NID } from "../edition/words";
import { corvathReport } from "./chart/chart";

/** Draws the user's attendance, as the portal works it out, into `#attendance_div`. */
export function showAttendanceChart(): void {
  const holder = byId("attendance_div");
  if (!holder) return;
  const query = { reportid: ATTENDANCE_NID, uid: state.OBJECT_USER_ID, auth: AUTH_ENABLED };
  corvathReport([holder], {
    nid: ATTENDANCE_NID,
    url: Platform.getAuthenticatedURL(portalAddress("/api/executereport", query), "POST", "cloud"),
    legend: true,
    colorScheme: [["#8DC63F"], ["#1C75BC"]],
    options: { scales: { x: { grid: { display: false } }, y: { ticks: { precision: 0 } } } },
    onAjaxErrorCallback: () => holder.replaceChildren("No data to display."),
  });
}
