/** Records that the whole app shares, typed by what is read of them. Ids are texts. */
import type { BootstrapStatus, Numeric } from "../host/contract";

export interface UserRecord {
  uid: string;
  username: string;
  email: string;
  /** MD5 hex digest, never the password itself. */
  password?: string;
  groups?: string | string[];
  isloggedin?: boolean;
  /** The portal has ended the session: the next start asks to sign in again. */
  loginRequiredOnline?: boolean;
  /** The same, but without a network this device may check the password. */
  loginRequiredOffline?: boolean;
  user_type?: ProductType;
  /** Role id to role name; 10 is "Trainer". */
  roles?: Record<string, string>;
}

/** Where content comes from: downloaded files, the portal, or whichever has it. */
export type ProductType = "offline" | "online" | "hybrid";

export interface ProfileRecord {
  uid: string;
  name: string;
  mail: string;
  mobile?: string;
  parent_mail?: string;
  /** "true" once the user has proved that the number is his. */
  mobile_verified?: string;
  first_name?: string;
  last_name?: string;
  points?: number | string;
  /** Batch group id to the name of its programme. */
  user_programs?: Record<string, string>;
  profile_image?: string;
  /** Unix seconds; "" when it isn't known. */
  birthday?: number | string;
  gender?: string;
  grade?: string;
  /** Marks earned, and those that could have been. */
  score?: number | string;
  max_score?: number | string | null;
}

/** A teacher's profile with what a sign-in on this device needs. */
export type TeacherRecord = ProfileRecord & Pick<UserRecord, "password" | "loginRequiredOffline">;

/** One product of the user; the first of the list is the main one. */
export interface ProductRecord {
  nid: string;
  title: string;
  type?: string;
  model: string;
  /** Ids of the groups that it covers. */
  groups?: string[];
  skill?: string[];
  /** In the forum, a day. */
  allowed_no_of_questions?: string | number;
}

/** Records of the content tree are kept as the portal sends them. The order of a parent's children is display order. */
interface TreeRecord {
  nid: string;
  title: string;
  rank?: string | number;
  description?: string;
  thumbnail_id?: string;
  /** Address of the picture. */
  thumbnail_filename?: string;
  /** Ids of the groups that reach it. */
  group?: string[];
}

/** 1: one after the other, 0: free, -1: as the level above. */
export type LearningFlow = string | number;

/** A batch of students or, of type "content", a group for which content is made. */
export interface GroupRecord {
  nid: string;
  title: string;
  type: string;
  /** 0: the batch is no longer active. */
  status?: string | number;
  /** The batch one level up. */
  parent?: string;
  description?: string;
  display_name?: string;
}

/** A group with how far the download of its content from the network has come. */
type GroupProgress = GroupRecord & { bootstrapStatus?: BootstrapStatus };

export interface LanguageRecord {
  tid: string;
  name: string;
}

export interface SkillRecord extends TreeRecord {
  /** The skill's other id, by which the portal lists its sub-skills. */
  tid: string;
  learning_flow?: LearningFlow;
  /** 1: its sub-skills and modules show without numbers. */
  hide_label?: string | number;
}

export interface SubskillRecord extends TreeRecord {
  /** "free": open without a subscription. */
  price?: string;
  skill?: string[];
  /** Ids of its modules in order. */
  module?: string[];
  /** Empty, or beginning with null: none of its modules counts as a lesson. */
  topic?: unknown[];
  learning_flow?: LearningFlow;
  seek?: LearningFlow;
  enforce?: string | number;
  recommended_courses?: string[];
  language?: string[];
}

export interface ModuleRecord extends TreeRecord {
  skill?: string[];
  subskill?: string[];
  /** Ids of its workouts in order. */
  workout?: string[];
  learning_flow?: LearningFlow;
  seek?: LearningFlow;
}

/** Kinds of item that a module holds. A portal may know others: the app tells then that it can't show them. */
export type WorkoutType =
  | "Video"
  | "Document"
  | "HTML5"
  /** The record itself holds the page. */
  | "html"
  | "HTML"
  | `Scorm ${string}`
  | "Assessment"
  /** An activity, or a page in a frame. */
  | "Flash"
  | "Assignment"
  | "Test Collection";

export interface WorkoutRecord extends TreeRecord {
  type: WorkoutType;
  source?: "Upload" | "Link";
  url?: string;
  resourceurl?: string;
  filetype?: string;
  /** Version of the file. */
  youtube_id?: string;
  /** Seconds of a video. */
  duration?: string;
  changed?: string;
  module?: string[];
  language?: string[];
  captions?: CaptionRecord[];
  /** "" without breaks. */
  breaks?: BreakSchedule | "";
  /** Attempts that a collection of tests allows. */
  series_attempts?: string;
}

