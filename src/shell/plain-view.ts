import { CONTROLLER } from "../core/controller";
import { byId, hide } from "../core/dom";
import { withProgress } from "../core/progress";
import { isGeneric } from "../edition/edition";
import { platformView } from "./platform-view";

/** A screen that leads only back: its header holds Back and the title, and it has no tabs. */
export class PlainView<P = void> extends platformView<P> {
  override renderHeader(params: P): void {
    super.renderHeader(params);
    hide("#search_wrapper, #right-menu-icon");
  }

  override renderFooter(): void {
    byId("footer_wrapper")?.replaceChildren();
  }

  /** For a content that waits for the portal: the last screen's goes at once, and this one comes if it is still wanted. */
  protected drawWithProgress(text: string, draw: () => void): void {
    byId("content_wrapper")?.replaceChildren();
    withProgress(text, () => {
      if (CONTROLLER.activeView === this) draw();
    });
  }

  override onBack(): void {
    openPreviousView();
  }
}

/** Opens home and forgets where the student came from. */
export function openHome(): void {
  CONTROLLER.loadView("HomePage");
  CONTROLLER.setVariable("previousView", "");
}

/** The same for the More page. The generic home has its rows too, and gets back what it has opened. */
export function openMore(): void {
  const isFromHome = isGeneric() && CONTROLLER.getVariable("previousView") === "HomePage";
  CONTROLLER.loadView(isFromHome ? "HomePage" : "RightMenu");
  CONTROLLER.setVariable("previousView", "");
}

/** Screens that can be opened again as they were, by their name alone. */
const WAYS_BACK = ["RightMenu", "MyPoints", "Championship", "Vizi"] as const;

/** Opens the screen that `previousView` names, else home, and forgets it. */
export function openPreviousView(): void {
  const previous = CONTROLLER.getVariable("previousView");
  if (previous === "Weeks") CONTROLLER.loadView("Weeks", CONTROLLER.getVariable("activeModule"));
  else CONTROLLER.loadView(WAYS_BACK.find((name) => name === previous) ?? "HomePage");
  CONTROLLER.setVariable("previousView", "");
}
