import { alert } from "../../core/dialogs";
import { guarded } from "../../core/log";
import { AUTH_ENABLED, type PortalAnswer, portalPost } from "../../core/portal";
import { orSignIn } from "../../core/session";
import { state } from "../../core/state";
import { ERROR_MESSAGE, INTERNET_ERROR } from "../../edition/messages";
import { switches } from "../../edition/switches";
import { ALL_TASKS } from "../../edition/words";
import type { Id, Numeric } from "../../host/contract";

export const PENDING = 0;
export const COMPLETED = 1;
export const EXPIRED = 2;
export const UPCOMING = 3;

/** What a teacher has set for the student in a sub-skill. */
export interface TaskRecord {
  task_id: Id;
  task_title: string;
  /** "wv": watch the workout `resource_id`; "ta": take the activity `quiz_id`. */
  task_type: string;
  resource_id?: Id;
  quiz_id?: Id;
  task_status: Numeric;
  /** Day/month/year. */
  startdate: string;
  enddate: string;
  endtime: string;
}

type TaskList = Record<typeof ALL_TASKS, TaskRecord[]>;

/** A task or an assignment among all that the student has to do. Times are Unix seconds. */
export interface MyActivityRecord {
  task_nid: Id;
  title: string;
  task_type: "take assessment" | "watch video" | "assignment";
  status: Numeric;
  start_timestamp: Numeric;
  end_timestamp: Numeric;
  due_timestamp?: Numeric;
  submitted_date?: Numeric;
  course_id?: Id;
  course_title: string;
  topic_id?: Id;
  video_nid?: Id;
  quiz_nid?: Id;
  assg_nid?: Id;
}

/** 403: the session is over. Nothing: the student has been told what went wrong. */
type Outcome<T> = T | 403 | undefined;

function post<T>(
  operation: string,
  ask: () => PortalAnswer<unknown>,
  read: (data: unknown) => T | undefined,
): Outcome<T> {
  return guarded(operation, () => {
    if (!Platform.getNetworkState()) {
      alert(INTERNET_ERROR);
      return undefined;
    }
    const { status, data } = ask();
    if (status === 200) return read(data);
    if (status === 403) return 403;
    alert(ERROR_MESSAGE);
    return undefined;
  });
}

function taskList(operation: string, cid: Id, status?: number): Outcome<TaskList> {
  const uid = state.OBJECT_USER_ID;
  const ask = () => orSignIn(portalPost("/api/gettaskofuser", { uid, status, cid, auth: AUTH_ENABLED }, uid));
  return post(operation, ask, (tasks) => (Array.isArray(tasks) ? { [ALL_TASKS]: tasks } : undefined));
}

export function getAllTasks(courseid: Id): Outcome<TaskList> {
  return taskList("getAllTasks", courseid);
}

export function getAllTasksonStatus(status: number, courseid: Id): Outcome<TaskList> {
  return taskList("getAllTasksonStatus", courseid, status);
}

/** Tells the portal that the task is done. */
function updateTask(taskid: Id): Outcome<200> {
  const task = { uid: state.OBJECT_USER_ID, nid: taskid };
  return post(
    "updateTask",
    () => orSignIn(portalPost(`/api/task/update?&auth=${AUTH_ENABLED}`, {}, task)),
    () => 200,
  );
}

/** `groups`: one group, or "" for all. */
export function getAllMyActivities(groups: Id): Outcome<MyActivityRecord[]> {
  const uid = state.OBJECT_USER_ID;
  const ask = () => portalPost("/api/getactivitiesofuser", { uid, groups }, uid);
  return post("getAllMyActivities", ask, (list) =>
    Array.isArray(list) ? list.filter((activity?: MyActivityRecord) => activity?.task_type) : undefined,
  );
}

/** A pending task is done once its item or quiz opens. */
export function noteTaskOpened(taskid: Id | undefined, status: Numeric | undefined): void {
  const isNoted = switches.TASK_ENABLED === "true" && Number(status) === PENDING && Platform.getNetworkState();
  if (isNoted && taskid) updateTask(taskid);
}

/** The "Task" service. */
export class TaskService {
  getAllTasks = getAllTasks;
  getAllTasksonStatus = getAllTasksonStatus;
  updateTask = updateTask;
  getAllMyActivities = getAllMyActivities;
}
