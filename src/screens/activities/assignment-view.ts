/*
 * Lists a sub-skill's assignments inside the course panel and opens the tapped one. A status
 * chosen in the filter goes through CONTROLLER.loadView and comes back as the argument of
 * renderContent, which asks the service anew with it. Opening an assignment changes the device
 * orientation, and onBack undoes the open page before it returns to the course.
 */
import "./templates/assignment.hbs";
import { CONTROLLER } from "../../core/controller";
import { byId, hide, whenChosen, whenTurned } from "../../core/dom";
import { whenOnline } from "../../core/online";
import { withProgress } from "../../core/progress";
import { signInIfOver } from "../../core/session";
import { disableZoom } from "../../core/zoom";
import { ERROR_MESSAGE } from "../../edition/messages";
import type { Id } from "../../host/contract";
import { type AssignmentRecord, getAllAssignment } from "../../services/catalog/assignments";
import { PANEL, PanelView } from "../../shell/panel-view";
import { showAssignmentContent } from "../../widgets/assignment-page";
import { dayText, statusFilter } from "./status-filter";

/** The assignments of a sub-skill, below its tabs: all of them, or those of the given status. */
export class AssignmentView extends PanelView<string | undefined> {
  /**
   * Read once, when the view is made, so the list, the opened assignment and the way back all use
   * the same sub-skill even if the variable changes meanwhile.
   */
  private readonly courseid = CONTROLLER.getVariable("activecourseid") ?? "";

  override renderContent(status = ""): void {
    const panel = document.querySelector(PANEL);
    withProgress("Loading...", () => {
      // The panel is looked up before the progress callback runs. If it has left the document by
      // then, the user has moved on and nothing is drawn.
      if (panel?.isConnected) this.showList(status);
    });
  }

  private showList(status: string): void {
    const reply = getAllAssignment(this.courseid, status);
    // Whatever isn't an array counts as a failure and shows the error text over an empty list; the
    // reply "error" also has the session checked.
    if (reply === "error") signInIfOver();
    const data = Array.isArray(reply) ? formatAssignmentDetails(reply) : [];
    const none = Array.isArray(reply) ? "No assignments available" : ERROR_MESSAGE;
    this.renderTemplate(
      "assignment",
      { data, none, filter: statusFilter("assignment_status_filter", status) },
      PANEL,
      true,
    );
    // Bound after the template is drawn, because the filter and the rows are found by ids that
    // must be in the document by now.
    whenChosen(byId("assignment_status_filter"), (value) => CONTROLLER.loadView("Assignment", value));
    for (const { nid, title } of data) {
      const open = whenOnline(() => this.open(nid, title));
      byId(`assignment_${nid}`)?.addEventListener("click", open);
    }
  }

  private open(nid: Id, title: string): void {
    Platform.setDeviceOrientation("remove");
    hide("#right-menu-icon");
    showAssignmentContent(nid, this.courseid, title);
  }

  override setCustomStyles(): void {
    hide("#search_wrapper, #notifications, #sync_wrapper");
  }

  override onBack(): void {
    disableZoom();
    Platform.keepScreenOff();
    // The content is emptied at once, while the course is loaded only from the callback for
    // portrait.
    byId("content_wrapper")?.replaceChildren();
    whenTurned("portrait", () => CONTROLLER.loadView("Course", this.courseid));
  }
}

function formatAssignmentDetails(list: AssignmentRecord[]) {
  // An attempt status that is 0, missing or not a number leaves the submitted date empty, even if
  // the record holds one.
  return list.map(({ nid, title, attempt_status, start_date, submitted_date }) => ({
    nid,
    title,
    start_date: dayText(start_date),
    submitted_date: Number(attempt_status) ? dayText(submitted_date) : "",
  }));
}
