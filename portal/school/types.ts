import type { Assignment } from "./assignments";
import type { AttendanceMark } from "./attendance";
import type { Blog, ForumQuestion } from "./posts";
import type { Series } from "./series";
import type { Task } from "./tasks";
import type { Webinar } from "./webinars";

/**
 * The shape of the sample school.
 *
 * Records carry the fields that the app reads, and the portal delivers them whole. It adds what follows from the rest:
 * the links upwards (`skill`, `subskill`, `module`, `group`), full file addresses, a video's schedule of breaks, a
 * quiz's number of questions and marks. Ids are texts everywhere, and no id is used twice.
 *
 * Files lie below "portal/school/files/". A path such as "pictures/pizza.svg" names one there; markup names it as
 * "/sites/default/files/pictures/pizza.svg".
 */
export interface School {
  groups: Group[];
  languages: { tid: string; name: string }[];
  /** In display order, as all lists here. */
  skills: Skill[];
  subskills: Subskill[];
  modules: Module[];
  workouts: Workout[];
  supportdocs: Workout[];
  books: Workout[];
  activities: Activity[];
  forum: ForumQuestion[];
  blogs: Blog[];
  webinars: Webinar[];
  series: Series[];
  tasks: Task[];
  /** The programmes that the school offers. */
  programs: { program_name: string; program_description: string }[];
  /** What a programme switches off. The key is the programme's name or a part of it; the last one that fits counts. */
  learningPathSettings: Record<string, { features?: string[]; reports?: string[]; homepage_tabs?: string[] }>;
  /** When a batch's modules are open. */
  batchSchedules: BatchSchedule[];
  /** Mean and standard deviation of first scores in per cent, over the years. */
  scoreNorm: { mean: number; spread: number };
  assignments: Assignment[];
  /** Marked before the portal was started. */
  attendance: AttendanceMark[];
  faq: { nid: string; question: string; answer: string }[];
  /** Files that phones keep under `path`, and drop when the record changes. */
  folders: { nid: string; title: string; path: string }[];
  /** Things to make away from the screen; every day shows the next one. */
  handsOn: { title: string; time: string; needs: string[]; steps: string[]; why: string }[];
  rewards: { nid: string; name: string; desc: string; file: string; points: string }[];
  users: User[];
}

export interface Group {
  nid: string;
  title: string;
  /** "content": holds skills; "user": a batch of students. */
  type: "content" | "user";
  status: "1" | "0";
  description: string;
  display_name?: string;
}

/** -1: as the level above; 1: one after the other; 0: free. */
type Flow = "1" | "0" | "-1";

export interface Skill {
  nid: string;
  /** The skill's other id, which requests for its sub-skills use. */
  tid: string;
  title: string;
  description: string;
  /** Path of its picture. */
  thumbnail_filename: string;
  learning_flow: Flow;
  /** Ids of the groups that have it; when absent, those of its sub-skills. */
  group?: string[];
  /** Ids of its sub-skills. */
  subskill: string[];
}

export interface Subskill {
  nid: string;
  title: string;
  description: string;
  thumbnail_filename: string;
  learning_flow: Flow;
  seek?: Flow;
  /** "free": open without a subscription. */
  price?: "free";
  /** Ids of the content groups that it belongs to. */
  group: string[];
  /** Ids of the languages that it can be learned in. */
  language?: string[];
  module: string[];
  book: string[];
  activity: string[];
}

export interface Module {
  nid: string;
  title: string;
  description: string;
  learning_flow: Flow;
  seek?: Flow;
  workout: string[];
  supportdocs: string[];
}

/** A workout, a supporting document or a book (both of type "Document"). */
export interface Workout {
  nid: string;
  title: string;
  description: string;
  type:
    | "Video"
    | "Document"
    | "Assessment"
    | "Test Collection"
    | "HTML5"
    | "html"
    | "Scorm 1.2"
    | "Scorm 2004"
    | "Flash"
    | "Assignment";
  source: "Upload" | "Link";
  /** "mp4", "pdf", "html"; "" for an assessment. */
  filetype: string;
  /**
   * An uploaded video: a folder such as "videos/volcanoes". It holds volcanoes_480.mp4 for downloads and, for each
   * rendition, the segments volcanoes_240_0.mpegts, volcanoes_240_1.mpegts … with their list volcanoes_240.m3u8.
   * Another uploaded item: the path of its file ("documents/leaf.pdf"); of a package its start
   * page, in a folder of its own below "html5conversion/"; of a converted document its folder.
   * An assessment: the id of its activity.
   * A link: the full address, or a path on the portal. A page of the school lies in
   * "/sites/default/files/html5conversion/", needs no other file than "/pages.css", and can be downloaded.
   */
  url: string;
  /** A collection of tests: the ids of its activities in order, and the attempts that it allows. */
  series?: string[];
  series_attempts?: string;
  /** The document lies there as "page-1.page" …, with "base.css", "fancy.css" and a style sheet named by its version. */
  converted?: true;
  /** A video's renditions; all three when absent. */
  renditions?: ("240" | "480" | "720")[];
  /** Version of the file: a number as text that changes with it. */
  youtube_id: string;
  /** Seconds of a video, pages of a document. */
  duration: string;
  /** Unix seconds. */
  changed: string;
  thumbnail_filename: string;
  /** Ids of languages. */
  language?: string[];
  /** `file`: path of an .srt file. */
  captions?: { nid: string; title: string; changed: string; file: string }[];
  breaks?: Break[];
  /** Sections of a video. */
  index?: { title: string; start_duration: string }[];
}

