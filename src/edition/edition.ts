/** The phone chooses the edition. Messages are built from the title while they load, so it is set here. */
export const isGeneric = (): boolean => Platform.getClientName() === "generic";

/** What makes this edition: names, versions, and values that another edition sets and this one leaves out. */
class Edition {
  PROJECT_TITLE: string = isGeneric() ? "Riverside" : "Zolvane";
  CLIENT_NAME = this.PROJECT_TITLE;
  /** Whose app it is: "Student" or "Parent". */
  APP_MODE = "Student";
  /** "mobile": content comes from the phone's store; "test": from the portal; "online": videos get a speed menu too. */
  EXEC_MODE = "mobile";
  /** Generation of the phone app; from 4.0 on it keeps view history by content type. */
  PLATFORM_VERSION = 4;
  VIDEOVIEW_HISTORY_VERSION = "1.0";
  /** Language of students who haven't chosen one. */
  GLOBAL_LANG = "843";
  /** How a skill lists its sub-skills: numbered rows, or cards with a picture and a download button. */
  SUBSKILL_LAYOUT: "rows" | "cards" = "rows";

  /** Title of the group whose content a phone without groups gets. */
  CLIENT_GROUP?: string;
  /** Groups whose changes the phone asks for one by one. */
  APP_USER_GROUPS: { nid: string; title: string }[] = [];
  /** Size of pictures, in place of `OBJECT_PRESET`. */
  CATEGORY_PRESET?: string;
  /** Type of workouts that stand for a collection of tests. */
  RESOURCE_TYPE_TEST_COLLECTION?: string;
  /** Selector of the element that shows how many notifications are unread. */
  NOTIF_COUNT_DISPLAY_ELEMENT?: string;
  /** Skill id to the colour of its screens. */
  SUBJECT_COLORS_MAP?: Record<string, string>;
  /** The phone's text when a file is complete: "" for none; when absent, one with the item's title. */
  DOWNLOAD_NOTIFICATION_MESSAGE?: string = "";
  PLAYBACK_RATES?: number[];
  /** The video of a page that plays only one, and its poster. */
  RESOURCE_PATH = "";
  RESOURCE_POSTER_PATH = "";

  /** Colour of the tapped row in the generic home page's menu. */
  HOME_MENU_CLICK_COLOR?: string = "#f98f39";
  /** The number that the second slide of its carousel dials. */
  TREVANE_SUPPORT_NO?: string;
  /** The help page; its address has a query already. */
  BRIVO_HELP_URL?: string;
  /** Its video: the address at another site, or a workout and its poster. */
  HOMEPAGE_YOUTUBE_URL?: string;
  HOMEPAGE_VIDEO_NID?: string;
  HOMEPAGE_VIDEO_POSTER_IMAGE?: string;
  /** Words in group titles, in lower case, that tell whose pictures a user sees. The second key is the default. */
  PARENT_GROUPS?: { marker: string; key: string }[];
  /** Two programmes by their abbreviations; a group belongs to the first when its title holds that. */
  PROGRAM_ABBREVIATIONS?: [string, string];

  /** Word for "module" where one is shown. */
  CHAPTER_TITLE?: string;
  CHAPTER_CONTENT_HEADER?: string;
  COURSE_PAGE_TITLE?: string;
  SIGNIN_LOGO = "logo";
  /** Addresses of the firm whose users sign in on its own page, in lower case. */
  SAML_DOMAIN = "@quorvel.test";
  /** Where a partner's students sign up. */
  PARTNER_DOMAIN?: string;
  SIGNIN_PLACEHOLDER?: string;
  SIGNIN_BG_CLR?: string;
  ATTENDANCE_ENABLE?: "true" | "false";

  /** Questions on a page of the forum, and the number below which a page is the last. */
  QUESTIONS_LIMIT?: number;
  FORUM_QUESTION_LIMIT?: number;
  /** The skill that the forum doesn't offer. */
  LEARN_MORE_CATID?: string;
  /** The four groups in which the demo product lacks skills: two of biology, then two of mathematics. */
  MAIN_PREMIUM_GROUPS?: string[];
  /** Words by which the titles of groups tell their programme. */
  PROGRAMME_WORDS?: string[];
  NO_WEBINARS_MESSAGE?: string;

  /** Portal pages, in place of the usual ones. */
  PROFILE_PATH?: string;
  USER_CERTIFICATE_URL?: string;
  UNSUBSCRIBED_RES_PATH?: string;

  // For an edition's own screens; none of the present ones reads them.
  BUILD_VERSION?: string;
  SECTION_TITLE?: string;
  OBJECT_CLIENT_NAME = this.CLIENT_NAME.toLowerCase();
  GROUP_TITLE = "";
  HOME_PAGE_URL = "index.html";
  LINKS_PAGE_URL = "index.html";
  HP_HELP_URL = "/help";
  GENERAL_NOTIFICATIONS_TYPE = "general";
  NO_OBJECT_COURSE_MESSAGE = "No subskills available";
  SUB_SKILL_NAMES_FOR_ATTENDANCE: string[] = [];
}

export const edition = new Edition();
