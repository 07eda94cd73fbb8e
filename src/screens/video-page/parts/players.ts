/*
 * Sets up the sample pages for the plug-in player, the hosted player, the player loaded from the
 * portal and the audio clips. The first two wait for a script of the static server and build their
 * player only in its callback. The other two start at once and expose their objects to the host.
 * Each page puts its elements in place before it loads into them or binds to them.
 */
import "../templates/part_audio.hbs";
import "../templates/part_loader.hbs";
import { alert } from "../../../core/dialogs";
import { byId, whenTapped } from "../../../core/dom";
import { exposeToHost } from "../../../core/expose";
import { escaped } from "../../../core/markup";
import { portalAddress } from "../../../core/portal";
import { ERROR_MESSAGE } from "../../../edition/messages";
import { setCookie } from "../../player/capabilities";
import { recreateObject, YoutubePlayerConfig } from "../../player/older/hosted-object";
import { KestrumPlayerConfig } from "../../player/older/kestrum-config";
import { PlayerManager } from "../../player/player-manager";
import { pageGlobals } from "../../player/settings";
import { playStream } from "../../player/stream";
import { AudioPlayerManager } from "../audio-player-manager";
import { loadVideo, PortalPlayerManager } from "../portal-player";
import { place, query, type SampleVideo, showBelow } from "./sample";

const PLAYER = "_player";

/** Runs once a script of the static server is there. */
function withLibrary(name: string, run: () => void): void {
  const src = `${pageGlobals.static_server}/libraries/${name}.js`;
  // A script that can't be loaded brings the error message, and run is never called.
  const events = { onload: run, onerror: () => alert(ERROR_MESSAGE) };
  document.head.append(Object.assign(document.createElement("script"), { src, ...events }));
}

export function showPluginPlayer(video: SampleVideo): void {
  KestrumPlayerConfig.initialize({ cloudUrl: Platform.getCloudFrontUrl() });
  // The portal's stand-in for the plug-in borrows the app's way of streaming.
  exposeToHost({ playStream });
  withLibrary("player", () => {
    const player = new PlayerManager(place());
    // The element is embedded before the load, which refers to it by the same id.
    player.embedVideo(PLAYER, `<div id="${PLAYER}" class="kestrumplayer"></div>`, { streamType: "rtmp" });
    const params = { playerId: PLAYER, playerUrl: video.streams, defaultFormat: "240", playVideo: true };
    void player.load({ ...params, activePlayer: "rtmp" }, video);
  });
}

/** Query: "frame" for a browser without the plug-in; "index" for a place in a list that has adverts. */
export function showHostedPlayer(video: SampleVideo): void {
  const index = query("index");
  const hasPlugin = query("frame") === null;
  // Adverts depend on whether "index" is in the query, not on its number, so index=0 enables them
  // too.
  YoutubePlayerConfig.initialize({ host: portalAddress(""), enableYtAd: index !== null, advertId: video.advertId });
  if (hasPlugin) setCookie("flash", "1");
  withLibrary("embed", async () => {
    const player = new PlayerManager(place());
    const frame = `<iframe id="${PLAYER}" class="hidden" title="${escaped(video.title)}" allow="autoplay"></iframe>`;
    player.embedVideo(PLAYER, `${frame}<img id="yt_cover_image" src="${escaped(video.poster)}" alt="Play">`);
    // A missing index is null, which Number turns into 0.
    const params = { playerId: PLAYER, playerUrl: { id: video.siteId }, nid: video.nid, index: Number(index) };
    // Awaited because recreateObject takes the player's params once the load is through. The
    // breaks and other data of the video are passed only for the plug-in.
    await player.load({ ...params, source: "youtube", playVideo: true }, hasPlugin ? video : undefined);
    if (hasPlugin) recreateObject(player.params, video.siteId);
  });
}

/** The player comes from the portal, when its picture is tapped. */
export function showLoadedPlayer(video: SampleVideo): void {
  const player = new PortalPlayerManager(place());
  exposeToHost({ PlayerManager: player, loadVideo });
  showBelow("part_loader", { ...video, formats: Object.keys(video.streams) });
  const picture = `<img src="${escaped(video.poster)}" alt="Play"><i class="icon icon-play-circle"></i>`;
  // Until the player has arrived, a tap would be lost.
  place().innerHTML = `<button id="default-video-image" disabled>${picture}</button>`;
  const formats = byId<HTMLSelectElement>("video_formats");
  formats?.addEventListener("change", () => player.onResolutionChange(formats));
  // Added before loadVideo starts, so that its load event isn't missed. Setting the list's value
  // by code fires no change event, so this does not call onResolutionChange in turn.
  player.addEvent("load", () => {
    if (formats) formats.value = player.params.defaultFormat;
  });
  whenTapped("#external_video", () => player.loadExternalVideo(video.other.nid, "upload", video.nid));
  void loadVideo(video.nid, "upload", true, {}, true);
}

export function showAudioClips(): void {
  const tones = { Low: 262, Middle: 330, High: 392 };
  // Clips and names both come from the same object in the same order, so the number 0 means the
  // name Low and the tone of 262 hertz.
  const clips = Object.values(tones).map((hertz) => ({
    src: portalAddress("/tone.wav", { hertz }),
    classname: "tone",
  }));
  // Creates the audio elements that playIndex looks up, so it comes before the buttons are bound.
  AudioPlayerManager.initialize(clips);
  exposeToHost({ AudioPlayerManager });
  showBelow("part_audio", Object.keys(tones));
  whenTapped("[data-clip]", ({ dataset }) => AudioPlayerManager.playIndex(Number(dataset.clip)));
}
