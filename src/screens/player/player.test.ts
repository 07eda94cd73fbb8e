import { beforeEach, expect, test, vi } from "vitest";
import { setForTest } from "../../../test/app";
import { phone } from "../../../test/phone";
import { edition } from "../../edition/edition";
import { getBreakidFromQuestion } from "./break-manager";
import { dueBreaks, placeEndBreaks } from "./break-schedule";
import { startRendition } from "./renditions";
import { signStreamRequest } from "./signing";
import { parseSubtitles } from "./subtitles";
import { TimeTracker } from "./watched";

beforeEach(() => {
  vi.useFakeTimers({ now: 1_700_000_000_000, toFake: ["Date"] });
  return () => vi.useRealTimers();
});

test("playlists are marked and segments signed; other requests stay as they are", () => {
  const sign = (url: string) => signStreamRequest({ url, headers: {} });
  expect(sign("https://school.test/api/gettsm3u8?nid=4711&format=240").headers).toEqual({
    "corvath-auth": "1700000000-db8d8bb1774870f90c112dabef666839",
  });
  expect(sign("https://school.test/api/getplaylistm3u8?nid=4711")).toEqual({
    url: "https://school.test/api/getplaylistm3u8?nid=4711&signtype=2",
    headers: {},
  });
  expect(sign("https://school.test/a.ts")).toEqual({ url: "https://school.test/a.ts", headers: {} });
});

const SCHEDULE = { "0": { "1": null }, "5000": { "2": "20000" }, "9000": { "3": "10000", "4": null } };

test.each([
  ["before the video", 0, -1, [0]],
  ["at its time", 5000, 0, [5000]],
  ["not a second time", 8900, 5000, []],
  ["several that were jumped over, in order", 15_000, 0, [5000, 9000]],
  ["not one that has ended meanwhile", 25_000, 0, [9000]],
])("a break is due %s", (_when, position, lastShown, due) => {
  expect(dueBreaks(SCHEDULE, position, lastShown)).toEqual(due);
});

test("breaks at the end of a video join what is there already", () => {
  expect(placeEndBreaks({ "41000": { "1": null }, "-1": { "2": null }, "-1000": { "3": null } }, 41.8)).toEqual({
    "41000": { "1": null, "2": null, "3": null },
  });
});

test.each([
  ["240 before any choice", { 240: "a", 480: "b", 720: "c" }, "", "240"],
  ["the one chosen last", { 240: "a", 480: "b", 720: "c" }, "480", "480"],
  ["the best when that one is missing", { 240: "a", 720: "c" }, "480", "720"],
  ["the only one", { 480: "b" }, "240", "480"],
  ["a downloaded file", { "240,480,720": "a.mp4" }, "480", "240,480,720"],
])("a video starts with %s", (_case, addresses, chosen, expected) => {
  expect(startRendition(addresses, chosen)).toBe(expected);
});

test("watched parts end where the student jumps, and the portal hears of it while the video streams", () => {
  const tracker = new TimeTracker(0, "7");
  for (const second of [1, 2, 31.9, 62, 63]) tracker.follow(second, false);
  tracker.follow(70, true);
  tracker.follow(80, true);
  tracker.follow(90.5, false);
  tracker.endOfVideo(100);
  expect([tracker.startTime, tracker.endTime]).toEqual([
    [0, 62, 90],
    [31, 63, 100],
  ]);
  expect(tracker.getDuration()).toBe("42");
  expect(phone.requests.map(({ address }) => address)).toEqual(Array(2).fill("/getvideoseek.ts?seek=true&nid=7"));
});

test("a page of the portal reports no jump", () => {
  setForTest(edition, { EXEC_MODE: "online" });
  new TimeTracker(0, "7").end(5);
  expect(phone.requests).toEqual([]);
});

test("subtitles have their times in seconds and their texts without markup", () => {
  expect(parseSubtitles("1\r\n00:01:02,500 --> 01:00:00,000\r\n<i>One</i>\r\ntwo\r\n\r\n2\r\nbroken\r\n")).toEqual([
    { start: 62.5, end: 3600, text: "One\ntwo" },
  ]);
});

test.each([
  [`<iframe src="//school.test/question?nid=123&amp;x=1"></iframe>`, "123"],
  [`<iframe src="a?b=1"></iframe><iframe width="1" src="//school.test/?a=7&nid=123">`, "7"],
  ["<p>no frame</p>", undefined],
])("the question of a break: %s", (content, id) => {
  expect(getBreakidFromQuestion(content)).toBe(id);
});
