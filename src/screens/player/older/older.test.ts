/*
 * Checks the choice of player, the plug-in's configuration and the behaviour of both older players
 * under a real `PlayerManager`. Two helpers, `load` and `loadHosted`, put a fake plug-in or a fake
 * site object beneath the manager and write events and calls into one list, `heard`, so the tests
 * can compare their order. The tests then play the part of the plug-in or the site by raising its
 * events. Settings, cookies, mocks and timers are shared by the tests and put back after each one.
 */
import { afterEach, expect, test, vi } from "vitest";
import { tap } from "../../../../test/page";
import { capabilities, getCookie, setCookie, setPlatformCookies } from "../capabilities";
import { chooseKind } from "../embedding";
import { PlayerManager } from "../player-manager";
import { withOfferedRenditions } from "../renditions";
import { pageGlobals, playerSettings } from "../settings";
import type { PlayerLoadParams } from "../video-player";
import { type HostedObject, YoutubePlayerConfig } from "./hosted-object";
import { clipOf, qualityList } from "./kestrum-config";
import type { PluginConfig, PluginPlayer } from "./plugin";

// Nothing here plays through the HTML5 player, so an empty module takes its place.
vi.mock("../html5-player", () => ({}));

const settings = { ...playerSettings };
afterEach(() => {
  Object.assign(playerSettings, settings);
  vi.restoreAllMocks();
  vi.useRealTimers();
  setCookie("android_version", "", -1);
  // Comes after the mocks are restored, so that the cookies follow the real user agent again.
  setPlatformCookies();
});

test("cookies and the kind of stream choose the player", () => {
  expect([capabilities.FLASHENABLED, getCookie("html5")]).toEqual([0, "true"]);
  // A function, because the same four cases are asked again once the cookie has changed.
  const kinds = () =>
    [{}, { streamType: "rtmp" }, { streamType: "live" }, { checkCookie: true, showFlashPlayer: true }].map(chooseKind);
  expect(kinds()).toEqual(["html5", "flash", "html5", "html5"]);
  setCookie("flash", "1");
  // The cookie moves the live stream and the case with `checkCookie` to the plug-in; a plain video
  // stays with HTML5.
  expect(kinds()).toEqual(["html5", "flash", "flash", "flash"]);
  vi.spyOn(navigator, "userAgent", "get").mockReturnValue("Linux; Android 2.3.6");
  setPlatformCookies();
  expect(chooseKind({ streamType: "live", mobile: "true" })).toBe("rtsp");
});

test("the quality list begins with the default format, and a live stream has its transport", () => {
  // The empty 720 is not offered, and 240 serves as default. Its address is plain under "auto" and
  // escaped under its own label.
  const params = withOfferedRenditions({ activePlayer: "http", playerUrl: { 240: "a?b", 360: "c", 720: "" } });
  expect(qualityList(params)).toEqual([
    { isDefault: true, url: "a?b", bitrate: 0, label: "auto" },
    { url: "a%3Fb", bitrate: 800, label: "240" },
    { url: "c", bitrate: undefined, label: "360" },
  ]);
  const live = withOfferedRenditions({ activePlayer: "live", playerUrl: { rtmp: "a/b" } });
  expect(clipOf(live, true)).toMatchObject({ url: "a%2Fb", provider: "rtmplive", live: true, scaling: "fit" });
});

