import { CONTROLLER } from "../core/controller";
import { closeDialog } from "../core/dialogs";
import { all, hide, show } from "../core/dom";
import { guarded } from "../core/log";
import { state } from "../core/state";
import { disableZoom } from "../core/zoom";

/** Closes the video or document that shows a question's solution, and gives the screen below it back. */
export function backFromSolution(): "" {
  state.SOLUTION_EMBED = false;
  guarded("backFromSolution", () => state.player?.dispose());
  closeDialog(true);
  const workout = state.QUIZ_RESOURCE_PARAMS;
  if (workout !== "" && workout.resourceid) CONTROLLER.setVariable("activeresourceid", workout.resourceid);
  clearTimeout(state.titleTimer);
  clearInterval(state.FULLSCREENTIMER);
  clearInterval(state.FULLSCREENRESIZETIMER);
  disableZoom();
  Platform.setDeviceOrientation(state.SOLUTION_LANDSCAPE ? "landscape" : "portrait");
  hide(".flipQuestion_endquiz");
  show(".title-overlay-wrapper");
  const title = CONTROLLER.getVariable("resourcetitle");
  if (title) for (const element of all(".title-overlay-inner")) element.textContent = title;
  return "";
}
