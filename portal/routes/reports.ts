/*
 * Turns a signed-in student's stored results into HTML tables, and into one JSON list of stanines.
 * For a dashboard, the wrapper first compares the user_id asked for with the session's account,
 * then lets a line builder make the rows, and the shared table function renders them. Certificates
 * and stanines take no user_id, as they read the session's account directly.
 */
import type { PortalReply } from "../../src/host/exchange";
import { figure, isFinished, seconds } from "../attempts";
import { json, type Routes, type SignedInCall, status } from "../route";
import { firstScores, meanOf, scoresBy } from "../scores";
import { escaped, page } from "./pages";

/** What a student's results add up to. The pages lie below "/sites/<the portal's host>". */
export const reportRoutes: Routes = {
  "/dashboards/pre-assessment.html": report("Your tests", byTest),
  "/dashboards/progress-effort.html": report("Week by week", byWeek),
  "/dashboards/subskill-level.html": report("Your sub-skills", byLevel("subskill")),
  "/dashboards/skill-level.html": report("Your skills", byLevel("skill")),
  "/api/getskillstanines": getStanines,
  "/certification": certificates,
};

/**
 * One table row. The title is escaped when rendered but the note goes into the markup as it
 * stands, so build it from dates and counts only.
 */
interface Line {
  title: string;
  note: string;
  /** Per cent. */
  score: number;
}

/**
 * UTC matches the week arithmetic below; a zone west of it would name the Sunday before.
 */
const DAY = new Intl.DateTimeFormat("en-GB", { day: "numeric", month: "long", year: "numeric", timeZone: "UTC" });

function dayOf(time: number | string): string {
  return DAY.format(seconds(time) * 1000);
}

function quizzes({ length }: readonly unknown[]): string {
  return length === 1 ? "1 quiz" : `${length} quizzes`;
}

/** Students know the tests around a module by other names than their authors. */
function shown(title: string): string {
  return title.replace("Pre-Assessment", "Level Mapping Test").replace("Post-Assessment", "Integration Test");
}

/**
 * The check comes before `lines` runs, so a request for another user's id, or without one, gets
 * 403 and nothing is worked out.
 */
function report(heading: string, lines: (call: SignedInCall) => Line[]) {
  return (call: SignedInCall): PortalReply => {
    if (call.query("user_id") !== call.account.uid) return status(403);
    return table(heading, call, lines(call), "Take a quiz, and your results will show here.");
  };
}

function table(heading: string, { account }: SignedInCall, lines: Line[], empty: string): PortalReply {
  // The bar keeps the exact score while the cell rounds it: 66.6 draws a bar of 66.6% beside
  // "67%".
  const rows = lines.map(
    ({ title, note, score }) =>
      `<tr><th scope="row">${escaped(shown(title))}<small>${note}</small><i style="width: ${score}%"></i></th><td>${Math.round(score)}%</td></tr>`,
  );
  const body = rows.length > 0 ? `<table>${rows.join("")}</table>` : `<p>${empty}</p>`;
  const name = `${account.profile.first_name} ${account.profile.last_name}`;
  return page(heading, `<span class="label">${escaped(name)}</span><h1>${heading}</h1><div class="card">${body}</div>`);
}

/** The test that `quiz_nid` names, else all that open a module. */
function byTest({ portal, account, query }: SignedInCall): Line[] {
  const asked = query("quiz_nid");
  // The filter sees the stored title, since renaming happens only in the table. With a quiz_nid
  // the title no longer matters.
  return firstScores(portal, account)
    .filter(({ activity }) => (asked ? activity.nid === asked : activity.title.includes("Pre-Assessment")))
    .map(({ activity, attempt, score }) => ({ title: activity.title, note: dayOf(attempt.time_start), score }));
}

const WEEK = 7 * 86_400;
/** The first Monday of Unix time. */
const MONDAY = 4 * 86_400;

/** Every finished attempt is effort, the latest week first. */
function byWeek({ account }: SignedInCall): Line[] {
  // Each start is moved back to its Monday, 00:00 UTC. For 1,000,000 the distance from the first
  // Monday is 654,400, which leaves 49,600 after whole weeks, so the week starts at 950,400.
  const attempts = account.results.filter(isFinished).map(({ time_start, score }) => ({
    week: seconds(time_start) - ((seconds(time_start) - MONDAY) % WEEK),
    score: figure(score),
  }));
  // Weeks without a finished attempt get no row.
  const weeks = [...new Set(attempts.map(({ week }) => week))].sort((a, b) => b - a);
  return weeks.map((start) => {
    const taken = attempts.filter(({ week }) => week === start);
    return { title: `Week of ${dayOf(start)}`, note: quizzes(taken), score: meanOf(taken) };
  });
}

function byLevel(level: "skill" | "subskill") {
  return ({ portal, account }: SignedInCall): Line[] =>
    scoresBy(level, portal, account).map(({ title, scores }) => ({
      title,
      note: quizzes(scores),
      score: meanOf(scores),
    }));
}

/** Nine steps of half a spread each, with the school's mean in the middle of the fifth. */
function getStanines({ portal, account }: SignedInCall): PortalReply {
  // With a mean of 60 and a spread of 20, a score of 75 gives 6.5 and so stanine 7, while 0 gives
  // -1 and is held at 1. The spread must not be zero.
  const { mean, spread } = portal.school.scoreNorm;
  return json(
    scoresBy("skill", portal, account).map(({ title, scores }) => ({
      skill: title,
      stanine: Math.min(9, Math.max(1, Math.round(5 + (2 * (meanOf(scores) - mean)) / spread))),
    })),
  );
}

/** Every timed test that was passed at the first attempt. */
function certificates(call: SignedInCall): PortalReply {
  // A score equal to the pass rate is enough.
  const passed = firstScores(call.portal, call.account)
    .filter(({ activity, score }) => activity.type === "certificate" && score >= Number(activity.pass_rate))
    .map(({ activity, attempt, score }) => ({
      title: activity.title,
      note: `Passed on ${dayOf(attempt.time_start)}`,
      score,
    }));
  return table("Your certificates", call, passed, "Pass a test, and its certificate will show here.");
}
