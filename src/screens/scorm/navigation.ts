import { NONE } from "./values";

// A package may ask for the one beside it. Here the student moves on with the buttons of the title bar, behind the
// gates of the module, so no such move is possible.

const sco_node_nav_can_move_next = (): boolean => false;
const sco_node_nav_can_move_prev = (): boolean => false;
const sco_node_nav_move_next = (): boolean => false;
const sco_node_nav_move_prev = (): boolean => false;

/** Milliseconds between the end of a package and the move that it has asked for. */
const MOVE_TIME = 500;

export function requestValidity(request: string, move: string | undefined): string {
  if (request === NONE) return "unknown";
  if (move === "continue") return String(sco_node_nav_can_move_next());
  return move === "previous" ? String(sco_node_nav_can_move_prev()) : "true";
}

export function followRequest(request: string): void {
  if (request === "continue") setTimeout(sco_node_nav_move_next, MOVE_TIME);
  if (request === "previous") setTimeout(sco_node_nav_move_prev, MOVE_TIME);
}
