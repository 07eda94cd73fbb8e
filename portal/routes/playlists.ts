import type { PortalReply } from "../../src/host/exchange";
import { type Call, content, json, leadTo, type OpenRoutes, type Routes, type SignedInCall, status } from "../route";
import { CATEGORIES } from "../school/clipping";
import { clippingOf, kept, newId } from "./clipping";
import { escaped } from "./pages";

/** What users do with a video on the portal's video page. Forms are pieces of markup for that page's dialogs. */
export const playlistRoutes: Routes = {
  "/playlist": () => leadTo("/pages/player.html?part=playlists"),
  "/playlist/dialog": choices,
  "/playlist/form": newPlaylistForm,
  "/playlist/videos/update": addVideo,
  "/playlist/video/delete": removeVideo,
  "/playlist/delete": removePlaylist,
  "/update/session/category": fileVideo,
  "/report/video/form": reportForm,
  "/load/login/form": loginForm,
};

/** A report may name no user, but comes from a session all the same. */
export const openPlaylistRoutes: OpenRoutes = { "/report/video": report };

const markup = (data: string): PortalReply => content(data, "html");
const hidden = (id: string, value: string): string => `<input type="hidden" id="${id}" value="${escaped(value)}">`;
const submit = (text: string): string => `<button id="edit-submit" class="button">${text}</button>`;

const own = (call: SignedInCall) => kept(call).playlists.filter(({ uid }) => uid === call.account.uid);
const asked = (call: SignedInCall) => own(call).find(({ nid }) => nid === call.query("playlist_id"));

function choices(call: SignedInCall): PortalReply {
  const video = `song_id="${escaped(call.query("song_id"))}"`;
  const rows = own(call)
    .map(({ title }) => escaped(title))
    .map((name) => `<button class="row playlist-name" ${video} playlist_name="${name}">${name}</button>`);
  return markup(`<div>${rows.join("") || "You have no playlists yet."}</div>
<button class="button create-new-playlist" ${video}>New playlist</button>`);
}

function newPlaylistForm({ query }: Call): PortalReply {
  return markup(`<form>${hidden("edit-songid", query("songid"))}
<label class="field">Name<input id="edit-name" maxlength="60"></label>
<div><label class="check"><input type="radio" name="privacy" value="private" checked>Only for me</label>
<label class="check"><input type="radio" name="privacy" value="public">For everybody</label></div>
<div class="buttons">${submit("Save")}<button class="button quiet cancel-create-new-playlist">Cancel</button></div></form>`);
}

/** A name that the user hasn't used yet makes a playlist. */
function addVideo(call: SignedInCall): PortalReply {
  const { query, account } = call;
  const [title, video] = [query("playlist").trim(), query("songid")];
  if (!title || !clippingOf(video)) return status(400);
  const playlist = own(call).find((other) => other.title === title);
  const privacy = query("privacy") === "public" ? "public" : "private";
  if (!playlist) kept(call).playlists.push({ nid: newId(call), uid: account.uid, title, privacy, videos: [video] });
  else if (!playlist.videos.includes(video)) playlist.videos.push(video);
  return json([true]);
}

function removeVideo(call: SignedInCall): PortalReply {
  const playlist = asked(call);
  if (!playlist) return status(404);
  playlist.videos = playlist.videos.filter((nid) => nid !== call.query("song_id"));
  return json([true]);
}

function removePlaylist(call: SignedInCall): PortalReply {
  const playlist = asked(call);
  if (!playlist) return status(404);
  const { playlists } = kept(call);
  playlists.splice(playlists.indexOf(playlist), 1);
  return json([true]);
}

function fileVideo(call: SignedInCall): PortalReply {
  const entry = { uid: call.account.uid, songid: call.query("songid"), catid: call.query("catid") };
  if (!clippingOf(entry.songid) || !CATEGORIES.some(({ nid }) => nid === entry.catid)) return status(404);
  const { filed } = kept(call);
  if (!filed.some((other) => JSON.stringify(other) === JSON.stringify(entry))) filed.push(entry);
  return json([true]);
}

function reportForm({ query }: Call): PortalReply {
  return markup(`<form>${hidden("edit-url", query("url"))}${hidden("edit-nid", query("nid"))}
<label class="field">What is wrong?<textarea id="edit-desc" rows="4" maxlength="500"></textarea></label>
${submit("Send")}</form>`);
}

function report(call: Call): PortalReply {
  const { account, query } = call;
  if (!account || ![account.uid, "0"].includes(query("uid"))) return status(403);
  kept(call).reports.push({ uid: query("uid"), nid: query("nid"), url: query("youtube_id"), desc: query("desc") });
  return json([true]);
}

function loginForm({ account }: SignedInCall): PortalReply {
  return markup(`<form><label class="field">User<input value="${escaped(account.email)}" autocomplete="username" readonly></label>
<label class="field">Password<input id="edit-pass" type="password" autocomplete="current-password" required autofocus></label>
${submit("Log in")}</form>`);
}
