import "./templates/view_winners.hbs";
import { getSyncedServerTime } from "../../core/clock";
import { CONTROLLER } from "../../core/controller";
import { counterText } from "../../core/dates";
import { alert, closeDialog } from "../../core/dialogs";
import { byId, whenTapped } from "../../core/dom";
import {
  CLOCK_CHANGED,
  ClockGuard,
  computeRemainingTime,
  type GameRecord,
  hasResumed,
} from "../../services/challenge/rules";
import { beginQuiz } from "../../shell/begin-quiz";
import type { ChallengeScreenParams, ChallengeView } from "./challenge-view";
import { calendarText, isGameUpcoming } from "./dates";

type Screen = ChallengeView<ChallengeScreenParams>;

/** Seconds before the first question at which an invitation lapses, and at which the game opens. */
const LAST_ANSWER = 60;
const OPENING = 14;

/** Fills the screen's line "Starts in - ": with a countdown that opens the game, its date, or the way to its winners. */
export function bindChallengeTimer(screen: Screen, params: ChallengeScreenParams): void {
  const game = params.quiz;
  const line = byId("game_start_timer");
  const arrival = getSyncedServerTime();
  let remainingTime = computeRemainingTime(game, arrival);
  hasResumed();
  if (remainingTime < 0) {
    screen.renderTemplate("view_winners", {}, "#game_start_timer", true);
    whenTapped("#view_winners", () => {
      CONTROLLER.setVariable("previousView", "ChallengeDetails");
      CONTROLLER.loadView("ChallengeResult", params);
    });
    return;
  }
  if (!challengeTimerAction(screen, game, remainingTime)) return;
  if (isGameUpcoming(Number(game.quiz_open))) {
    line?.replaceChildren(Object.assign(document.createElement("b"), { textContent: calendarText(game.quiz_open) }));
    return;
  }
  const guard = new ClockGuard();
  screen.tickWhile(line, () => {
    if (!guard.isServerTimeInSync()) {
      screen.giveUp(CLOCK_CHANGED);
      return;
    }
    if (hasResumed()) remainingTime = computeRemainingTime(game, arrival);
    remainingTime -= 1;
    challengeTimerAction(screen, game, remainingTime);
  });
}

/** One step of the countdown; false when it was the last. */
function challengeTimerAction(screen: Screen, game: GameRecord, remainingTime: number): boolean {
  const hasLapsed = game.state === "invited" && remainingTime <= LAST_ANSWER;
  if (!hasLapsed && remainingTime > OPENING) {
    byId("quiz_game_start_timer")?.replaceChildren(counterText(remainingTime));
    return true;
  }
  screen.clearChallengeTimer();
  closeDialog();
  if (hasLapsed) {
    alert("You have not accepted the challenge yet. Please accept the challenge to participate.");
    CONTROLLER.loadView("ChallengeTab");
  } else {
    loadGameView(game);
  }
  return false;
}

function loadGameView({ nid, type }: GameRecord): void {
  Client.showProgressBar("Loading Challenge...");
  beginQuiz(nid, type);
}
