import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { ERROR_MESSAGE } from "../../edition/messages";
import { CERTIFICATE } from "../../edition/words";
import type { TakenQuiz } from "../../services/quiz/records";
import type { ScoreCard } from "../../services/quiz/series-records";
import { areResultsOut, getsSummary } from "../../shell/series";

interface Tile {
  text: string;
  value: string;
}

/** The tiles of the score card, none outside a series. Nothing when the series has no card: then there is no report. */
export function scoreTiles(test: TakenQuiz): Tile[] | undefined {
  const isKnown = test.type === CERTIFICATE && areResultsOut(test);
  if (!getsSummary(test.nid) || !isKnown || !Platform.getNetworkState()) return [];
  const reply = CONTROLLER.getVariable("ScoreCardReport");
  if (reply === ERROR_MESSAGE) alert(ERROR_MESSAGE);
  if (typeof reply !== "object" || !reply.quiz) return undefined;
  const card = reply.quiz;
  const outOf = (part: unknown, whole: unknown): string => (Number(whole) ? `${part}/${whole}` : `${part}`);
  const rounded = (name: string): number => Math.round(Number(card[name]));
  const tiles: [name: string, text: string, value: unknown][] = [
    ["user_rank", "My Rank", Number(card.user_rank) === 0 ? "N/A" : card.user_rank],
    ["total_users", "Number of Students", card.total_users],
    ["user_score", "My Marks", outOf(rounded("user_score"), rounded("max_score"))],
    ["accuracy", "My Accuracy", `${card.accuracy}%`],
    ["attempted_questions", "Attempted Questions", outOf(card.attempted_questions, card.total_questions)],
    ["average_time", "My Pace(per question)", `${card.average_time}s`],
    ["percentile", "Percentile", card.percentile],
    ["reference_rank", "Reference Rank", card.reference_rank],
  ];
  return tiles.flatMap(([name, text, value]) => ((card[name] ?? "") === "" ? [] : { text, value: String(value) }));
}

declare module "../../core/blackboard" {
  interface Blackboard {
    /** How an attempt in a series stands beside those of others, or what went wrong. */
    ScoreCardReport: { quiz?: ScoreCard } | string | false;
  }
}
