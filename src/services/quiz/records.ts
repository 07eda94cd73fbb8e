/** Records of quizzes, their questions and the attempts at them. */
import type { ActivityRecord } from "../../core/records";
import type { Id, Numeric } from "../../host/contract";

export interface QuizSection {
  title: string;
  /** Markup. */
  body: string;
  questions?: Id[];
}

/** A quiz's instructions and sections by language id. */
interface QuizTexts {
  quiz_instruction?: Record<string, string>;
  quiz_section?: Record<string, QuizSection[] | null>;
}

export interface QuizRecord extends ActivityRecord {
  vid: string;
  /** Markup. */
  description?: string;
  /** Seconds; 0: no limit. In a game, the pause between two questions. */
  time_limit?: Numeric;
  /** Seconds left at which the student is reminded; 0: never. */
  time_reminder?: Numeric;
  /** 1: an attempt may go on after the quiz has closed. */
  attempt_expired_quiz?: Numeric;
  /** Per cent. */
  pass_rate?: Numeric;
  question_count?: Numeric;
  max_score?: Numeric;
  /** 1: every question must be answered. */
  all_questions_mandatory?: Numeric;
  /** 1: a wrong practice answer stays on screen until it is put right. */
  repeat_until_correct?: Numeric;
  /** 1: the answers can be looked at afterwards. */
  display_feedback?: Numeric;
  /** 2: after the quiz there are only thanks, no result. */
  feedback_time?: Numeric;
  /** 1: the workout that holds the quiz is done only when it was passed. */
  content_status?: Numeric;
  /** Unix seconds. */
  show_results?: Numeric;
  /** 1: until then there are at least the student's own numbers. */
  show_basic_user_stats?: Numeric;
  /** Of a game: one of `CHALLENGE_TYPES`. */
  quiz_template?: Numeric;
  /** "Paid": open to students of any group. */
  price?: string;
  /** Markup with placeholders. */
  quiz_instruction?: string;
  sections?: QuizSection[] | Record<string, QuizSection>;
  locale?: QuizTexts | "";
  /** The texts in all languages, the record's own included; made when the record is read. */
  updatedLocale?: QuizTexts;
  /** Ids of sub-skills. */
  courses?: string[];
  pass_result_template?: string;
  fail_result_template?: string;
}

/** The quiz that is being taken, with what the screen adds to its record. */
export interface TakenQuiz extends QuizRecord {
  questions: QuestionRecord[];
  quiz_result?: QuizResultRecord;
  /** Attempts made before this one. */
  attempts?: number;
  /** The attempt was submitted on this screen. */
  isSubmitted?: boolean;
  /** A live challenge. */
  gameMode?: boolean;
  mode?: "review";
  replace_item?: string;
}

export interface Solution {
  /** "HTML5": `content` is the solution; "Video", "Document": an item shows it. */
  type?: string;
  /** Markup. */
  content?: string;
  clipping_nid?: string;
  /** Second of the video, page of the document. */
  duration?: Numeric;
  /** "true": offered in practice. */
  show_solution?: string;
}

export interface Alternative {
  id: string;
  /** Markup. */
  answer: string;
  /** 1: right. */
  score_if_chosen: Numeric;
}

/** One row of a matching question. */
export interface MatchRow {
  match_id: Id;
  question: string;
  answer: string;
  feedback?: string;
}

/** What a question says in a further language. */
interface QuestionTexts {
  nid: string;
  title?: string;
  body?: string;
  hints?: { value?: string }[];
  solution?: Solution;
  match?: Partial<MatchRow>[];
  alternatives?: { answer: string }[];
  answer_list?: string[];
  correct_answer?: Numeric;
}

/** Those that the app knows. A portal may have more: they open as multiple choice. */
export type QuestionKind = "multichoice" | "truefalse" | "matching" | "short_answer" | "long_answer";

export interface QuestionRecord {
  nid: string;
  type: QuestionKind;
  /** The type as the screens ask for it; set when the quiz is loaded. */
  questiontype?: QuestionKind;
  title?: string;
  /** Markup. */
  body?: string;
  /** None at all when the first is empty. */
  hints?: { value?: string }[];
  solution?: Solution;
  /** The first is the language of the record's own texts. */
  language?: string[];
  locale?: Record<string, QuestionTexts>;
  /** The whole question by language id; made when the list is read. */
  updatedLocale?: Record<string, LocalQuestion>;
  max_score?: Numeric;
  negative_score?: Numeric;
  /** Seconds, in a game. */
  time_limit?: Numeric;
  /** The answer that counts in the present attempt. */
  question_result?: QuestionResult;

