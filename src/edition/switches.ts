type OnOff = "true" | "false";

/**
 * Features that an edition turns on and off. Text switches are compared with "true" or "false", the others with true or
 * false. A missing switch is off unless its line says otherwise.
 */
class Switches {
  // The app
  HOME_PAGE_ENABLED: OnOff = "true";
  USE_PORTAL_SERVER_DOMAIN = true;
  /** Nothing reads it: passwords are kept as MD5 digests in any case. */
  PASSWORD_ENCRYPT: OnOff = "true";
  /** "true": students share the phone, so whoever wants may sign in after a session's end. */
  MULTIUSER_SUPPORT: OnOff = "true";
  /** false: a sign-in stores the user's record itself. */
  DOWNLOAD_DATABASE = true;
  EMAIL_VERIFIED = true;
  DASHBOARD_ENABLE: OnOff = "false";
  BLOGS_ENABLE: OnOff = "false";
  FORUM_ENABLE: OnOff = "false";
  /** Only "false" lets any text pass as an email address. */
  VERIFY_EMAIL?: OnOff;
  SAML_LOGIN?: OnOff;
  SIGNINLANDINGPAGE_ENABLED?: OnOff;
  SIGNIN_LOGO_PRESENT?: OnOff;
  USE_USER_NAME?: OnOff;
  REPORT_ISSUE_ENABLED?: OnOff;
  SHOW_GROUP_LOGO?: OnOff;
  GA_ENABLED?: OnOff;
  CHAT_WIDGET_ENABLE?: OnOff;
  TASK_ENABLED?: OnOff;
  ENABLE_TASK_AT_COURSE_LEVEL?: OnOff;
  SHOW_ASSIGNMENT_TAB?: OnOff;

  // The generic home page
  SHOW_GROUP_TAB_IN_HOMEPAGE?: OnOff;
  /** "true": nothing stands above the tiles without a network. */
  TOP_CONTENT_NETWORK_CHECK?: OnOff;
  SHOW_HOMEPAGE_YOUTUBE_VIDEO?: OnOff;
  SHOW_HOMEPAGE_VIDEO?: boolean;
  /** With both, a mobile number is to be verified. A user who cancels turns the first one off. */
  SHOW_MOBILE_VERIFICATION?: OnOff;
  VERIFY_MOBILE_NUM_ON_OTP?: OnOff;

  // Groups and subscriptions
  /** "true": batches of students are not offered as groups. */
  SHOW_ONLY_CONTENT_GROUPS: OnOff = "true";
  SHOW_USERGROUP_CATEGORIES: OnOff = "false";
  TAKE_USER_GROUPS: OnOff = "true";
  UNIQUE_GROUPS: OnOff = "false";
  /** Test collections stand under "My Tests" or "Sample Tests". */
  GROUP_TC_BY_SUBSCRIPTION?: OnOff;
  GROUP_SELECTION_TAB: OnOff | "" = "";
  /** "true": a student sees only the workouts that his content groups reach. */
  CHECK_CONTENT_BELONGS_TO_USERGROUPS: OnOff = "false";
  CHECK_SUBSCRIBED_COURSES: OnOff = "false";
  SUBSCRIBED_COURSE: OnOff = "false";
  /** Missing or "false": a subscribed sub-skill alone doesn't open its skill. */
  PRODUCT_SUBSCRIPTION?: OnOff = "false";
  /** "true": a message refuses items outside the subscriptions, else a preview of videos is shown. */
  SHOW_UNSUBSCRIBED_RES_MESSAGE: OnOff = "true";
  /** Set: such videos have no preview. */
  HIDE_UNSUBSCRIBED_RESOURCE?: OnOff;
  /** "true": skills show without any subscription. */
  SHOW_UNSUBSCRIBED_CATEGORIES?: OnOff;
  /** Missing: subscriptions are asked for by skill. */
  COURSE_SUBSCRIPTION?: OnOff;
  GROUP_SUBSCRIPTION?: OnOff;
  GROUP_SPECIFIC_DATA?: OnOff;
  /** "true": the list of activities is that of the active group and its batches. */
  GET_ACTIVE_GROUPS_OF_GROUP?: OnOff;
  /** "true": groups carry their display names. Missing: the first two words of their titles. */
  SHOW_GROUP_DISPLAY_NAME?: OnOff;
  DENY_HOMEPAGEDATA_ACCESS?: OnOff;
  /** Ids of the groups among which a student of several chooses his class. */
  MAIN_GROUPS?: string[];

  // Skills, sub-skills, modules
  /** Earlier material comes first where the content asks for it. */
  SEQUENTIAL_LEARNING_ENABLED = true;
  RECOMMENDED_COURSES?: boolean;
  /** "true": a single skill opens at once. */
  CHECK_CATEGORY_COUNT: OnOff = "false";
  NEW_ALLSUBJECTS_PAGE: OnOff = "true";
  MAINTAIN_CATEGORY_IMG_PRESET: OnOff = "true";
  SHOW_IMAGE_AT_CHAPTER_PAGE: OnOff = "true";
  SHOW_VIDEO_AT_COURSE_PAGE: OnOff = "false";
  SHOW_BONUS_WORKOUTS: OnOff = "false";
  /** The activities tab needs both. */
  SHOW_QUIZ: OnOff = "true";
  SHOW_QUIZ_TAB: OnOff = "true";
  NOTES_DISABLE: OnOff = "true";
  NOTES_AVAILABLE: OnOff = "false";
  NOTES_OLD?: boolean;
  HIDE_LAST_SEEN_CONTENT?: OnOff;
  HIDE_SELECTION_SEARCH?: boolean;
  /** Only "false" lets a swipe change the page. */
  COURSEVIEW_SWIPE_DISABLE?: OnOff;
  /** "true": items in other languages than the student's aren't downloaded. */
  ENABLE_LANG_SUPPORT?: OnOff;

