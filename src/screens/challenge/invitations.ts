import { serverSeconds } from "../../core/clock";
import { alert, confirm } from "../../core/dialogs";
import { byId, show } from "../../core/dom";
import type { ChallengeRecord } from "../../core/records";
import { state } from "../../core/state";
import { PORTAL_SERVER_DOMAIN } from "../../edition/addresses";
import { ERROR_MESSAGE, INTERNET_ERROR } from "../../edition/messages";
import type { Id } from "../../host/contract";
import { createUserChallenge, updateUserChallenge } from "../../services/challenge/challenges";
import type { Challenge } from "./challenge-view";

type Answer = "accepted" | "ignored";
/** Learns whether the portal has taken the answer. It isn't called when the session has ended. */
type Done = (status: boolean) => void;

/** Which buttons the partial "challenge_buttons" shows. */
export function offersOf(challenge: Challenge): { canAnswer: boolean; canInvite: boolean } {
  const open = challenge.isActive ? challenge.state : "";
  return { canAnswer: open === "invited", canInvite: open === "created" };
}

/** Offers the link to a challenge to whatever the phone can share with. */
export function challengeInvitation(quizId: Id, { first_name = "", last_name = "", title }: Challenge): void {
  const link = `${PORTAL_SERVER_DOMAIN}/challenge_invite?id=${state.OBJECT_USER_ID}&challengeId=${quizId}`;
  const text = `${first_name} ${last_name} has invited you for a challenge - ${title}.`;
  Platform.share("Challenge Invitation", `${text}\n\nClick the link below to accept the challenge \n${link}`);
}

/** A button with the mark "admin_challenge" accepts a challenge for which there is no invitation yet. */
export function acceptInvitation(button: Element, challenge: Challenge, done: Done): void {
  if (!button.classList.contains("admin_challenge")) {
    updateChallengeInvitation(challenge, "accepted", done);
    return;
  }
  Client.showProgressBar("Loading...");
  challenge.invited_uid ||= challenge.uid;
  createUserChallenge(challenge.invited_uid ?? "", challenge.quiz_id, (created) => {
    if (!Array.isArray(created)) {
      refuse(created, done);
      return;
    }
    challenge.challenge_id = created[0]?.challenge_id;
    updateChallengeInvitation(challenge, "accepted", done);
  });
}

export function ignoreInvitation(challenge: Challenge, done: Done): void {
  confirm(
    "The challenge will be removed from invites list.<br/><br/>If you change your mind and would like to participate in the challenge, then please click the invite link again.",
    () => updateChallengeInvitation(challenge, "ignored", done),
  );
}

function updateChallengeInvitation(challenge: Challenge, answer: Answer, done: Done): void {
  if (!Platform.getNetworkState()) {
    alert(INTERNET_ERROR);
    return;
  }
  const { challenge_id = "", invited_uid = "", quiz_id } = challenge;
  Client.showProgressBar("Loading...");
  updateUserChallenge(challenge_id, invited_uid, quiz_id, answer, (outcome) => {
    if (outcome === ERROR_MESSAGE || outcome === INTERNET_ERROR) {
      refuse(outcome, done);
      return;
    }
    Client.closeProgressBar();
    Platform.showMessage(`Challenge ${answer} successfully!`);
    updateInvitationStatus(challenge, answer);
    done(true);
  });
}

function refuse(reason: string, done: Done): void {
  Client.closeProgressBar();
  alert(reason === INTERNET_ERROR ? reason : "Unable to update status. Please try again later");
  done(false);
}

function updateInvitationStatus(challenge: Challenge, answer: Answer): void {
  challenge.state = answer;
  const own = challenge.participants?.find(({ challenged_uid }) => challenged_uid === state.OBJECT_USER_ID);
  if (own) own.state = answer;
}

/** Counts the invitations to challenges that have not started, on their tab. */
export function displayInviteCount(invitations: ChallengeRecord[]): void {
  const now = serverSeconds();
  const { length } = invitations.filter(({ quiz_open, state }) => Number(quiz_open) > now && state !== "ignored");
  byId("invite_count")?.replaceChildren(String(length));
  show("#invite_count", length > 0);
}

/** As long as the style "blinks" takes, in milliseconds. */
const BLINK_TIME = 1000;

/** Brings a challenge's card into sight and lets it blink. Without the card nothing happens. */
export function scrollToDivAndHightLight(quizId: Id, callback?: (card: HTMLElement) => void): void {
  const [card, content] = [byId(`quiz_${quizId}`), byId("content_wrapper")];
  if (!card || !content) return;
  content.scrollTop = card.offsetTop - 50;
  card.classList.add("blinks");
  setTimeout(() => {
    card.classList.remove("blinks");
    callback?.(card);
  }, BLINK_TIME);
}