  // Choice
  alternatives?: Alternative[];
  /** 1: several may be chosen. */
  choice_multi?: Numeric;
  /** 1: points only when every option is right. */
  choice_boolean?: Numeric;
  partial_positive_score?: Numeric;

  // Matching
  match?: MatchRow[];
  /** "matching", "sequence", "matrix" or "multimatching". */
  match_type?: string;
  /** The right pairs of a grid: the ids of two rows, such as "3|5". */
  matrix_answers?: string[];
  partial_negative_score?: Numeric;
  /** Markup above the items of a sequence. */
  question?: string;
  /** Markup, shown with the answers. */
  feedback?: string;

  // True or false, short and long answers
  correct_answer?: Numeric;
  /** How a short answer is checked: see `CHECK`. */
  correct_answer_evaluation?: Numeric;
  answer_list?: string[];
  answer_range_start?: Numeric;
  answer_range_end?: Numeric;
  min_characters?: Numeric;
  max_characters?: Numeric;
}

/** A question in one language. */
export interface LocalQuestion extends QuestionRecord {
  /** Id of this language's version. */
  localeQuestionId: string;
}

/** Ids of options, a text, or the choice by row. */
export type UserAnswer = string | string[] | Record<string, string>;

/** One answer, as it is kept in the attempt and sent to the portal. */
export interface QuestionResult {
  nid: string;
  is_correct: 0 | 1;
  /** See `ANSWER`; of an open attempt at the portal, `PORTAL_ANSWER`. */
  is_skipped: number;
  answer_timestamp: number;
  /** What of the answer is right; by type. */
  answer?: UserAnswer;
  user_answer?: UserAnswer | null;
  points_awarded: Numeric;
  /** "mcq", "truefalse", "matching", "short_answer" or "long_answer". */
  questiontype: string;
  /** Only in timed tests. */
  start_time_per_question?: number;
  answer_charlength?: number;
  /** Place, from 0, of a short answer in its list; else "". */
  user_answer_id?: string;
  /** The sequence was read again after this answer was kept. */
  user_attemted?: "true";
  /** Practice: the first answer to this question. */
  user_first_attempt?: QuestionResult;
  /** Practice: the latest answer, kept beside the first. */
  userattemptdata?: QuestionResult;
  /** Seconds spent on the question. */
  time_taken?: number | null;
}

/** One attempt. The answers stand under the question's place in the quiz. */
export interface QuizResultRecord {
  /** "temp_quiz_…" until the portal has given it an id. */
  result_id: string;
  nid: string;
  vid: string;
  uid: string;
  /** Milliseconds when this phone made it, seconds when the portal did. */
  time_start: Numeric;
  time_end: Numeric;
  /** Per cent. */
  score: Numeric;
  total_score?: number;
  is_invalid: Numeric;
  /** 1: submitted. */
  is_evaluated: Numeric;
  /** Seconds. */
  time_left: Numeric;
  /** Id of the language that the student has chosen for the questions. */
  language?: string;
  /** A long answer that is still being written. It is no answer yet, and only this phone has it. */
  draft?: QuestionResult;
  /** The portal has begun the attempt, and some answers haven't reached it yet. */
  is_unsent?: boolean;
  [position: number]: { question_result: QuestionResult };
}

/** What the portal knows of the user's attempts at a quiz, the latest last. */
export interface QuizAttemptsReply {
  total_attempts: number;
  quiz_attempt_data: {
    result_id: string;
    is_evaluated: number;
    /** Unix seconds; `time_end` 0 while it is open. */
    time_start: number;
    time_end: number;
    macaddress: string;
    source: string;
  }[];
}

/** One entry of a choice of languages. */
export interface LanguageOption {
  tid: string;
  name: string;
  selected: "selected" | "";
}

/** A mark that the student disputes. */
export interface ContestRecord {
  quiz_nid: string;
  question_nid: string;
  resultid: string;
  uid: string;
  /** The teacher who decided. */
  trainer_uid: string;
  /** "0": open, "1": accepted, "2": rejected. */
  status: "0" | "1" | "2";
}
