import "./tasks.css";
import { byId, hide } from "../../core/dom";
import { drawHeader } from "../../shell/header";
import { PANEL, PanelView } from "../../shell/panel-view";

/** The base of the task screens. They stand below a sub-skill's tabs, or else under a header of their own. */
export class TaskView extends PanelView {
  protected standsAlone = false;

  override getTitle(): string {
    return "Tasks";
  }

  override renderHeader(): void {
    this.standsAlone = !document.querySelector(PANEL);
    if (!this.standsAlone) return;
    const panel = Object.assign(document.createElement("div"), { id: PANEL.slice(1) });
    byId("content_wrapper")?.replaceChildren(panel);
    drawHeader({ title: this.getTitle() });
    hide("#right-menu-icon");
  }

  override setCustomStyles(): void {
    hide("#search_wrapper, #sync_wrapper");
  }
}
