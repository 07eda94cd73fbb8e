/*
 * Turns taps on a video's page, and on its playlist pages, into requests to the portal. A tap on
 * the page goes through a table of selectors to one action, which reads what it needs from
 * attributes of the tapped element. Playlist and category actions first need a user id from a
 * cookie. Forms come from the portal as markup and open in a dialog. Changes go out by
 * `sendChange`, which waits for the reply, so the page is altered only in the callback that runs
 * after success.
 */
import { alert, removeDialog } from "../../core/dialogs";
import { all, byId, whenTapped } from "../../core/dom";
import { escaped } from "../../core/markup";
import { getCookie } from "../player/capabilities";
import { pageGlobals, playerSettings } from "../player/settings";
import { login_popup, openTitled } from "./dialogs";
import { fetchForm, sendChange, vrex_url } from "./requests";

/** The buttons of a video's page on the portal, and of its pages of playlists. */
export const VideoActionsManager = {
  initialize(): void {
    whenTapped("#video-actions, .h-carousel", (_, event) => OnClickVideoPallet(event));
    whenTapped(".playlist-song-delete", OnDeletePlaylistSong);
    whenTapped(".playlist-delete", OnDeletePlaylist);
  },
};

const read = (element: Element, name: string): string => element.getAttribute(name) ?? "";
/**
 * Looks inside the given dialog only, and gives "" when the form lacks the field.
 */
const field = (id: string, dialog: Element): string => byId<HTMLInputElement>(id, dialog)?.value ?? "";
const playlists = (path = ""): string => `/${pageGlobals.playlist_const}${path}`;
/** Users name their playlists, so a name is never markup. */
const named = (name: string): string => `<b><i>${escaped(name)}</i></b>`;

/** Runs the first action whose selector finds what was tapped. */
function dispatch(event: Event, actions: Record<string, (element: Element) => void>): void {
  // Entries are tried in the order written, so where two selectors match, the earlier wins.
  // `closest` also looks upwards, so a tap on a picture inside a button counts as the button.
  for (const [selector, run] of Object.entries(actions)) {
    const element = event.target instanceof Element && event.target.closest(selector);
    if (!element) continue;
    // Only a tap that has an action is stopped; others keep their usual effect, such as following
    // a link.
    consume(event);
    run(element);
    return;
  }
}

function consume(event: Event): void {
  event.preventDefault();
  event.stopPropagation();
}

/** Without a user the login dialog opens instead. */
function asUser(run: (uid: string) => void): void {
  const uid = getCookie("lid");
  if (uid) run(uid);
  else login_popup();
}

function OnClickVideoPallet(event: Event): void {
  dispatch(event, {
    ".playlist-icon": AddtoPlaylist,
    ".category-button": OnClickClippingCategory,
    ".report-video": ReportVideo,
  });
}

function AddtoPlaylist(icon: Element): void {
  asUser((uid) => {
    const list = fetchForm(playlists("/dialog"), { song_id: read(icon, "songid"), uid });
    if (list !== undefined) addto_playlist_popup(read(icon, "ref"), list, uid);
  });
}

