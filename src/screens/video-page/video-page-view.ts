/*
 * Shows either a list of video examples or the one that the query's "part" names. Rendering
 * settles in turn which part is meant, whether a user is signed in and whether the portal has
 * given the sample video, then draws the page. Only when neither sign-in nor a fault stands in the
 * way does it set the globals that portal requests rely on and start the part.
 */
import "./templates/video_page.hbs";
import "../../shell/header.css";
import "../player/player.css";
import "./video-page.css";
import { whenTapped } from "../../core/dom";
import { exposeToHost } from "../../core/expose";
import { openPage } from "../../core/pages";
import { portalGet } from "../../core/portal";
import { state } from "../../core/state";
import { View } from "../../core/view";
import { STATIC_SERVER } from "../../edition/addresses";
import { ERROR_MESSAGE } from "../../edition/messages";
import { signedInUser } from "../../services/user/current-user";
import { PlayerManager } from "../player/player-manager";
import { pageGlobals } from "../player/settings";
import { showActions, showBreakEditor, showIndex, showPagedBar, showPlaylists } from "./parts/extras";
import { showOfflinePlayer } from "./parts/offline";
import { showAudioClips, showHostedPlayer, showLoadedPlayer, showPluginPlayer } from "./parts/players";
import { query, type SampleVideo } from "./parts/sample";

/**
 * A part has one of two starters: `withVideo` gets the portal's sample and does not run without
 * it, `alone` runs with no request made.
 */
type Part = { title: string; withVideo?(video: SampleVideo): void; alone?(): void };

/** By the query's "part". Those that stand alone need nothing of the portal to begin. */
const PARTS: Record<string, Part | undefined> = {
  plugin: { title: "Plug-in player", withVideo: showPluginPlayer },
  hosted: { title: "Video site", withVideo: showHostedPlayer },
  loader: { title: "Portal player", withVideo: showLoadedPlayer },
  offline: { title: "Offline player", alone: showOfflinePlayer },
  audio: { title: "Audio clips", alone: showAudioClips },
  paged: { title: "Paged video", withVideo: showPagedBar },
  index: { title: "Index and transcript", withVideo: showIndex },
  actions: { title: "Video actions", withVideo: showActions },
  playlists: { title: "My playlists", withVideo: showPlaylists },
  breaks: { title: "Break editor", withVideo: showBreakEditor },
};

/** The list: icon, title, what sets it apart, and its query. */
const ENTRIES = [
  ["puzzle-piece", "Plug-in player", "Qualities and breaks", "part=plugin"],
  ["play-circle", "Video site", "With breaks", "part=hosted"],
  ["play-circle", "Video site", "With an advert", "part=hosted&index=1"],
  ["play-circle", "Video site", "In a plain frame", "part=hosted&frame="],
  ["path", "Portal player", "To another video and back", "part=loader"],
  ["wifi-slash", "Offline player", "A downloaded video", "part=offline&nid=22101"],
  ["speaker-high", "Audio clips", "Three tones", "part=audio"],
  ["skip-forward", "Paged video", "One page at a time", "part=paged"],
  ["list-bullets", "Index and transcript", "As a strip", "part=index"],
  ["list-bullets", "Index and transcript", "As a list", "part=index&layout=vertical"],
  ["list-bullets", "Index and transcript", "As a grid", "part=index&layout=normal"],
  ["flag", "Video actions", "Playlists, categories, reports", "part=actions"],
  ["list", "My playlists", "What you have collected", "part=playlists"],
  ["pencil-simple", "Break editor", "Add, place and remove breaks", "part=breaks"],
].map(([icon, title, hint, address]) => ({ icon, title, hint, address }));

/** A video page as the portal has them. It gives the older players and the player's extras what they expect of a page. */
export class VideoPageView extends View {
  override render(): void {
    // A missing or unknown name gives `undefined`, and the page then shows the list.
    const part = PARTS[query("part") ?? ""];
    const isSignedIn = signedInUser() !== undefined;
    // No reply is therefore not a failure: the list and the parts that stand alone never ask.
    const reply = isSignedIn && part?.withVideo ? portalGet<SampleVideo>("/video/sample") : undefined;
    // A 403 counts as not being signed in, even though a user is known here. Such a reply sets
    // `fault` as well, while a 500 sets `fault` alone.
    const needsSignIn = !isSignedIn || reply?.status === 403;
    const fault = reply && reply.status !== 200 && ERROR_MESSAGE;
    const context = { title: part?.title ?? "Video players", needsSignIn, fault, entries: !part && ENTRIES };
    // Has to come before the part starts, since parts look up elements of the page by selector.
    this.renderTemplate("video_page", context, "#wrapper", true);
    whenTapped("#open_app", () => openPage("index"));
    // The entry's query becomes the whole query, as in "?part=hosted&index=1", and the page loads
    // anew with it. `replace` leaves no history entry for the list.
    whenTapped("[data-query]", ({ dataset }) => window.location.replace(`?${dataset.query}`));
    // Stands after the taps are bound, so that the page can still be left when no part starts.
    if (needsSignIn || fault) return;

    // Must precede the part: `vrex_url` takes what stands before the hyphen in `client_name`, here
    // "school", and calls the global `school_vrex_url` that is exposed next.
    Object.assign(pageGlobals, { static_server: STATIC_SERVER, client_name: "school-portal" });
    // The page's own requests carry no session, so their addresses are signed.
    exposeToHost({ school_vrex_url: (url: string) => Platform.getAuthenticatedURL(url, "GET", "cloud") });
    if (reply?.data) part?.withVideo?.(reply.data);
    else part?.alone?.();
  }

  override onBack(): void {
    const { player } = state;
    // Back undoes one level at a time: full screen first, then the part, then the page itself.
    // `state.player` may hold another kind of player, hence the check.
    if (player instanceof PlayerManager && player.isFullscreen) player.cancelFullScreen();
    else if (query("part")) openPage("player");
    else openPage("index");
  }
}
