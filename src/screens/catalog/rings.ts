import "./templates/dashboard_rings.hbs";
import "./catalog.css";
import { whenTapped } from "../../core/dom";
import { sortByRank } from "../../core/lists";
import type { SubskillRecord } from "../../core/records";
import { renderTemplate } from "../../core/templates";
import { CONTENTS_TITLE } from "../../edition/messages";
import { getQuizForCourse } from "../../services/catalog/subskills";
import { firstScores } from "../../services/quiz/subskill-quizzes";

/** A skill or sub-skill with how much of it was seen, in per cent, and the sub-skills whose scores count for it. */
type Measured = Pick<SubskillRecord, "nid" | "title" | "rank"> & { seen: number; scoredIn: { nid: string }[] };

/** Fills the content with a row for each, by rank: what was seen, and the mean of the first scores. */
export function showRings(measured: Measured[], open: (nid: string) => void): void {
  const rows = sortByRank(measured).map((row) => {
    const scores = scoresIn(row.scoredIn);
    const score = Math.round(scores.reduce((sum, next) => sum + next, 0) / (scores.length || 1));
    return { ...row, score, scoreText: scores.length > 0 ? `${score}%` : "–" };
  });
  renderTemplate("dashboard_rings", { rows, seenLabel: `${CONTENTS_TITLE} seen` }, "#content_wrapper", true);
  whenTapped(".progress_rings", ({ dataset }) => open(dataset.nid ?? ""));
}

function scoresIn(subskills: { nid: string }[]): number[] {
  const activities = subskills.flatMap(({ nid }) => getQuizForCourse(nid)?.activity ?? []);
  return firstScores([...new Set(activities.map(({ nid }) => nid))]);
}
