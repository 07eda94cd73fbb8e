/*
 * Runs the video page's extras against a small DOM, with a fake video player and a fake
 * XMLHttpRequest that records what would be sent. Most tests write the markup they need, start a
 * manager on it, tap its elements and compare the recorded addresses or the resulting page. The
 * setup before each test and the clearing after it keep requests, stubs and the portal's language
 * from passing between tests.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { startSignedIn } from "../../../test/app";
import { message, press, tap } from "../../../test/page";
import { all } from "../../core/dom";
import { state } from "../../core/state";
import { setCookie } from "../player/capabilities";
import { PlayerManager } from "../player/player-manager";
import { pageGlobals } from "../player/settings";
import { IndexItemManager, TranscriptItemManager } from "./item-managers";
import { initPlayerInOfflineMode, showvideo } from "./offline-player";
import { send_ajx } from "./requests";
import { setCelebPage } from "./utilities";
import { VideoActionsManager } from "./video-actions";
import { VideoIndex } from "./video-index";

// The time is deliberately not whole: the tests of added items expect 12 from 12.9.
vi.mock("../player/html5-player", () => ({
  Html5Player: class {
    isPlaying = () => true;
    getTime = () => 12.9;
    pauseVideo() {}
    destroyPlayer() {}
  },
}));

/** What the page itself has sent; the portal agrees to everything. */
let sent: { method: string; url: string; headers: Record<string, string>; body: string | null }[];

beforeEach(() => {
  startSignedIn();
  sent = [];
  vi.stubGlobal(
    "XMLHttpRequest",
    class {
      status = 200;
      request = { method: "", url: "", headers: {} };
      open = (method: string, url: string) => Object.assign(this.request, { method, url });
      setRequestHeader = (name: string, value: string) => Object.assign(this.request.headers, { [name]: value });
      /**
       * A copy is recorded, with its body, and no event is fired. The status is 200 from the
       * start.
       */
      send = (body: string | null) => sent.push({ ...this.request, body });
    },
  );
});
afterEach(() => {
  state.player?.dispose();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
  // This is a plain assignment in a test, which neither of the calls above takes back. Left set,
  // it would add the language to the addresses of later tests.
  pageGlobals.lang = undefined;
});

function playing(): PlayerManager {
  const player = new PlayerManager(document.createElement("div"));
  void player.load({ playerUrl: {} });
  return player;
}

// The ampersand in "1&2" has to arrive as %26, or it would split the value into two fields. GET
// carries the data in the address with a null body, POST in the body with only the language in the
// address.
test("the page's request has its language, and posts its data as a form", () => {
  pageGlobals.lang = "hi";
  send_ajx("/a", false, "GET", "", "", "1&2");
  send_ajx("/a", false, "POST", "", "", "1&2");
  expect(sent).toMatchObject([
    { url: "/a?data=1%262&lang=hi", body: null },
    { url: "/a?lang=hi", body: "data=1%262", headers: { "content-type": "application/x-www-form-urlencoded" } },
  ]);
});

// The cookie is set between the two taps, so the report goes out with uid=0 and the category with
// uid=5. The description is the browser's name, two semicolons and the text, all encoded. At the
// end no dialog may be left open.
test("a report needs no user and names the browser; a category is thanked for", () => {
  vi.spyOn(navigator, "userAgent", "get").mockReturnValue("Browser");
  document.body.innerHTML = `<div id="video-actions"><p class="categorize-text"><label></label></p>
    <button class="report-video" youtube_id="x" nid="7"></button><button class="category-button" songid="7" catid="3">`;
  VideoActionsManager.initialize();
  tap(".report-video");
  all<HTMLTextAreaElement>("#edit-desc")[0].value = "no sound";
  tap("#edit-submit");
  setCookie("lid", "5");
  tap(".category-button");
  expect(sent.map(({ url }) => url)).toEqual([
    "/report/video?youtube_id=x&desc=Browser%3B%3Bno%20sound&uid=0&nid=7",
    "/update/session/category?songid=7&catid=3&uid=5",
  ]);
  expect([all("dialog").length, all(".category-active").length]).toEqual([0, 1]);
});

