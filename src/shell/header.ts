import "./templates/header.hbs";
import "./header.css";
import { CONTROLLER } from "../core/controller";
import { all, byId, hide, show, whenFocusLeaves } from "../core/dom";
import { cleanStrictly } from "../core/markup";
import { whenOnline } from "../core/online";
import { renderTemplate } from "../core/templates";
import { edition } from "../edition/edition";
import { CATEGORY_PAGE_TITLE, NOTES_TITLE } from "../edition/messages";
import { switches } from "../edition/switches";
import { getGroupImage } from "./group-logo";
import type { platformView } from "./platform-view";
import { onResetPasswordClick, onUserUpgradeClick, resetApp } from "./reset";
import { hideRightMenu, onRightMenuClick } from "./right-menu";
import { onSearchClick, search } from "./search";
import { foreceSync, refresh, refreshBatches } from "./sync";

interface HeaderContext {
  title?: string;
  /** A teacher reviews: there is a place for the countdown. */
  reviewer?: boolean;
  /** Arrows to the previous and the next item; the screen binds them. */
  enable_navigation?: boolean;
}

/** The common header with its actions. */
export function renderHeader<P>(screen: platformView<P>, params: P): void {
  const title = screen.getTitle(params);
  drawHeader({ title });
  if (title === CATEGORY_PAGE_TITLE) hide("#back, #right-menu-notes");
  if (title === NOTES_TITLE) hide("#right-menu-icon, #search_wrapper");
  if (switches.REPORT_ISSUE_ENABLED === "true") show("#right-menu-reportissue");
  if (switches.SHOW_GROUP_LOGO === "true" && title === edition.COURSE_PAGE_TITLE) getGroupImage();
  bindHeader(screen);
}

/** The header alone, for screens that choose its icons themselves. */
export function drawHeader(context: HeaderContext = {}): void {
  renderTemplate("header", context, "#header_wrapper", true);
}

/** Gives the header that stands another title, as markup. */
export function setHeaderTitle(title: string): void {
  for (const heading of all("#header_wrapper .title_text")) heading.innerHTML = cleanStrictly(title);
}

let bodyTaps = new AbortController();

/** Gives the header that stands its actions, and the page its taps on `onBodyClick`, in place of an earlier screen's. */
function bindHeader(screen: platformView<unknown>): void {
  document.querySelector<HTMLElement>("#header_wrapper header")?.addEventListener("click", (event) => {
    const button = event.target instanceof Element ? event.target.closest("button") : null;
    if (button) ACTIONS[button.id]?.(event);
  });
  byId("search_text")?.addEventListener("keydown", ({ key }) => {
    if (key === "Enter") search();
  });
  whenFocusLeaves("#right-menu-wrapper", hideRightMenu);
  bodyTaps.abort();
  bodyTaps = new AbortController();
  document.body.addEventListener("click", (event) => screen.onBodyClick(event), { signal: bodyTaps.signal });
}

/** By the button's id. Some of these buttons only come with a screen that adds them to the menu. */
const ACTIONS: Record<string, (event: MouseEvent) => void> = {
  "right-menu-icon": onRightMenuClick,
  notifications: () => CONTROLLER.loadView("Notifications"),
  search_icon: onSearchClick,
  sync_wrapper: refresh,

  "right-menu-blog": whenOnline(() => CONTROLLER.loadView("MyBlogs")),
  "right-menu-notes": () => CONTROLLER.loadView("NotesList"),
  "right-menu-reset-password": whenOnline(onResetPasswordClick),
  "right-menu-dashboard": () => CONTROLLER.loadView("Dashboard"),
  right_menu_force_sync: foreceSync,
  "right-menu-delete-db": resetApp,
  "right-menu-info": () => CONTROLLER.loadView("InfoList"),
  "right-menu-reportissue": () => Platform.reportIssue(),

  menu: () => {
    const isHidden = byId("dashboard_menu")?.classList.toggle("hidden");
    byId("dashboard_menu")?.classList.toggle("activeDasboardMenu", !isHidden);
  },
  dashboard_menu: () => CONTROLLER.loadView("Dashboard"),
  "right-menu-notifications": () => CONTROLLER.loadView("Notifications"),
  "right-menu-choose-class": () => CONTROLLER.loadView("ChooseClass"),
  "right-menu-peersync": onPeerSyncClick,
  "right-menu-refreshBatch": whenOnline(refreshBatches),
  "right-menu-refresh": refresh,
  "right-menu-upgrade-user": onUserUpgradeClick,
  "right-menu-webinar": whenOnline(() => CONTROLLER.loadView("Webinar")),
};

function onPeerSyncClick(): void {
  CONTROLLER.loadView("Sync");
}
