import { hide, show } from "../../core/dom";
import { state } from "../../core/state";
import { switches } from "../../edition/switches";
import { getSyncStatus } from "../../shell/sync";

/** The user has one skill, which then stands in the place of the list of skills. */
export function isOnlySkill(): boolean {
  return state.CATEGORY_COUNT === 1 && switches.CHECK_CATEGORY_COUNT === "true";
}

export function hasHomePage(): boolean {
  return switches.HOME_PAGE_ENABLED === "true";
}

/**
 * The header's icons and menu rows above a list of sub-skills. `isTop`: no list of skills comes before it, so it has
 * what that one would offer. Above an empty list there is nothing to search or to sync.
 */
export function arrangeHeader(isTop: boolean, isEmpty: boolean): void {
  getSyncStatus();
  if (isTop) {
    show("#notifications", !hasHomePage());
    show("#back", hasHomePage());
    show("#right-menu-dashboard", switches.DASHBOARD_ENABLE === "true");
    show("#right-menu-blog", switches.BLOGS_ENABLE === "true");
  }
  if (isEmpty) hide("#search_wrapper, #sync_wrapper, #notifications, #right-menu-blog, #right-menu-notes");
}
