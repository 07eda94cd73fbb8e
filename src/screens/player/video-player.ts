import type { BreakSchedule } from "../../core/records";
import type { Id } from "../../host/contract";
import type { BreakRecord } from "../../services/files/breaks";

/** Which video to play, and how. */
export interface PlayerLoadParams {
  /** Rendition to address; a downloaded file is the only entry. Of a live stream the key is its transport. */
  playerUrl: Record<string, string>;
  /** "youtube": a video of another site; the one entry of `playerUrl` is its id there. */
  source?: "upload" | "youtube";
  /** How it is streamed. */
  activePlayer?: "http" | "live" | "rtmp" | "rtmpe";
  /** It begins at once. */
  playVideo?: boolean;
  /** Id of the element that shows it. */
  playerId?: string;
  nid?: Id;
  /** The video's id while the portal streams it. */
  streamed?: Id;
  poster?: string;
  /** Second to begin at. */
  time?: number;
  /** Pixels; without them the page's styles give the size. */
  width?: number;
  height?: number;
  defaultFormat?: string;
  controlbar?: 0 | 1 | "0" | "false";
  /** "1" or "true": begins in full screen. */
  fs?: 0 | "0" | "1" | "true";
  /** 1: a tap on the picture doesn't pause. */
  disableplayerclick?: number;
  /** 1: the student may choose the rendition. */
  showreschange?: number;
  showSpeedSelection?: boolean;
  /** "default": this video has adverts, where adverts are on. */
  adSettings?: "default" | null;
  adTag?: string;
  mobile?: "true" | "false";
  /** Its place in the page's list of videos. */
  index?: number;
}

/** As a player gets them: every rendition has an address, and `defaultFormat` is one of them. */
export type LoadedParams = PlayerLoadParams & { playerId: string; defaultFormat: string };

export interface PlayerBreakParams {
  breaks: BreakSchedule;
  /** The breaks by their ids. */
  data: Record<string, BreakRecord>;
}

/** A player on the page. `PlayerManager` knows it only so; what a player can't do, it leaves out. */
export interface VideoPlayer {
  /** It finds the times of breaks itself. */
  readonly hasOwnCues?: boolean;
  /** Runs once the manager holds the player, which may call it back from then on. */
  load?(): void;
  /** Makes the video ready anew. */
  loadVideo?(): void;
  playVideo(): void;
  pauseVideo(): void;
  stopVideo(): void;
  isPlaying(): boolean;
  isPaused(): boolean;
  /** It tells a position that it hasn't reached yet. */
  isSeeking?(): boolean;
  /** Seconds, with fraction. */
  getTime(): number;
  /** Whole seconds; 0 while the length isn't known. */
  getVideoDuration(): number;
  seekVideo(seconds: number): void;
  /** The first seek, which may have to wait for the video. -1: its end. */
  initialBreakSeek(seconds: number, breakQp?: boolean): void;
  /** Loads the source anew and goes on at this second: after a failure, or from another rendition. */
  reload(seconds: number): void;
  /** Goes on from another address. */
  onResolutionChange?(url: string): void;
  /** 0 to 100. */
  getVolume?(): number;
  setVolume?(volume: number): void;
  mute?(isMuted: boolean): void;
  speed?(rate: number, backward?: boolean): void;
  /** 0 to 1. */
  bufferedPercent?(): number;
  requestFullScreen(): void;
  cancelFullScreen(): void;
  enableControlBar?(isOn: boolean): void;
  showSeekBar?(isShown: boolean): void;
  /** Shows the controls for some seconds, by default two. */
  showControls?(seconds?: number): void;
  showVideo(): void;
  hideVideo(): void;
  onStartVASTAd?(): void;
  onFinishVASTAd?(): void;
  destroyPlayer(): void;
}
