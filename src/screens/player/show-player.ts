import "./player.css";
import { whenTapped } from "../../core/dom";
import { guarded } from "../../core/log";
import type { CaptionRecord, WorkoutRecord } from "../../core/records";
import { switches } from "../../edition/switches";
import { type BreakRecord, getBreaksDataForResource } from "../../services/files/breaks";
import { BreakManager } from "./break-manager";
import { showSubtitles } from "./captions";
import { PlayerManager } from "./player-manager";
import type { VideoSource } from "./video-player";

/** Plays a video with its captions and, unless it shows a question's solution, with its breaks. */
export function showPlayer(
  source: VideoSource,
  { nid, duration, breaks: schedule }: WorkoutRecord,
  captions: CaptionRecord[],
  isSolution: boolean,
): PlayerManager {
  const { place, time } = source;
  const breaks = schedule && !isSolution && !switches.HIDE_BREAKS ? getBreaksDataForResource(nid) : "error";
  const player = new PlayerManager(source);
  whenTapped(".backward_control", () => player.skip(-10), place);
  whenTapped(".forward_control", () => player.skip(10), place);
  if (captions.length) guarded("showSubtitles", () => showSubtitles(place, nid, captions));
  if (schedule && breaks !== "error") {
    new BreakManager(player, schedule, breaks, time);
    showMarkers(place, breaks, Number(duration));
  }
  return player;
}

/** Marks on the seek bar where the video breaks off. */
function showMarkers(place: HTMLElement, breaks: Record<string, BreakRecord>, length: number): void {
  for (const { type, duration, breakPos } of Object.values(breaks)) {
    if (breakPos !== "mid" || !length) continue;
    const marker = document.createElement("i");
    marker.className = "break_marker";
    marker.title = type;
    marker.style.left = `${(Math.round(Number(duration) / 1000) / length) * 100}%`;
    place.querySelector(".seek_bar")?.append(marker);
  }
}