// The remove link has no itemid, so tapping it must bring the message and send nothing. That
// message is closed before the add link is tapped. The transcript's type stands first in the
// address because the manager spreads its query before the other values.
test.each([
  [IndexItemManager, "index-item-action", "Index", ""],
  [TranscriptItemManager, "index-transcript-item", "Transcript", "type=transcript&"],
])("items are added at the whole second, and none is removed without its id (%#)", (Manager, name, kind, type) => {
  document.body.innerHTML = `<a class="${name}" action="add"></a><a class="${name}" action="remove"></a>`;
  new Manager(playing()).initAdminActions("9");
  tap("[action=remove]");
  expect([message(), sent]).toEqual([`Please Select a ${kind} Item to Remove`, []]);
  press("OK");
  tap("[action=add]");
  expect(all("iframe")[0].getAttribute("src")).toBe(
    `/node/add/video-index-item?${type}indexid=9&videoDuration=12&dialog=true`,
  );
});

// Five items at four a page need two pages. The name "Vertical" with a capital matches no layout
// and must draw nothing at all.
test.each([
  ["a grid of four a page", 5, { alignment: "normal" }, { pages: 2, arrows: 2, cues: 5 }],
  ["a grid too small for one", 5, { alignment: "normal", thumbWidth: 500 }, { pages: 1, arrows: 2, cues: 5 }],
  ["a list that shows all", 5, { alignment: "vertical", playtype: "single" }, { pages: 5, arrows: 0, cues: 0 }],
  ["one item", 1, {}, { pages: 1, arrows: 2, cues: 0 }],
  ["an unknown layout", 5, { alignment: "Vertical" }, { pages: 0, arrows: 0, cues: 0 }],
])("the index with %s", async (_name, length, options, expected) => {
  const items = Array.from({ length }, (_, place) => ({ title: "", startduration: place, endduration: place + 0.5 }));
  vi.stubGlobal("fetch", async () => ({ ok: true, json: async () => items }));
  const panel = document.body.appendChild(document.createElement("div"));
  // An element's client sizes can't be assigned, so own properties with fixed sizes hide them.
  Object.defineProperties(panel, { clientWidth: { value: 400 }, clientHeight: { value: 230 } });
  const player = playing();
  const cues = vi.spyOn(player, "onVideoDuration");
  await VideoIndex(player, panel, "9", options);
  const [pages, arrows] = [".touchcarousel-item", "[data-step]"].map((selector) => all(selector, panel).length);
  expect({ pages, arrows, cues: cues.mock.calls.length }).toEqual(expected);
});

// 1280 by 720 is wider than 15:9, so the width is 720 * 1.66 = 1195.2, read as 1195. 1200 by 720
// is exactly 15:9 and keeps its width, with no gap below. At 720 by 1280 the picture is 432 high,
// which leaves (1280 - 432) / 2 = 424 pixels under it.
test.each([
  [1280, 720, 1195, "0.2%"],
  [1200, 720, 1200, "0.2%"],
  [720, 1280, 720, "424px"],
])("in a window of %d × %d the offline video is %d wide, with a bar at %s", (width, height, videoWidth, bottom) => {
  vi.stubGlobal("innerWidth", width);
  vi.stubGlobal("innerHeight", height);
  document.body.innerHTML = `<div class="player"><div class="video-player"></div><div id="playerbar"></div></div>`;
  showvideo(initPlayerInOfflineMode());
  // The bar is placed by the listener for resizing that showvideo adds, hence this event.
  window.dispatchEvent(new Event("resize"));
  const [player, bar] = all(".player, #playerbar");
  expect([Number.parseInt(player.style.width, 10), bar.style.bottom]).toEqual([videoWidth, bottom]);
});

// Both conditions are needed: a path under /celeb and a picture that can be fetched. The other two
// cases each lack one of them.
test.each([
  ["/celeb/ada", true, true],
  ["/celeb/ada", false, false],
  ["/video/ada", true, false],
])("the page %s, its picture there: %s, gets a background: %s", async (path, ok, isSet) => {
  window.history.replaceState(null, "", path);
  // Takes away the background that an earlier case has set on the shared body.
  document.body.removeAttribute("style");
  vi.stubGlobal("fetch", async () => ({ ok }));
  await setCelebPage();
  const { backgroundImage, opacity } = document.body.style;
  expect([backgroundImage.includes("/images/ada.jpg"), opacity]).toEqual([isSet, isSet ? "0.89" : ""]);
});
