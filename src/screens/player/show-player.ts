import "./player.css";
import { all, byId } from "../../core/dom";
import { guarded } from "../../core/log";
import type { CaptionRecord, WorkoutRecord } from "../../core/records";
import { state } from "../../core/state";
import { switches } from "../../edition/switches";
import { RESOURCE_ONLINE_FORMAT } from "../../edition/words";
import { type BreakRecord, getBreaksDataForResource } from "../../services/files/breaks";
import type { BarOptions } from "./bar/config";
import { showSubtitles } from "./captions";
import { showFramedVideo } from "./framed-video";
import { PlayerManager } from "./player-manager";
import type { PlayerLoadParams } from "./video-player";

/** A video, the element that it fills, and what is to differ from the app's own way of showing it. */
interface VideoSource extends BarOptions, Pick<PlayerLoadParams, "playerUrl" | "poster" | "time" | "streamed"> {
  place: HTMLElement;
  autoplay?: boolean;
  /** "custom": the paged bar; "": no controls. */
  playerbar?: "default" | "custom" | "";
  playerWidth?: number;
  playerHeight?: number;
  /** All but "upload" are pages of another site. */
  videoSrc?: "upload" | "youtube" | "embed";
}

/** Plays a video; that of a workout with its captions and, unless it shows a question's solution, with its breaks. */
export function showPlayer(
  source: VideoSource,
  workout?: WorkoutRecord,
  captions: CaptionRecord[] = [],
  isSolution = false,
): PlayerManager {
  const { place, playerUrl, poster, time, streamed, autoplay = true, playerbar = "default" } = source;
  const player = new PlayerManager(place);
  if ((source.videoSrc ?? "upload") !== "upload") {
    showFramedVideo(place, playerUrl[RESOURCE_ONLINE_FORMAT] ?? "", workout?.title ?? "Video");
    return player;
  }
  state.YOUTUBE_PLAYER = false;
  const schedule = workout?.breaks;
  const data = schedule && !isSolution && !switches.HIDE_BREAKS ? getBreaksDataForResource(workout.nid) : "error";
  const params: PlayerLoadParams = {
    playerUrl,
    poster,
    time,
    streamed,
    playVideo: autoplay,
    width: source.playerWidth,
    height: source.playerHeight,
    controlbar: playerbar === "default" ? 1 : 0,
    disableplayerclick: switches.DISABLE_PLAYER_CLICK,
    showreschange: Number.parseFloat(getAndroidVersion()) <= 4.4 ? 0 : 1,
  };
  if (playerbar === "custom") player.addEvent("start", () => void addPagedBar(player, source));
  void player.load(params, schedule && data !== "error" ? { breaks: schedule, data } : undefined);
  if (workout && captions.length) guarded("showSubtitles", () => showSubtitles(place, workout.nid, captions));
  const video = place.querySelector("video");
  if (data !== "error") video?.addEventListener("durationchange", () => showMarkers(place, data, video.duration));
  return player;
}

async function addPagedBar(player: PlayerManager, options: BarOptions): Promise<void> {
  const { mountPlayerBar } = await import("./bar/mount");
  if (player.place.isConnected && !byId("playerbar")) mountPlayerBar(player, options);
}

/** Marks on the seek bar where the video breaks off. `length`: the video's own, as the portal's may be wrong. */
function showMarkers(place: HTMLElement, breaks: Record<string, BreakRecord>, length: number): void {
  for (const marker of all(".break_marker", place)) marker.remove();
  if (!Number.isFinite(length)) return;
  for (const { type = "", duration, breakPos } of Object.values(breaks)) {
    if (breakPos !== "mid") continue;
    const marker = document.createElement("i");
    marker.className = "break_marker";
    marker.title = type;
    marker.style.left = `${(Math.round(Number(duration) / 1000) / length) * 100}%`;
    place.querySelector(".seek_bar")?.append(marker);
  }
}

/** A break that only runs a callback, given as its name or its source. Its key is made of both times in seconds. */
function generateBreakJson(startTime: number, endTime: number, stopVideo: string, callback: string): BreakRecord {
  return {
    breakId: [startTime, endTime].map((seconds) => String(seconds).replace(".", "")).join(""),
    content: `<script>PlayerManager.onVideoDuration("${startTime - 1}", ${callback}, "${startTime + 0.5}")</script>`,
    breakContentId: "",
    clippingNid: "",
    duration: startTime * 1000,
    timeout: endTime,
    breakPos: "mid",
    modal: stopVideo,
    enableClose: "off",
    leftPos: "0",
    topPos: "0",
    width: "100%",
    height: "90%",
  };
}

/** Adds such a break to a video that has breaks, before its first start. */
export function createBreak(player: PlayerManager, ...made: Parameters<typeof generateBreakJson>): void {
  player.breaks?.add(generateBreakJson(...made));
}
