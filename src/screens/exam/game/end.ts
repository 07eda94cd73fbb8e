import { generateSeverClientOffset, getSyncedServerTime } from "../../../core/clock";
import { CONTROLLER } from "../../../core/controller";
import { alert, confirm } from "../../../core/dialogs";
import { QUIT_GAME_MSG } from "../../../edition/messages";
import { CLOCK_CHANGED, isFlexible } from "../../../services/challenge/rules";
import { isTemporary } from "../../../services/quiz/attempt-calls";
import { QuizOnBack as leaveQuiz } from "../../quiz/leave";
import { alertBeside, handIn, QuizCertificateSubmit } from "../result";
import { type Game, runningTimer } from "./game";

export const OUT = "Sorry! You are out of this challenge.";

/** False when the game's time has passed, which ends it. Else a player who is behind catches up. */
export function isGameActive(game: Game): boolean {
  const now = getSyncedServerTime();
  if (now < game.round.question_start_time) return true;
  if (now < getGameEndTime(game)) {
    updateQuestionIndex(game, now);
    return true;
  }
  void submitGame(game, `${OUT}<br/><br/>The challenge has been completed!`);
  return false;
}

function getGameEndTime({ quiz, schedule }: Game): number {
  return isFlexible(quiz) ? Number(quiz.quiz_close) * 1000 : schedule[schedule.length - 1].question_end_time;
}

/** Goes to the question that is open now; each one that is passed by costs a life. */
function updateQuestionIndex(game: Game, now: number): void {
  const open = game.schedule.findIndex((round) => round?.question_start_time <= now && now < round.question_end_time);
  const missed = open - game.screen.currentQuestionIndex;
  if (missed <= 0) return;
  game.lifeInGame = Math.max(0, game.lifeInGame - missed);
  game.screen.currentQuestionIndex = open;
}

/** Hands the attempt in, once. False when the game is gone from the page by then. */
export function finalise(game: Game): Promise<boolean> {
  game.isGameSubmitted ??= game.quiz.quiz_result ? handIn(game.screen) : Promise.resolve(true);
  return game.isGameSubmitted;
}

/** Ends the game and opens its results; `message` tells why it has ended early. */
export async function submitGame(game: Game, message?: string): Promise<void> {
  game.stop();
  if (!(await finalise(game))) return;
  if (message) alertBeside(game.screen, message);
  QuizCertificateSubmit(game.screen);
}

function isOnPortal({ quiz }: Game): boolean {
  return quiz.quiz_result !== undefined && !isTemporary(quiz.quiz_result.result_id);
}

/** Back asks before it gives up a game that has begun. */
export function leaveGame(game: Game): void {
  const timer = runningTimer();
  if (timer && (timer !== "QUIZ_GAME_TIMER" || isOnPortal(game))) {
    Client.closeProgressBar();
    confirm(QUIT_GAME_MSG, () => submitGame(game));
    return;
  }
  game.stop();
  leaveQuiz();
}

/** False when the device's clock was set back, which ends the game. */
export function isServerTimeInSync(game: Game): boolean {
  if (game.guard.isServerTimeInSync()) return true;
  game.stop();
  if (isOnPortal(game)) {
    // By the wrong clock the attempt would end before its start, and the results would refuse a game yet to come.
    generateSeverClientOffset(() => submitGame(game, `You are out of this challenge.<br/><br/>${CLOCK_CHANGED}`));
  } else {
    alert(CLOCK_CHANGED);
    CONTROLLER.onBack();
  }
  return false;
}
