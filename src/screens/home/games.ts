import "./templates/gamedetaildialog.hbs";
import { CONTROLLER } from "../../core/controller";
import { closeDialog, openDialog } from "../../core/dialogs";
import { whenTapped } from "../../core/dom";
import { whenOnline } from "../../core/online";
import type { ChallengeRecord } from "../../core/records";
import { state } from "../../core/state";
import { renderMarkup } from "../../core/templates";
import { getAcceptedChallenge } from "../../services/challenge/challenges";
import { getGroup, getGroupName } from "../../services/challenge/groups";

/** The student's games as the portal has told them once; undefined when it can't be asked. An empty list is asked for again. */
export function acceptedGames(): ChallengeRecord[] | undefined {
  if (!Platform.getNetworkState()) return undefined;
  if (!state.LIST_OF_GAMES?.length) {
    const games = getAcceptedChallenge(getGroup(), getGroupName());
    state.LIST_OF_GAMES = Array.isArray(games) ? games.filter((game) => game?.nid && game.quiz_open) : undefined;
  }
  return state.LIST_OF_GAMES;
}

export const openGames = whenOnline(() => {
  Client.showProgressBar("Loading...");
  CONTROLLER.loadView("ChallengeTab", { showFirstChallenge: true });
});

export function bindGamesClick(): void {
  whenTapped(".games_link", openGames);
}

export function bindGameDaysLeftClick(game: ChallengeRecord): void {
  whenTapped("#no_of_days_to_game", () => showGameDetailDialog(game));
}

/** Whole days, hours and minutes between now and a time in Unix seconds, whichever comes first. */
export function timeUntil(time: string | number): { days: number; hours: number; minutes: number } {
  const minutes = Math.floor(Math.abs(Number(time) * 1000 - Date.now()) / 60_000);
  return { days: Math.floor(minutes / 1440), hours: Math.floor(minutes / 60) % 24, minutes: minutes % 60 };
}

/** Counts down to a game and tells what it is about. */
function showGameDetailDialog({ quiz_open, description }: ChallengeRecord): void {
  const dialog = openDialog({
    id: "game_detail_dialog",
    className: "sheet",
    content: renderMarkup("gamedetaildialog", { ...timeUntil(quiz_open), description }),
    closable: true,
    cross: true,
  });
  whenTapped(
    "#continue_to_games_btn",
    () => {
      closeDialog();
      openGames();
    },
    dialog,
  );
}
