/** What a tap on a tile or menu entry runs: a key into the home page's table of openers. */
export type Opener =
  | "renderWeeks"
  | "renderDashboardWeeks"
  | "renderMyProgress"
  | "renderSubSkillStatus"
  | "renderMyActivities"
  | "renderTestCollection"
  | "renderChampionship"
  | "renderChallengeTab"
  | "renderRaduzView"
  | "renderViziView"
  | "renderSkillAtHome"
  | "renderEcourseView"
  | "renderAskanExpertView"
  | "renderMyBlogs"
  | "renderWebinar"
  | "renderNotificationView"
  | "renderProgramSchedule"
  | "renderMidTermReports"
  | "renderFaqView"
  | "renderHelp"
  | "renderGlossaryView"
  | "renderDownloadsView"
  | "renderMyprofileView"
  | "renderScoreCard"
  | "renderMyBadges"
  | "renderCertificateView"
  | "renderRedeemPage"
  | "renderChangePasswordView"
  | "onResetPasswordClick"
  | "onUserUpgradeClick"
  | "renderTeacherLoginView"
  | "renderSyncView"
  | "foreceSync"
  | "refreshLogin"
  | "refreshBatches"
  | "updateContent"
  | "renderInvite"
  | "reportIssue"
  | "resetApp"
  | "resetApplication"
  | "loadSigninPage";

/** Screens that open without a check or a parameter, and so need no opener. */
type DirectView =
  | "MyPoints"
  | "InfoList"
  | "AllSubjects"
  | "SubscribedCategories"
  | "ListAllQuizzes"
  | "Attendance"
  | "VurnPractice"
  | "ServerConnection";

export type HomeTile = {
  /** Label, and the name under which a programme hides the tile. */
  text: string;
  icon: string;
  id?: string;
} & ({ onclick: Opener; view?: undefined } | { view: DirectView; onclick?: undefined });

export type HomeMenuEntry = HomeTile & {
  /** Name under which a programme hides the entry; one without always shows. */
  menu_text?: string;
};

/** The tiles that students and parents both have. */
export const FAMILY_TILES = {
  progress: { text: "My Progress", icon: "../images/button-progress.png", onclick: "renderDashboardWeeks" },
  announcements: {
    text: "Announcements",
    icon: "../images/button-announcement.png",
    id: "announcements",
    onclick: "renderNotificationView",
  },
  faq: { text: "FAQ", icon: "../images/button-faq.png", onclick: "renderFaqView" },
  badges: { text: "My Badges", icon: "../images/button-badges.png", onclick: "renderMyBadges" },
  points: { text: "My Points", icon: "../images/button-mypoints.png", view: "MyPoints" },
  reports: { text: "Mid-Term Reports", icon: "../images/button-reports.png", onclick: "renderMidTermReports" },
  schedule: { text: "Program Schedule", icon: "../images/button_program.png", onclick: "renderProgramSchedule" },
} satisfies Record<string, HomeTile>;

const tiles: HomeTile[] = [
  { text: "My Workouts", icon: "../images/button-skills.png", onclick: "renderWeeks" },
  FAMILY_TILES.progress,
  { text: "Championship", icon: "../images/button-champion.png", onclick: "renderChampionship" },
  { text: "My Challenges", icon: "../images/button-challenge.png", onclick: "renderChallengeTab" },
  { text: "Raduz", icon: "../images/button-raduz.png", onclick: "renderRaduzView" },
  { text: "My Profile", icon: "../images/button-profile.png", onclick: "renderMyprofileView" },
  FAMILY_TILES.announcements,
  FAMILY_TILES.faq,
  FAMILY_TILES.badges,
  FAMILY_TILES.points,
  { text: "Redeem Points", icon: "../images/button-redeem.png", onclick: "renderRedeemPage" },
  FAMILY_TILES.reports,
  FAMILY_TILES.schedule,
  { text: "Vizi", icon: "../images/button-vizi.png", onclick: "renderViziView" },
  { text: "Webinar", icon: "../images/button-webinar.png", onclick: "renderWebinar" },
];

export interface CarouselImage {
  icon: string;
  /** The words on the picture. */
  text: string;
}

/** The home page's tiles and what stands above them. */
export const HOMEPAGEDATA = {
  data: tiles,
  top_content_mode: "image" as "image" | "carousel" | "video",
  image: "../images/home-banner.png",
  carousel_images: [] as CarouselImage[],
  /** "true": a video shows its poster until it is tapped. */
  homepage_poster_img_exist: "false",
};

const menu: HomeMenuEntry[] = [
  {
    text: "Schedule",
    menu_text: "Program Schedule",
    id: "program_schedule",
    icon: "../images/schedule.png",
    onclick: "renderProgramSchedule",
  },
  {
    text: "Analytics",
    menu_text: "Mid-Term Reports",
    icon: "../images/more.png",
    onclick: "renderMidTermReports",
  },
  { text: "FAQ", menu_text: "FAQ", id: "faq", icon: "../images/faq.png", onclick: "renderFaqView" },
  { text: "Webinar", menu_text: "Webinar", id: "webinar", icon: "../images/webinar.png", onclick: "renderWebinar" },
  {
    text: "Announcements",
    menu_text: "Announcements",
    id: "announcements",
    icon: "../images/notifications.png",
    onclick: "renderNotificationView",
  },
  {
    text: "Change Password",
    menu_text: "Change Password",
    id: "change_password",
    icon: "../images/change_password.png",
    onclick: "renderChangePasswordView",
  },
  { text: "Send Invite", id: "invite_friend", icon: "../images/invite.png", onclick: "renderInvite" },
  {
    text: "Update Content",
    menu_text: "Update Content",
    icon: "../images/forcesync.png",
    onclick: "updateContent",
  },
  { text: "Reset App", id: "rest_app", icon: "../images/reset.png", onclick: "resetApp" },
  {
    text: "Send a Query/Report an Issue",
    id: "report_issue",
    icon: "../images/report_issue.png",
    onclick: "reportIssue",
  },
  { text: "About Us", menu_text: "About Us", id: "about_us", icon: "../images/about.png", view: "InfoList" },
  { text: "Logout", menu_text: "Logout", id: "Logout", icon: "../images/logout.png", onclick: "loadSigninPage" },
];

/** The menu of the More page. */
export const HOMEPAGEHEADERDATA = { title: "Dashboard", data: menu };

/** Names under which a programme hides parts of the home page, the More page and the weekly programme. */
export const WORKOUTS = "My Workouts";
export const QUELLIX = "My Challenges";
export const RADUZ = "Raduz";
export const VIZI = "Vizi";
export const CHAMP_OLYMPIADS = "Championship";
export const BADGES = "My Badges";
export const REDEEM = "Redeem Points";
export const PROFILE = "My Profile";

export const WEEKS_ACTIVITY_IMAGE = "../images/weekly-activity.png";
