import { closeSearch } from "../core/back";
import { byId, hide } from "../core/dom";
import { checkNotifications } from "./notifications";

/** Opens the header's menu, or closes it. */
export function onRightMenuClick(event: MouseEvent): void {
  closeSearch();
  hide("#question_list_wrapper");
  byId("question_filter_overlay")?.remove();
  const closed = byId("right-menu-wrapper")?.classList.toggle("hidden");
  byId("right-menu-icon")?.classList.toggle("right-menu-selected", !closed);
  checkNotifications();
  // The tap must not reach the page, which would close the menu at once.
  event.stopPropagation();
}

/** A tap on the page closes the menu, unless it was meant for the video; so does a keyboard that goes on. */
export function hideRightMenu({ target }: Event): void {
  if (target instanceof Element && target.closest("video, #video-menu-icon")) return;
  hide("#right-menu-wrapper");
  byId("right-menu-icon")?.classList.remove("right-menu-selected");
}
