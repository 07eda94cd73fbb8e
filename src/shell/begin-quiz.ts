import { CONTROLLER } from "../core/controller";
import { byId } from "../core/dom";
import type { Id, Numeric } from "../host/contract";

/** What the quiz screens are opened with. */
export interface QuizLaunchParams {
  nid: Id;
  /** "true": the quiz runs inside the present content, without a header of its own. */
  embed?: false | "true";
  gamemode?: true;
  task_id?: Id;
  status?: Numeric;
}

/** Starts an activity; a game is played as a timed quiz in game mode. */
export function beginQuiz(id: Id, type: string, embed: false | "true" = false): void {
  const isGame = type === "game" || type === "practice_game";
  const params: QuizLaunchParams = { nid: id, embed, ...(isGame && { gamemode: true }) };
  makeRoomForQuiz();
  CONTROLLER.loadView(quizScreen(type), params);
}

export function quizScreen(type: string): "Practicequiz" | "Certificatequiz" {
  return type === "practice" ? "Practicequiz" : "Certificatequiz";
}

/** The quiz screens draw into the content's place, under a name of their own. */
export function makeRoomForQuiz(): void {
  byId("chapters_list_wrapper")?.remove();
  const content = byId("content_wrapper");
  content?.replaceChildren();
  if (content) content.id = "quiz_wrapper";
}

/** Gives the place back to the next screen. */
export function endQuizRoom(): void {
  const quiz = byId("quiz_wrapper");
  if (quiz && !byId("content_wrapper")) quiz.id = "content_wrapper";
}