/**
 * Start of each break in milliseconds to its breaks: their ids and ends, null for none. "0": before the video; "-1" and
 * "-1000": at its end.
 */
export type BreakSchedule = Record<string, Record<string, string | null>>;

export interface CaptionRecord {
  nid: string;
  title?: string;
  changed?: string;
  /** Address of the file, in the form ".srt". */
  filepath?: string;
}

export interface BookRecord extends WorkoutRecord {
  /** The group in which a link opens it. */
  groupid?: string;
  skill?: string[];
}

export interface ActivityRecord {
  nid: string;
  title: string;
  type: "practice" | "certificate" | "game" | "practice_game";
  /** Changes with its questions. */
  changed: string;
  /** Ids of the groups that reach it. */
  groups?: string[];
  language?: string[];
  question_count?: string | number;
  /** Attempts allowed; "0": any number. */
  takes?: string;
  skill?: string[];
  /** Unix seconds; "0": no bound. */
  quiz_open?: string;
  quiz_close?: string;
  /** 1: always open. */
  quiz_always?: string | number;
}

/** A quiz that students play against each other, with the name and picture of its maker. */
export interface ChallengeRecord extends ChallengeParticipant {
  nid: string;
  title: string;
  /** Markup. */
  description?: string;
  /** One of `CHALLENGE_MODES`. */
  type: string;
  /** Unix seconds. */
  quiz_open: string | number;
  quiz_close?: string | number;
  /** Its maker. */
  uid?: string;
  role_id?: string | number;
  /** Of an invitation: its id, the game that it is to, and who has sent it. */
  challenge_id?: string;
  template_id?: string;
  invited_uid?: string;
  participants?: ChallengeParticipant[];
}

export interface ChallengeParticipant {
  id?: string;
  first_name?: string;
  last_name?: string;
  profile_image?: string;
  challenged_uid?: string;
  /** "invited", "accepted" or "ignored"; the screens add "created", "open" and "missed". */
  state?: string;
}

/** A programme of this edition. */
export interface ProgramRecord {
  /** As learning paths name it. */
  program_name: string;
  program_description: string;
}

/** What a programme switches off, by name. */
interface ProgramSwitchEntry {
  features?: string[];
  reports?: string[];
  /** Parts of the home page, and rows of the More page. */
  homepage_tabs?: string[];
}

/** What is downloaded. `contentid` of an activity: the workout through which it is offered. */
export type DownloadItem = (WorkoutRecord | ActivityRecord) & { contentid?: string };

/** The sections of a video. */
interface VideoIndexRecord {
  nid: string;
  clipping_nid: string;
  items?: { title: string; start_duration: string }[];
}

interface BatchScheduleRecord {
  /** The batch. */
  groups: string;
  subskill?: SubskillSchedule[];
}

/** When a batch may open the modules of a sub-skill. */
export interface SubskillSchedule {
  nid: string;
  /** true: all modules are listed, whatever their dates. */
  status?: boolean;
  /** Unix seconds; null: no bound. The last day counts whole. */
  module?: { nid: string; start_date: Numeric | null; end_date: Numeric | null }[];
  /** Its first entry tells when the batch starts. */
  topic?: { start_date: Numeric }[];
}

/** Store type to its records. */
export interface StoreRecords {
  /** Whoever is signed in on this device, under id 1. */
  currentuser: UserRecord;
  user: UserRecord;
  /** The teacher who reviews on this device, under id 2; some sign-ins store a list of one. */
  Currentteacher: TeacherRecord | TeacherRecord[];
  teacher: TeacherRecord;
  user_info: ProfileRecord[];
  userProfile: ProfileRecord[];
  userproducts: ProductRecord[];
  /** Under the id by which a partner knows the user. */
  usermapping: { nid: string; externalid: string };
  /** Under the id by which a workout goes outside. */
  resourcemapping: { nid?: string };
  lang: LanguageRecord;
  group_bootstrap: GroupProgress;
  group: GroupRecord;
  skill: SkillRecord;
  subskill: SubskillRecord;
  module: ModuleRecord;
  workout: WorkoutRecord;
  supportdocs: WorkoutRecord;
  book: BookRecord;
  content: BookRecord;
  activity: ActivityRecord;
  /** What a teacher has given for an attempt, under the attempt's id. */
  review: { points?: number | string };
  videoindex: VideoIndexRecord;
  batch_schedule: BatchScheduleRecord;
  /** One list under its own name as id. */
  program_list: ProgramRecord[];
  /** The same: a programme's name, or a part of it, to what it switches off. */
  learning_path_settings: Record<string, ProgramSwitchEntry>;
}
