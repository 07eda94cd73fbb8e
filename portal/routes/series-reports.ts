/*
 * Compares one finished attempt at a test with those of the other accounts and returns the figures
 * as JSON. The shared wrapper finds the test and the attempt, refuses early requests, and turns
 * each attempt into a sheet with one line per question. It hands the user's sheet, all sheets and
 * the topper's to a report function. Those functions only filter, count and average sheets, and
 * nothing is stored, so each request works everything out afresh.
 */
import type { PortalReply } from "../../src/host/exchange";
import type {
  AccuracyReport,
  Breakup,
  ComparisonReport,
  Figures,
  LevelRow,
  QuestionFigures,
  ScoreCard,
  TimeReport,
  TopicRow,
} from "../../src/services/quiz/series-records";
import { ANSWER, answerAt, figure, isFinished, type QuizAttempt } from "../attempts";
import { json, type Portal, type Routes, type SignedInCall, status } from "../route";
import type { Activity } from "../school/types";

/** Reports on one attempt beside those of the other students, all worked out from the stored answers. */
export const seriesReportRoutes: Routes = {
  "/api/test_collection/result/scorecard": report(scorecard),
  "/api/test_collection/result/accuracymanagement": report(accuracy),
  "/api/test_collection/result/timemanagement": report(timeManagement),
  "/api/test_collection/result/comparisonchart": report(comparison),
  "/api/test_collection/result/topicwisereport": report(byTopic),
  "/api/test_collection/result/levelwisereport": report(byLevel),
  "/api/test_collection/result/questionslist": report(byQuestion, (message) => [message]),
};

/**
 * The order here is the order of the values in the charts.
 */
const OUTCOMES = ["Correct", "Incorrect", "Unattempted"] as const;
const LEVELS = { 1: "Easy", 2: "Medium", 3: "Hard" };

/** How a student did on one question. */
interface Line {
  nid: string;
  subject: string;
  topic: string;
  level: keyof typeof LEVELS;
  outcome: (typeof OUTCOMES)[number];
  marks: number;
  /**
   * The marks that the question can bring at most.
   */
  most: number;
  seconds: number;
}

/**
 * Lines follow the order of the test's questions, so sheets of the same test cover the same
 * questions.
 */
type Sheet = Line[];

/** The user's sheet, and that of everybody who took the test, the user's among them. */
interface Field {
  own: Sheet;
  all: Sheet[];
  /** The sheet with the most marks; of equals, the fastest. */
  topper: Sheet;
}

/**
 * `refusal` shapes the body of a 201 reply. The question list passes its own, so that its refusal
 * is an array like its normal result.
 */
function report(make: (field: Field) => unknown, refusal = (message: string): unknown => ({ message })) {
  return ({ portal, account, query }: SignedInCall): PortalReply => {
    const test = portal.catalog.activity(query("quiznid"));
    if (!test) return status(404);
    // Takes the latest finished attempt in stored order. An empty id accepts any attempt, which
    // serves requests without a resultid and the lookup for other users.
    const last = (attempts: QuizAttempt[], id = "") =>
      attempts.findLast(
        (attempt) => attempt.nid === test.nid && isFinished(attempt) && (!id || attempt.result_id === id),
      );
    const attempt = last(account.results, query("resultid"));
    if (!attempt) return json(refusal("You have not finished this test yet."), 201);
    // show_results is in seconds and the portal's clock in milliseconds. A value of 0 holds
    // nothing back.
    if (Number(test.show_results) * 1000 > portal.now()) return json(refusal("The results are not out yet."), 201);

    // The user is left out here because the chosen attempt, which need not be the latest, is added
    // below. Accounts without a finished attempt contribute nothing.
    const others = portal.accounts.all.flatMap(({ uid, results }) => (uid !== account.uid && last(results)) || []);
    const own = sheetOf(portal, test, attempt);
    const all = [own, ...others.map((other) => sheetOf(portal, test, other))];
    // Sorting a copy keeps the user's sheet first in `all`. The sort is stable, so the user is the
    // topper when both marks and time are equal.
    const [topper = own] = all.toSorted((a, b) => marks(b) - marks(a) || seconds(a) - seconds(b));
    return json(make({ own, all, topper }));
  };
}

function sheetOf({ school }: Portal, test: Activity, attempt: QuizAttempt): Sheet {
  // Answers are matched to questions by position. A question without filing details counts as
  // "General", under the test's title, at level 1.
  return test.questions.map(({ nid, filed, max_score }, at) => {
    const answer = answerAt(attempt, at);
    // A skipped answer is treated like a missing one for outcome and marks, but its time still
    // counts below.
    const isGiven = answer !== undefined && Number(answer.is_skipped) === ANSWER.given;
    return {
      nid,
      subject: school.skills.find((skill) => skill.nid === filed?.subject)?.title ?? "General",
      topic: filed?.topic ?? test.title,
      level: filed?.level ?? 1,
      outcome: isGiven ? (Number(answer.is_correct) === 1 ? "Correct" : "Incorrect") : "Unattempted",
      marks: isGiven ? figure(answer.points_awarded) : 0,
      most: Number(max_score),
      seconds: figure(answer?.time_taken),
    };
  });
}

const sum = (values: number[]) => values.reduce((total, value) => total + value, 0);
const rounded = (value: number) => Math.round(value * 10) / 10;
/**
 * Needs at least one value, as an empty list would give NaN. The callers pass one sheet or all of
 * them, and `all` includes the user's.
 */
const mean = (values: number[]) => rounded(sum(values) / values.length);
/**
 * A whole of zero gives 0, so a student who attempted nothing has an accuracy of 0.
 */
