import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { sortJSONArray } from "../../core/lists";
import { withProgress } from "../../core/progress";
import type { ChallengeRecord, ProfileRecord } from "../../core/records";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { edition } from "../../edition/edition";
import { INTERNET_ERROR } from "../../edition/messages";
import { USER_ROLES } from "../../edition/words";
import type { Id } from "../../host/contract";
import { type GameRecord, isChallengeActive, isFlexible, lastCall } from "../../services/challenge/rules";
import { getQuiz } from "../../services/quiz/quiz-data";
import { getUserInfo } from "../../services/user/profile";
import type { Challenge, TabKey } from "./challenge-view";
import { calendarText, fullDate, isGameActive, isGameCompleted, isGameUpcoming } from "./dates";

const NO_PICTURE = "../platform/images/user_default.png";

/** The portal's records as the cards of a tab, in their order there. */
export function getFormatedChallengeList(records: ChallengeRecord[], tab: TabKey): Challenge[] {
  const challenges = records.map(formatted);
  if (tab === "completed") return challenges;
  for (const challenge of challenges) if (!challenge.isActive) challenge.state = "missed";
  return filterAndListChallenges(challenges);
}

function formatted(record: ChallengeRecord): Challenge {
  const { nid, template_id, challenge_id, quiz_open, quiz_close } = record;
  const peer_challenge = Number(record.role_id) === USER_ROLES.student;
  const challenge: Challenge = {
    ...record,
    quiz_id: challenge_id ? (template_id ?? nid) : nid,
    quiz_date_text: isFlexible(record)
      ? [`Start Date : ${fullDate(quiz_open)}`, `End Date : ${fullDate(quiz_close)}`]
      : [calendarText(quiz_open)],
    isActive: isChallengeActive(record),
    peer_challenge,
    ...(!peer_challenge && { profile_image: "../images/about_us.png" }),
    ...(!challenge_id && relationTo(record, peer_challenge)),
  };
  challenge.profile_image ||= NO_PICTURE;
  return challenge;
}

/** How the user stands to a challenge to which nobody has invited him. */
function relationTo({ uid }: ChallengeRecord, isOfStudent: boolean): Partial<Challenge> {
  if (uid === state.OBJECT_USER_ID) {
    const { first_name, last_name, profile_image } = ownProfile() ?? {};
    return { state: "created", first_name, last_name, profile_image };
  }
  return isOfStudent ? { state: "accepted" } : { state: "open", first_name: edition.PROJECT_TITLE };
}

function ownProfile(): ProfileRecord | undefined {
  const profile = storedRecord("userProfile", state.OBJECT_USER_ID) ?? getUserInfo(state.OBJECT_USER_NAME);
  return Array.isArray(profile) ? profile[0] : undefined;
}

/** Those that can be joined until some time today, then the later ones, then the past ones from the latest on. */
function filterAndListChallenges(allChallenges: Challenge[]): Challenge[] {
  const [today, upcoming, past]: Challenge[][] = [[], [], []];
  for (const challenge of sortJSONArray(allChallenges, "quiz_open")) {
    const time = lastCall(challenge);
    if (isGameCompleted(time)) past.unshift(challenge);
    else if (isGameActive(time) || !isGameUpcoming(time)) today.push(challenge);
    else upcoming.push(challenge);
  }
  if (today[0] && !isFlexible(today[0])) today[0].firstActive = true;
  return [...today, ...upcoming, ...past];
}

/** A challenge's quiz as the portal has it now, or the text of why it can't be had. */
export function freshGame(quizId: Id): GameRecord | string {
  const quiz = getQuiz(quizId, true);
  return typeof quiz === "object" || quiz === INTERNET_ERROR ? quiz : "Challenge not found";
}

/** Opens the details of a challenge, or its results from the tab of those that were played. False when it can't. */
export async function loadChallenge(challenge: Challenge, tab: TabKey | ""): Promise<boolean> {
  let isOpen = false;
  await withProgress("Loading...", () => {
    const quiz = freshGame(challenge.quiz_id);
    isOpen = typeof quiz !== "string";
    if (typeof quiz === "string") {
      alert(quiz);
      return;
    }
    CONTROLLER.setVariable("gameActiveTab", tab);
    const screen = tab === "completed" ? "ChallengeResult" : "ChallengeDetails";
    CONTROLLER.loadView(screen, { quizId: challenge.quiz_id, quiz, challenge, mode: "view" });
  });
  return isOpen;
}
