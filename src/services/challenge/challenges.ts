import { AUTH_ENABLED, type Query } from "../../core/portal";
import type { ChallengeParticipant, ChallengeRecord } from "../../core/records";
import { state } from "../../core/state";
import { OBJECT_CHALLENGE, OBJECT_QUIZ } from "../../edition/words";
import type { Id, Numeric } from "../../host/contract";
import { askAboutGames, type Callback, doneOf, outcomeOf } from "../quiz/game-calls";

// Each of these waits for its outcome, unless it is given a callback.

type Challenges = ChallengeRecord[];

/** A list of the user's; for an empty one the portal says 404, or sends something else. */
function list<T>(handler: string, name: string, query: Query, callback?: Callback<T[]>) {
  const whole = { uid: state.OBJECT_USER_ID, ...query, auth: AUTH_ENABLED };
  return askAboutGames(handler, `/api/get/${name}`, whole, callback, (answer) =>
    answer.status === 404 || (answer.status === 200 && answer.data && !Array.isArray(answer.data))
      ? []
      : outcomeOf(answer),
  );
}

/** The games that the user can play. */
export function getAcceptedChallenge(groups?: string, search_text?: string, callback?: Callback<Challenges>) {
  const query = { groups: groups || undefined, search_text: search_text || undefined };
  return list("onGetAcceptedChallengeComplete", `created${OBJECT_CHALLENGE}`, query, callback);
}

export function getInvitesReceived(groups?: string, callback?: Callback<Challenges>) {
  return list("onGetInvitesReceivedComplete", "invitesreceived", { groups: groups || undefined }, callback);
}

/** The games that the user has played between two times in Unix seconds. */
export function getAttemptedChallenge(
  startTime: number,
  endTime: number,
  groups?: string,
  callback?: Callback<Challenges>,
) {
  const query = { start_time: startTime, end_time: endTime, groups: groups || undefined };
  return list("onGetAttemptedChallengeComplete", `attempted${OBJECT_CHALLENGE}`, query, callback);
}

export function getChallengeParticipants(quizId: Id, callback?: Callback<ChallengeParticipant[]>) {
  return list("onGetChallengeParticipantsComplete", `${OBJECT_CHALLENGE}participants`, { quiz_id: quizId }, callback);
}

/** Notes that `invitedUid` has invited the signed-in user. */
export function createUserChallenge(invitedUid: Id, quizId: Id, callback?: Callback<{ challenge_id: string }[]>) {
  const query = {
    invited_uid: invitedUid,
    challenged_uid: state.OBJECT_USER_ID,
    quiz_id: quizId,
    state: "invited",
    auth: AUTH_ENABLED,
  };
  return askAboutGames("onCreateUserChallengeComplete", `/api/create/user${OBJECT_CHALLENGE}`, query, callback);
}

export function updateUserChallenge(
  challengeId: Id,
  invitedUid: Id,
  quizId: Id,
  answer: "accepted" | "ignored",
  callback?: Callback<object>,
) {
  const query = {
    challenge_id: challengeId,
    challenged_uid: state.OBJECT_USER_ID,
    invited_uid: invitedUid,
    quiz_id: quizId,
    state: answer,
    auth: AUTH_ENABLED,
  };
  return askAboutGames(
    "onUpdateUserChallengeCompelete",
    `/api/update/user${OBJECT_CHALLENGE}`,
    query,
    callback,
    doneOf,
  );
}

/** The signed-in user's invitations in every state, whoever `_uid` is. */
export function getUserChallenge(_uid: Id, groups: string, callback?: Callback<Challenges>) {
  const query = { uid: state.OBJECT_USER_ID, groups, auth: AUTH_ENABLED };
  return askAboutGames("onGetUserChallengeComplete", `/api/get/user${OBJECT_CHALLENGE}`, query, callback);
}

interface ResultLine extends ChallengeParticipant {
  rank?: number;
  /** Marks. */
  score?: number | string;
  /** Seconds. */
  time_taken?: number;
}

export interface ChallengeResultsReply {
  /** Without a `result_id` the user has not played. */
  user?: ResultLine & { result_id?: string; is_winner?: boolean };
  toppers?: ResultLine[];
}

function results(handler: string, kind: "fastest" | "completed") {
  return (nid: Id, limit: Numeric, start_time: Numeric, callback?: Callback<ChallengeResultsReply>) => {
    const query = { nid, limit, start_time, uid: state.OBJECT_USER_ID, auth: AUTH_ENABLED };
    const path = `/api/${OBJECT_QUIZ}/get${kind}attempts`;
    return askAboutGames(handler, path, query, callback);
  };
}

/** The ranks of a game for the fastest. */
export const getFastestAttempts = results("onGetFastestAttemptsComplete", "fastest");
/** The winners of a game in which every answer must be right. */
export const getCompletedAttempts = results("onGetCompletedAttemptsComplete", "completed");
