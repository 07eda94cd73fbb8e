import { CONTROLLER } from "../../../core/controller";
import { byId, whenTapped } from "../../../core/dom";
import { state } from "../../../core/state";
import { edition } from "../../../edition/edition";
import type { LearningPathRecord } from "../../../host/contract";
import { isReviewing } from "../../../services/user/reviewer";

/** What the template shows of the student's programmes; one alone is no choice. */
export function chooserContext(paths: LearningPathRecord[], active?: LearningPathRecord): object {
  const chosen = Platform.getPreference("chosenLearningPath").split(",", 2).join();
  return {
    activeLearningPathTitle: active?.program,
    learningpath: paths.length > 1 && paths.map((path) => ({ ...path, isChosen: path.lp_id === chosen })),
  };
}

export function bindChooser(paths: LearningPathRecord[]): void {
  whenTapped("#program_banner", (banner) => showChoices(banner.ariaExpanded !== "true"));
  whenTapped(".choose_program", ({ id }) => {
    const path = paths.find(({ lp_id }) => lp_id === id);
    if (path) choose(path);
  });
}

export function showChoices(isOpen: boolean): void {
  byId("wrapper_for_scroll")?.classList.toggle("show", isOpen);
  const banner = byId("program_banner");
  if (banner) banner.ariaExpanded = String(isOpen);
}

function choose(path: LearningPathRecord): void {
  Platform.setPreference("chosenLearningPath", path.lp_id);
  if (edition.APP_MODE === "Parent") state.FEEDBACK_DIALOG_CLOSED = "";
  if (isReviewing()) state.SHOW_ATTENDANCE_POPUP = true;
  CONTROLLER.loadView("HomePage");
}