export interface Break {
  /** Digits only. */
  breakId: string;
  /** "html": `content` in a dialog; "quiz": the activity `breakContentId`; "question": `question`. */
  type: "html" | "quiz" | "question";
  question?: Question;
  content?: string;
  breakContentId?: string;
  /** Where it begins, in milliseconds: "0" before the start, "-1" at the end. */
  duration: string;
  /** Second of the video at which it closes by itself. */
  timeout?: string;
  breakPos: "pre" | "mid" | "post";
  /** "1": the video waits. */
  modal: "1" | "0";
  /** "on": has a cross. */
  enableClose: "on" | "off";
}

export interface Activity {
  nid: string;
  vid: string;
  title: string;
  description: string;
  /** "certificate": a timed test. */
  type: "practice" | "certificate" | "game" | "practice_game";
  /** Version of its package, Unix seconds. */
  changed: string;
  /** Attempts allowed; "0": any number. */
  takes: string;
  /** Seconds; "0": no limit. */
  time_limit: string;
  /** Seconds left at which the student is reminded; "0": never. */
  time_reminder: string;
  /** Unix seconds; "0": no bound. */
  quiz_open: string;
  quiz_close: string;
  /** "1": always open. */
  quiz_always: "1" | "0";
  /** "1": an attempt may go on after the end. */
  attempt_expired_quiz: "1" | "0";
  /** Per cent. */
  pass_rate: string;
  /** "1": only who passes has completed the workout that holds it. */
  content_status?: "1";
  all_questions_mandatory: "1" | "0";
  /** "1": a wrong answer stays until it is put right. */
  repeat_until_correct: "1" | "0";
  display_feedback: string;
  feedback_time: string;
  /** Unix seconds from which the results of a test in a series are out. */
  show_results: string;
  /** "1": until then a student sees his own numbers. */
  show_basic_user_stats?: "1";
  /** Of a game. "0": the fastest wins; "1": all who get every answer right. Its `takes` are lives. */
  quiz_template?: "0" | "1";
  /** Of a game outside the lessons: who may play it, and the user who has made it, with that user's role. */
  groups?: string[];
  uid?: string;
  role_id?: string;
  language: string[];
  /** Markup, with the placeholders @user_attempt, @max_attempt, @test_time, @pass_marks and @total_question. */
  quiz_instruction: string;
  sections: { title: string; body: string; questions: string[] }[];
  /** Its texts in further languages, by language id. */
  locale?: {
    quiz_instruction: Record<string, string>;
    quiz_section: Record<string, { title: string; body: string; questions: string[] }[]>;
  };
  /**
   * Markup of the result, with the placeholders @user_attempt, @max_attempt, @percentage_score, @pass_rate, @score,
   * @max_score, @total_questions and !percentage_score_widget (shows marks and percentage).
   */
  pass_result_template: string;
  fail_result_template: string;
  questions: Question[];
}

interface QuestionTexts {
  title: string;
  /** Markup. */
  body: string;
  hints: { value: string | null }[];
  solution?: Solution;
}

export interface Solution {
  type: "HTML5" | "Video" | "Document";
  /** Markup of an "HTML5" solution. */
  content: string;
  /** The workout that a video or document solution opens, and its second or page. */
  clipping_nid?: string;
  duration?: string;
  show_solution: "true" | "false";
}

interface Translation extends QuestionTexts {
  nid: string;
  alternatives?: { answer: string }[];
  answer_list?: string[];
  correct_answer?: string;
}

interface QuestionBase extends QuestionTexts {
  nid: string;
  /** Whole number. */
  max_score: string;
  negative_score?: string;
  /** Seconds, in a game. */
  time_limit?: string;
  /** For the reports of a series: the id of a skill, a topic in it, and 1 for easy to 3 for hard. */
  filed?: { subject: string; topic: string; level: 1 | 2 | 3 };
  language: string[];
  /** The question in further languages, by language id. */
  locale: Record<string, Translation>;
}

