import "./exam.css";
import { getSyncedServerTime } from "../../core/clock";
import type { Id } from "../../host/contract";
import type { QuizLaunchParams } from "../../shell/begin-quiz";
import type { QuestionView, QuestionViewParams } from "../question/question-view";
import { QuizView } from "../quiz/quiz-view";
import type { AttemptCount } from "../quiz/start";
import { checkOnAttempts } from "./attempts";
import { setClock, startClock } from "./clock";
import { quizEnd } from "./end";
import { leaveGame } from "./game/end";
import { Game } from "./game/game";
import { showRound, takeRound } from "./game/round";
import { dressGame, launchGame } from "./game/start";
import { QuizOnBack } from "./leave";
import { bindReviseLater, goQuestion, quizBack, quizNext, quizStyleBack, show_legend } from "./navigation";
import { showTime } from "./time-left";

/** Which questions Next and Previous visit. */
export type Mode = "none" | "answered" | "unanswered" | "revise";

/**
 * A test against the clock: questions can be marked for later, and a summary comes before the submit. Each operation
 * lives in the module of its subject.
 */
export class CertificatequizView extends QuizView {
  mode: Mode = "none";
  /** Where the search for the next question of the mode begins. */
  override modeCount = 0;
  /** Places of the questions that Next has visited in this mode. */
  flagCount: number[] = [];
  /** The live challenge that the screen plays in place of a test. */
  game?: Game;

  override render(params: QuizLaunchParams): void {
    this.gameMode = params.gamemode === true;
    if (this.gameMode) this.game = new Game(this);
    super.render(params);
  }

  override renderFooter(params: QuizLaunchParams): void {
    super.renderFooter(params);
    if (this.game) dressGame(this.game);
  }

  // Start

  override checkOnAttempts(quiz_attempts: AttemptCount, nid: Id): void {
    checkOnAttempts(this, quiz_attempts, nid);
  }

  override renderQuiz(nid: Id, result_id?: string): void {
    if (!this.game) setClock(this);
    super.renderQuiz(nid, result_id);
  }

  override startQuiz(): void {
    if (this.game) {
      launchGame(this.game);
      return;
    }
    startClock(this);
    if (this.currentQuestionIndex < this.allQuestions.questions.length) this.renderQuestion(false);
    else this.quizEnd(false);
  }

  // Questions

  override renderView(type: boolean, view: QuestionView, params: QuestionViewParams): void {
    if (this.game?.isOver) return;
    params.start_question = this.game?.shownAt ?? getSyncedServerTime();
    super.renderView(type, view, params);
    showTime(this);
    if (this.game) showRound(this.game, view);
    else bindReviseLater(this, view);
  }

  override redrawQuestion(): void {
    if (this.game) super.redrawQuestion();
    else this.goQuestion(this.currentQuestionIndex);
  }

  override quizStyleBack(): void {
    super.quizStyleBack();
    quizStyleBack(this);
  }

  override quizNext(): void {
    if (this.game) takeRound(this.game);
    else quizNext(this);
  }

  override quizBack(): void {
    if (!this.game) quizBack(this);
  }

  override goQuestion(index: number): void {
    goQuestion(this, index);
  }

  override show_legend(): void {
    show_legend(this);
  }

  // Its end

  override quizEnd(action?: boolean): void {
    quizEnd(this, action);
  }

  override clearGameTimers(): void {
    this.game?.stop();
  }

  // Back

  override QuizOnBack(): void {
    if (this.game) leaveGame(this.game);
    else QuizOnBack(this);
  }
}
