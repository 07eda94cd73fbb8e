import { all, byId } from "../../core/dom";
import { edition } from "../../edition/edition";
import { KestrumPlayerConfig } from "../player/older/kestrum-config";
import { PlayerManager } from "../player/player-manager";

/** The widest shape that a video takes. */
const WIDEST = 15 / 9;

export function initPlayerInOfflineMode(): PlayerManager {
  KestrumPlayerConfig.initialize({ cloudUrl: "" });
  return new PlayerManager(all(".player .video-player")[0]);
}

/** Plays the edition's one video file at the window's full height. */
export function showvideo(player: PlayerManager): void {
  const { innerWidth, innerHeight: height } = window;
  window.addEventListener("resize", setPlayerBarPos);
  player.embedVideo("_player", `<video id="_player"></video>`);
  void player.load({
    playerUrl: { 480: edition.RESOURCE_PATH },
    poster: edition.RESOURCE_POSTER_PATH,
    playVideo: true,
    playerId: "_player",
    width: innerWidth / height > WIDEST ? height * 1.66 : innerWidth,
    height,
    defaultFormat: "480",
  });
}

/** The paged bar, where the page has one, lies at the lower edge of the picture. */
function setPlayerBarPos(): void {
  const gap = (window.innerHeight - window.innerWidth / WIDEST) / 2;
  byId("playerbar")?.style.setProperty("bottom", gap > 0 ? `${gap}px` : "0.2%");
}
