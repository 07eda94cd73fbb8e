import { getSyncedServerTime, serverSeconds } from "../../core/clock";
import { CONTROLLER } from "../../core/controller";
import type { ChallengeRecord } from "../../core/records";
import { CHALLENGE_MODES, CHALLENGE_TYPES, DEFAULT_QUESTION_TIME, GAME_START_BUFFER_TIME } from "../../edition/words";
import { getQuestionsForQuiz } from "../quiz/quiz-data";
import type { QuestionRecord, QuizRecord } from "../quiz/records";

/** The quiz of a challenge; its questions are read when they are first needed. */
export interface GameRecord extends QuizRecord {
  questions?: QuestionRecord[];
  /** The user's answer to the invitation. */
  state?: string;
}

/** It can be played at any time while it is open; the others start at one moment for everybody. */
export function isFlexible({ type }: { type: string }): boolean {
  return type === CHALLENGE_MODES.flexi;
}

/** Whoever gets every answer right wins; in the others the fastest does. */
export function isCompleteAll({ quiz_template }: QuizRecord): boolean {
  return String(quiz_template) === CHALLENGE_TYPES.CAQ;
}

export function livesOf({ takes }: QuizRecord): number {
  return Number(takes) || 1;
}

/** Seconds between two questions. */
export function coolDownOf({ time_limit }: QuizRecord): number {
  const seconds = Number(time_limit);
  return seconds > 0 && seconds < 30 ? seconds : 10;
}

export function secondsFor({ time_limit }: QuestionRecord): number {
  return Number.parseInt(String(time_limit), 10) || DEFAULT_QUESTION_TIME;
}

/** None when they can't be had. */
export function questionsOf(game: GameRecord): QuestionRecord[] {
  game.questions ??= (getQuestionsForQuiz(game.nid, game.changed) || undefined)?.question;
  return game.questions ?? [];
}

/** Whole seconds of the portal's clock until a time in milliseconds. */
export function secondsUntil(time: number): number {
  return Math.round((time - getSyncedServerTime()) / 1000);
}

/** In milliseconds. A flexible challenge that is open starts when the player arrives. */
function getGameStartTime(game: QuizRecord, arrival: number): number {
  const opening = Number(game.quiz_open) * 1000;
  return isFlexible(game) ? Math.max(opening, arrival) : opening;
}

/** Seconds until the first question. */
export function computeRemainingTime(game: QuizRecord, arrival: number): number {
  return secondsUntil(getGameStartTime(game, arrival)) + GAME_START_BUFFER_TIME;
}

/** When the results can be had, in Unix seconds: a fixed challenge leaves its players time to hand in. */
export function getChallengeEndTime(game: GameRecord, startTime = Number(game.quiz_open)): number {
  if (isFlexible(game)) return Number(game.quiz_close);
  const rounds = questionsOf(game).reduce((sum, question) => sum + secondsFor(question) + coolDownOf(game), 0);
  return startTime + rounds + 2 * GAME_START_BUFFER_TIME;
}

/** Until when it can be joined, in Unix seconds. */
export function lastCall(challenge: ChallengeRecord): number {
  return isFlexible(challenge) ? Number(challenge.quiz_close) : Number(challenge.quiz_open) + GAME_START_BUFFER_TIME;
}

export function isChallengeActive(challenge: ChallengeRecord): boolean {
  return lastCall(challenge) > serverSeconds();
}

/** True once after the app was in the background: a countdown must then ask the clock, not trust its ticks. */
export function hasResumed(): boolean {
  const resumed = CONTROLLER.getVariable("onAppResume") === "true";
  CONTROLLER.setVariable("onAppResume", "false");
  return resumed;
}

export const CLOCK_CHANGED = "We noticed a change in device date and time!";

/** Notices a device whose clock was set back. */
export class ClockGuard {
  private lastUpdatedTime = getSyncedServerTime();

  /** False when the clock shows an earlier time than at the last look. */
  isServerTimeInSync(): boolean {
    const now = getSyncedServerTime();
    if (now < this.lastUpdatedTime) return false;
    this.lastUpdatedTime = now;
    return true;
  }
}
