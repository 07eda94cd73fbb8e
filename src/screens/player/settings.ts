import type { EmbedObject } from "./older/hosted-object";
import type { CreatePluginPlayer } from "./older/plugin";

/** What holds for all players of a page. Of the switches 1 is on. */
export const playerSettings = {
  /** The addresses of a video name all its renditions. A live stream turns this off for the rest of the page. */
  embedResChange: 1,
  noAds: 1,
  noBreaks: 0,
  enableAdAllVideos: 0,
  /** The page's `next` runs after a video's end or failure. */
  enable_continuous_play: 0,
  video_menu_url: "session",
  /** Where the page goes when the portal gives a page in place of a player; "" to stay. */
  loginUri: "",
};

export interface AdvertSettings {
  schedule: { tag: string }[];
  servers: { address: string }[];
  canSkip?: boolean;
}

/** What a page of the portal may define for its players. The app's own pages define none of it. */
export interface PageGlobals {
  static_server?: string;
  createPluginPlayer?: CreatePluginPlayer;
  embedObject?: EmbedObject;
  /** Id of the list of videos, and the video whose turn it is. */
  curr_carousel?: string;
  curr_nid?: string;
  next?(): void;
  videoAdDefaultSettings?: AdvertSettings;
  use_static_ad_type?: boolean;
  initAdsFor?(playerId: string): void;
  resumePlayBackAfterSlotShow?(): void;
  /** For the paged bar: start of each page to its end, in seconds, and one more than their number. */
  durations?: Record<string, { end: number | string }>;
  totalpages?: number;
  /** A browser without full screen. */
  halvard_browser?: boolean;
}

export const pageGlobals: PageGlobals = Object(globalThis);

export function hasAdverts(adSettings: string | null | undefined): boolean {
  return !playerSettings.noAds && (adSettings === "default" || playerSettings.enableAdAllVideos === 1);
}

export function setAdTag(tag: string): void {
  const { videoAdDefaultSettings: settings, use_static_ad_type } = pageGlobals;
  if (use_static_ad_type && settings?.schedule[0]) settings.schedule[0].tag = tag;
  else if (settings?.servers[0]) settings.servers[0].address = tag;
}
