import type { PortalReply } from "../../src/host/exchange";
import type { Account } from "../accounts";
import { isFinished } from "../attempts";
import { json, type Routes, type SignedInCall } from "../route";
import { publicProfile } from "./account";
import { activities, seconds } from "./quiz";

/** Games: quizzes of the types "game" and "practice_game" that students of a group play against each other. */
export const challengeRoutes: Routes = {
  "/api/get/createdchallenge": getGames,
  "/api/get/attemptedchallenge": getPlayedGames,
  "/api/get/invitesreceived": () => json([]),
  "/api/get/challengeparticipants": () => json([]),
  "/api/activity/getfastestattempts": getRanking,
  "/api/activity/getcompletedattempts": getRanking,
  "/api/activity/getactiveattemptdetails": countAttempts,
};

interface Game {
  nid: string;
  quiz_open: unknown;
  quiz_close: unknown;
  [field: string]: unknown;
}

function games(call: SignedInCall): Game[] {
  const creator = call.portal.accounts.all.find(({ roles }) => "10" in roles);
  return activities(call)
    .filter(({ type }) => type === "game" || type === "practice_game")
    .map(({ nid, title, description, type, quiz_open, quiz_close }) => ({
      ...(creator && publicProfile(creator)),
      role_id: "10",
      nid,
      title,
      description,
      type,
      quiz_open,
      quiz_close,
      participants: [],
    }));
}

/** Games that can still be played: first those to come, the next one on top, for the app counts the days until it. */
function getGames(call: SignedInCall): PortalReply {
  const now = call.portal.now() / 1000;
  const isOpen = (game: Game): number => Number(Number(game.quiz_open) <= now);
  return json(
    games(call)
      .filter(({ quiz_close }) => Number(quiz_close) > now)
      .sort((one, other) => isOpen(one) - isOpen(other) || Number(one.quiz_open) - Number(other.quiz_open)),
  );
}

function getPlayedGames(call: SignedInCall): PortalReply {
  const { account, query } = call;
  const played = account.results
    .filter(({ time_start }) => {
      const time = seconds(time_start);
      return time >= Number(query("start_time")) && time <= Number(query("end_time"));
    })
    .map(({ nid }) => nid);
  return json(games(call).filter(({ nid }) => played.includes(nid)));
}

interface Result {
  id: string;
  result_id: string;
  rank: number;
  score: number;
  time_taken: number;
}

/** The finished attempts at a game, best score first and the faster one before the slower. */
function ranking({ portal, query }: SignedInCall): (Result & { account: Account })[] {
  return portal.accounts.all
    .flatMap((account) => {
      const attempt = account.results.find(
        (attempt) =>
          attempt.nid === query("nid") &&
          isFinished(attempt) &&
          seconds(attempt.time_start) >= Number(query("start_time")),
      );
      if (!attempt) return [];
      const time_taken = seconds(attempt.time_end) - seconds(attempt.time_start);
      return [
        { account, id: account.uid, result_id: attempt.result_id, score: Number(attempt.score), time_taken, rank: 0 },
      ];
    })
    .sort((one, other) => other.score - one.score || one.time_taken - other.time_taken)
    .map((result, at) => ({ ...result, rank: at + 1 }));
}

function getRanking(call: SignedInCall): PortalReply {
  const { account, query } = call;
  const named = ({ account: player, ...result }: Result & { account: Account }): Record<string, unknown> => {
    const { first_name, last_name, profile_image } = publicProfile(player);
    return { ...result, first_name, last_name, profile_image };
  };
  const results = ranking(call);
  const own = results.find((result) => result.account === account);
  const toppers = results.slice(0, Number(query("limit")) || results.length).map(named);
  return json({ user: own ? { ...named(own), is_winner: own.rank === 1 } : publicProfile(account), toppers });
}

function countAttempts({ portal, query }: SignedInCall): PortalReply {
  const attempts = portal.accounts.all
    .flatMap(({ results }) => results)
    .filter(({ nid, time_start }) => nid === query("nid") && seconds(time_start) >= Number(query("start_time")));
  const active = attempts.filter((attempt) => !isFinished(attempt));
  return json({ total_attempts: attempts.length, active_attempts: active.length });
}
