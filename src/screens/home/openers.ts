import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { all } from "../../core/dom";
import { ifOnline, whenOnline } from "../../core/online";
import { withProgress } from "../../core/progress";
import { resetApplication } from "../../core/session";
import { INVITE_MAIL_FORMAT } from "../../edition/addresses";
import { edition } from "../../edition/edition";
import type { HomeTile, Opener } from "../../edition/home";
import { NO_TESTS_AVAILABLE, USER_SUBSCRIPTION_ERROR } from "../../edition/messages";
import { switches } from "../../edition/switches";
import { activeGroup } from "../../services/catalog/groups";
import { getTestCollection } from "../../services/quiz/series";
import { storedProfile } from "../../services/user/profile";
import { onResetPasswordClick, onUserUpgradeClick, resetApp } from "../../shell/reset";
import { isGranted } from "../../shell/series";
import { loadSigninPage } from "../../shell/signout";
import { renderMyBadges, renderMyprofileView, renderScoreCard } from "../../shell/student";
import { foreceSync, refreshBatches, refreshLogin, updateContent } from "../../shell/sync";
import { openGames } from "./games";
import { renderTeacherLoginView } from "./review";

/** What tiles, rows and menu entries run, on both home pages and on the More page. */
export const OPENERS: Record<Opener, () => void> = {
  renderWeeks: () => CONTROLLER.loadView("Weeks"),
  renderDashboardWeeks: () => CONTROLLER.loadView("DashboardWeeks"),
  renderMyProgress: whenSubscribed("my_progress", () =>
    CONTROLLER.loadView(edition.PROJECT_TITLE === "Zolvane" ? "DashboardWeeks" : "Dashboard"),
  ),
  renderSubSkillStatus: () => CONTROLLER.loadView("SubSkillStatus"),
  renderMyActivities: whenOnline(whenSubscribed("my_activities", () => CONTROLLER.loadView("MyActivities", "0"))),
  renderTestCollection: whenSubscribed("test_collection", whenOnline(renderTestCollection)),
  renderChampionship: whenOnline(() => {
    Client.showProgressBar("Loading");
    CONTROLLER.loadView("Championship");
  }),
  renderChallengeTab: openGames,
  renderRaduzView: () => CONTROLLER.loadView("Raduz"),
  renderViziView: whenOnline(() => CONTROLLER.loadView("Vizi")),
  renderSkillAtHome: whenOnline(() => CONTROLLER.loadView("SkillAtHome")),
  renderEcourseView: whenOnline(() => CONTROLLER.loadView("Dadiz")),

  renderAskanExpertView,
  renderMyBlogs: whenOnline(whenSubscribed("blogs", () => CONTROLLER.loadView("MyBlogs"))),
  renderWebinar: whenOnline(() => {
    Client.showProgressBar("Loading");
    CONTROLLER.loadView("Webinar");
  }),
  renderNotificationView: whenSubscribed("announcements", () => CONTROLLER.loadView("Notifications", "announcements")),
  renderProgramSchedule: whenOnline(() => CONTROLLER.loadView("ProgramSchedule")),
  renderMidTermReports: () => CONTROLLER.loadView("MidTermReports"),
  renderFaqView: whenOnline(() => CONTROLLER.loadView("UserFaq")),
  renderHelp: whenOnline(() => CONTROLLER.loadView("Help")),
  renderGlossaryView: whenOnline(() => CONTROLLER.loadView("Glossary")),
  renderDownloadsView: whenOnline(() => CONTROLLER.loadView("Downloads")),

  renderMyprofileView: whenOnline(renderMyprofileView),
  renderScoreCard: whenOnline(renderScoreCard),
  renderMyBadges: whenOnline(renderMyBadges),
  renderCertificateView: whenOnline(() => CONTROLLER.loadView("UserCertificate")),
  renderRedeemPage: () => CONTROLLER.loadView("Redeem"),
  renderChangePasswordView: () => CONTROLLER.loadView("ChangePassword"),
  onResetPasswordClick: whenOnline(onResetPasswordClick),
  onUserUpgradeClick,
  renderTeacherLoginView,

  renderSyncView: () => CONTROLLER.loadView("Sync"),
  foreceSync,
  refreshLogin: () => withProgress("Loading", refreshLogin),
  refreshBatches: whenOnline(refreshBatches),
  updateContent,
  renderInvite,
  reportIssue: () => Platform.reportIssue(),
  resetApp,
  resetApplication,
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

/** The action of a tile that is closed to a user without any subscription. */
function whenSubscribed(tile: string, run: () => void): () => void {
  return () => (all(".access_disabled").some(({ id }) => id === tile) ? alert(USER_SUBSCRIPTION_ERROR) : run());
}

function renderAskanExpertView(): void {
  if (switches.DISPLAY_CATEGORY_SPECIFIC_COURSES === "false") CONTROLLER.setVariable("globalforum", "true");
  ifOnline(whenSubscribed("forum", () => CONTROLLER.loadView("ForumTopics")));
}

/** A single collection opens at once. */
function renderTestCollection(): void {
  withProgress("Loading", () => {
    const collections = getTestCollection(activeGroup());
    if (!isGranted(collections)) return;
    if (collections.length === 0) alert(NO_TESTS_AVAILABLE);
    else if (collections.length > 1) CONTROLLER.loadView("TestCollection", collections);
    else {
      CONTROLLER.setVariable("skip_testcollection", "true");
      CONTROLLER.loadView("TestSeriesSelection", collections[0]);
    }
  });
}

function renderInvite(): void {
  const name = storedProfile()?.first_name ?? "";
  Platform.share("Zolvane Link", `${INVITE_MAIL_FORMAT}\n -${name}`);
}
