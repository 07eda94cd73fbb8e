import { hide, show } from "../../core/dom";
import type { LoadedParams, PlayerLoadParams } from "./video-player";

/** Keeps the renditions that have an address; a default that isn't among them gives way to the first. */
export function withOfferedRenditions(params: PlayerLoadParams): LoadedParams {
  const { playerId = "learningvideoplayer", defaultFormat: wanted = "720" } = params;
  const playerUrl = Object.fromEntries(Object.entries(params.playerUrl).filter(([, address]) => address));
  const defaultFormat = wanted in playerUrl ? wanted : (Object.keys(playerUrl)[0] ?? "");
  return { ...params, playerId, playerUrl, defaultFormat };
}

/** A page of the portal may have a list of renditions of its own. */
export const showResolution = (): void => show(".player_resolution");
export const hideResolution = (): void => hide(".player_resolution");

/** The rendition chosen last, in any video; one that this video lacks gives way to its best, or else to its first. */
export function startRendition(addresses: Record<string, string>, chosen: string): string {
  const wanted = [chosen || "240", "720"].find((rendition) => rendition in addresses);
  return wanted ?? Object.keys(addresses)[0] ?? "";
}
