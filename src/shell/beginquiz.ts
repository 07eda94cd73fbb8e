import { CONTROLLER } from "../core/controller";
import { byId } from "../core/dom";
import type { Id } from "../host/contract";

/** What the quiz screens are opened with. */
export interface QuizLaunchParams {
  nid: Id;
  /** "true": the quiz runs inside the present content, without a header of its own. */
  embed?: false | "true";
  gamemode?: true;
  /** The quiz runs in a break of a video. */
  quiz_break?: "true";
  task_id?: Id;
  status?: Id;
}

/** Starts an activity; a game is played as a timed quiz in game mode. */
export function beginQuiz(_button: unknown, id: Id, type: string, embed: false | "true" = false): void {
  const isGame = type === "game" || type === "practice_game";
  openQuiz(type, { nid: id, embed, ...(isGame && { gamemode: true }) });
}

/** Gives the quiz the place of the content and opens its screen. */
export function openQuiz(type: string, params: QuizLaunchParams): void {
  byId("chapters_list_wrapper")?.remove();
  const content = byId("content_wrapper");
  if (content) {
    content.replaceChildren();
    content.id = "quiz_wrapper";
  }
  CONTROLLER.loadView(type === "practice" ? "Practicequiz" : "Certificatequiz", params);
}
