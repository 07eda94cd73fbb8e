import { withQuery } from "../../../core/address";
import { pageGlobals } from "../settings";
import type { LoadedParams } from "../video-player";

/** What the page says about the video site, before its first video. */
export const YoutubePlayerConfig = {
  /** `host`: the site's address. With `enableYtAd` the video `advertId` plays in place of every other one. */
  params: { host: "", enableYtAd: false, advertId: "" },
  initialize(attrs: { host: string; enableYtAd: boolean; advertId: string }): void {
    YoutubePlayerConfig.params = attrs;
  },
};

/** The site's player. A plain frame in its place has none of these. */
export interface HostedObject {
  loadVideoById(id: string): void;
  playVideo(): void;
  pauseVideo(): void;
  stopVideo(): void;
  seekTo(seconds: number): void;
  getCurrentTime(): number;
  getDuration(): number;
  /** -1: not begun; 0: ended; 1: playing; 2: paused. */
  getPlayerState(): number;
  /** Names the global function for "onStateChange" or "onError". */
  register(event: string, name: string): void;
}

/** The page's script that puts the site's player in place of the element with this id. */
export type EmbedObject = (object: {
  address: string;
  width?: number;
  height?: number;
  version: string;
  parameters: Record<string, string | boolean>;
  attributes: { id: string; nid: string };
}) => void;

const LOOK = { showinfo: 0, iv_load_policy: 3, hl: "en", fs: 1 };

const pageOf = (kind: string, videoId: string) =>
  `${YoutubePlayerConfig.params.host}/${kind}/${encodeURIComponent(videoId)}`;

export function frameAddress(videoId: string): string {
  return withQuery(pageOf("embed", videoId), { ...LOOK, autoplay: 1 });
}

export function recreateObject({ playerId, nid = "", width, height }: LoadedParams, videoId: string): void {
  const address = withQuery(pageOf("v", videoId), { version: 3, feature: "player_embedded", enablejsapi: 1, ...LOOK });
  pageGlobals.embedObject?.({
    address,
    width,
    height,
    version: "8",
    parameters: { allowScriptAccess: "always", wmode: "transparent", allowFullScreen: true, movie: address },
    attributes: { id: playerId, nid },
  });
}
