/*
 * Answers two requests about the tasks that teachers set: a list for one sub-skill, and the mark
 * that a task is done. Both start from the tasks of the user's groups, so a task of another group
 * is not listed and answers 404. A task's state is not stored but worked out at each call, from
 * its start, its end and any sign that it was done. The one write goes into the account's
 * `tasksDone`, which `doneAt` reads first.
 */
import type { PortalReply } from "../../src/host/exchange";
import type { TaskRecord } from "../../src/services/task/task-service";
import { isFinished, seconds } from "../attempts";
import { json, type Routes, type SignedInCall, secondsNow, status } from "../route";
import type { Task } from "../school/tasks";

/** What teachers have set. */
export const taskRoutes: Routes = {
  "/api/gettaskofuser": getTasks,
  "/api/task/update": completeTask,
};

/**
 * Sent as `task_status`. `getTasks` compares them as text, so a query of "0" asks for the pending
 * tasks.
 */
export const [PENDING, COMPLETED, EXPIRED, UPCOMING] = [0, 1, 2, 3];

/** The tasks of the user's groups. */
export function tasksOf({ portal, account }: SignedInCall): Task[] {
  return portal.school.tasks.filter(({ group }) => account.groups.includes(group));
}

/** When the user has done the task, or finished its quiz in time, in Unix seconds. */
export function doneAt({ account }: SignedInCall, task: Task): number | undefined {
  // Only a finished attempt that ended between start and end counts, both limits included.
  const inTime = account.results
    .filter((attempt) => attempt.nid === task.activity && isFinished(attempt))
    .map(({ time_end }) => seconds(time_end))
    .find((time) => time >= task.start && time <= task.end);
  // A time that `completeTask` has kept wins over one in the school's data, and both win over a
  // quiz.
  return account.tasksDone[task.nid] ?? task.done?.[account.uid] ?? inTime;
}

export function taskStatus(call: SignedInCall, task: Task): number {
  return statusBetween(call, task, doneAt(call, task) !== undefined);
}

/** Where work stands that has a start and an end. */
export function statusBetween({ portal }: SignedInCall, { start, end }: Pick<Task, "start" | "end">, isDone: boolean) {
  const now = portal.now() / 1000;
  // Asked before the dates, so that a finished task stays completed after its end.
  if (isDone) return COMPLETED;
  if (now < start) return UPCOMING;
  return now > end ? EXPIRED : PENDING;
}

function getTasks(call: SignedInCall): PortalReply {
  const wanted = call.query("status");
  const records = tasksOf(call)
    .filter(({ subskill }) => subskill === call.query("cid"))
    .map((task) => recordOf(task, taskStatus(call, task)));
  // Without a wanted status, the tasks of the sub-skill are returned whatever their state.
  return json(records.filter(({ task_status }) => !wanted || String(task_status) === wanted));
}

function recordOf({ nid, title, workout, activity, start, end }: Task, task_status: number): TaskRecord {
  // Times are in seconds but Date takes milliseconds. The result reads day/month/year, in the
  // server's time zone.
  const date = (time: number) => new Date(time * 1000).toLocaleDateString("en-GB");
  return {
    task_id: nid,
    task_title: title,
    task_type: workout ? "wv" : "ta",
    resource_id: workout,
    quiz_id: activity,
    task_status,
    startdate: date(start),
    enddate: date(end),
    endtime: new Date(end * 1000).toTimeString().slice(0, 5),
  };
}

function completeTask(call: SignedInCall): PortalReply {
  const task = tasksOf(call).find(({ nid }) => nid === call.body.nid);
  if (!task) return status(404);
  const state = taskStatus(call, task);
  if (state === EXPIRED || state === UPCOMING) return status(409);
  // A task that is done already keeps its first time, and the answer is the same.
  if (state === PENDING) call.account.tasksDone[task.nid] = secondsNow(call.portal);
  return json([true]);
}
