/** What the portal tells of test collections, their tests, and one attempt at a test. */
import type { Id, Numeric } from "../../host/contract";
import type { QuizRecord } from "./records";

export interface TestCollectionRecord {
  nid: Id;
  title: string;
  quiz_count: number | string;
  /** 1: one of the user's own, 0: a sample. */
  subscription?: Numeric;
  /** The key by which links name it. */
  ranking?: Numeric;
  product?: string;
}

export type ListKind = "active" | "upcoming" | "attempted" | "missed";

export type TestSeriesCounts = Record<ListKind, number | string>;

/** `skill` holds the skills' term ids here. */
export type TestSeriesQuizEntry = Pick<
  QuizRecord,
  | "nid"
  | "title"
  | "type"
  | "quiz_open"
  | "quiz_close"
  | "quiz_always"
  | "time_limit"
  | "skill"
  | "attempt_expired_quiz"
>;

/** How an attempt stands beside those of others. */
export type ScoreCard = Partial<Record<string, number | string>>;

/** Values under the labels "Correct", "Incorrect" and "Unattempted". */
export type Figures = { label: string; value: number | string }[];

/** Figures of the whole test, and of each subject. */
export interface Breakup<F> {
  chart_data: F;
  skill?: { name: string; chart_data: F }[];
}

/** Its figures may come as JSON text. */
export interface AccuracyReport extends Breakup<Figures | string> {
  questions_count: number | string;
}

export interface TimeReport extends Breakup<Figures> {
  /** Seconds. */
  total_timetaken: number | string;
}

type Standing = Record<string, number | string | undefined>;

export interface ComparisonReport {
  user?: Standing;
  average?: Standing;
  best?: Standing;
  chart_data?: { labels: string[]; datasets: { label: string; data: number[] }[] };
}

interface Marks {
  total_questions: number | string;
  total_marks: number | string;
  topper_marks: number | string;
}

export interface TopicRow extends Marks {
  subject: string;
  chaptertitle: string;
  correct: number | string;
  incorrect: number | string;
  left_question: number | string;
}

export interface LevelRow extends Marks {
  level: string;
  correct_questions: number | string;
  incorrect_questions: number | string;
  skipped_questions: number | string;
}

/** Times in seconds; `correctly_answered` in per cent of the students. */
export interface QuestionFigures {
  nid: Id;
  time_taken: number | string;
  avg_time_taken: number | string;
  correctly_answered: number | string;
}
