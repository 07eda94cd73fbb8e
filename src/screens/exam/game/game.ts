import { stopQuizTimer } from "../../../core/session";
import { state } from "../../../core/state";
import { ClockGuard, coolDownOf, secondsFor } from "../../../services/challenge/rules";
import type { TakenQuiz } from "../../../services/quiz/records";
import type { CertificatequizView } from "../certificate-quiz-view";

/** The countdown before the first question, that of a question, and that between two. */
type Timer = "QUIZ_GAME_TIMER" | "QUESTION_TIMER" | "COOLDOWN_TIMER";

/** They take turns. */
let latest: Timer;

export function runningTimer(): Timer | undefined {
  return state.QUIZ_TIMER === null ? undefined : latest;
}

/** Ticks every second, in place of the timer before. */
export function startTimer(name: Timer, tick: () => void): void {
  stopQuizTimer();
  latest = name;
  state.QUIZ_TIMER = setInterval(tick, 1000);
}

/** When a question is open for everybody, in milliseconds of the portal's clock. The end is not part of it. */
interface Round {
  question_start_time: number;
  question_end_time: number;
}

/** A live challenge as one player plays it. Nothing joins the players but the schedule and the portal's clock. */
export class Game {
  lifeInGame = 0;
  lastAnswer: "correct" | "wrong" | "skip" = "skip";
  /** By the question's place; none for those that a resumed game has behind it. */
  schedule: Round[] = [];
  remainingQuestionTime = 0;
  /** When the present question came on screen. */
  shownAt = 0;
  guard = new ClockGuard();
  /** Set once the attempt is being handed in; tells whether the session has outlived that. */
  isGameSubmitted?: Promise<boolean>;
  /** It has ended or was left: what arrives late changes nothing. */
  isOver = false;

  constructor(readonly screen: CertificatequizView) {}

  get quiz(): TakenQuiz {
    return this.screen.allQuestions;
  }

  get round(): Round {
    return this.schedule[this.screen.currentQuestionIndex];
  }

  /** Schedules the questions from the present one on, which opens at the given time. */
  computeQuestionStartTime(first: number): void {
    let start = first;
    this.quiz.questions.forEach((question, index) => {
      if (index < this.screen.currentQuestionIndex) return;
      const end = start + secondsFor(question) * 1000;
      this.schedule[index] = { question_start_time: start, question_end_time: end };
      start = end + coolDownOf(this.quiz) * 1000;
    });
  }

  stop(): void {
    stopQuizTimer();
    this.isOver = true;
    this.screen.canMove = false;
  }
}
