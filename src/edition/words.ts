/** Words of the content tree: each is a store type, a field of records, a part of portal paths and of texts at once. */
export const OBJECT_GROUP = "group";
export const OBJECT_GROUPS = "groups";
export const OBJECT_CATEGORY = "skill";
export const OBJECT_CATEGORIES = "skills";
export const OBJECT_COURSE = "subskill";
export const OBJECT_CHAPTER = "module";
/** Any content item of a module. */
export const OBJECT_VIDEO = "workout";
export const OBJECT_SUPPORT_DOCS = "supportdocs";
export const OBJECT_BOOK = "book";
export const OBJECT_CONTENT = "content";
export const OBJECT_QUIZ = "activity";
export const OBJECT_QUIZZES = "activities";
export const OBJECT_QUESTION = "question";
export const OBJECT_ASSIGNMENT = "assignment";
export const OBJECT_TEST_COLLECTION = "test_collection";
export const OBJECT_CHALLENGE = "challenge";
export const OBJECT_NOTES = "notes";
export const OBJECT_VIDEO_INDEX = "videoindex";
export const CONTENT_SUBTITLE = "clipping_caption";
export const OBJECT_BATCH_SCHEDULE = "batch_schedule";
export const OBJECT_CATEGORY_TYPE = "category_properties";
export const OBJECT_USER = "user";
export const OBJECT_TEACHER = "teacher";
export const OBJECT_REVIEW = "review";
export const OBJECT_CONTEST = "contest";
export const OBJECT_WEBINAR = "webinar";
export const USER_INFO = "user_info";
export const USER_BADGE = "badge";
export const CLIENT_OBJECT_CATEGORY = OBJECT_CATEGORY;
export const CLIENT_OBJECT_CHAPTER = OBJECT_CHAPTER;

/** The same words as people read them. */
export const OBJECT_CATEGORY_TITLE = "Skill";
export const OBJECT_COURSE_TITLE = "Subskill";
export const EXPERT = "Faculty";

/** What content records have as `source` or `type`. */
export const RESOURCE_TYPE_LINK = "Link";
export const RESOURCE_TYPE_QUIZ = "Flash";
export const RESOURCE_TYPE_HTML = "HTML5";
export const RESOURCE_TYPE_ASSESSMENT = "Assessment";
export const RESOURCE_TYPE_ASSIGNMENT = "Assignment";
export const OBJECT_SCORM = "Scorm Resource";
export const PRACTICE = "practice";
export const CERTIFICATE = "certificate";

/** Kind under which the phone files web packages. */
export const ISAVAILABLE_HTML_TYPE = "html5conversion";

export const DOCUMENT_FORMAT: string = "original";
/** Rendition of videos that are kept on the phone. */
export const RESOURCE_FORMAT = 480;
/** Renditions asked for when a video is streamed. */
export const RESOURCE_ONLINE_FORMAT = Number.parseFloat(getAndroidVersion()) <= 4.4 ? "480" : "240,480,720";
/** Rendition of a preview outside the subscriptions. */
export const UNSUBSCRIBED_VIDEO_FORMAT = 480;
export const STREAM_TYPE = "m3u8";

/** Sizes of pictures that the portal makes. */
export const OBJECT_PRESET = "category_thumbnail_medium";
export const CHAPTER_IMAGE_PRESET = "chapter_image_small";
export const RESOURCE_PRESET = "video_thumbnail_medium";
export const POSTER_IMAGE_NAME = "medium";

/** Version of the portal's requests. */
export const API_VERSION = 2;
/** Activities that one request of the first download brings. */
export const BOOTSTRAP_QUIZ_LIMIT = 15;
/** Status of a skill's or sub-skill's download once its files are all on their way. */
export const UPDATE_STATUS = 1;

/** Sub-skills that a teacher may open beyond those that the student has begun. */
export const MAX_UNATTEMPTED_ENABLED_SUBSKILL = 3;

/** Points for an attempt, and for a contest that the teacher accepts. */
export const ADDITIONAL_POINTS_FOR_ACTIVITY_ATTEMPT = 5;
export const CONTEST_POINTS = 15;
/** Rule under which parents award points. */
export const PARENT_SUBSKILL_POINTS_RULE = "chapter_bonus_points";
export const PARENT_POINTS = ["0", "50", "100"];
export const TEACHER_POINTS = ["0", "50", "100", "200"];
export const PARENT_RATING = ["Delighted", "Happy", "Not Happy"];
/** Minutes of a teacher's review. */
export const REVIEWER_TIMER_COUNTDOWN = 10;

/** Letters before a question's options. */
export const QUIZ_OPTIONS_ARRAY = ["a", "b", "c", "d", "e", "f", "g", "h"];

/** Quiz type of games at a set time, and of those that can be played at any time. */
export const CHALLENGE_MODES = { fixed: "game", flexi: "practice_game" };
/** Fastest finger first; complete all questions. */
export const CHALLENGE_TYPES = { FFF: "0", CAQ: "1" };
/** Seconds after its start time at which a game counts as started. */
export const GAME_START_BUFFER_TIME = 10;
/** Seconds for a question of a game that has no limit of its own. */
export const DEFAULT_QUESTION_TIME = 30;

export const SCHOOL_PROGRAM = "Tarrow Advantage";
/** Group that every registration adds. */
export const SCHOOL_PROGRAM_BATCH = "SP Batch2";
/** Groups whose children are the programme's batches. */
export const TARROW_BATCHES = "463784";
export const SUMMER_CAMP_BATCHES = "892139";
/** Title of the interactive page of "RadUz". */
export const INTERACTIVE_SNIPPET = "Raduz";
/** Portal's id of the administrator. */
export const ADMIN = "189";
/** Report of the score card, and the unit of its meter. */
export const ATTENDANCE_NID = "330009";
export const DYNAMETER_UNIT = "points";

export const WEBINAR_STARTED = "started";
export const WEBINAR_COMPLETED = "completed";

/** Names of lists in the portal's replies. */
export const ASKANEXPERT_QUESTIONS = "forumquestions";
export const QUESTIONS_WITH_COMMENTS = "forumquestionswithcomments";
export const GROUPS_WITH_CATEGORIES = "groupswithcategories";
export const ALL_TASKS = "tasks";
export const BLOGS = "blogs";
export const BLOGS_WITH_COMMENTS = "blogswithcomments";

export const LIST_OF_REPORTS = [
  "Level Mapping Test Report",
  "Progress Effort Report",
  "Sub-Skill Level Report",
  "Skill Level Report",
  "Skill Stanine Report",
];

/** The portal's role ids. */
export const USER_ROLES = { anonymous: 1, authenticated: 2, admin: 6, trainer: 10, student: 12, "site-admin": 15 };

/** Grade to the title of its age group. */
export const GRADE_TO_AGE_MAP = {
  group_mapping: [
    { grade: 1, age: "AGE 5-6 SP" },
    { grade: 2, age: "AGE 6-7 SP" },
    { grade: 3, age: "AGE 7-8 SP" },
    { grade: 4, age: "AGE 8-9 SP" },
    { grade: 5, age: "AGE 9-10 SP" },
    { grade: 6, age: "AGE 10-11 SP" },
    { grade: 7, age: "AGE 10-11 SP" },
    { grade: 8, age: "AGE 10-11 SP" },
  ],
};
