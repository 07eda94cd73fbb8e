import { pageGlobals } from "../settings";

type Control =
  | "playpause"
  | "controlbar"
  | "mute"
  | "volumebar"
  | "transcript"
  | "playagain"
  | "prev"
  | "pageindexdisplay"
  | "pageindexselect"
  | "next";

/** A control that isn't named is shown. "disable" builds it dimmed and without an action. */
type ButtonsConfig = Partial<Record<Control, "show" | "hide" | "disable">>;

/** The bar's words, and the number of pages that it names: one less than the page's `totalpages`. */
export const titleConfig = () => ({
  playbuttontitle: "play",
  pausebuttontitle: "pause",
  volumeoffbuttontitle: "volume off",
  volumeonbuttontitle: "volume on",
  previousbuttontitle: "previous",
  nextbuttontitle: "next",
  playagainbuttontitle: "play again",
  pagenumberindicatortext: "Page",
  pagenumberdelimitertext: "of",
  fullscreentitle: "full screen",
  fullscreenexittitle: "exit full screen",
  transcriptbuttontitle: "transcript",
  totalpages: (pageGlobals.totalpages ?? 1) - 1,
});
export type Titles = ReturnType<typeof titleConfig>;

/** The label of each page. */
export const pagecounts = (): number[] => Array.from({ length: titleConfig().totalpages }, (_, page) => page + 1);

export interface BarSetup {
  buttonsConfig: ButtonsConfig;
  /** Start of each page to its end, in seconds. */
  durations: Record<string, { end: number | string }>;
  pagecounts: (number | string)[];
  titles: Titles;
  /** Selector of what the transcript's button shows and hides. */
  transcriptContainer?: string;
}

export interface BarOptions extends Pick<BarSetup, "transcriptContainer"> {
  playerbarOptions?: ButtonsConfig;
  playerBarTitleOptions?: Partial<Titles>;
  /** The bar goes after three seconds, and comes and goes with taps. */
  playerBarAutoHide?: boolean;
}
