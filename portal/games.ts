import { isDeepStrictEqual } from "node:util";
import type { Account } from "./accounts";
import { answerAt, closeAttempt, figure, isFinished, type QuizAttempt, seconds } from "./attempts";
import type { Portal } from "./route";
import type { Activity } from "./school/types";

/** Seconds by which a phone's idea of the portal's clock may be off. */
const LEEWAY = 2;
/** Seconds between a game's start and its first question. */
const COUNTDOWN = 10;

export function isGame({ type }: Activity): boolean {
  return type === "game" || type === "practice_game";
}

/** A game without a time: it is there to be copied. */
export function isTemplate(activity: Activity): boolean {
  return isGame(activity) && activity.quiz_always === "1";
}

/** What a student has made of a template. */
interface Copy {
  template: string;
  own: Pick<Activity, "nid" | "title" | "quiz_open" | "quiz_close" | "uid" | "role_id">;
}

function copies(portal: Portal): Copy[] {
  return portal.kept("challenges", (): Copy[] => []);
}

/** Makes a game of a template, and gives its id. Whoever got no reply asks for the same one again: it is made once. */
export function makeCopy(portal: Portal, template: string, wanted: Omit<Copy["own"], "nid">): string {
  const isWanted = (copy: Copy): boolean =>
    copy.template === template && isDeepStrictEqual({ ...copy.own, ...wanted }, copy.own);
  const made = copies(portal).find(isWanted);
  if (made) return made.own.nid;
  const copy = { template, own: { nid: portal.accounts.newId(), ...wanted } };
  copies(portal).push(copy);
  offer(portal, copy);
  return copy.own.nid;
}

/** Puts the copies of earlier runs back into the catalog. */
export function recallCopies(portal: Portal): void {
  for (const copy of copies(portal)) offer(portal, copy);
}

function offer({ catalog }: Portal, { template, own }: Copy): void {
  const original = catalog.activity(template);
  if (original) catalog.add({ ...original, ...own, vid: own.nid, quiz_always: "0" });
}

/** The games that have a time: the school's and the students' own. */
export function allGames(portal: Portal): Activity[] {
  const made = copies(portal).flatMap(({ own }) => portal.catalog.activity(own.nid) ?? []);
  return [...portal.school.activities, ...made].filter((activity) => isGame(activity) && !isTemplate(activity));
}

/** In Unix seconds: when a game's last question closes, and when the phones come for its results. */
export function endsOf(game: Activity): { play: number; results: number } {
  if (game.type === "practice_game") return { play: Number(game.quiz_close), results: Number(game.quiz_close) };
  const limit = Number(game.time_limit);
  const pause = limit > 0 && limit < 30 ? limit : 10;
  const rounds = game.questions.reduce((sum, { time_limit }) => sum + (Number(time_limit) || 30) + pause, 0);
  const end = Number(game.quiz_open) + COUNTDOWN + rounds;
  return { play: end - pause, results: end + COUNTDOWN };
}

/** No answer counts any more. */
export function isOver(portal: Portal, activity: Activity): boolean {
  return isGame(activity) && !isTemplate(activity) && portal.now() / 1000 > endsOf(activity).results + LEEWAY;
}

interface Player {
  account: Account;
  attempt: QuizAttempt;
}

/**
 * Everybody who began the game in its time, with their first attempt. One left open ends with the game; in a fixed game it
 * gives way to the next while it has no answer.
 */
export function playersOf(portal: Portal, game: Activity): Player[] {
  const { play, results } = endsOf(game);
  const isInTime = ({ nid, time_start }: QuizAttempt): boolean =>
    nid === game.nid && seconds(time_start) >= Number(game.quiz_open) - LEEWAY && seconds(time_start) <= play + LEEWAY;
  const players = portal.accounts.all.flatMap((account) => {
    const attempts = account.results.filter(isInTime);
    const counts = (one: QuizAttempt) => isFinished(one) || game.questions.some((_question, at) => answerAt(one, at));
    const attempt = game.type === "game" ? (attempts.find(counts) ?? attempts.at(-1)) : attempts[0];
    return attempt ? { account, attempt } : [];
  });
  if (isOver(portal, game)) {
    for (const { account, attempt } of players) closeAttempt(account, attempt, game.questions, results);
  }
  return players;
}

/** Is still playing, as far as the portal can tell. */
export function isPlaying(portal: Portal, game: Activity, { attempt }: Player): boolean {
  return !isFinished(attempt) && portal.now() / 1000 < endsOf(game).results - LEEWAY;
}

export interface Standing extends Player {
  rank: number;
  /** Marks. */
  score: number;
  /** Seconds spent on the answers. */
  time_taken: number;
  isFlawless: boolean;
}

/** Those who are through: most marks first, and of equal marks the faster. A dead heat shares its rank. */
export function standings(portal: Portal, game: Activity): Standing[] {
  const lines = playersOf(portal, game)
    .filter((player) => !isPlaying(portal, game, player))
    .map((player) => {
      const answers = game.questions.map((_question, at) => answerAt(player.attempt, at));
      const sum = (field: string): number => answers.reduce((all, answer) => all + figure(answer?.[field]), 0);
      return {
        ...player,
        score: Math.max(0, Math.round(sum("points_awarded") * 100) / 100),
        time_taken: sum("time_taken"),
        isFlawless: answers.every((answer) => Number(answer?.is_correct) === 1),
      };
    });
  type Line = (typeof lines)[number];
  const order = (one: Line, other: Line): number => other.score - one.score || one.time_taken - other.time_taken;
  return lines.sort(order).map((line) => ({ ...line, rank: lines.findIndex((first) => order(first, line) === 0) + 1 }));
}
