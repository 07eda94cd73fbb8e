import "./templates/generic_homepageheader.hbs";
import { CONTROLLER } from "../../../core/controller";
import { all, byId, whenTapped } from "../../../core/dom";
import type { ProfileRecord } from "../../../core/records";
import { state } from "../../../core/state";
import { renderTemplate } from "../../../core/templates";
import { edition } from "../../../edition/edition";
import { HOMEPAGEHEADERDATA, type HomeMenuEntry } from "../../../edition/home";
import { PARENT_MENU } from "../../../edition/parent";
import { REVIEWER_TIMER_COUNTDOWN } from "../../../edition/words";
import { getUserInfo, getUserInfoOffline, storedProfile } from "../../../services/user/profile";
import { isReviewing } from "../../../services/user/reviewer";
import { bindEntries } from "../openers";
import { reviewerTimer } from "../review";
import { showChoices } from "./chooser";

/** Milliseconds for which a tapped row is seen before the menu goes. */
const TAP_TIME = 100;

/** The bar with the title, the countdown of a review and the bell, and the menu that slides in from the left. */
export function renderHeader(): void {
  const profile = ownProfile();
  const reviewer = isReviewing();
  if (reviewer && !state.REVIEWTIMERID) reviewerTimer(REVIEWER_TIMER_COUNTDOWN * 60_000);
  if (edition.APP_MODE === "Parent") HOMEPAGEHEADERDATA.data = PARENT_MENU;

  const user = { first_name: profile?.first_name, username: state.OBJECT_USER_DATA?.username };
  renderTemplate("generic_homepageheader", { ...HOMEPAGEHEADERDATA, ...user, reviewer }, "#header_wrapper", true);
  whenTapped("#notifications", () => CONTROLLER.loadView("Notifications"));
  whenTapped("#menu", showMenu);
  bindMenu(HOMEPAGEHEADERDATA.data);
}

/** As it was last kept, else from the portal. */
function ownProfile(): ProfileRecord | undefined {
  if (!getUserInfoOffline(state.OBJECT_USER_ID)) getUserInfo(state.OBJECT_USER_NAME);
  return storedProfile();
}

function bindMenu(entries: HomeMenuEntry[]): void {
  const rows = all(".homemenu_li");
  bindEntries(".homemenu_li", entries);
  whenTapped(".homemenu_li", (row, event) => {
    row.style.background = edition.HOME_MENU_CLICK_COLOR ?? "#085790";
    if (!closesMenu(entries[rows.indexOf(row)])) event.stopPropagation();
  });
  whenTapped("#dashboard_menuli, #dashboard_menu_overlay", () => setTimeout(hideMenu, TAP_TIME));
  byId("dashboard_menuli")?.addEventListener("keydown", ({ key }) => key === "Escape" && hideMenu());
}

/** Most rows open another screen or a dialog, and leave the menu as it is. */
function closesMenu({ onclick = "" }: { onclick?: string }): boolean {
  return edition.APP_MODE === "Parent" || ["updateContent", "foreceSync", "refreshLogin"].includes(onclick);
}

export function isMenuOpen(): boolean {
  return all(".activeDasboardMenu").length > 0;
}

function showMenu(): void {
  for (const row of all(".homemenu_li")) row.style.removeProperty("background");
  showChoices(false);
  slideMenu(true);
  byId("close_menu")?.focus();
}

export function hideMenu(): void {
  if (!isMenuOpen()) return;
  slideMenu(false);
  byId("menu")?.focus();
}

/** While the menu is open, nothing behind its veil can be reached, not by the keyboard either. */
export function slideMenu(isOpen: boolean): void {
  const menu = byId("dashboard_menuli");
  menu?.classList.toggle("activeDasboardMenu", isOpen);
  menu?.toggleAttribute("inert", !isOpen);
  for (const part of all("#home_header, #content_wrapper, #footer_wrapper")) part.toggleAttribute("inert", isOpen);
  byId("menu")?.setAttribute("aria-expanded", String(isOpen));
}
