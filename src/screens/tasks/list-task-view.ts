/*
 * Shows the tasks of the active course as a list, with a filter by status or due date, and opens a
 * task on a tap. Status filters ask the service for a ready choice, while date filters narrow the
 * full list here. Both paths meet in `showTasks`, which turns the reply into records and has them
 * drawn. Each drawing sets the tap handlers anew, bound to the records just drawn. The filter's
 * overlay and the header's `aria-expanded` are changed together.
 */
import "./templates/listtasks.hbs";
import { CONTROLLER } from "../../core/controller";
import { byId, hide, show, whenFocusLeaves, whenTapped } from "../../core/dom";
import { ifOnline } from "../../core/online";
import { withProgress } from "../../core/progress";
import { renderTemplate } from "../../core/templates";
import {
  COMPLETED,
  EXPIRED,
  getAllTasks,
  getAllTasksonStatus,
  PENDING,
  type TaskRecord,
  UPCOMING,
} from "../../services/task/task-service";
import { PANEL } from "../../shell/panel-view";
import { takeQuiz } from "../../shell/task-content";
import { openWatchTask } from "./open";
import { TaskView } from "./task-view";

/** What teachers have set in the active sub-skill: the pending tasks, and others on request. */
export class ListTaskView extends TaskView {
  override renderContent(): void {
    // Kept from before the progress display, so that no request is made if the student has left
    // the screen by the time the callback runs.
    const panel = document.querySelector(PANEL);
    withProgress("Loading...", () => {
      if (!panel?.isConnected) return;
      showTasks("Pending Tasks", getAllTasksonStatus(PENDING, activeCourse()), (tasks) => tasks.filter(isNotExpired));
    });
  }

  override onBack(): void {
    // Compares with false because a missing overlay gives undefined, which must not count as an
    // open filter. An open filter uses up the first Back.
    if (byId("task_filter_overlay")?.classList.contains("hidden") === false) {
      hideTaskFilter();
    } else if (this.standsAlone && CONTROLLER.getVariable("previousView") === "HomePage") {
      CONTROLLER.loadView("HomePage");
    } else {
      super.onBack();
    }
  }
}

/** By the id of an entry of the filter: the list's title, and a status or the days within which tasks are due. */
const FILTERS: Record<string, { title: string; status?: number; days?: number } | undefined> = {
  "all-tasks": { title: "All Tasks" },
  "today-tasks": { title: "Today Tasks", days: 0 },
  "twodays-tasks": { title: "Next 2 days tasks", days: 2 },
  "fivedays-tasks": { title: "Next 5 days tasks", days: 5 },
  "sevendays-tasks": { title: "Next 7 days tasks", days: 7 },
  "fifteendays-tasks": { title: "Next 15 days tasks", days: 15 },
  "completed-tasks": { title: "Completed Tasks", status: COMPLETED },
  "expired-tasks": { title: "Expired Tasks", status: EXPIRED },
  "pending-tasks": { title: "Pending Tasks", status: PENDING },
  "upcoming-tasks": { title: "Upcoming Tasks", status: UPCOMING },
};

export function filterOnDate(id: string): void {
  const filter = FILTERS[id];
  if (!filter) return;
  const { title, status, days } = filter;
  const whole = getAllTasks(activeCourse());
  // Tests for undefined, since 0 is a meaningful number in these entries: for `days` it stands for
  // today alone.
  if (status !== undefined) FilteronStatus(title, status);
  else showTasks(title, whole, (tasks) => (days === undefined ? tasks : FilteronEndDate(days, tasks)));
}

/** The portal chooses by status, and expired tasks among its choice stay. */
function FilteronStatus(title: string, status: number): void {
  showTasks(title, getAllTasksonStatus(status, activeCourse()));
}

/** The tasks that are due from the start of today to the end of the day so many days on. */
function FilteronEndDate(days: number, tasks: TaskRecord[]): TaskRecord[] {
  const first = new Date().setHours(0, 0, 0, 0);
  // With 2 days on 5 March, the span runs from 5 March 00:00 to the last millisecond of 7 March.
  const last = new Date(Date.now() + days * 86_400_000).setHours(23, 59, 59, 999);
  // Expired tasks drop out first, so one that was due this morning and has expired isn't listed
  // under today.
  return tasks.filter(isNotExpired).filter(({ enddate, endtime }) => {
    const [day, month, year] = enddate.split("/");
    // The record gives the day first, while `Date.parse` reads such a date with the month first:
    // "05/03/2024" has to become "03/05/2024" to mean 5 March. A date that can't be read gives
    // NaN, fails both comparisons below and leaves the task out.
    const due = Date.parse(`${month}/${day}/${year} ${endtime}`);
    return due >= first && due <= last;
  });
}

function isNotExpired({ task_status }: TaskRecord): boolean {
  return Number(task_status) !== EXPIRED;
}

function activeCourse() {
  return CONTROLLER.getVariable("activecourseid") ?? "";
}

/** A request that has failed shows as a list without tasks. */
function showTasks(title: string, reply: ReturnType<typeof getAllTasks>, keep = (tasks: TaskRecord[]) => tasks): void {
  // The reply has already been fetched when this runs, as it is an argument; `ifOnline` only
  // decides whether the list is drawn. A reply that isn't an object counts as a failed request.
  ifOnline(() => renderTaskTemplate(title, keep(typeof reply === "object" ? reply.tasks : [])));
}

function renderTaskTemplate(title: string, records: TaskRecord[]): void {
  const tasks = records.map((task) => {
    const isQuiz = task.task_type === "ta";
    const isUpcoming = Number(task.task_status) === UPCOMING;
    // A "wv" task points to a resource and others to a quiz; the one `nid` lets the tap handler
    // treat both alike.
    const nid = (task.task_type === "wv" ? task.resource_id : task.quiz_id) ?? "";
    const look = { type: isQuiz ? "Take Quiz" : "Watch Content", icon: isQuiz ? "exam" : "play" };
    return { ...task, ...look, nid, isQuiz, isUpcoming, color: isUpcoming ? "#ccc" : "#0080C6" };
  });
  renderTemplate("listtasks", { title, tasks }, PANEL, true);
  whenTapped("#tasklist_list_header", showTaskFiter);
  whenTapped("#task_filter_overlay", hideTaskFilter);
  whenFocusLeaves("#task_list_wrapper", hideTaskFilter);
  whenTapped(".select_typeof_tasks", ({ id }) => {
    // The filter closes before the request starts, so it doesn't cover the progress display or the
    // new list.
    hideTaskFilter();
    withProgress("Loading...", () => filterOnDate(id));
  });
  whenTapped(".task_detail_wrapper", ({ dataset }) => {
    // `data-at` is a position in the array built above, so the template has to number its entries
    // in that order.
    const { nid, isQuiz, isUpcoming, task_id, task_status } = tasks[Number(dataset.at)];
    const open = isQuiz ? takeQuiz : openWatchTask;
    // For an upcoming task the expression ends at `isUpcoming`, and neither progress nor content
    // appears.
    ifOnline(() => isUpcoming || withProgress("Loading...", () => open(nid, task_id, task_status)));
  });
}

/** The overlay covers the whole window, so a tap anywhere beside the filter closes it. */
const FILTER = "#task_list_wrapper, #task_filter_overlay";

function showTaskFiter(): void {
  show(FILTER);
  byId("tasklist_list_header")?.setAttribute("aria-expanded", "true");
}

function hideTaskFilter(): void {
  hide(FILTER);
  byId("tasklist_list_header")?.setAttribute("aria-expanded", "false");
}
