import "./templates/cooldown.hbs";
import "./templates/cooldown_stats.hbs";
import "./templates/game_bar.hbs";
import "./templates/gamestart.hbs";
import "./stage.css";
import { all, byId, hide } from "../../../core/dom";
import { renderTemplate } from "../../../core/templates";
import { livesOf } from "../../../services/challenge/rules";
import { getActiveAttemptDetails } from "../../../services/quiz/game-calls";
import { quizArea, quizFooter } from "../../../shell/quiz-place";
import type { Game } from "./game";

/** From so many seconds on a timer hurries the player. */
const LAST_SECONDS = 3;

/** Draws the round timer inside what `parentElement` selects; `totalTime` seconds are a full circle. */
export function setProgress(parentElement: string, timeLeft: number, totalTime: number): void {
  const circle = document.querySelector<HTMLElement>(`${parentElement} .circlePercent`);
  if (!circle) return;
  const share = totalTime > 0 ? timeLeft / totalTime : 0;
  circle.style.setProperty("--done", String(share * 100));
  circle.classList.toggle("fiftyPlus", share >= 0.5);
  circle.classList.toggle("hurries", timeLeft <= LAST_SECONDS);
  circle.querySelector(".counter")?.setAttribute("data-time", String(timeLeft));
  circle.querySelector(".counter_text")?.replaceChildren(String(timeLeft));
}

/** A heart for every life that the game began with. Those lost since the player had `before` break in sight. */
function heartsOf({ quiz, lifeInGame }: Game, before = lifeInGame): string[] {
  return Array.from({ length: livesOf(quiz) }, (_, life) => {
    if (life < lifeInGame) return "";
    return life < before ? "lost breaks" : "lost";
  });
}

export function renderGameStartView(game: Game): void {
  const { title, questions } = game.quiz;
  byId("title_text")?.replaceChildren(title);
  const context = { total_questions: questions.length, life_in_game: livesOf(game.quiz), hearts: heartsOf(game) };
  renderTemplate("gamestart", context, quizArea(), true);
}

/** The timer and the lives above a question. */
export function showGameBar(game: Game): void {
  const context = { life_in_game: game.lifeInGame, hearts: heartsOf(game) };
  renderTemplate("game_bar", context, `${quizArea()} .question_bar`);
}

const VERDICTS = {
  correct: "",
  wrong: "Your last answer was wrong!",
  skip: "You failed to provide an answer for the last question!",
};

/** What stands between two questions; `before`: the lives before the last one. */
export function showCoolDownStats(game: Game, before: number): void {
  const { lifeInGame, lastAnswer } = game;
  const context = {
    life_in_game: lifeInGame,
    last_answer: lastAnswer,
    verdict: lifeInGame === 0 ? "You are out of this challenge!" : VERDICTS[lastAnswer],
    hearts: heartsOf(game, before),
  };
  renderTemplate("cooldown", context, quizArea(), true);
  hide(quizFooter());
  announce("Waiting for others to", "complete the question.");
  showActiveAttempts(game);
}

export function getReady({ screen }: Game): void {
  announce("Get Ready!", `${screen.currentQuestionIndex === 0 ? "First" : "Next"} question starts in`);
}

function announce(...lines: [string, string]): void {
  all("#coolDown_text > *").forEach((line, index) => {
    line.textContent = lines[index];
  });
}

export function showActiveAttempts({ quiz }: Game): void {
  getActiveAttemptDetails(quiz.nid, Number(quiz.quiz_open), (counts) => {
    if (typeof counts !== "object" || !(counts.total_attempts > 0)) return;
    renderTemplate("cooldown_stats", counts, "#cool_down_stats", true);
  });
}
