/*
 * Puts a video on the resource page and ties the player's events to the view history, the title
 * and the next item. showResource settles the addresses and the shared state, then hands over to
 * an iframe for a linked video or to PlayerManager for one of the app's own. A solution takes the
 * same path, but gets neither the title's timer nor the step to the next item. The CONTROLLER
 * variables and state tell other code which item is on screen.
 */
import { CONTROLLER } from "../core/controller";
import { all } from "../core/dom";
import { sameId } from "../core/ids";
import type { CaptionRecord, WorkoutRecord } from "../core/records";
import { state } from "../core/state";
import { storedRecord } from "../core/store";
import { switches } from "../edition/switches";
import { CONTENT_SUBTITLE, OBJECT_VIDEO, RESOURCE_ONLINE_FORMAT, RESOURCE_TYPE_LINK } from "../edition/words";
import type { ResourceAddresses } from "../files/availability";
import { isUsable } from "../files/playback";
import type { ViewedItem } from "../host/contract";
import { PlayerManager } from "../player/playermanager";
import { showPlayer } from "../player/showplayer";
import { getVideoViewHistory, openViewHistory, startPosition } from "./history";
import type { ResourceOpenParams } from "./params";
import type { ResourceView } from "./resourceview";

/** How long a video's title stays at the beginning. */
const TITLE_TIME = 5000;
/** Between the end of a video and the next item. */
const NEXT_TIME = 100;

/** Plays a video on the page that stands. `address`: the phone's copy, or the portal's stream. */
export function showResource(
  screen: ResourceView,
  params: ResourceOpenParams,
  item: WorkoutRecord,
  address: string,
): void {
  const isStreamed = CONTROLLER.getVariable("resourcemode") === "online";
  const renditions = isStreamed ? streamAddresses(item, params) : undefined;
  // A single address is wrapped under the online format's key, so that both branches below read
  // one shape. This also happens to a stream without known renditions, and showOwnVideo then gets
  // false for showreschange.
  const playerUrl = renditions ?? { [RESOURCE_ONLINE_FORMAT]: address };
  CONTROLLER.setVariable("resourcevvhmode", isStreamed ? 1 : 0);
  CONTROLLER.setVariable("activeresourceid", item.nid);
  state.resourceMeta = item;
  if (!params.solution_embed) {
    // A quiz in a break of this video isn't the workout itself.
    state.QUIZ_RESOURCE_PARAMS = "";
    Platform.keepScreenOn();
    Platform.setStatusAndNavigationBar(false);
  }
  if (item.source === RESOURCE_TYPE_LINK) showLinkedVideo(params, playerUrl[RESOURCE_ONLINE_FORMAT] ?? address);
  else showOwnVideo(screen, params, item, playerUrl, renditions !== undefined);
}

function showOwnVideo(
  screen: ResourceView,
  params: ResourceOpenParams,
  item: WorkoutRecord,
  playerUrl: Record<string, string>,
  showreschange: boolean,
): void {
  PlayerManager.init();
  const time = startPosition(params, getVideoViewHistory(params), Number(item.duration));
  // The listeners are in place before showPlayer begins, or an early load event could pass
  // unheard.
  listen(screen, params, item, time);
  showPlayer({
    record: item,
    playerUrl,
    poster: CONTROLLER.getService("ContentUtils").getResourcePosterPath(item.nid) ?? "",
    time,
    showreschange,
    captions: withLocalFiles(item.captions ?? []),
    isSolution: params.solution_embed === true,
  });
  // The history is read for this only when seeking is switched off; a true SEEK_ENABLED ends the
  // test before isCompleted runs.
  if (!state.SEEK_ENABLED && !isCompleted(params)) PlayerManager.hideSeekBar();
}

