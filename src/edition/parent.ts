import type { HomeMenuEntry, HomeTile } from "./home";

// In the parents' app these take the place of the home page's tiles and of its menu.

export const PARENT_TILES: HomeTile[] = [
  { text: "My Progress", icon: "../images/button-progress.png", onclick: "renderDashboardWeeks" },
  {
    text: "Announcements",
    icon: "../images/button-announcement.png",
    id: "announcements",
    onclick: "renderNotificationView",
  },
  { text: "FAQ", icon: "../images/button-faq.png", onclick: "renderFaqView" },
  { text: "My Badges", icon: "../images/button-badges.png", onclick: "renderMyBadges" },
  { text: "My Points", icon: "../images/button-mypoints.png", view: "MyPoints" },
  { text: "Mid-Term Reports", icon: "../images/button-reports.png", onclick: "renderMidTermReports" },
  { text: "Report Issue", icon: "../images/button-report_issue.png", onclick: "reportIssue" },
  { text: "Skill At Home", icon: "../images/button_skill_at_home.png", onclick: "renderSkillAtHome" },
  { text: "Program Schedule", icon: "../images/button_program.png", onclick: "renderProgramSchedule" },
  { text: "Sub-Skill Status", icon: "../images/button-sub_skill.png", onclick: "renderSubSkillStatus" },
];

export const PARENT_MENU: HomeMenuEntry[] = [
  { text: "Force Sync", id: "force_sync", icon: "../platform/images/sync.png", onclick: "foreceSync" },
  { text: "Reset App", id: "rest_app", icon: "../images/reset_img.png", onclick: "resetApp" },
  { text: "Report Issue", id: "report_issue", icon: "../images/report_issue.png", onclick: "reportIssue" },
  { text: "About Us", id: "about_us", icon: "../images/logo_small_white.png", view: "InfoList" },
  { text: "Logout", id: "Logout", icon: "../images/logout.png", onclick: "loadSigninPage" },
];
