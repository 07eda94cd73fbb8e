import { figure, isFinished } from "../attempts";
import type { SignedInCall } from "../route";
import type { Workout } from "../school/types";

/** A collection hands out its tests in order, until one was passed or none is left. */
export function collectionState({ portal, account }: SignedInCall, { series = [] }: Workout) {
  const taken = account.results.filter((attempt) => series.includes(attempt.nid) && isFinished(attempt));
  const hasPassed = taken.some(({ nid, score }) => figure(score) >= Number(portal.catalog.activity(nid)?.pass_rate));
  return { attempts: taken.length, quiznid: hasPassed ? "" : (series[taken.length] ?? "") };
}
