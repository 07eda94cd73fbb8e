import type { PlayerManager } from "../player-manager";
import { pageGlobals } from "../settings";
import { type BarOptions, pagecounts, titleConfig } from "./config";
import { PlayerBarManager } from "./player-bar-manager";

const HIDE_TIME = 3000;

/** Lays the paged bar along the bottom of a player, with the pages that the page has defined. */
export function mountPlayerBar(player: PlayerManager, options: BarOptions): void {
  const container = Object.assign(document.createElement("div"), { id: "playerbar" });
  player.place.append(container);
  const bar = PlayerBarManager.init(player, container, {
    buttonsConfig: options.playerbarOptions ?? {},
    durations: pageGlobals.durations ?? {},
    pagecounts: pagecounts(),
    titles: { ...titleConfig(), ...options.playerBarTitleOptions },
    transcriptContainer: options.transcriptContainer,
  });
  if (!options.playerBarAutoHide) return;
  setTimeout(() => bar.hidePlayerBar(), HIDE_TIME);
  const onTap = (event: Event) => showPlayerBar(bar, event);
  document.body.addEventListener("click", onTap);
  player.addEvent("leave", () => document.body.removeEventListener("click", onTap));
}

function showPlayerBar(bar: PlayerBarManager, { target }: Event): void {
  if (target instanceof Element && target.closest(".player-bar-buttons, .break-content, .break_dialog")) return;
  if (bar.isPlayerbarHidden()) bar.showPlayerBar();
  else bar.hidePlayerBar();
}
