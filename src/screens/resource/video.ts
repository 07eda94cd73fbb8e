import { CONTROLLER } from "../../core/controller";
import { all, byId, hide, show } from "../../core/dom";
import type { CaptionRecord, WorkoutRecord } from "../../core/records";
import { state } from "../../core/state";
import { switches } from "../../edition/switches";
import { CONTENT_SUBTITLE, OBJECT_SUPPORT_DOCS, RESOURCE_ONLINE_FORMAT, RESOURCE_TYPE_LINK } from "../../edition/words";
import { contentAvailable } from "../../services/files/availability";
import { isWorkoutCompleted } from "../../services/files/history";
import { isUsable } from "../../services/files/playback";
import { getResourcePosterPath } from "../../services/files/posters";
import { checkSeekEnabled } from "../../shell/sequence";
import { hideSystemBars } from "../../shell/video";
import { showFramedVideo } from "../player/framed-video";
import type { PlayerManager } from "../player/player-manager";
import { showPlayer } from "../player/show-player";
import { getVideoViewHistory, notePlace, openViewHistory, startPosition, updateVideoViewHistory } from "./history";
import { bindPanels } from "./panels";
import type { ResourceOpenParams } from "./params";
import type { ResourceView } from "./resource-view";
import { portalAddresses } from "./source";

/** Seconds for which a video's title and controls stay at the beginning. */
const TITLE_TIME = 5;
/** Milliseconds between the end of a video and the next item. */
const NEXT_TIME = 100;

/**
 * Plays a video on the page, or in the dialog of a solution above it. `address`: the phone's copy, or the portal's
 * stream.
 */
export function showResource(
  screen: ResourceView,
  params: ResourceOpenParams,
  item: WorkoutRecord,
  address: string,
): void {
  const place = all(".video-player").at(-1);
  if (!place) throw new Error("no place for a video");
  const isStreamed = params.respath?.[0] === "online";
  const playerUrl = (isStreamed && portalAddresses(item, params)) || { [RESOURCE_ONLINE_FORMAT]: address };
  CONTROLLER.setVariable("activeresourceid", item.nid);
  state.resourceMeta = item;
  if (!params.solution_embed) {
    Platform.keepScreenOn();
    Platform.setStatusAndNavigationBar(false);
  }
  if (item.source === RESOURCE_TYPE_LINK) {
    showLinkedVideo(params, item, playerUrl[RESOURCE_ONLINE_FORMAT] ?? address, place);
    return;
  }
  const time = startPosition(params, getVideoViewHistory(params), Number(item.duration));
  const poster = getResourcePosterPath(item.nid) ?? "";
  const source = { place, playerUrl, poster, time, streamed: isStreamed ? item.nid : undefined };
  const player = showPlayer(source, item, checkCaptionsAvailable(item.captions ?? []), params.solution_embed === true);
  const canSkip = maySkip(params, item);
  if (!canSkip) player.hideSeekBar();
  noteFirstPlay(player, params, item, time);
  if (params.solution_embed) return;
  accompany(player, screen, params);
  bindPanels(player, params, canSkip);
}

/** Whoever has seen a workout to its end may move in it freely. Documents and solutions never count as seen. */
function maySkip({ type, solution_embed, courseid = "", chapterid = "" }: ResourceOpenParams, { nid }: WorkoutRecord) {
  if (solution_embed || type === OBJECT_SUPPORT_DOCS) return true;
  return checkSeekEnabled(courseid, chapterid) || isWorkoutCompleted(chapterid, nid);
}

/** The opening counts from the first moment that was seen. */
function noteFirstPlay(player: PlayerManager, params: ResourceOpenParams, item: WorkoutRecord, begin: number): void {
  let isNoted = false;
  player.addEvent("time", () => {
    if (isNoted || Number(player.getTime()) === begin) return;
    isNoted = true;
    openViewHistory(params, item.duration ?? "", 0);
  });
}

/** What belongs to a video that fills the page: its title, the phone's bars and the way on. */
function accompany(player: PlayerManager, screen: ResourceView, params: ResourceOpenParams): void {
  const hideBarsAfter = (seconds: number) => switches.VIDEO_DEFAULT_FULLSCREEN && hideSystemBars(seconds);
  const toggleNavigationBar = () => {
    player.showControls(TITLE_TIME);
    hideBarsAfter(TITLE_TIME);
  };
  toggleNavigationBar();
  player.addEvent("retry", toggleNavigationBar);
  // A break's keyboard brings the bars back.
  player.addEvent("resume", () => hideBarsAfter(0));
  if (CONTROLLER.getVariable("myactivity") === "true") hideTitleUntilTap();
  const listening = new AbortController();
  document.addEventListener("visibilitychange", () => document.hidden && notePlace(), { signal: listening.signal });
  player.addEvent("leave", () => {
    listening.abort();
    Platform.keepScreenOff();
    Platform.setStatusAndNavigationBar(true);
  });
  player.addEvent("finish", () => updateVideoViewHistory("onFinish"));
  if (CONTROLLER.getVariable("notificationType") === "action" || switches.CONTINUE_NEXT_VIDEO === "false") return;
  player.addEvent("finish", () =>
    setTimeout(() => {
      if (state.RESOURCE_PARAMS !== params) return;
      // A quiz that lets the video play on behind it must not take the way on for its own.
      player.breaks?.closeAllActiveBreaks();
      screen.nextResource(params, true);
    }, NEXT_TIME),
  );
}

function hideTitleUntilTap(): void {
  hide(".title-overlay-wrapper");
  byId("wrapper")?.addEventListener("click", () => show(".title-overlay-wrapper"), { once: true });
}

/** A video of another site plays in that site's own page; nothing is known of its end. */
function showLinkedVideo(
  params: ResourceOpenParams,
  { title }: WorkoutRecord,
  address: string,
  place: HTMLElement,
): void {
  showFramedVideo(place, address, title);
  Platform.setStatusAndNavigationBar(true);
  openViewHistory(params, 1, 1);
}

/** Captions that are on the phone are read from there. */
function checkCaptionsAvailable(captions: CaptionRecord[]): CaptionRecord[] {
  return captions.map((caption) => {
    const version = `${caption.nid}_${caption.changed}`;
    const file = contentAvailable(caption.nid, version, CONTENT_SUBTITLE, state.USER_PRODUCT_TYPE);
    if (!file || !isUsable(file)) return caption;
    return { ...caption, filepath: `${Platform.getLocalServerPath()}/video/${caption.nid}/${file.youtubeid}.srt` };
  });
}
