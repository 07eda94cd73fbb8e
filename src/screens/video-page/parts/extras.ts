/*
 * Sets up the sample pages for the paged bar, the index, the breaks, the video actions and the
 * playlists. Each function takes the sample video, starts a player where the page needs one, draws
 * its template below and then binds the managers to the drawn elements. Drawing has to come before
 * binding, because the managers attach to elements that exist at that moment. The pages with
 * actions also share a setup that fills the page's globals and handles the login cookie.
 */
import "../templates/part_actions.hbs";
import "../templates/part_breaks.hbs";
import "../templates/part_items.hbs";
import "../templates/part_playlists.hbs";
import { getVideoDurationFromSeconds } from "../../../core/dates";
import { alert, removeDialog } from "../../../core/dialogs";
import { byId } from "../../../core/dom";
import { portalPost } from "../../../core/portal";
import { state } from "../../../core/state";
import { isTrainer } from "../../../services/user/current-user";
import { signInFailure } from "../../../services/user/session";
import { getCookie, setCookie } from "../../player/capabilities";
import { PlayerManager } from "../../player/player-manager";
import { pageGlobals } from "../../player/settings";
import { showPlayer } from "../../player/show-player";
import { BreakEditor } from "../break-editor";
import { IndexItemManager, TranscriptItemManager } from "../item-managers";
import { VideoTranscript } from "../transcript";
import { VideoActionsManager } from "../video-actions";
import { VideoIndex } from "../video-index";
import { place, query, type SampleVideo, showBelow } from "./sample";

const CAPTION_LINE = `<p id="video_transcript" class="card" aria-live="polite"></p>`;

function playLong({ longStream, poster }: SampleVideo, more = {}): PlayerManager {
  // The caption line goes in first, since the transcript and the paged bar are given it by its
  // selector.
  byId("video_part")?.insertAdjacentHTML("beforeend", CAPTION_LINE);
  const player = showPlayer({ place: place(), playerUrl: { 240: longStream }, poster, ...more });
  VideoTranscript(player, "#video_transcript");
  return player;
}

/** Query: "autohide". */
export function showPagedBar(video: SampleVideo): void {
  // Each key is the second at which a section starts, and its end is the key of the next. Five
  // sections give a totalpages of 6.
  const durations = { 0: { end: 5 }, 5: { end: 11 }, 11: { end: 19 }, 19: { end: 31 }, 31: { end: 42 } };
  Object.assign(pageGlobals, { durations, totalpages: Object.keys(durations).length + 1 });
  playLong(video, {
    playerbar: "custom",
    playerBarAutoHide: query("autohide") !== null,
    transcriptContainer: "#video_transcript",
  });
}

/** Query: "layout". */
export function showIndex(video: SampleVideo): void {
  const { indexid } = video;
  const player = playLong(video);
  // Without the query the index gets undefined and falls back on its own default, while the panel
  // is marked "horizontal".
  const alignment = query("layout") ?? undefined;
  const panel = Object.assign(document.createElement("div"), { id: "index_panel" });
  panel.dataset.layout = alignment ?? "horizontal";
  place().after(panel);
  void VideoIndex(player, panel, indexid, { alignment, thumbWidth: 128, thumbHeight: 72, numberOfItems: 2 });

  const timed = (items: SampleVideo["indexItems"]) =>
    items.map((item) => ({ ...item, time: getVideoDurationFromSeconds(item.startduration) }));
  const lists = [
    { title: "Index", action: "index-item-action", items: timed(video.indexItems) },
    { title: "Transcript", action: "index-transcript-item", items: timed(video.transcriptItems), canImport: true },
  ];
  // Everyone sees the index, but only a trainer gets the lists with their actions.
  if (!isTrainer()) return;
  showBelow("part_items", lists);
  new IndexItemManager(player).initAdminActions(indexid);
  new TranscriptItemManager(player).initAdminActions(indexid);
}

export function showBreakEditor(video: SampleVideo): void {
  const player = new PlayerManager(place());
  void player.load({ playerUrl: video.streams, defaultFormat: "240", poster: video.poster }, video);
  // The records are copied, with seconds for display: 12500 becomes 12.5. The editor below gets
  // the untouched data, because it divides the duration by 1000 itself.
  const breaks = Object.values(video.data)
    .map((record) => ({ ...record, seconds: Number(record.duration) / 1000 }))
    .sort((a, b) => a.seconds - b.seconds);
  showBelow("part_breaks", { breaks, canSave: isTrainer() });
  // A player without a break manager leaves the list on show but its actions unbound.
  if (player.breaks) new BreakEditor(player, player.breaks).initAdminActions(video.data, video.nid);
}

export function showActions(video: SampleVideo): void {
  showPlayer({ place: place(), playerUrl: video.streams, poster: video.poster, autoplay: false });
  showBelow("part_actions", video);
  startActions();
}

export function showPlaylists({ playlists }: SampleVideo): void {
  showBelow("part_playlists", { playlists, location: window.location.href });
  startActions();
}

function startActions(): void {
  // The cookie may be that of the phone's user before.
  if (getCookie("lid") !== state.OBJECT_USER_ID) setCookie("lid", "", -1);
  // Has to be filled before a login dialog opens, since login_popup calls the initialize given
  // here.
  Object.assign(pageGlobals, {
    playlist_const: "playlist",
    video: "video",
    UserActionsManager: { initialize: bindLogin },
  });
  VideoActionsManager.initialize();
}

/** The portal's pages know their user by a cookie. The phone's user gets it for his password. */
function bindLogin(): void {
  // login_popup calls this just after opening the dialog, so the element is there to be found.
  const dialog = byId("login-popup");
  dialog?.addEventListener("submit", (event) => {
    // Keeps the browser from submitting the form itself and leaving the page.
    event.preventDefault();
    const password = byId<HTMLInputElement>("edit-pass", dialog)?.value;
    const { status } = portalPost("/api/login/user", {}, { email: state.OBJECT_USER_DATA?.email, password });
    if (status !== 200) {
      // The dialog stays open and no cookie is set, so the user can try again.
      alert(signInFailure(status));
      return;
    }
    setCookie("lid", state.OBJECT_USER_ID);
    removeDialog(dialog);
  });
}
