import { CONTROLLER } from "../../../core/controller";
import { byId } from "../../../core/dom";
import { contentArea } from "../askan-expert-view";

/** The header is clear while the list stands at its very top, and a solid bar once the banner slides under it. */
export function followBanner(isCollapsed = (contentArea()?.scrollTop ?? 0) > 0): void {
  CONTROLLER.setVariable("scrollpostiontop", isCollapsed ? "true" : "");
  document.querySelector(".forum_bar")?.classList.toggle("over_banner", !isCollapsed);
}

/** Scrolls the banner away, so that the tabs stand under the header. */
export function hideBanner(): void {
  const [area, banner, tabs] = [contentArea(), byId("forum_banner"), byId("forum_tabs")];
  if (!area || !banner || !tabs) return;
  area.scrollTop = banner.offsetHeight - (Number.parseFloat(getComputedStyle(tabs).top) || 0);
  followBanner(true);
}