function listen(screen: ResourceView, params: ResourceOpenParams, item: WorkoutRecord, begin: number): void {
  let isNoted = false;
  PlayerManager.addEvent("time", () => {
    // A time event at the starting position doesn't count as watching. With begin 30, an event at
    // 30 is passed over, one at 31 opens the history, and isNoted keeps later ones from opening it
    // again.
    if (isNoted || Number(PlayerManager.getTime()) === begin) return;
    isNoted = true;
    openViewHistory(params, item.duration ?? "", 0);
  });
  if (params.solution_embed) return;

  PlayerManager.addEvent("stop", () => {
    Platform.keepScreenOff();
    Platform.setStatusAndNavigationBar(true);
  });
  PlayerManager.addEvent("load", showTitleAtFirst);
  PlayerManager.addEvent("retry", showTitleAtFirst);
  if (CONTROLLER.getVariable("notificationType") === "action" || switches.CONTINUE_NEXT_VIDEO === "false") return;
  PlayerManager.addEvent("finish", () => {
    screen.updateVideoViewHistory("onFinish");
    setTimeout(() => {
      // Compared by identity: leave() sets RESOURCE_PARAMS to undefined, so a student who goes
      // back within these 100 ms isn't carried on to the next item.
      if (state.RESOURCE_PARAMS === params) screen.nextResource(params, true);
    }, NEXT_TIME);
  });
}

function showTitleAtFirst(): void {
  // load and retry share one timer. A retry 3 seconds after load drops the first countdown, so the
  // title goes 8 seconds after load, not 5.
  clearTimeout(state.titleTimer);
  PlayerManager.showControls(TITLE_TIME / 1000);
  for (const title of all(".title-overlay-wrapper")) title.classList.remove("away");
  state.titleTimer = setTimeout(() => {
    Platform.setStatusAndNavigationBar(false);
    for (const title of all(".title-overlay-wrapper")) title.classList.add("away");
  }, TITLE_TIME);
}

/** A video of another site plays in that site's own page; nothing is known of its end. */
function showLinkedVideo(params: ResourceOpenParams, address: string): void {
  const frame = document.createElement("iframe");
  frame.id = "learningvideoplayer";
  frame.src = address;
  frame.title = state.resourceMeta?.title ?? "";
  frame.allow = "autoplay; fullscreen";
  document.querySelector(".video-player")?.replaceChildren(frame);
  Platform.setStatusAndNavigationBar(true);
  openViewHistory(params, 1, 1);
}

/** The stream's address for each rendition, as the portal gives them for this very item. */
function streamAddresses(
  item: WorkoutRecord,
  { courseid, catid = "" }: ResourceOpenParams,
): ResourceAddresses | undefined {
  const known = (): ResourceAddresses | undefined =>
    sameId(CONTROLLER.getVariable("activeresourcepathof"), item.nid)
      ? CONTROLLER.getVariable<ResourceAddresses>("activeresourcepath")
      : undefined;
  // getResourceStatus is called for its effect on the two variables; its result isn't used. The
  // nid is checked at both readings, since activeresourcepath may still hold another item's
  // addresses. An undefined result makes showResource use the single address.
  if (!known()) {
    const tid = storedRecord("skill", catid)?.tid;
    CONTROLLER.getService("ContentUtils").getResourceStatus(item.nid, item.type, courseid, "", tid);
  }
  return known();
}

/** Captions that are on the phone are read from there. */
function withLocalFiles(captions: CaptionRecord[]): CaptionRecord[] {
  const { contentAvailable } = CONTROLLER.getService("ContentUtils");
  return captions.map((caption) => {
    // A changed caption asks for another version: for nid 12, a changed value of 200 instead of
    // 100 turns 12_100 into 12_200.
    const version = `${caption.nid}_${caption.changed}`;
    const file = contentAvailable(caption.nid, version, CONTENT_SUBTITLE, state.USER_PRODUCT_TYPE);
    if (!file || !isUsable(file)) return caption;
    // The spread makes a copy, so the item's own caption record keeps its filepath.
    return { ...caption, filepath: `${Platform.getLocalServerPath()}/video/${caption.nid}/${file.youtubeid}.srt` };
  });
}

/** Whoever has seen a video to its end may move in it freely. */
function isCompleted({ chapterid = "", resourceid }: ResourceOpenParams): boolean {
  const history = Platform.getVideoViewHistoryByType(state.OBJECT_USER_ID, "", chapterid, "chapter", OBJECT_VIDEO);
  const { videoviewed }: { videoviewed: ViewedItem[] } = JSON.parse(history);
  // One completed entry for this item is enough, whatever status its other entries have.
  return videoviewed.some((seen) => sameId(seen.resourceid, resourceid) && seen.status === "completed");
}
