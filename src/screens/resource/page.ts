import "../../shell/header.css";
import "./templates/resource.hbs";
import "./resource.css";
import { CONTROLLER } from "../../core/controller";
import { byId, hide, whenFocusLeaves, whenTapped } from "../../core/dom";
import { state } from "../../core/state";
import { renderTemplate } from "../../core/templates";
import type { View } from "../../core/view";
import { hideRightMenu } from "../../shell/right-menu";
import type { ResourceOpenParams } from "./params";
import type { ResourceView } from "./resource-view";
import { showSolutionDialog } from "./solution-dialog";

/** What the title bar leads to. */
interface ItemScreen extends View<ResourceOpenParams> {
  prevResource(params: ResourceOpenParams): void;
  nextResource(params: ResourceOpenParams): void;
}

/** Fills the page with the item's title bar and an empty place for a player. The item before, or its quiz, is over. */
export function drawPage(screen: ItemScreen, params: ResourceOpenParams, title: string): void {
  state.player?.dispose();
  CONTROLLER.activate("Resource", screen);
  CONTROLLER.forgetItem();
  state.resourceMeta = undefined;
  state.RESOURCE_PARAMS = params;
  CONTROLLER.setVariable("activeresourceid", params.resourceid);
  // A notification leads to one item, not into its module.
  const isAlone = CONTROLLER.getVariable("notificationType") === "action";
  renderTemplate("resource", { title, isAlone }, "body", true);
  whenTapped(".res-back-icon", () => CONTROLLER.onBack());
  bindResourceHeaderClick(screen, params);
  whenTapped("#right-menu-reportissue", () => Platform.reportIssue());
  byId("video-menu-icon")?.addEventListener("click", () => byId("right-menu-wrapper")?.classList.toggle("hidden"));
  byId("wrapper")?.addEventListener("click", hideRightMenu);
  whenFocusLeaves("#right-menu-wrapper", hideRightMenu);
}

function bindResourceHeaderClick(screen: ItemScreen, params: ResourceOpenParams): void {
  whenTapped(".res-prev-icon", () => screen.prevResource(params));
  whenTapped(".res-next-icon", () => screen.nextResource(params));
}

export function hideNxtPrvForSingleContent(): void {
  const content = CONTROLLER.getVariable("downloadTaggedContent");
  if (content && Object.keys(content).length > 0) hide(".res-prev-icon, .res-next-icon, #video-menu-icon");
}

/** In place of the player there are a content and a footer, and `button` takes the menu's place. */
export function makeRoom(button = ""): void {
  const page = byId("wrapper");
  page?.classList.remove("resource");
  page?.querySelector(".player")?.remove();
  page?.insertAdjacentHTML("beforeend", `<div id="content_wrapper"></div><div id="footer_wrapper"></div>`);
  const menu = byId("video-menu-icon");
  if (menu) menu.outerHTML = button;
  Platform.setStatusAndNavigationBar(true);
}

/** Makes the place for an item that is no video, and answers its selector: below the title, or above the quiz. */
export function openPlace(screen: ResourceView, params: ResourceOpenParams, title: string): string {
  if (params.solution_embed) {
    showSolutionDialog(`<i class="spinner"></i>`, "plain");
    state.RESOURCE_PARAMS = params;
  } else {
    drawPage(screen, params, title);
    makeRoom();
  }
  return params.solution_embed ? "#solution_embed_wrapper" : "#content_wrapper";
}
