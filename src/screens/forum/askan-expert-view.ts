import "./templates/askanexpert_header.hbs";
import "./forum.css";
import { CONTROLLER } from "../../core/controller";
import { byId } from "../../core/dom";
import { guarded } from "../../core/log";
import { ifOnline } from "../../core/online";
import { withProgress } from "../../core/progress";
import { state } from "../../core/state";
import { renderTemplate } from "../../core/templates";
import { View } from "../../core/view";
import { ASKANEXPERT_TITLE } from "../../edition/messages";
import { switches } from "../../edition/switches";
import { hideChatWidget } from "../../widgets/chat";
import type { AttachSheet } from "../../widgets/picture";
import "../../widgets/posts/post-markup";

export const ATTACH_SHEET: AttachSheet = {
  id: "attach_content_wrapper",
  sources: [
    { id: "take_picture_wrapper", text: "TAKE PICTURE", source: "camera" },
    { id: "attach_image_wrapper", text: "UPLOAD FROM GALLERY", source: "gallery" },
  ],
};

/** The base of both forums' screens. They need the network, and have neither menus nor tabs at the bottom. */
export abstract class AskanExpertView<P = void> extends View<P> {
  override render(params: P): void {
    hideChatWidget();
    this.renderHeader();
    byId("footer_wrapper")?.replaceChildren();
    // What the last screen showed would stay under this header, and take taps, when the portal gives nothing.
    contentArea()?.replaceChildren();
    ifOnline(() => this.renderContent(params));
    guarded("trackScreen", () => Client.trackScreen("ask an expert"));
  }

  /** Inside a sub-skill's screen the header of that stays. */
  renderHeader(): void {
    if (state.RENDER_FORUM_HEADERFILE === "true" || !activeSubskill()) {
      renderTemplate("askanexpert_header", { title: this.getTitle() }, "#header_wrapper", true);
    } else if (switches.TASK_ENABLED === "true") {
      byId("task_list_wrapper")?.remove();
    }
  }

  abstract renderContent(params: P): void;

  getTitle(): string {
    return ASKANEXPERT_TITLE;
  }
}

/** The sub-skill in whose screen the forum stands; "" when it stands alone. */
export function activeSubskill(): string {
  return CONTROLLER.getVariable("activecourseid") ?? "";
}

/** What the forum draws into, and what scrolls. */
export function contentArea(): HTMLElement | null {
  return (activeSubskill() && byId("chapter_content_wrapper")) || byId("content_wrapper");
}

/** Runs what a tap asks of the portal under the phone's indicator, or tells that it needs the network. */
export function askPortal(work: () => void, progress = "Loading..."): void {
  ifOnline(() => withProgress(progress, work));
}

/** Draws a template in place of the forum's content, from its top. */
export function drawContent(template: string, context: object): void {
  const area = contentArea();
  if (!area) return;
  renderTemplate(template, context, `#${area.id}`, true);
  area.scrollTop = 0;
}
