/*
 * Shows the student's activities, filtered by status, and opens each according to its type: an
 * assignment, a video or a quiz. The chosen filter lives in the shared state, so it outlasts the
 * view and applies again when the list is opened without a status. An assignment takes over the
 * screen, which the view remembers so that going back leads to the list first and not to the home
 * page.
 */
import "./templates/myactivities.hbs";
import { CONTROLLER } from "../../core/controller";
import { fullTimeText } from "../../core/dates";
import { alert } from "../../core/dialogs";
import { byId, hide, whenChosen, whenTurned } from "../../core/dom";
import { escaped } from "../../core/markup";
import { whenOnline } from "../../core/online";
import { withProgress } from "../../core/progress";
import { onAccessDenied } from "../../core/session";
import { state } from "../../core/state";
import {
  ERROR_MESSAGE,
  MY_ACTIVITIES_TITLE,
  MYACTIVITIES_END_DATE_MESSAGE,
  NO_ACTIVITIES_MESSAGE,
} from "../../edition/messages";
import { begunAttempts } from "../../services/quiz/attempt-calls";
import { EXPIRED, getAllMyActivities, type MyActivityRecord, UPCOMING } from "../../services/task/task-service";
import { platformView } from "../../shell/platform-view";
import { takeQuiz, watchContent } from "../../shell/task-content";
import { showAssignmentContent } from "../../widgets/assignment-page";
import { formatActivitiesDetails, getDataBasedOnFilter, groupsToAskFor } from "./activity-rows";
import { statusFilter } from "./status-filter";

/**
 * Declaration merging adds the field to the shared State type. It is optional, so readers must
 * allow for its absence.
 */
declare module "../../core/state" {
  interface State {
    /** The filter that was chosen last in the list of activities; "" for all. */
    ACTIVE_STATUS?: string;
  }
}

/** Everything that teachers have set for the student. It is opened with a status, or shows the last one again. */
export class MyActivitiesView extends platformView<string | undefined> {
  /** An assignment stands in the list's place. */
  private hasFrame = false;

  override getTitle(): string {
    return MY_ACTIVITIES_TITLE;
  }

  override renderContent(value?: string): void {
    // An empty or missing value leaves the last filter in force.
    if (value) state.ACTIVE_STATUS = value;
    this.drawWithProgress("Loading...", () => this.showList(state.ACTIVE_STATUS ?? ""));
  }

  private showList(status: string): void {
    const reply = getAllMyActivities(groupsToAskFor());
    // Without access nothing is drawn. Other failures fall through and show the error text over an
    // empty list.
    if (reply === 403) {
      onAccessDenied();
      return;
    }
    if (reply) CONTROLLER.setVariable("myactivity", "true");
    const data = formatActivitiesDetails(getDataBasedOnFilter(reply ?? [], status));
    const none = reply ? NO_ACTIVITIES_MESSAGE : ERROR_MESSAGE;
    const context = { data, filter: statusFilter("activity_status_filter", status), none };
    this.renderTemplate("myactivities", context, "#content_wrapper", true);
    whenChosen(byId("activity_status_filter"), loadViewBasedOnValue);
    // Rows whose kind has no text stay without a tap handler, so open never sees a task type
    // unknown to KINDS.
    for (const activity of data.filter(({ kind }) => kind.text)) {
      const open = whenOnline(() => this.open(activity));
      byId(`activity_${activity.task_nid}`)?.addEventListener("click", open);
    }
  }

  private open(activity: MyActivityRecord): void {
    const { task_nid: taskid, task_type, status, end_timestamp, course_id, topic_id: chapterid, quiz_nid } = activity;
    const isAssignment = task_type === "assignment";
    if (Number(status) === UPCOMING) return;
    // An assignment is over only when its status says so; other types also once their end time has
    // passed, whatever the status. The clock is turned from milliseconds into seconds to match: an
    // end of 1000 is over from second 1001. Without an end_timestamp the comparison is false.
    const isOver =
      Number(status) === EXPIRED || (!isAssignment && Number(end_timestamp) < Math.round(Date.now() / 1000));
    // A quiz with begun attempts may still be opened after its end.
    if (isOver && !(quiz_nid && begunAttempts(quiz_nid).length)) {
      alert(`${MYACTIVITIES_END_DATE_MESSAGE} ${fullTimeText(end_timestamp)}`);
    } else if (isAssignment) {
      this.takeAssignment(activity);
    } else if (task_type === "watch video") {
      // The active course goes before the one named in the record.
      const courseid = CONTROLLER.getVariable("activecourseid") || course_id || "";
      const task = { resourceid: activity.video_nid ?? "", courseid, chapterid, taskid, task_status: status };
      withProgress("Loading...", () => watchContent(task));
    } else {
      withProgress("Loading...", () => takeQuiz(quiz_nid ?? "", taskid, status));
    }
  }

  private takeAssignment({ assg_nid = "", course_id, course_title, title }: MyActivityRecord): void {
    // onBack reads this to choose between the list and the home page.
    this.hasFrame = true;
    Platform.setDeviceOrientation("landscape");
    // A tab would open its screen on the phone's side.
    byId("footer_wrapper")?.replaceChildren();
    showAssignmentContent(assg_nid, course_id ?? "", escaped(course_title || title));
  }

  override setCustomStyles(): void {
    hide("#search_wrapper, #right-menu-icon");
  }

  override onBack(): void {
    CONTROLLER.setVariable("myactivity", "");
    // Loaded without a status, so the list returns with the filter it had.
    if (this.hasFrame) whenTurned("portrait", () => CONTROLLER.loadView("MyActivities"));
    else CONTROLLER.loadView("HomePage");
  }
}

function loadViewBasedOnValue(value: string): void {
  // Stored here because renderContent skips an empty value: choosing "All" passes "", and without
  // this line the previous filter would come back.
  state.ACTIVE_STATUS = value;
  CONTROLLER.loadView("MyActivities", value);
}
