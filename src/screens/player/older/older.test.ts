import { afterEach, expect, test, vi } from "vitest";
import { capabilities, getCookie, setCookie, setPlatformCookies } from "../capabilities";
import { chooseKind } from "../embedding";
import { PlayerManager } from "../player-manager";
import { withOfferedRenditions } from "../renditions";
import { pageGlobals, playerSettings } from "../settings";
import type { PlayerLoadParams } from "../video-player";
import { clipOf, qualityList } from "./kestrum-config";
import type { PluginConfig, PluginPlayer } from "./plugin";

vi.mock("../html5-player", () => ({}));

const settings = { ...playerSettings };
afterEach(() => {
  Object.assign(playerSettings, settings);
  vi.restoreAllMocks();
  setCookie("android_version", "", -1);
  setPlatformCookies();
});

test("cookies and the kind of stream choose the player", () => {
  expect([capabilities.FLASHENABLED, getCookie("html5")]).toEqual([0, "true"]);
  const kinds = () =>
    [{}, { streamType: "rtmp" }, { streamType: "live" }, { checkCookie: true, showFlashPlayer: true }].map(chooseKind);
  expect(kinds()).toEqual(["html5", "flash", "html5", "html5"]);
  setCookie("flash", "1");
  expect(kinds()).toEqual(["html5", "flash", "flash", "flash"]);
  vi.spyOn(navigator, "userAgent", "get").mockReturnValue("Linux; Android 2.3.6");
  setPlatformCookies();
  expect(chooseKind({ streamType: "live", mobile: "true" })).toBe("rtsp");
});

test("the quality list begins with the default format, and a live stream has its transport", () => {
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
  const plugin = {
    events: {} as PluginConfig["events"],
    reached: (_cue: number) => {},
    starters: [] as (() => void)[],
  };
  pageGlobals.createPluginPlayer = (_element, _how, { events }) => {
    plugin.events = events;
    const player: Partial<PluginPlayer> = {
      play() {},
      remove() {},
      pause: () => heard.push("pause"),
      seek: (seconds) => heard.push(`seek ${seconds}`),
      state: () => 3,
      time: () => 31,
      duration: () => 40,
      setCues: (_cues, reached) => Object.assign(plugin, { reached }),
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
  await player.load({ playerId: "p", playerUrl: { 240: "a" }, ...params }, { breaks, data: {} });
  return { player, plugin, heard };
}

test("a cue fires once for each pass, that at 0 only before and after the whole video", async () => {
  const { player, plugin, heard } = await load();
  plugin.events.started();
  for (const cue of [0, 30_000, 30_000, 0]) plugin.reached(cue);
  plugin.events.beforeSeek(10);
  plugin.reached(30_000);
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
  plugin.events.finished();
  plugin.events.started();
  for (const run of plugin.starters) run();
  expect(heard).toEqual(["vastadstart", "vastadfinish", "start", "seek 12", "pause"]);
  expect(pageGlobals.videoAdDefaultSettings.servers).toEqual([{ address: "tag" }]);
  player.dispose();
});
