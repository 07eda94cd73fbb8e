import { OBJECT_SERVER_DOMAIN } from "./addresses";
import type { edition } from "./edition";
import type { HOMEPAGEDATA, HomeMenuEntry, HomeTile } from "./home";
import type { switches } from "./switches";

// The generic edition shows what the platform offers besides. These values are laid over those of the shipped one.

export const GENERIC_SWITCHES: Partial<typeof switches> = {
  // The app
  DASHBOARD_ENABLE: "true",
  SHOW_ASSIGNMENT_TAB: "true",
  REPORT_ISSUE_ENABLED: "true",
  SIGNIN_LOGO_PRESENT: "true",
  SIGNINLANDINGPAGE_ENABLED: "true",
  SHOW_MOBILE_VERIFICATION: "true",
  VERIFY_MOBILE_NUM_ON_OTP: "true",
  // Groups and subscriptions
  GROUP_SELECTION_TAB: "true",
  SHOW_UNSUBSCRIBED_RES_MESSAGE: "false",
  SHOW_GROUP_TAB_IN_HOMEPAGE: "true",
  SHOW_GROUP_DISPLAY_NAME: "true",
  DENY_HOMEPAGEDATA_ACCESS: "true",
  // Skills, sub-skills, modules
  NOTES_DISABLE: "false",
  NOTES_AVAILABLE: "true",
  ENABLE_LANG_SUPPORT: "true",
  SHOW_VIDEO_AT_COURSE_PAGE: "true",
  COURSEVIEW_SWIPE_DISABLE: "false",
  // Videos and packages
  HTML_RESIZE_ORIENTATION: "true",
  // Quizzes and games
  ENABLE_PEER_CHALLENGE: true,
  TASK_ENABLED: "true",
  ALLOW_ONLINE_RESUME: "true",
  ENABLE_QUIZ_CLEAR_RESPONSE: "true",
  // The forum
  FORUM_ENABLE: "true",
  ASKAN_EXPERT_TAB_ENABLE: "true",
  SHOW_SELECT_SOURCE_POPUP: "true",
  TAKE_USER_GROUPS: "false",
  ACTIVE_USER_GROUP_INFO: "false",
  DISPLAY_CATEGORY_SPECIFIC_COURSES: "false",
  BLOGS_ENABLE: "true",
  MULTIPLE_GROUP_SUPPORT: "true",
};

export const GENERIC_VALUES: Partial<typeof edition> = {
  ATTENDANCE_ENABLE: "true",
  FORUM_QUESTION_LIMIT: 10,
  SIGNIN_LOGO: "logo-riverside",
  TREVANE_SUPPORT_NO: "5550100",
  BRIVO_HELP_URL: `${OBJECT_SERVER_DOMAIN}/help?dialog=true`,
  RESOURCE_TYPE_TEST_COLLECTION: "Test Collection",
  GLOBAL_LANG: "1",
  SUBSKILL_LAYOUT: "cards",
};

export const GENERIC_TOP_AREA: Partial<typeof HOMEPAGEDATA> = {
  top_content_mode: "carousel",
  carousel_images: [
    { icon: "../images/slide-learn.png", text: "Learn something new every day" },
    { icon: "../images/slide-call.png", text: "Stuck? Tap to call us" },
    { icon: "../images/slide-live.png", text: "Tap to study live with your teacher" },
  ],
};

/** After the tiles of the shipped edition. */
export const GENERIC_TILES: HomeTile[] = [
  { text: "All Skills", icon: "../images/button-subjects.png", view: "AllSubjects" },
  { text: "My Subskills", icon: "../images/button-subscribed.png", view: "SubscribedCategories" },
  {
    text: "My Activities",
    id: "my_activities",
    icon: "../images/button-activities.png",
    onclick: "renderMyActivities",
  },
  { text: "Test Series", id: "test_collection", icon: "../images/button-tests.png", onclick: "renderTestCollection" },
  { text: "All Quizzes", icon: "../images/button-quizzes.png", view: "ListAllQuizzes" },
  { text: "Practice", icon: "../images/button-practice.png", view: "VurnPractice" },
  { text: "Skill Progress", id: "my_progress", icon: "../images/button-dashboard.png", onclick: "renderMyProgress" },
  { text: "Sub-Skill Status", icon: "../images/button-sub_skill.png", onclick: "renderSubSkillStatus" },
  { text: "Score Card", icon: "../images/button-scorecard.png", onclick: "renderScoreCard" },
  { text: "My Certificates", icon: "../images/button-certificates.png", onclick: "renderCertificateView" },
  { text: "Attendance", icon: "../images/button-attendance.png", view: "Attendance" },
  { text: "Ask A Faculty", id: "forum", icon: "../images/button-forum.png", onclick: "renderAskanExpertView" },
  { text: "Blogs", id: "blogs", icon: "../images/button-blogs.png", onclick: "renderMyBlogs" },
  { text: "Skill At Home", icon: "../images/button_skill_at_home.png", onclick: "renderSkillAtHome" },
  { text: "E-Courses", icon: "../images/button-ecourses.png", onclick: "renderEcourseView" },
  { text: "Glossary", icon: "../images/button-glossary.png", onclick: "renderGlossaryView" },
  { text: "Downloads", icon: "../images/button-downloads.png", onclick: "renderDownloadsView" },
  { text: "Share Content", icon: "../images/button-share.png", onclick: "renderSyncView" },
  { text: "School Server", icon: "../images/button-server.png", view: "ServerConnection" },
  { text: "Help", id: "Help", icon: "../images/button-help.png", onclick: "renderHelp" },
];

/** Before the last row of the shipped edition's menu, and in place of those with the same id. */
export const GENERIC_MENU: HomeMenuEntry[] = [
  { text: "Teacher Review Mode", id: "review", icon: "../images/review.png", onclick: "renderTeacherLoginView" },
  { text: "Force Sync", id: "force_sync", icon: "../platform/images/sync.png", onclick: "foreceSync" },
  { text: "Refresh Login", id: "refresh_login", icon: "../images/refresh_login.png", onclick: "refreshLogin" },
  { text: "Refresh Batches", id: "refresh_batches", icon: "../images/refresh_batches.png", onclick: "refreshBatches" },
  { text: "Upgrade", id: "upgrade_user", icon: "../images/upgrade.png", onclick: "onUserUpgradeClick" },
  {
    text: "Reset Password",
    id: "reset_password",
    icon: "../images/reset_password.png",
    onclick: "onResetPasswordClick",
  },
  { text: "Reset App", id: "rest_app", icon: "../images/reset.png", onclick: "resetApplication" },
];
