import "../../shell/templates/header.hbs";
import "../../shell/header.css";
import "./peers.css";
import { CONTROLLER } from "../../core/controller";
import { all, byId, hide, whenTapped } from "../../core/dom";
import { guarded } from "../../core/log";
import { state } from "../../core/state";
import { View } from "../../core/view";
import { edition } from "../../edition/edition";

declare module "../../core/state" {
  interface State {
    /** Device name of the peer that was tapped last. */
    CONNECTED_DEVICE?: string;
    /** The template that a page of its own has in place of "header". */
    PEER_HEADER?: string;
  }
}

/** Milliseconds between two looks at who is in reach. */
export const SCAN_TIME = 5000;

/** A screen with the page's header and no tabs, which needs neither a user nor a network. */
class velmorView<P = void> extends View<P> {
  override render(params: P): void {
    this.setbodystyle();
    this.renderHeader(params);
    try {
      this.renderContent(params);
    } finally {
      Client.closeProgressBar();
    }
    this.setCustomStyles();
  }

  /** The content takes all below the header. */
  setbodystyle(): void {
    byId("footer_wrapper")?.replaceChildren();
  }

  renderHeader(_params: P): void {
    this.renderTemplate(state.PEER_HEADER ?? "header", {}, "#header_wrapper", true);
    whenTapped("#back_logo", () => CONTROLLER.onBack());
    whenTapped("#settings_logo", () => Client.showSystemSettings());
  }

  renderContent(params: P): void {
    this.renderBody(params);
  }

  renderBody(params: P): void {
    super.render(params);
  }

  setCustomStyles(): void {}
}

/** The base of the screens that bring content from phone to phone: the header holds their title and no menus. */
export abstract class peerSyncView<P = void> extends velmorView<P> {
  override render(params: P): void {
    guarded(`rendering ${this.getTitle()}`, () => super.render(params));
  }

  override renderHeader(params: P): void {
    super.renderHeader(params);
    if (edition.PROJECT_TITLE !== "velmor") this.showTitle();
    hide("#right-menu-icon, #search_wrapper, #menu");
  }

  abstract getTitle(): string;

  protected showTitle(): void {
    for (const title of all("#header_wrapper .title_text")) title.textContent = this.getTitle();
  }
}

/** Opens the catalog as deep as the student has been in it. */
export function returnToCatalog(): void {
  const catid = CONTROLLER.getVariable("activecatid");
  const courseid = CONTROLLER.getVariable("activecourseid");
  if (!catid) CONTROLLER.loadView("AllSubjects");
  else if (!courseid) CONTROLLER.loadView("Category", catid);
  else CONTROLLER.loadView("Course", courseid);
}
