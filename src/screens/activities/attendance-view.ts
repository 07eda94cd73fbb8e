/*
 * Shows the attendance report with its chart, or a message in its place when there is no network,
 * and leads back to the home page.
 */
import "./templates/attendance_report.hbs";
import "./activities.css";
import { CONTROLLER } from "../../core/controller";
import { ATTENDANCE_TITLE, INTERNET_ERROR } from "../../edition/messages";
import { PlainView } from "../../shell/plain-view";
import { showAttendanceChart } from "../../widgets/attendance-chart";

/** How often the student was in class. */
export class AttendanceView extends PlainView {
  override getTitle(): string {
    return ATTENDANCE_TITLE;
  }

  override renderContent(): void {
    // Read once, so that the message and the chart can't disagree.
    const isOnline = Platform.getNetworkState();
    this.renderTemplate("attendance_report", { message: isOnline ? "" : INTERNET_ERROR }, "#content_wrapper", true);
    if (isOnline) showAttendanceChart();
  }

  override onBack(): void {
    CONTROLLER.loadView("HomePage");
  }
}
