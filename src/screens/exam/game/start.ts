import { generateSeverClientOffset, getSyncedServerTime } from "../../../core/clock";
import { all, byId, hide, show, whenTapped } from "../../../core/dom";
import { ERROR_MESSAGE } from "../../../edition/messages";
import { GAME_START_BUFFER_TIME } from "../../../edition/words";
import { ClockGuard, computeRemainingTime, hasResumed, isFlexible, livesOf } from "../../../services/challenge/rules";
import { getQuizAttempts, getQuizResultFromResultId, isLeftOpen } from "../../../services/quiz/attempt-calls";
import { quizArea, quizFooter } from "../../../shell/quiz-place";
import { showGameInstructions } from "../../../widgets/game-instructions";
import { fixIsSkippedState, QuizGameResume, takeUp } from "../../quiz/attempt";
import { exitFromQuiz } from "../../quiz/leave";
import { isGameActive, isServerTimeInSync, submitGame } from "./end";
import { type Game, startTimer } from "./game";
import { renderQuestion } from "./round";
import { getReady, renderGameStartView, setProgress, showActiveAttempts } from "./stage";

/** Turns the frame of a test into that of a game. */
export function dressGame(game: Game): void {
  byId("header")?.classList.add("game_header");
  for (const area of all(quizArea())) area.classList.add("game_stage");
  hide(`${quizFooter()}, ${quizFooter()} .quiz_back, .quiz_menu_button`);
  show("#gameinfo_wrapper");
  whenTapped("#gameinfo_wrapper", () => showGameInstructions(game.quiz));
}

/** The questions are there; the game begins once the portal's clock has been asked. */
export function launchGame(game: Game): void {
  game.quiz.gameMode = true;
  game.lifeInGame = livesOf(game.quiz);
  generateSeverClientOffset(() => {
    if (!game.isOver) quizGame(game);
  });
}

function quizGame(game: Game): void {
  const { screen, quiz } = game;
  screen.currentQuestionIndex = getLastAttemptedIndex(game);
  // The session has ended meanwhile.
  if (game.isOver) return;
  const arrival = getSyncedServerTime();
  game.guard = new ClockGuard();
  const remainingTime = computeRemainingTime(quiz, arrival);
  if (remainingTime < GAME_START_BUFFER_TIME) createAttempt(game);
  if (screen.currentQuestionIndex >= quiz.questions.length) {
    void submitGame(game);
    return;
  }
  game.computeQuestionStartTime(arrival + remainingTime * 1000);
  if (isGameActive(game)) showGameStartTimer(game, arrival);
}

/** Takes up the attempt that the player has left open in a flexible challenge, and tells where it goes on. */
function getLastAttemptedIndex({ screen, quiz }: Game): number {
  const known = isFlexible(quiz) ? getQuizAttempts(quiz.nid) : undefined;
  const last = typeof known === "object" ? known.attempts.quiz_attempt_data?.at(-1) : undefined;
  const isOpen = last && isLeftOpen(last);
  if (!isOpen || Number(last.time_start) <= Number(quiz.quiz_open)) return 0;
  const record = getQuizResultFromResultId(last.result_id);
  if (typeof record !== "object") return 0;
  screen.resumedGame = "true";
  quiz.quiz_result = { ...fixIsSkippedState(record), is_evaluated: 0 };
  takeUp(screen, quiz.quiz_result, record);
  return screen.currentQuestionIndex;
}

function createAttempt({ screen }: Game): void {
  if (!screen.createResultIdCalled) QuizGameResume(screen);
}

function showGameStartTimer(game: Game, arrival: number): void {
  let remainingTime = 0;
  const setRemainingTime = (): void => {
    remainingTime = Math.max(0, computeRemainingTime(game.quiz, arrival));
  };
  setRemainingTime();
  const total = remainingTime;
  renderGameStartView(game);
  setProgress("#cooldown_timer", total, total);
  startTimer("QUIZ_GAME_TIMER", () => {
    if (!isServerTimeInSync(game)) return;
    if (hasResumed()) setRemainingTime();
    remainingTime -= 1;
    updateGameStartTimer(game, remainingTime, total);
  });
}

function updateGameStartTimer(game: Game, remainingTime: number, total: number): void {
  if (!byId("coolDown_text")) {
    game.stop();
    exitFromQuiz(game.screen, ERROR_MESSAGE);
    return;
  }
  // A second after the start, so that the portal counts the attempt to this game.
  if (remainingTime < GAME_START_BUFFER_TIME) createAttempt(game);
  setProgress("#cooldown_timer", Math.max(0, remainingTime), total);
  if (remainingTime <= 0) {
    renderQuestion(game);
    return;
  }
  if (remainingTime === GAME_START_BUFFER_TIME / 2) showActiveAttempts(game);
  getReady(game);
}
