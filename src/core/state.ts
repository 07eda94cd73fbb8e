import type { DownloadCounter, Id, RelationSpec, VideoViewHistoryRecord } from "../host/contract";
import type { ChallengeRecord, DownloadItem, GroupRecord, ProductType, UserRecord, WorkoutRecord } from "./records";

/** Where a workout was opened, and the groups that reach it. */
export interface QuizResource {
  resourceid: Id;
  courseid: Id;
  catid: Id;
  chapterid: Id;
  groupid: Id;
  type?: string;
  url?: string;
  group?: string[];
}

/** What the whole app may ask of the video on the page. */
export interface VideoOnPage {
  isPlaying(): boolean;
  playVideo(): void;
  pauseVideo(): void;
  /** Position in seconds with one decimal, such as "12.3". */
  getTime(): string;
  /** Shows the controls for some seconds, by default two. */
  showControls(seconds?: number): void;
  /** Takes the video off the page, with whatever it has open. */
  dispose(): void;
}

/** The page's shared, changing values. A page load resets them all. One whose type belongs to a subject is declared there. */
export class State {
  /** "" while nobody is signed in. */
  OBJECT_USER_ID = "";
  OBJECT_USER_NAME = "";
  OBJECT_USER_DATA?: UserRecord;
  /** The password while a sign-in or registration runs, else its digest. */
  OBJECT_USER_PASSWORD = "";
  /** The signed-in user's group ids, in order. */
  OBJECT_USER_GROUPS: string[] = [];
  /** Their records as they were when the page started; null for one that isn't stored. */
  OBJECT_USER_GROUPS_JSON: (GroupRecord | null)[] = [];
  /** Skills of new groups, collected while the user's groups are downloaded. */
  ADD_RELATION_ARRAY: RelationSpec[] = [];
  /** Batch id to the name of its programme, from the user's profile. */
  USER_PROGRAMS: Record<string, string> = {};
  /** Parts of the home page, and rows of the More page, that the active programme hides. */
  HOMEPAGETABSTOHIDE: string[] = [];
  /** The sub-skill that the student has completed last, once the portal has told it. */
  LAST_COMPLETED_SS = "";
  /** The games that the user can play, once the portal has told them. */
  LIST_OF_GAMES?: ChallengeRecord[];
  USER_PRODUCT_TYPE: ProductType = "offline";
  /** "true" while the background sign-in has not renewed the portal session. */
  ASYNC_LOGIN_REQUIRED = "";
  /** The phone's database holds the user's content. */
  DATABASE_DOWNLOADED = false;
  /** This page fills the store from the network itself. */
  NETWORK_BOOTSTRAP = false;

  /** The teacher who has signed in for a review, and whether home is still to ask him about the attendance. */
  TEACHER_UID = "";
  SHOW_ATTENDANCE_POPUP = false;

  /** The alert of a page that has another than the app's. */
  showAlert?: (text: string, callback?: () => void) => void;

  /** Portal clock minus device clock in milliseconds, once measured. */
  SERVER_CLIENT_OFFSET?: number;

  /** Number under which the screens show the chosen sub-skill, counted within its skill; "" before one was chosen. */
  COURSE_INDEX: number | "" = "";
  /** Sub-skill id to its place, from 1, and its title in the list of sub-skills that was shown last. */
  COURSE_INDEX_MAP: Record<Id, { offset: number; title: string } | undefined> = {};
  /** "false": the forum stands below a sub-skill's tabs and keeps that header. */
  RENDER_FORUM_HEADERFILE: "true" | "false" = "true";

  /** How far a list was scrolled when one of its items was opened; "" when it starts anew. */
  SCROLL_POSITION: number | "" = "";

  /** Skill id to its sub-skills' ids in order; holds only the skill whose screen was shown last. */
  ALL_COURSES: Record<string, string[]> = {};
  /** Ids of the sub-skills that were listed last, in order, subscribed or not. */
  COURSES_MAP: string[] = [];
  /** The list of all subscribed sub-skills was shown: it stands in for a skill's own. */
  SUBSCRIBED_CATEGORIES_VIEW_USED = false;
  /** How many skills the list of skills has shown; undefined before it was shown. */
  CATEGORY_COUNT?: number;

  /** Items whose download was started or found running since the page was loaded. */
  DOWNLOAD_FILES_IN_PROGRESS: DownloadItem[] = [];
  /** Downloads of whole skills and sub-skills, as they were when last drawn. */
  DOWNLOAD_FILES_UNDER_CATEGORY_IN_PROGRESS: DownloadCounter[] = [];
  DOWNLOAD_FILES_UNDER_COURSE_IN_PROGRESS: DownloadCounter[] = [];
  /** The workout on the resource screen. */
  resourceMeta?: WorkoutRecord;

  /** "true" while a break of a video is open, "false" once it has closed. */
  BREAK_MODE: "" | "true" | "false" = "";
  /** The video on the page; its player registers itself here. */
  player?: VideoOnPage;
  /** The video that was shown last plays in a frame of another site. */
  YOUTUBE_PLAYER = false;
  /** The countdown of a running quiz. */
  QUIZ_TIMER: ReturnType<typeof setInterval> | null = null;
  /** The workout through which a quiz was opened; "" when it wasn't. */
  QUIZ_RESOURCE_PARAMS: QuizResource | "" = "";
  /** Attempts that the collection of tests on screen allows, and those that were made before this one. */
  TEST_COLLECTION_MAX_ATTEMPTS = 0;
  TEST_COLLECTION_USER_ATTEMPTS = 0;
  /** The quiz stands inside another screen's content. */
  QUIZ_EMBED = false;
  /** Leads from an answer review or a report's details back to what has opened them; false when neither stands. */
  closeReview?: () => boolean;
  /** The opening of the item on screen, as the view history has it. */
  OBJECT_VIDEO_DETAILS?: VideoViewHistoryRecord;
}

export const state = new State();
