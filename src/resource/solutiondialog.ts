import { CONTROLLER } from "../core/controller";
import { openDialog } from "../core/dialogs";
import { orientation } from "../core/dom";
import { state } from "../core/state";
import { disableZoom } from "../core/zoom";

/** What the blackboard tells of the item on screen. */
const ITEM_VARIABLES = ["activeresourceid", "resourcemode", "resourcevvhmode"];

/**
 * Opens a place above the quiz for the video or document that explains an answer; the phone may be turned meanwhile.
 * What is known of the item below, which may be a video that the quiz has interrupted, comes back with the dialog's end.
 */
export function showSolutionDialog(content = ""): HTMLElement {
  const { player, RESOURCE_PARAMS, resourceMeta, OBJECT_VIDEO_DETAILS } = state;
  const variables = ITEM_VARIABLES.map((name) => [name, CONTROLLER.getVariable(name)] as const);
  const turned = orientation();
  const wasPlaying = player?.isPlaying();
  player?.pauseVideo();
  state.player = undefined;
  Platform.setDeviceOrientation("remove");
  return openDialog({
    id: "solution_dialog",
    className: "full",
    content: `<div id="solution_embed_wrapper" class="resource">${content}</div>`,
    // The reader of documents has its own.
    cross: content !== "",
    onGone: () => {
      state.player?.dispose();
      Object.assign(state, { player, RESOURCE_PARAMS, resourceMeta, OBJECT_VIDEO_DETAILS });
      for (const [name, value] of variables) CONTROLLER.setVariable(name, value);
      disableZoom();
      Platform.setDeviceOrientation(turned);
      if (wasPlaying) player?.playVideo();
    },
  });
}
