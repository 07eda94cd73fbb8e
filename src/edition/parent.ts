/*
 * Two ordered lists of plain data. Tiles taken from FAMILY_TILES are the same objects that home
 * holds, so a change made there shows here too, while the tiles written out here belong to this
 * list alone. Their onclick is a handler's name as text, not a function.
 */
import { FAMILY_TILES, type HomeMenuEntry, type HomeTile } from "./home";

// In the parents' app these take the place of the home page's tiles and of its menu.

export const PARENT_TILES: HomeTile[] = [
  FAMILY_TILES.progress,
  FAMILY_TILES.announcements,
  FAMILY_TILES.faq,
  FAMILY_TILES.badges,
  FAMILY_TILES.points,
  FAMILY_TILES.reports,
  { text: "Report Issue", icon: "../images/button-report_issue.png", onclick: "reportIssue" },
  { text: "Skill At Home", icon: "../images/button_skill_at_home.png", onclick: "renderSkillAtHome" },
  FAMILY_TILES.schedule,
  { text: "Sub-Skill Status", icon: "../images/button-sub_skill.png", onclick: "renderSubSkillStatus" },
];

/**
 * An entry carries either onclick or view: "About Us" names the screen "InfoList", a key of
 * VIEWCONFIG, and the others name a handler.
 */
export const PARENT_MENU: HomeMenuEntry[] = [
  { text: "Force Sync", id: "force_sync", icon: "../platform/images/sync.png", onclick: "foreceSync" },
  { text: "Reset App", id: "rest_app", icon: "../images/reset_img.png", onclick: "resetApp" },
  { text: "Report Issue", id: "report_issue", icon: "../images/report_issue.png", onclick: "reportIssue" },
  { text: "About Us", id: "about_us", icon: "../images/logo_small_white.png", view: "InfoList" },
  { text: "Logout", id: "Logout", icon: "../images/logout.png", onclick: "loadSigninPage" },
];