/** A plug-in that plays nothing, under a video with breaks at 0 and 30 seconds. */
async function load(params: Partial<PlayerLoadParams> = {}) {
  const heard: string[] = [];
  // Handles for the tests: the player's event handlers, its cue callback and the callbacks waiting
  // for a start.
  const plugin = {
    events: {} as PluginConfig["events"],
    reached: (_cue: number) => {},
    starters: [] as (() => void)[],
  };
  pageGlobals.createPluginPlayer = (_element, _how, { events }) => {
    plugin.events = events;
    const player: Partial<PluginPlayer> = {
      play: (clip) => clip && heard.push(`play ${clip.url}`),
      remove() {},
      isFullScreen: () => false,
      // The window is filled only by way of this event, so the fake has to raise it as well.
      toggleFullScreen: () => void events.beforeFullScreen(),
      pause: () => heard.push("pause"),
      seek: (seconds) => heard.push(`seek ${seconds}`),
      state: () => 3,
      // The position that a retry is expected to return to.
      time: () => 31,
      duration: () => 40,
      setCues: (_cues, reached) => Object.assign(plugin, { reached }),
      // Only collected. A test runs them itself when the clip is meant to have started.
      whenStarted: (run) => plugin.starters.push(run),
    };
    return player as PluginPlayer;
  };
  const player = new PlayerManager(document.body);
  for (const event of ["start", "vastadstart", "vastadfinish", "finish"] as const)
    player.addEvent(event, () => heard.push(event));
  player.addEvent("breakpoint", () => heard.push(`break ${player.breaks?.lastStoppedDuration}`));
  player.embedVideo("p", `<div id="p"></div>`, { streamType: "rtmp" });
  const breaks = { 0: { 1: null }, 30000: { 2: null } };
  // Breaks are keyed by milliseconds, so 30000 is the one at 30 seconds.
  await player.load({ playerId: "p", playerUrl: { 240: "a" }, ...params }, { breaks, data: {} });
  return { player, plugin, heard };
}

test("a cue fires once for each pass, that at 0 only before and after the whole video", async () => {
  const { player, plugin, heard } = await load();
  plugin.events.started();
  // The second 30000 equals the last stop and is dropped. Going back to 0 resets the last stop to
  // 0, which equals that cue, so the first break isn't repeated in the middle of the video.
  for (const cue of [0, 30_000, 30_000, 0]) plugin.reached(cue);
  // The last stop becomes 10, so the cue at 30000 counts again.
  plugin.events.beforeSeek(10);
  plugin.reached(30_000);
  // Finishing lets the break at 0 show once more.
  plugin.events.finished();
  plugin.reached(0);
  expect(heard).toEqual(["start", "break 0", "break 30000", "break 30000", "finish", "break 0"]);
  player.dispose();
});

test("an advert is neither the video's start nor its end, and a resumed video waits at its second", async () => {
  playerSettings.noAds = 0;
  pageGlobals.videoAdDefaultSettings = { schedule: [], servers: [{ address: "" }] };
  const { player, plugin, heard } = await load({ adSettings: "default", adTag: "tag", time: 12 });
  plugin.events.started();
  // This end falls in the advert, so no "finish" may be heard.
  plugin.events.finished();
  plugin.events.started();
  // The waiting callback seeks to 12 and then pauses.
  for (const run of plugin.starters) run();
  expect(heard).toEqual(["vastadstart", "vastadfinish", "start", "seek 12", "pause"]);
  expect(pageGlobals.videoAdDefaultSettings.servers).toEqual([{ address: "tag" }]);
  player.dispose();
});

test("with breaks the plug-in's place fills the window; a retry goes on at the same second", async () => {
  vi.spyOn(window, "scrollTo").mockReturnValue();
  // `fs` asks for full screen from the beginning; because there are breaks, the place gets the
  // class instead.
  const { player, plugin, heard } = await load({ fs: "true" });
  expect([player.isFullscreen, document.body.className]).toEqual([true, "fills_window"]);
  plugin.events.key("Escape");
  expect([player.isFullscreen, document.body.className]).toEqual([false, ""]);

  plugin.events.failed();
  tap("#player_error_overlay");
  // Run after the new clip was played, which is why the seek comes last: second 31 is what `time`
  // gave before the reload.
  for (const run of plugin.starters) run();
  expect(heard).toEqual(["pause", "play a", "seek 31"]);
  player.dispose();
});

