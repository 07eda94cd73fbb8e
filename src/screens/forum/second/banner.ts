import { CONTROLLER } from "../../../core/controller";
import { byId } from "../../../core/dom";
import { contentArea } from "../askan-expert-view";

/** The header is clear while the list stands at its very top, and a solid bar once the banner slides under it. */
export function followBanner(): void {
  if (contentArea()?.scrollTop) hideBanner();
  else showBanner();
}

function showBanner(): void {
  CONTROLLER.setVariable("scrollpostiontop", "");
  document.querySelector(".forum_bar")?.classList.add("over_banner");
}

function hideBanner(): void {
  CONTROLLER.setVariable("scrollpostiontop", "true");
  document.querySelector(".forum_bar")?.classList.remove("over_banner");
}

/** Scrolls until the tabs stand under the header. A list that is drawn anew keeps that place. */
export function scrollPastBanner(): void {
  const [area, banner, tabs] = [contentArea(), byId("forum_banner"), byId("forum_tabs")];
  if (!area || !banner || !tabs) return;
  area.scrollTop = banner.offsetHeight - (Number.parseFloat(getComputedStyle(tabs).top) || 0);
  hideBanner();
}
