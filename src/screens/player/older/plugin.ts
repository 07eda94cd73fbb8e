import type { AdvertSettings } from "../settings";

/** The streaming plug-in, as far as this app knows it. The page loads its script from the static server. */
export type CreatePluginPlayer = (
  element: HTMLElement,
  how: { file: string; wmode: "opaque" },
  config: PluginConfig,
) => PluginPlayer;

export interface PluginPlayer {
  /** Goes on, or plays another clip. */
  play(clip?: Clip): void;
  pause(): void;
  stop(): void;
  seek(seconds: number): void;
  time(): number;
  duration(): number;
  /** -1 to 1: not begun; 2: buffering; 3: playing; 4: paused; 5: ended. */
  state(): number;
  isFullScreen(): boolean;
  toggleFullScreen(): void;
  volume(): number;
  setVolume(volume: number): void;
  mute(isMuted: boolean): void;
  setSpeed(factor: number, backward: boolean): void;
  /** Switches controls by name; "all" is the whole bar. */
  showControls(controls: Record<string, boolean>): void;
  setQualityTooltip(text: string): void;
  /** Whether it may choose the quality itself. */
  setDynamic(isOn: boolean): void;
  /** `reached` gets the millisecond of each cue. */
  setCues(cues: number[], reached: (cue: number) => void): void;
  /** Runs once, at the next start of a clip. */
  whenStarted(run: () => void): void;
  remove(): void;
}

export interface Bitrate {
  url: string;
  bitrate?: number;
  label: string;
  isDefault?: true;
}

export interface Clip {
  /** Encoded as part of an address. */
  url: string;
  provider: string;
  urlResolvers: string[];
  live: boolean;
  scaling: "fit" | "scale";
  autoPlay: true;
  autoBuffering: true;
  bitrates: Bitrate[];
}

export interface PluginConfig {
  clip: Clip;
  playlist: string[];
  canvas: string;
  /** Settings by the key under which the plug-in knows an extension. */
  plugins: Record<string, object | undefined> & { ova?: AdvertSettings & { autoPlay: true } };
  events: {
    started(): void;
    paused(): void;
    resumed(): void;
    stopped(): void;
    finished(): void;
    failed(): void;
    beforeSeek(seconds: number): void;
    /** False keeps the plug-in from changing its size. */
    beforeFullScreen(): boolean;
    key(code: string): void;
  };
}