/** The video site's object, ready behind its cover, under a video with breaks at 0 and 12 seconds and at its end. */
async function loadHosted(params: Partial<PlayerLoadParams> = {}) {
  // `site.seconds` is the clock of the fake object; tests move it by hand.
  const [heard, site] = [[] as string[], { seconds: 0 }];
  const player = new PlayerManager(document.body);
  player.addEvent("breakpoint", () => heard.push(`break ${player.breaks?.lastStoppedDuration}`));
  player.embedVideo("p", `<div id="p" class="hidden"></div><img id="yt_cover_image">`);
  const object: Partial<HostedObject> = {
    loadVideoById: (id) => heard.push(`load ${id}`),
    seekTo: (seconds) => heard.push(`seek ${seconds}`),
    getCurrentTime: () => site.seconds,
    getDuration: () => 40.5,
  };
  // The player finds the site's object by its id, so the methods have to sit on the element
  // itself.
  Object.assign(document.querySelector("#p") ?? {}, object);
  const breaks = { 0: { 1: null }, 12000: { 2: null }, "-1": { 3: null } };
  await player.load({ source: "youtube", playerId: "p", playerUrl: { id: "a" }, ...params }, { breaks, data: {} });
  // Needed before the video starts to play, since that is when the dispatcher sets its interval.
  vi.useFakeTimers();
  const tell: (state: number) => void = Reflect.get(window, "onytplayerStateChange");
  // Reports that nothing has begun, which ends the `first` state. Without that, taking the cover
  // away would load nothing.
  tell(-1);
  return { player, heard, site, tell };
}

test("a preview of the end reveals the site's player and skips the first break; a cue passed anew fires anew", async () => {
  const { player, heard, site, tell } = await loadHosted();
  // Behind its cover the element is hidden, and `loadVideo` returns early for a hidden element.
  expect(heard).toEqual([]);
  player.seekBreak(-1);
  tell(1);
  // Each turn sets the clock and lets the dispatcher look once. 12.4 is floored to cue 12000 and
  // its repeat is dropped; 5 lies before the last stop and resets it, so 12.9 fires again. 40.5
  // becomes 40000, the break at the end.
  for (site.seconds of [0.5, 12.4, 12.4, 5, 12.9, 40.5]) vi.advanceTimersByTime(1000);
  expect(heard).toEqual(["load a", "seek 40.5", "break 12000", "break 12000", "break 40000"]);
  expect(document.querySelector("#yt_cover_image")?.className).toBe("hidden");
  player.dispose();
});

test("the site's player shows its first break again in a replay, though no other was shown", async () => {
  const { player, heard, site, tell } = await loadHosted();
  tell(1);
  vi.advanceTimersByTime(1000);
  site.seconds = 40.5;
  // No timer runs between the jump to 40.5 and this end, so the dispatcher never sees the last
  // cue.
  tell(0);
  site.seconds = 0.5;
  // Two looks at cue 0, of which only the first may show the break.
  vi.advanceTimersByTime(2000);
  expect(heard.filter((event) => event.startsWith("break"))).toEqual(["break 0", "break 0"]);
  player.dispose();
});

// An even place keeps its own video and turn. An odd one gives way to the advert and the turn goes
// back from 8 to 7; a missing index counts as 1.
test.each([
  [2, "a", "8"],
  [3, "advert", "7"],
  [undefined, "advert", "7"],
])("with adverts the place %s of a list plays %s", async (index, id, turn) => {
  YoutubePlayerConfig.initialize({ host: "", enableYtAd: true, advertId: "advert" });
  Object.assign(pageGlobals, { curr_carousel: "list", curr_nid: "8" });
  document.body.innerHTML = `<ul id="list"><li nid="7"></li><li id="playlist_video_8" nid="8"></li></ul>`;
  const { player } = await loadHosted({ index });
  player.playVideo();
  // The address is that of the plain frame, which `playVideo` writes when the "flash" cookie isn't
  // "1".
  expect([document.querySelector("#p")?.getAttribute("src"), pageGlobals.curr_nid]).toEqual([
    expect.stringContaining(`/embed/${id}?`),
    turn,
  ]);
  player.dispose();
});
