import "../../shell/header.css";
import "./templates/resource.hbs";
import "./resource.css";
import { CONTROLLER } from "../../core/controller";
import { byId, whenTapped } from "../../core/dom";
import { renderTemplate } from "../../core/templates";
import { closeRightMenu } from "../../shell/right-menu";
import type { ResourceOpenParams } from "./params";
import type { ResourceView } from "./resource-view";

/** Fills the page with the item's title bar and an empty place for a player. */
export function drawPage(screen: ResourceView, params: ResourceOpenParams, title: string): void {
  // A notification leads to one item, not into its module.
  const isAlone = CONTROLLER.getVariable("notificationType") === "action";
  renderTemplate("resource", { title, isAlone }, "body", true);
  whenTapped(".res-back-icon", () => CONTROLLER.onBack());
  whenTapped(".res-prev-icon", () => screen.prevResource(params));
  whenTapped(".res-next-icon", () => screen.nextResource(params));
  whenTapped("#right-menu-reportissue", () => Platform.reportIssue());
  byId("video-menu-icon")?.addEventListener("click", () => byId("right-menu-wrapper")?.classList.toggle("hidden"));
  byId("wrapper")?.addEventListener("click", closeRightMenu);
}
