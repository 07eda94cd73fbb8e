import type { PortalReply } from "../../src/host/exchange";
import type { Account } from "../accounts";
import { seconds } from "../attempts";
import { allGames, endsOf, isPlaying, isTemplate, makeCopy, playersOf, type Standing, standings } from "../games";
import { json, type Portal, type Routes, type SignedInCall, status } from "../route";
import type { Activity } from "../school/types";
import { publicProfile } from "./account";
import { reaches } from "./content";

/** Games: quizzes of the types "game" and "practice_game" that students of a group play against each other. */
export const challengeRoutes: Routes = {
  "/api/get/createdchallenge": getGames,
  "/api/get/attemptedchallenge": getPlayedGames,
  "/api/activity/replicate": replicate,

  "/api/create/userchallenge": ofGame("quiz_id", invite),
  "/api/update/userchallenge": answerInvitation,
  "/api/get/userchallenge": (call) => json(cards(call).filter(({ state }) => state)),
  "/api/get/invitesreceived": (call) => json(toCome(call).filter(({ state }) => state === "invited")),
  "/api/get/challengeparticipants": ofGame("quiz_id", ({ portal }, game) => json(participants(portal, game))),

  "/api/activity/getfastestattempts": ofGame("nid", (call, game) => results(call, game, "fastest")),
  "/api/activity/getcompletedattempts": ofGame("nid", (call, game) => results(call, game, "flawless")),
  "/api/activity/getactiveattemptdetails": ofGame("nid", countPlayers),
};

const STUDENT = "12";
const TEACHER = "10";

/** `invited_uid` is the user who invites, `challenged_uid` the one who is invited. */
interface Invitation {
  challenge_id: string;
  quiz_id: string;
  invited_uid: string;
  challenged_uid: string;
  state: string;
}

function invitations(portal: Portal): Invitation[] {
  return portal.kept("invitations", (): Invitation[] => []);
}

function ownInvitation({ portal, account }: SignedInCall, game: Activity): Invitation | undefined {
  return invitations(portal).find((one) => one.quiz_id === game.nid && one.challenged_uid === account.uid);
}

/** A route about the one game that this key of the query names. */
function ofGame(key: string, route: (call: SignedInCall, game: Activity) => PortalReply): Routes[string] {
  return (call) => {
    const game = allGames(call.portal).find(({ nid }) => nid === call.query(key));
    return game && reaches(call, game.nid) ? route(call, game) : status(404);
  };
}

/** The school's own games are its teacher's. */
function makerOf({ accounts }: Portal, game: Activity): Account | undefined {
  return accounts.all.find(({ uid, roles }) => (game.uid ? uid === game.uid : TEACHER in roles));
}

/** What other players may know of a user. */
function face(account: Account | undefined): Record<string, unknown> {
  if (!account) return {};
  const { first_name, last_name, profile_image } = publicProfile(account);
  return { id: account.uid, first_name, last_name, profile_image };
}

function participants(portal: Portal, game: Activity): Record<string, unknown>[] {
  return invitations(portal)
    .filter(({ quiz_id }) => quiz_id === game.nid)
    .map(({ challenged_uid, state }) => ({
      ...face(portal.accounts.all.find(({ uid }) => uid === challenged_uid)),
      challenged_uid,
      state,
    }));
}

/** The games of the user's groups as the lists show them, each with the user's invitation to it. */
function cards(call: SignedInCall) {
  const { portal } = call;
  return allGames(portal)
    .filter(({ nid }) => reaches(call, nid))
    .map((game) => {
      const { nid, title, description, type, quiz_open, role_id = TEACHER } = game;
      const maker = makerOf(portal, game);
      const { challenge_id, invited_uid, state } = ownInvitation(call, game) ?? {};
      return {
        ...face(maker),
        uid: maker?.uid,
        role_id,
        nid,
        title,
        description,
        type,
        quiz_open,
        quiz_close: String(endsOf(game).results),
        challenge_id,
        template_id: challenge_id && nid,
        invited_uid,
        state,
        participants: participants(portal, game),
      };
    });
}

function toCome(call: SignedInCall): ReturnType<typeof cards> {
  return cards(call).filter(({ quiz_close }) => Number(quiz_close) > call.portal.now() / 1000);
}

