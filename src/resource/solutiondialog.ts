import { openDialog } from "../core/dialogs";
import { orientation } from "../core/dom";
import { state } from "../core/state";
import { backFromSolution } from "../shell/solution";

/**
 * Opens a place above the quiz for the video or document that explains an answer. `content`: what stands there at once.
 * The phone may be turned meanwhile.
 */
export function showSolutionDialog(content = ""): void {
  openDialog({
    id: "solution_dialog",
    className: "full",
    content: `<div id="solution_embed_wrapper" class="resource">${content}</div>`,
    // The reader of documents has its own.
    cross: content !== "",
    onGone: () => {
      if (state.SOLUTION_EMBED) backFromSolution();
    },
  });
  state.SOLUTION_LANDSCAPE = orientation() === "landscape";
  state.SOLUTION_EMBED = true;
  Platform.setDeviceOrientation("remove");
}
