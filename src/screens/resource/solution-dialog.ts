import "./solution-dialog.css";
import { CONTROLLER } from "../../core/controller";
import { openDialog } from "../../core/dialogs";
import { orientation } from "../../core/dom";
import { state } from "../../core/state";
import { disableZoom } from "../../core/zoom";
import { notePlace } from "./history";

/**
 * Opens a place above the quiz for the item that explains an answer; the phone may be turned meanwhile.
 * What is known of the item below, which may be a video that the quiz has interrupted, comes back with the dialog's end.
 */
export function showSolutionDialog(content = "", look: "resource" | "plain" = "resource"): HTMLElement {
  const { player, RESOURCE_PARAMS, resourceMeta, OBJECT_VIDEO_DETAILS } = state;
  const item = {
    activeresourceid: CONTROLLER.getVariable("activeresourceid"),
    resourcemode: CONTROLLER.getVariable("resourcemode"),
    resourcevvhmode: CONTROLLER.getVariable("resourcevvhmode"),
  };
  const turned = orientation();
  const wasPlaying = player?.isPlaying();
  player?.pauseVideo();
  notePlace();
  state.player = state.resourceMeta = state.OBJECT_VIDEO_DETAILS = undefined;
  Platform.setDeviceOrientation("remove");
  return openDialog({
    id: "solution_dialog",
    className: "full",
    content: `<div id="solution_embed_wrapper" class="${look}">${content}</div>`,
    // The reader of documents has its own.
    cross: content !== "",
    onGone: () => {
      state.player?.dispose();
      state.SCORM_ADAPTER?.LMSCommitFromApp();
      Object.assign(state, { player, RESOURCE_PARAMS, resourceMeta, OBJECT_VIDEO_DETAILS });
      CONTROLLER.setVariables(item);
      disableZoom();
      Platform.setDeviceOrientation(turned);
      if (wasPlaying) player?.playVideo();
    },
  });
}
