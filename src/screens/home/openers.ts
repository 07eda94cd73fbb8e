import { CONTROLLER } from "../../core/controller";
import { all } from "../../core/dom";
import { whenOnline } from "../../core/online";
import { state } from "../../core/state";
import { INVITE_MAIL_FORMAT } from "../../edition/addresses";
import type { HomeTile, Opener } from "../../edition/home";
import { getUserInfoOffline } from "../../services/user/profile";
import { resetApp } from "../../shell/reset";
import { loadSigninPage } from "../../shell/signout";
import { renderMyBadges, renderMyprofileView } from "../../shell/student";
import { openGames } from "./games";

/** What tiles, rows and menu entries run, on both home pages and on the More page. */
export const OPENERS: Record<Opener, () => void> = {
  renderWeeks: () => CONTROLLER.loadView("Weeks"),
  renderDashboardWeeks: () => CONTROLLER.loadView("DashboardWeeks"),
  renderChampionship: whenOnline(() => {
    Client.showProgressBar("Loading");
    CONTROLLER.loadView("Championship");
  }),
  renderChallengeTab: openGames,
  renderRaduzView: () => CONTROLLER.loadView("Raduz"),
  renderViziView: whenOnline(() => CONTROLLER.loadView("Vizi")),
  renderWebinar: whenOnline(() => {
    Client.showProgressBar("Loading");
    CONTROLLER.loadView("Webinar");
  }),
  renderProgramSchedule: whenOnline(() => CONTROLLER.loadView("ProgramSchedule")),
  renderMidTermReports: () => CONTROLLER.loadView("MidTermReports"),
  renderNotificationView: () => CONTROLLER.loadView("Notifications", "announcements"),
  renderFaqView: whenOnline(() => CONTROLLER.loadView("UserFaq")),

  renderMyprofileView: whenOnline(renderMyprofileView),
  renderMyBadges: whenOnline(renderMyBadges),
  renderRedeemPage: () => CONTROLLER.loadView("Redeem"),
  renderChangePasswordView: () => CONTROLLER.loadView("ChangePassword"),

  renderInvite,
  updateContent: () => Platform.updateContent(),
  reportIssue: () => Platform.reportIssue(),
  resetApp,
  loadSigninPage,
};

/** Gives each element that the selector finds the tap of the entry that it was drawn from. */
export function bindEntries(selector: string, entries: HomeTile[]): void {
  for (const [index, element] of all(selector).entries()) {
    const entry = entries[index];
    element.addEventListener("click", () =>
      entry.onclick ? OPENERS[entry.onclick]() : CONTROLLER.loadView(entry.view),
    );
  }
}

function renderInvite(): void {
  const name = getUserInfoOffline(state.OBJECT_USER_ID)?.[0]?.first_name ?? "";
  Platform.share("Zolvane Link", `${INVITE_MAIL_FORMAT}\n -${name}`);
}
