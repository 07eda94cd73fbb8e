import { all, byId } from "../../core/dom";
import { capabilities, getCookie, isOldAndroid } from "./capabilities";

/** "rtsp" has no class: the phone's own player opens the link in the markup. */
export type PlayerKind = "html5" | "flash" | "rtsp";

export interface Embedding {
  /** The markup holds two variants with ";;;" between them: for the video element, and for the plug-in. */
  checkCookie?: boolean;
  /** The plug-in is preferred where there is one. */
  showFlashPlayer?: boolean;
  mobile?: "true" | "false";
  streamType?: string;
}

export function chooseKind({ checkCookie, showFlashPlayer, mobile, streamType = "http" }: Embedding): PlayerKind {
  const hasHtml5 = getCookie("html5") === "true" || capabilities.HTML5ENABLED === 1;
  const hasPlugin = Number(document.cookie ? getCookie("flash") : capabilities.FLASHENABLED) === 1;
  if (checkCookie) return (showFlashPlayer ? hasPlugin : !hasHtml5) ? "flash" : "html5";
  if (streamType !== "live") return hasHtml5 && streamType === "http" ? "html5" : "flash";
  if (mobile === "true") return isOldAndroid() ? "rtsp" : "html5";
  return hasPlugin ? "flash" : "html5";
}

/** Puts a player's markup into its place. Gives its kind, or nothing when that player is there already. */
export function embed(place: HTMLElement, playerId: string, markup: string, how: Embedding): PlayerKind | undefined {
  const present = byId(playerId, place);
  if (present && how.mobile !== "true") return undefined;
  if (present?.classList.contains("hidden")) present.remove();
  const kind = chooseKind(how);
  const variant = how.checkCookie ? (markup.split(";;;")[kind === "html5" ? 0 : 1] ?? "") : markup;
  if (kind === "rtsp") place.replaceChildren();
  place.insertAdjacentHTML("beforeend", variant);
  if (kind === "rtsp") setPlayerSize();
  return kind;
}

/** Sizes the picture that stands for a stream, with its play button in the middle. */
function setPlayerSize(): void {
  const height = (document.body.clientWidth * 2) / 3;
  for (const element of all(".player, .player img")) element.style.height = `${height}px`;
  const width = all(".player")[0]?.clientWidth ?? 0;
  for (const button of all(".player #video-play")) button.style.margin = `${height / 2 - 25}px 0 0 ${width / 2 - 25}px`;
}

/** Shows one of the page's players, or none. */
export function showOnly(player?: Element | null): void {
  for (const element of all(".kestrumplayer")) element.classList.toggle("hidden", element !== player);
}
