import { CONTROLLER } from "../core/controller";
import { byId, hide } from "../core/dom";
import { isGeneric } from "../edition/edition";
import { switches } from "../edition/switches";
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

  override onBack(): void {
    openPreviousView();
  }
}

export function openHome(): void {
  CONTROLLER.loadView("HomePage");
}

/** Opens the More page. The generic home has its rows too, and gets back what it has opened. */
export function openMore(): void {
  const isFromHome = isGeneric() && CONTROLLER.getVariable("previousView") === "HomePage";
  CONTROLLER.loadView(isFromHome ? "HomePage" : "RightMenu");
}

/** Back from a first screen: home, or out of an app that has none. */
export function openHomeOrClose(): void {
  if (switches.HOME_PAGE_ENABLED === "true") CONTROLLER.loadView("HomePage");
  else Platform.closeApplication();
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