const percent = (part: number, whole: number) => (whole ? Math.round((part * 100) / whole) : 0);

/**
 * Rounding removes floating-point remainders, so that 0.1 + 0.2 ties with 0.3 when sheets are
 * ranked.
 */
const marks = (sheet: Sheet) => rounded(sum(sheet.map((line) => line.marks)));
const seconds = (sheet: Sheet) => sum(sheet.map((line) => line.seconds));
const only = <K extends keyof Line>(sheet: Sheet, key: K, value: Line[K]) =>
  sheet.filter((line) => line[key] === value);
/**
 * Values come in order of first appearance, which gives the reports the order of the test.
 */
const distinct = <K extends keyof Line>(sheet: Sheet, key: K) => [...new Set(sheet.map((line) => line[key]))];
const correct = (sheet: Sheet) => only(sheet, "outcome", "Correct").length;
const incorrect = (sheet: Sheet) => only(sheet, "outcome", "Incorrect").length;
const attempted = (sheet: Sheet) => correct(sheet) + incorrect(sheet);
/**
 * Measured against attempted questions only: 6 correct of 8 attempted in a test of 10 give 75.
 */
const accuracyOf = (sheet: Sheet) => percent(correct(sheet), attempted(sheet));

function scorecard({ own, all }: Field): ScoreCard {
  // Only strictly better sheets count, so equals share a rank. With marks of 30, 25, 25 and 10,
  // both students on 25 get rank 2 and percentile 75.
  const ahead = all.filter((sheet) => marks(sheet) > marks(own)).length;
  return {
    user_rank: ahead + 1,
    total_users: all.length,
    user_score: marks(own),
    max_score: sum(own.map(({ most }) => most)),
    accuracy: accuracyOf(own),
    attempted_questions: attempted(own),
    total_questions: own.length,
    average_time: Math.round(seconds(own) / own.length),
    percentile: percent(all.length - ahead, all.length),
  };
}

function breakup(own: Sheet, measure: (lines: Sheet) => number): Breakup<Figures> {
  // All three outcomes appear even when no line has them, with a value of 0.
  const figures = (lines: Sheet) => OUTCOMES.map((label) => ({ label, value: measure(only(lines, "outcome", label)) }));
  const skill = distinct(own, "subject").map((name) => ({ name, chart_data: figures(only(own, "subject", name)) }));
  return { chart_data: figures(own), skill };
}

function accuracy({ own }: Field): AccuracyReport {
  return { questions_count: own.length, ...breakup(own, ({ length }) => length) };
}

function timeManagement({ own }: Field): TimeReport {
  return { total_timetaken: seconds(own), ...breakup(own, seconds) };
}

/**
 * The keys become the field names in each standing, so renaming one changes the reply.
 */
const COMPARED = { marks, correct, incorrect, accuracy: accuracyOf, seconds_taken: seconds };

function comparison({ own, all, topper }: Field): ComparisonReport {
  // Accuracy is averaged over the students' percentages, not worked out from their pooled answers.
  const standing = (sheets: Sheet[]) =>
    Object.fromEntries(Object.entries(COMPARED).map(([name, measure]) => [name, mean(sheets.map(measure))]));
  const labels = distinct(own, "subject");
  const bars = (label: string, sheets: Sheet[]) => ({
    label,
    data: labels.map((subject) => mean(sheets.map((sheet) => marks(only(sheet, "subject", subject))))),
  });
  return {
    user: standing([own]),
    average: standing(all),
    best: standing([topper]),
    chart_data: { labels, datasets: [bars("Your marks", [own]), bars("Average", all), bars("Topper", [topper])] },
  };
}

/** The marks of some questions: the user's and the topper's. */
function marksOf(lines: Sheet, topper: Sheet) {
  // Picks the topper's lines for the same questions, so both totals cover the same ground.
  const same = topper.filter(({ nid }) => lines.some((line) => line.nid === nid));
  return { total_questions: lines.length, total_marks: marks(lines), topper_marks: marks(same) };
}

function byTopic({ own, topper }: Field): TopicRow[] {
  return distinct(own, "subject").flatMap((subject) => {
    const ofSubject = only(own, "subject", subject);
    // Topics are collected within a subject, so one topic title under two subjects makes two rows.
    return distinct(ofSubject, "topic").map((chaptertitle) => {
      const lines = only(ofSubject, "topic", chaptertitle);
      const left_question = lines.length - attempted(lines);
      return {
        subject,
        chaptertitle,
        correct: correct(lines),
        incorrect: incorrect(lines),
        left_question,
        ...marksOf(lines, topper),
      };
    });
  });
}

function byLevel({ own, topper }: Field): Record<string, LevelRow> {
  const row = (level: string, lines: Sheet): LevelRow => ({
    level,
    correct_questions: correct(lines),
    incorrect_questions: incorrect(lines),
    skipped_questions: lines.length - attempted(lines),
    ...marksOf(lines, topper),
  });
  // Keyed by level number, with the name inside the row. Levels that the test lacks have no key.
  const levels = distinct(own, "level").map((level) => [level, row(LEVELS[level], only(own, "level", level))]);
  return { ...Object.fromEntries(levels), total: row("", own) };
}

function byQuestion({ own, all }: Field): QuestionFigures[] {
  return own.map(({ nid, seconds: time_taken }) => {
    // One line from each sheet, the user's included. Unattempted lines stay in the divisor: 3
    // correct among 4 students give 75 even if the fourth skipped it.
    const lines = only(all.flat(), "nid", nid);
    const avg_time_taken = Math.round(seconds(lines) / lines.length);
    return { nid, time_taken, avg_time_taken, correctly_answered: percent(correct(lines), lines.length) };
  });
}
