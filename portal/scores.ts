import type { Account } from "./accounts";
import { figure, isFinished, type QuizAttempt } from "./attempts";
import { marksOf } from "./catalog";
import { isGame } from "./games";
import type { Portal } from "./route";
import type { Activity } from "./school/types";

/** A quiz with the attempt that counts. */
interface FirstScore {
  activity: Activity;
  attempt: QuizAttempt;
  /** Per cent. */
  score: number;
}

/** The user's first finished attempt at each quiz, in the school's order. Games are for fun and don't count. */
export function firstScores({ school }: Portal, { results }: Account): FirstScore[] {
  return school.activities.flatMap((activity) => {
    const attempt = results.find((result) => result.nid === activity.nid && isFinished(result));
    return attempt && !isGame(activity) ? { activity, attempt, score: figure(attempt.score) } : [];
  });
}

export function meanOf(scores: readonly { score: number }[]): number {
  return scores.reduce((sum, { score }) => sum + score, 0) / scores.length;
}

/** The skills or sub-skills in which there are scores, each with its own. */
export function scoresBy(level: "skill" | "subskill", portal: Portal, account: Account) {
  const all = firstScores(portal, account);
  const { catalog, school } = portal;
  return school[`${level}s`].flatMap(({ nid, title }) => {
    const subskills = level === "skill" ? catalog.subskillsOf(nid, account.groups) : [nid];
    const scores = all.filter(({ activity }) =>
      catalog.subskillsWith(activity.nid).some((id) => subskills.includes(id)),
    );
    return scores.length > 0 ? { title, scores } : [];
  });
}

/** The marks of all first attempts, and how many they could have brought. */
export function totalMarks(portal: Portal, account: Account): { score: number; max_score: number } {
  let [score, max_score] = [0, 0];
  for (const first of firstScores(portal, account)) {
    const marks = marksOf(first.activity.questions);
    score += (marks * first.score) / 100;
    max_score += marks;
  }
  return { score: Math.round(score), max_score };
}
