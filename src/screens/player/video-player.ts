import type { Id } from "../../host/contract";

/** What a player gets of a video. */
export interface VideoSource {
  /** The element that the player fills. */
  place: HTMLElement;
  /** Rendition to address. A downloaded file is the only entry. */
  playerUrl: Record<string, string>;
  /** The video's id while the portal streams it. */
  streamed?: Id;
  poster: string;
  /** Second to begin at. */
  time: number;
}

/** A player on the page. `PlayerManager` knows it only so: another library takes another class. */
export interface VideoPlayer {
  playVideo(): void;
  pauseVideo(): void;
  isPlaying(): boolean;
  /** Seconds, with fraction. */
  getTime(): number;
  /** Whole seconds; 0 while the length isn't known. */
  getVideoDuration(): number;
  seekVideo(seconds: number): void;
  /** Loads the source anew and goes on at this second: after a failure, or from another rendition. */
  reload(seconds: number): void;
  /** 0 to 100. */
  getVolume(): number;
  setVolume(volume: number): void;
  speed(rate: number): void;
  enableControlBar(isOn: boolean): void;
  showSeekBar(isShown: boolean): void;
  /** Shows the controls for some seconds, by default two. */
  showControls(seconds?: number): void;
  destroyPlayer(): void;
}

/** What a player tells of the video. */
export interface PlayerCallbacks {
  onPlay(): void;
  onPause(): void;
  /** The position has moved; `isDragging` while a finger holds the seek bar. */
  onPosition(seconds: number, isDragging: boolean): void;
  onSeekComplete(): void;
  /** Another rendition goes on at this second. */
  onSourceChange(seconds: number): void;
  onFinish(): void;
  onError(): void;
}
