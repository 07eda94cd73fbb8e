import { noteTaskOpened } from "../../services/task/task-service";
import type { ResourceOpenParams } from "./params";

/** An item that was opened as a task has done that task. */
export function updateTask({
  mode,
  taskid,
  task_status,
}: Pick<ResourceOpenParams, "mode" | "taskid" | "task_status">): void {
  if (mode === "task") noteTaskOpened(taskid, task_status);
}
