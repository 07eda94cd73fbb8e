import { getSyncedServerTime } from "../../../core/clock";
import { alert, closeDialog } from "../../../core/dialogs";
import { all, hide, show } from "../../../core/dom";
import { stopQuizTimer } from "../../../core/session";
import { ERROR_MESSAGE, SKIP_ERROR } from "../../../edition/messages";
import { coolDownOf, hasResumed, isCompleteAll, secondsFor, secondsUntil } from "../../../services/challenge/rules";
import { ANSWER, textFault } from "../../../services/quiz/answers";
import type { QuestionResult } from "../../../services/quiz/records";
import { quizFooter } from "../../../shell/quiz-place";
import type { QuestionView } from "../../question/question-view";
import { questionResultSave } from "../../quiz/attempt";
import { checkOnlineQuizResponse } from "../../quiz/leave";
import { currentQuestion, isLastQuestion } from "../../quiz/navigation";
import { timeTaken } from "../time-left";
import { finalise, isGameActive, isServerTimeInSync, OUT, submitGame } from "./end";
import { type Game, runningTimer, startTimer } from "./game";
import { getReady, setProgress, showCoolDownStats, showGameBar } from "./stage";

/** Opens the present question, or the one that the others have reached when its time is over. */
export function renderQuestion(game: Game): void {
  unsetCoolDown();
  if (computeRemainingQuestionTime(game) <= 0 && !isGameActive(game)) return;
  game.shownAt = getSyncedServerTime();
  game.screen.renderQuestion();
}

/** Whatever has counted down ends, and no dialog stays above the question. */
function unsetCoolDown(): void {
  stopQuizTimer();
  closeDialog();
}

function computeRemainingQuestionTime({ round }: Game): number {
  return secondsUntil(round.question_end_time);
}

function setRemainingQuestionTime(game: Game): void {
  game.remainingQuestionTime = computeRemainingQuestionTime(game);
}

/** The question stands: it gets its timer and the lives. Drawn again in another language, it keeps its time. */
export function showRound(game: Game, view: QuestionView): void {
  if (runningTimer() !== "QUESTION_TIMER") {
    hasResumed();
    setRemainingQuestionTime(game);
    startTimer("QUESTION_TIMER", () => questionCountDown(game));
  }
  showGameBar(game);
  showQuestionTime(game);
  show(`${quizFooter()}, #gameinfo_wrapper`);
  if (game.lifeInGame > 0) return;
  game.screen.canMove = false;
  for (const part of all(".question > :not(.question_head)", view.root)) part.inert = true;
  for (const control of all("input, select, textarea", view.root)) control.toggleAttribute("disabled", true);
  hide(`${quizFooter()} .actions`);
  show("#eliminatedMessage");
}

function showQuestionTime({ screen, remainingQuestionTime }: Game): void {
  setProgress("#question_timer", Math.max(0, remainingQuestionTime), secondsFor(currentQuestion(screen)));
}

function questionCountDown(game: Game): void {
  if (!isServerTimeInSync(game)) return;
  if (hasResumed()) setRemainingQuestionTime(game);
  game.remainingQuestionTime -= 1;
  showQuestionTime(game);
  if (game.remainingQuestionTime <= 0) takeRound(game);
}

/** Next: takes the answer on screen. Once the time is up it is taken as it is. */
export function takeRound(game: Game): void {
  const { screen, remainingQuestionTime } = game;
  const answer = { ...screen.readAnswer(), time_taken: timeTaken(screen) };
  const isMissing = answer.is_skipped === ANSWER.missing;
  const fault = isMissing
    ? remainingQuestionTime > 1 && SKIP_ERROR
    : remainingQuestionTime > 0 && textFault(currentQuestion(screen), answer);
  if (fault) {
    alert(fault);
    return;
  }
  stopQuizTimer();
  screen.canMove = false;
  const isLast = isLastQuestion(screen);
  if (game.lifeInGame === 0) {
    if (isLast) void submitGame(game);
  } else {
    questionResultSave(screen, answer, (outcome) => {
      if (hasPassed(game, outcome) && isLast) void submitGame(game);
    });
  }
  if (isLast) return;
  screen.currentQuestionIndex += 1;
  quizCoolDown(game, answer);
}

/** False when the portal's refusal of an answer has ended the game. */
function hasPassed(game: Game, outcome: unknown): boolean {
  // Handing in sends what is missing by itself, and so also an answer that was on its way when the network went.
  if (game.isOver || game.isGameSubmitted) return false;
  return (outcome === ERROR_MESSAGE && !Platform.getNetworkState()) || checkOnlineQuizResponse(game.screen, outcome);
}

const LAST_LIFE = {
  wrong: "Your last answer was wrong and you had no life remaining!",
  skip: "You failed to provide an answer for the last question and you had no life remaining!",
};

/** Every answer but a right one costs a life. Without lives the player leaves, or watches where all must be right. */
function quizCoolDown(game: Game, { is_correct, is_skipped }: QuestionResult): void {
  const lives = game.lifeInGame;
  const miss = is_skipped === ANSWER.missing ? "skip" : "wrong";
  game.lastAnswer = is_correct === 1 && lives > 0 ? "correct" : miss;
  if (game.lastAnswer !== "correct") game.lifeInGame = Math.max(0, lives - 1);
  if (game.lifeInGame === 0 && !isCompleteAll(game.quiz)) {
    void submitGame(game, `${OUT}<br/><br/>${LAST_LIFE[miss]}`);
    return;
  }
  if (game.lifeInGame === 0) void finalise(game);
  if (isGameActive(game)) renderQuestionAfterCoolDown(game, lives);
}

function getCoolDownTime({ round }: Game): number {
  return secondsUntil(round.question_start_time);
}

/** Waits with the other players for the next question. `lives`: those before the last one. */
function renderQuestionAfterCoolDown(game: Game, lives: number): void {
  let cooldown = getCoolDownTime(game);
  const total = Math.max(cooldown, coolDownOf(game.quiz));
  if (cooldown <= 0) {
    renderQuestion(game);
    return;
  }
  showCoolDownStats(game, lives);
  setProgress("#cooldown_timer", cooldown, total);
  startTimer("COOLDOWN_TIMER", () => {
    if (!isServerTimeInSync(game)) return;
    cooldown = hasResumed() ? getCoolDownTime(game) : cooldown - 1;
    if (cooldown <= 5) {
      closeDialog();
      hide("#gameinfo_wrapper");
    }
    setProgress("#cooldown_timer", Math.max(0, cooldown), total);
    if (cooldown <= 0) renderQuestion(game);
    else if (cooldown <= 10) getReady(game);
  });
}
