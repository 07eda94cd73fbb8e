import { getUrlVars } from "../../../core/address";
import { all } from "../../../core/dom";
import { renderTemplate } from "../../../core/templates";
import type { PlayerBreakParams } from "../../player/video-player";

interface Listed {
  nid: string;
  title: string;
}

/** What the portal tells of the video on which the page shows its parts. */
export interface SampleVideo extends Listed, PlayerBreakParams {
  poster: string;
  /** Rendition to address, and the film three times over. */
  streams: Record<string, string>;
  longStream: string;
  /** Its id at the video site, and that of the advert. */
  siteId: string;
  advertId: string;
  /** A video to go to from this one. */
  other: Listed;
  indexid: string;
  indexItems: (Listed & { startduration: number })[];
  transcriptItems: (Listed & { startduration: number })[];
  categories: (Listed & { isChosen: boolean })[];
  playlists: (Listed & { videos: Listed[] })[];
}

export const query = (key: string): string | null => getUrlVars(window.location.href, key);

/** The element that players fill. */
export const place = (): HTMLElement => all(".video-player")[0];

/** Draws what a part has below the player. */
export function showBelow(template: string, context: unknown): void {
  renderTemplate(template, context, "#video_part");
}