/** Games that the user can still play: first those to come, the next one on top, for the app counts the days until it. */
function getGames(call: SignedInCall): PortalReply {
  const isOpen = ({ quiz_open }: { quiz_open: string }): number =>
    Number(Number(quiz_open) <= call.portal.now() / 1000);
  return json(
    toCome(call)
      .filter(({ role_id, uid, state }) => role_id !== STUDENT || uid === call.account.uid || state === "accepted")
      .sort((one, other) => isOpen(one) - isOpen(other) || Number(one.quiz_open) - Number(other.quiz_open)),
  );
}

/** The latest first. */
function getPlayedGames(call: SignedInCall): PortalReply {
  const { account, query } = call;
  const [from, to] = [Number(query("start_time")), Number(query("end_time"))];
  const played = cards(call).filter((card) =>
    account.results.some(({ nid, time_start }) => {
      // The sample's games move with the portal's start: a play before a game has opened was of an earlier round.
      const isOfRound = seconds(time_start) >= Number(card.quiz_open) - 60;
      return nid === card.nid && isOfRound && seconds(time_start) >= from && seconds(time_start) <= to;
    }),
  );
  return json(played.sort((one, other) => Number(other.quiz_open) - Number(one.quiz_open)));
}

const LONGEST_TITLE = 80;
/** Seconds: ten years. */
const FAR_AHEAD = 10 * 365 * 86_400;

/** Makes a game of the user's own from a template. */
function replicate(call: SignedInCall): PortalReply {
  const { portal, account, query } = call;
  const template = portal.catalog.activity(query("quiz_id"));
  if (!template || !isTemplate(template) || !reaches(call, template.nid)) return status(404);
  const [quiz_open, quiz_close] = [query("start_time"), query("end_time")];
  const title = query("quiz_title") || template.title;
  const now = portal.now() / 1000;
  const isInOrder = Number(quiz_open) > now && Number(quiz_close) > Number(quiz_open);
  if (!isInOrder || Number(quiz_close) > now + FAR_AHEAD || title.length > LONGEST_TITLE) return status(400);
  const role_id = STUDENT in account.roles ? STUDENT : TEACHER;
  const nid = makeCopy(portal, template.nid, { title, quiz_open, quiz_close, uid: account.uid, role_id });
  return json(portal.catalog.record("activity", nid));
}

/** The user has opened a link of the game's maker. Opening it again takes back a refusal. */
function invite(call: SignedInCall, game: Activity): PortalReply {
  const { portal, account, query } = call;
  const invited_uid = query("invited_uid");
  const isGenuine = invited_uid === makerOf(portal, game)?.uid && invited_uid !== account.uid;
  if (!isGenuine || query("challenged_uid") !== account.uid) return status(400);
  if (endsOf(game).play < portal.now() / 1000) return status(409);
  let invitation = ownInvitation(call, game);
  if (!invitation) {
    const challenge_id = portal.accounts.newId();
    invitation = { challenge_id, quiz_id: game.nid, invited_uid, challenged_uid: account.uid, state: "invited" };
    invitations(portal).push(invitation);
  }
  if (invitation.state === "ignored") invitation.state = "invited";
  return json([{ challenge_id: invitation.challenge_id }]);
}

function answerInvitation({ portal, account, query }: SignedInCall): PortalReply {
  const invitation = invitations(portal).find(({ challenge_id }) => challenge_id === query("challenge_id"));
  if (invitation?.challenged_uid !== account.uid) return status(404);
  if (!["accepted", "ignored"].includes(query("state"))) return status(400);
  invitation.state = query("state");
  return json([invitation]);
}

/** Who has won: the fastest with the most marks, or all who got every answer right. */
function results({ portal, account, query }: SignedInCall, game: Activity, goal: "fastest" | "flawless"): PortalReply {
  const line = ({ account: player, rank, score, time_taken }: Standing) => ({
    ...face(player),
    rank,
    score,
    time_taken,
  });
  const all = standings(portal, game);
  const toppers = all.filter(({ isFlawless }) => goal === "fastest" || isFlawless);
  const own = all.find((standing) => standing.account === account);
  const is_winner = goal === "fastest" ? own?.rank === 1 : own?.isFlawless;
  return json({
    user: own ? { ...line(own), result_id: own.attempt.result_id, is_winner } : face(account),
    toppers: toppers.slice(0, Number(query("limit")) || undefined).map(line),
  });
}

function countPlayers({ portal }: SignedInCall, game: Activity): PortalReply {
  const players = playersOf(portal, game);
  const active = players.filter((player) => isPlaying(portal, game, player));
  return json({ total_attempts: players.length, active_attempts: active.length });
}