interface ChoiceQuestion extends QuestionBase {
  type: "multichoice";
  alternatives: { id: string; answer: string; score_if_chosen: "1" | "0" }[];
  /** "1": several options may be chosen. */
  choice_multi: "1" | "0";
  /** "1": points only when every option is right. */
  choice_boolean: "1" | "0";
}

interface TrueFalseQuestion extends QuestionBase {
  type: "truefalse";
  /** "1": true. */
  correct_answer: "1" | "0";
}

export interface MatchQuestion extends QuestionBase {
  type: "matching";
  match_type: "matching" | "sequence" | "matrix" | "multimatching";
  /** In the right order. A sequence's items are the rows' questions; a grid's columns are the two sides. */
  match: { match_id: string; question: string; answer: string }[];
  /** The right pairs of a grid: the ids of two rows, such as "3|5". */
  matrix_answers?: string[];
  /** "1": points only when every row is right. */
  choice_boolean: "1" | "0";
  /** Marks for each right row. */
  partial_positive_score: string;
}

export interface TextQuestion extends QuestionBase {
  type: "short_answer" | "long_answer";
  /** How a short answer is given and checked; "3": by hand. */
  correct_answer_evaluation?: string;
  correct_answer?: string;
  answer_list?: string[];
  answer_range_start?: string;
  answer_range_end?: string;
  min_characters?: string;
  max_characters?: string;
}

export type Question = ChoiceQuestion | TrueFalseQuestion | MatchQuestion | TextQuestion;

export interface BatchSchedule {
  /** The group's id. */
  groups: string;
  subskill: {
    nid: string;
    /** true: lists all modules, whatever their dates. */
    status: boolean;
    /** Unix seconds, null: no bound. The last day counts whole. */
    module: { nid: string; start_date: number | null; end_date: number | null }[];
    /** When the batch starts. */
    topic: { start_date: number }[];
  }[];
}

export interface User {
  uid: string;
  username: string;
  email: string;
  /** May not sign in. */
  blocked?: true;
  /** "10": "Trainer" for a teacher, "12": "Student" for a student. */
  roles: Record<string, string>;
  /** Ids of the content groups and of the batches. */
  groups: string[];
  profile: Profile;
  learningPaths: LearningPath[];
  /** What the student may open: a sub-skill, or a whole group or skill. */
  subscriptions: { collection_id: string; group_id: string; category_id: string }[];
  /** Sub-skills that the teacher has opened ("1") or closed ("0") for the student. */
  subskillStatus: { nid: string; status: "0" | "1" }[];
  products: { nid: string; title: string; type: string; model: string; groups: string[]; skill: string[] }[];
  badges: { img_src: string; resource_title: string; body: string }[];
  /** Oldest first. */
  notifications: {
    nid: string;
    created: string;
    title: string;
    description: string;
    thumbnail_filename: string;
    c_type: string;
    /** What a tap opens, where `c_type` is "action". */
    action_type?: string;
    action_data?: Record<string, string>;
  }[];
  /** What the student has opened so far, oldest first. */
  history: Opened[];
  /** Quizzes taken so far, oldest first: every question answered right but those in `wrong` and `skipped`. */
  attempts: {
    nid: string;
    time_start: number;
    time_end: number;
    wrong?: string[];
    skipped?: string[];
    /** Questions whose marks the student disputes. */
    contested?: string[];
    seconds?: number[];
  }[];
  /** What teachers have written, by the sub-skill's title. */
  pastRemarks?: { subskill: string; remark: string; reviewer_uid: string }[];
  notes: { workout: string; duration: number; note: string }[];
}

/** One opening of a workout. */
export interface Opened {
  workout: string;
  /** Unix seconds. */
  time: number;
  /** Second or page reached; absent: seen to the end. */
  reached?: number;
}

interface LearningPath {
  lp_id: string;
  lp_title: string;
  title: string;
  /** Name of a programme. */
  program: string;
  /** Ids of sub-skills, in order. */
  chapter_nid: string[];
}

export interface Profile {
  first_name: string;
  last_name: string;
  points: string;
  /** Batch id to programme name. */
  user_programs: Record<string, string>;
  /** Path of a picture. */
  profile_image: string;
  parent_name: string;
  parent_mail: string;
  mobile: string;
  mobile_verified: string;
  grade: string;
  /** Unix seconds; "" when it isn't known. */
  birthday: string;
  gender: string;
  schoolname: string;
  centername: string;
  apartmentname: string;
  address: string;
  pincode: string;
}