function addto_playlist_popup(referer: string, list: string, uid: string): void {
  const dialog = openTitled(referer, "Add to Playlist", list);
  dialog.classList.add("playlist-container");
  // `undefined` means that `fetchForm` has already told the user of its failure, so the dialog
  // keeps what it shows.
  const showInstead = (markup: string | undefined): void => {
    if (markup !== undefined) all(".portal_form", dialog)[0].innerHTML = markup;
  };
  // The playlist's name travels under a key that is itself taken from `playlist_const`. `more`
  // carries the privacy, which is sent only for a new playlist.
  const add = (songid: string, name: string, more = {}): void =>
    sendChange(playlists("/videos/update"), { songid, [`${pageGlobals.playlist_const}`]: name, ...more, uid }, () =>
      showInstead(`<p>The ${pageGlobals.video} has been added to the playlist ${named(name)}</p>
        <button id="addto-playlist-ok" class="button">Ok</button>`),
    );
  const OnPlaylistSelection = (entry: Element) => add(read(entry, "song_id"), read(entry, "playlist_name"));
  const OnCreatePlaylist = (entry: Element) =>
    showInstead(fetchForm(playlists("/form"), { songid: read(entry, "song_id") }));
  const OnSaveNewPlaylist = (): void => {
    // Trimmed first, so a name of blanks alone brings the alert and no request.
    const name = field("edit-name", dialog).trim();
    const privacy = all<HTMLInputElement>("[name=privacy]:checked", dialog)[0]?.value ?? "";
    if (name) add(field("edit-songid", dialog), name, { privacy });
    else alert("Enter a name for the playlist!");
  };
  const OnClickPlaylistContainer = (event: Event) =>
    dispatch(event, {
      ".playlist-name": OnPlaylistSelection,
      ".create-new-playlist": OnCreatePlaylist,
      ".cancel-create-new-playlist, #addto-playlist-ok": () => removeDialog(dialog),
      "#edit-submit": OnSaveNewPlaylist,
    });
  // Listens on the dialog and not on its buttons, because `showInstead` replaces those while the
  // dialog stays open.
  dialog.addEventListener("click", OnClickPlaylistContainer);
}

function OnClickClippingCategory(button: Element): void {
  asUser((uid) => {
    const values = { songid: read(button, "songid"), catid: read(button, "catid"), uid };
    sendChange(`/update/${playerSettings.video_menu_url}/category`, values, () => {
      button.classList.add("category-active");
      for (const label of all(".categorize-text label")) label.textContent = "Thank you for categorizing";
    });
  });
}

function ReportVideo(button: Element): void {
  const form = fetchForm("/report/video/form", { url: read(button, "youtube_id"), nid: read(button, "nid") });
  if (form === undefined) return;
  const dialog = openTitled("report-video-dialog", "Report a Problem", form);
  whenTapped("#edit-submit", (_, event) => OnClickReportVideoSumbit(dialog, event), dialog);
}

function OnClickReportVideoSumbit(dialog: Element, event: Event): void {
  consume(event);
  // The browser's description and the user's words are joined by ";;", as in "agent;;No sound";
  // with an empty text only "agent" is sent. Reports need no login: without a user the uid is 0.
  const report = {
    youtube_id: field("edit-url", dialog),
    desc: [navigator.userAgent, field("edit-desc", dialog)].filter(Boolean).join(";;"),
    uid: getCookie("lid") || 0,
    nid: Number.parseInt(field("edit-nid", dialog), 10),
  };
  sendChange("/report/video", report, () => removeDialog(dialog));
}

/** Asks before a removal; once that is done the browser opens `next`. */
function askToDelete(
  title: string,
  question: string,
  path: string,
  values: Record<string, string>,
  next: string,
): void {
  // Runs only after "Yes". `replace` puts `next` in the place of the current history entry, so
  // going back does not lead to the page of what was removed. After a refusal the page stays.
  const remove = () => sendChange(playlists(path), values, () => window.location.replace(next));
  // `question` is inserted as markup, so callers must pass names through `named` first.
  openTitled("msg", title, `<p>Are you sure you want to delete the ${question}?</p>`, [
    { text: "Yes", danger: true, run: remove },
    { text: "No", quiet: true },
  ]);
}

function OnDeletePlaylistSong(button: Element, event: Event): void {
  consume(event);
  const { video } = pageGlobals;
  askToDelete(
    `Delete Playlist ${video}`,
    `${video} ${named(read(button, "song_title"))} from this playlist`,
    "/video/delete",
    { song_id: read(button, "nid"), uid: getCookie("lid") ?? "", playlist_id: read(button, "playlist_id") },
    read(button, "location"),
  );
}

function OnDeletePlaylist(button: Element, event: Event): void {
  consume(event);
  const question = `playlist ${named(read(button, "node_title"))}`;
  // The list of playlists is the next page. The browser opens it directly, so `vrex_url` has to be
  // applied here.
  askToDelete("Delete Playlist", question, "/delete", { playlist_id: read(button, "nid") }, vrex_url(playlists()));
}