  // Progress
  CHECK_VIDEO_STATUS: OnOff = "true";
  GET_COMPLETED_VIDEOS = true;
  USERGROUP_SPECIFIC_VVH: OnOff = "false";
  SHOW_ALL_USERCONTENT_GROUPS_COUNT: OnOff = "false";
  IGNORE_PARAMS_IN_SHOWING_PROGRESS: OnOff = "false";
  /** Missing: completion is counted over all groups. */
  GET_VVH_BY_USER_GROUPS?: OnOff;

  // Downloads and sync
  FILE_DOWNLOAD_ASYNC = false;
  DOCUMENT_TRANSCODE = true;
  CONTENT_IN_MULTIPLE_SDCARDS = true;
  CHECK_SDCARD_CONTENT?: "offline";
  ALLOW_WORKOUT_DOWNLOAD: OnOff = "true";
  ALLOW_SUBSKILL_DOWNLOAD: OnOff = "true";
  /** Missing: on. */
  ALLOW_CATEGORY_DOWNLOAD?: OnOff;
  BOOTSTRAP_IMAGES_SYNC: OnOff = "false";
  CHAPTER_ORDER_REQUIRED = true;
  DOWNLOAD_CONTENT_THROUGH_SYNC: OnOff = "false";
  DELETE_DOC_THROUGH_SYNC: OnOff = "true";
  LOGIN_REQUIRED_FOR_SYNC = false;
  /** Records are stored without what a small phone can do without. */
  LIMIT_BOOTSTRAP?: boolean;
  BS_QUIZ_DISABLE?: OnOff;
  /** "true": a download from the network brings the sections of videos too. */
  VIDEO_INDEX_ENABLED?: OnOff;

  // Videos and packages
  VIDEO_AUTH_ENABLED = true;
  VIDEO_DEFAULT_FULLSCREEN = true;
  HIDE_BREAKS = false;
  DISABLE_PLAYER_CLICK = 0;
  /** Missing: on. */
  CONTINUE_NEXT_VIDEO?: OnOff;
  HTML_RESIZE_ORIENTATION?: OnOff;

  // Quizzes and games
  CHECK_QUIZ_ATTEMPTS: OnOff = "true";
  ALLOW_QUIZ_REATTEMPT: OnOff = "true";
  QUIZ_ATTEMPT_POINTS: OnOff = "true";
  /** "true": a quiz that anybody passes shows every chosen answer as right. */
  CHECK_ON_PASS_RATE: OnOff = "true";
  DISABLE_SHOW_LEGEND_PRACTICEQUIZ: OnOff = "true";
  SHOW_ACTIVE_COURSE_TITLE_DASHBOARD: OnOff = "false";
  OBJECT_ACTIVITY_REVIEW_ENABLE: OnOff = "true";
  /** Question screens set it to what the student's programme allows. */
  OBJECT_ACTIVITY_CONTEST_ENABLE: OnOff = "true";
  ENABLE_QUIZ_CLEAR_RESPONSE?: OnOff;
  ALLOW_ONLINE_RESUME?: OnOff;
  GET_DATA_FROMFILESYSTEM?: OnOff;
  CHALLENGE_WINNER_POINTS: OnOff = "true";
  BATCH_SPECIFIC_DATA: OnOff = "true";
  USE_GAME_SEARCH_TEXT = true;
  ENABLE_PEER_CHALLENGE?: boolean;

  // The forum
  /** "false": from home it opens with the questions of all groups. */
  DISPLAY_CATEGORY_SPECIFIC_COURSES?: OnOff;
  ASKAN_EXPERT_TAB_ENABLE: OnOff = "false";
  REPLY_ENABLE_TO_ALL: OnOff = "true";
  ACTIVE_USER_GROUP_INFO: OnOff = "true";
  /** The forum asks for the boolean true, so its filter shows. */
  HIDE_FILTER: OnOff | boolean = "true";
  /** The form for a question has no tabs for groups. */
  HIDE_GROUPS_ASK_CREATE?: boolean;
  /** "true": it takes a single skill as chosen, also outside a sub-skill. */
  IGNORE_ACTIVE_COURSE_PQ?: OnOff;
  /** "true": a question names its sub-skill only. */
  USE_ONLY_COURSES?: OnOff;
  /** "true": a question must say where it comes from. */
  SHOW_SELECT_SOURCE_POPUP?: OnOff;
  /** "true": blogs are asked for by the user's active groups. */
  MULTIPLE_GROUP_SUPPORT?: OnOff;
  SET_HEIGHT_FULL = true;
}

export const switches = new Switches();
