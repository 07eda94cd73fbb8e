import "./player.css";
import { all, whenTapped } from "../core/dom";
import { exposeToHost } from "../core/expose";
import { guarded } from "../core/log";
import type { CaptionRecord, WorkoutRecord } from "../core/records";
import { switches } from "../edition/switches";
import { type BreakRecord, getBreaksDataForResource } from "../files/breaks";
import { BreakManager } from "./breakmanager";
import { showSubtitles } from "./captions";
import { PlayerManager } from "./playermanager";

// Scripts in a break reach the video by these names.
exposeToHost({
  PlayerManager,
  BreakManager,
  breakComplete: (seconds?: number) => BreakManager.breakComplete(seconds),
});

export interface VideoToShow {
  record: WorkoutRecord;
  /** Rendition to address. */
  playerUrl: Record<string, string>;
  poster: string;
  /** Second to begin at. */
  time: number;
  /** The student may choose among the renditions. */
  showreschange: boolean;
  captions: CaptionRecord[];
  /** A video that shows a question's solution has no breaks. */
  isSolution: boolean;
}

/** Plays a video in the page's element "video-player". Who wants to listen does so right after `PlayerManager.init`. */
export function showPlayer({ record, captions, isSolution, ...source }: VideoToShow): void {
  const breaks = isSolution || switches.HIDE_BREAKS ? undefined : breaksOf(record);
  if (breaks && record.breaks) BreakManager.load(record.breaks, breaks, source.time);
  PlayerManager.load({
    ...source,
    playerId: "learningvideoplayer",
    playVideo: true,
    disableplayerclick: switches.DISABLE_PLAYER_CLICK === 1,
  });
  whenTapped(".backward_control", () => PlayerManager.skip(-10));
  whenTapped(".forward_control", () => PlayerManager.skip(10));
  if (captions.length) guarded("showSubtitles", () => showSubtitles(record.nid, captions));
  if (breaks) showMarkers(breaks, Number(record.duration));
}

function breaksOf({ nid, breaks }: WorkoutRecord): Record<string, BreakRecord> | undefined {
  const records = breaks ? getBreaksDataForResource(nid) : "error";
  return records === "error" ? undefined : records;
}

/** Marks on the seek bar where the video breaks off. */
function showMarkers(breaks: Record<string, BreakRecord>, length: number): void {
  for (const { type, duration, breakPos } of Object.values(breaks)) {
    if (breakPos !== "mid" || !length) continue;
    const marker = document.createElement("i");
    marker.className = "break_marker";
    marker.title = type;
    marker.style.left = `${(Math.round(Number(duration) / 1000) / length) * 100}%`;
    for (const bar of all(".seek_bar")) bar.append(marker);
  }
}
