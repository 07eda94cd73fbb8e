import { CONTROLLER } from "../core/controller";
import { byId } from "../core/dom";
import { state } from "../core/state";
import { edition } from "../edition/edition";
import { platformView } from "./platform-view";

/** The element below a sub-skill's tabs. It scrolls, and is a new one for every tab. */
export const PANEL = "#chapter_content_wrapper";

/** A screen that stands in `PANEL`: header and tabs stay those of the sub-skill. */
export class PanelView<P = void> extends platformView<P> {
  override renderHeader(): void {}

  override renderFooter(): void {
    byId("footer_wrapper")?.replaceChildren();
  }

  override onBack(): void {
    leaveSubskill();
  }
}

/** Opens the list from which the sub-skill was chosen. */
export function leaveSubskill(): void {
  const catid = CONTROLLER.getVariable("activecatid") ?? "";
  state.SCROLL_POSITION = "";
  CONTROLLER.setVariable("activecourseid", "");
  if (CONTROLLER.getVariable("previousView") === "SubscribedCategories") {
    CONTROLLER.loadView("SubscribedCategories", catid);
  } else if (edition.PROJECT_TITLE === "Zolvane") {
    CONTROLLER.loadView("Weeks", CONTROLLER.getVariable("activeModule"));
  } else if (catid) {
    CONTROLLER.loadView("Category", catid);
  } else {
    CONTROLLER.loadView("HomePage");
  }
}
