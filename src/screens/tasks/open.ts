/*
 * Opens the content of a watch task, with a gate that decides whether a video may play. The gate
 * asks for the status of the video's source, and `checkResourceStatus` turns the answer into a yes
 * or no, sending the student elsewhere or showing a message on a no.
 */
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { onAccessDenied } from "../../core/session";
import { RESOURCE_ERROR } from "../../edition/messages";
import { OBJECT_VIDEO } from "../../edition/words";
import type { Id, Numeric } from "../../host/contract";
import { isSourcePlayable } from "../../shell/source-gate";
import { type VideoGate, watchContent } from "../../shell/task-content";

export function openWatchTask(resourceid: Id, taskid: Id, task_status: Numeric): void {
  const courseid = CONTROLLER.getVariable("activecourseid") ?? "";
  watchContent({ resourceid, courseid, taskid, task_status }, mayPlay);
}

const mayPlay: VideoGate = (params) => {
  const { resourceid, courseid, catid } = params;
  // Wrapped in a function because the preview screen is wanted only if the status turns out to be
  // 401.
  const preview = () => CONTROLLER.loadView("UnsubscribedResource", params);
  return isSourcePlayable({ resourceid, courseid, catid, type: OBJECT_VIDEO }, (status) =>
    checkResourceStatus(status, preview),
  );
};

/** Unlike a lesson, a task tries no new sign-in, and a missing file refuses it. `preview`: what a video shows instead. */
function checkResourceStatus(status: number | undefined, preview: () => void): boolean {
  if (status === 403) onAccessDenied();
  else if (status === 401) preview();
  else if (status !== 200) alert(RESOURCE_ERROR);
  // Only 200 lets the video play. An undefined status, like a 404 or 500, has already led to the
  // error message above.
  return status === 200;
}
