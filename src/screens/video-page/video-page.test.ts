/*
 * Checks small helpers of the video page by tables of input and result, then the calls that depend
 * on the network. The tables need no setup, as their functions take plain values. The later tests
 * script the phone's replies, take it offline or ask the school portal directly, and look at what
 * comes back: a text, a message or a status.
 */
import { expect, test } from "vitest";
import { startSignedIn } from "../../../test/app";
import { message, tap } from "../../../test/page";
import { answer, phone, schoolPortal } from "../../../test/phone";
import { portalGet } from "../../core/portal";
import { ERROR_MESSAGE } from "../../edition/messages";
import { setCookie } from "../player/capabilities";
import { getAjxResponse } from "./requests";
import { captionAt } from "./transcript";
import { addslashes, insertQueryParam, queryWith, replaceQueryParam, strTimeToSeconds } from "./utilities";
import { VideoActionsManager } from "./video-actions";

test.each([
  [4.5, ""],
  [10.5, "Let us begin."],
  [64, "A drawing helps, too."],
  [85.4, "Let us sum up what we have seen."],
])("the caption at %d s", (seconds, caption) => {
  expect(captionAt(seconds)).toBe(caption);
});

// The helpers run while the table is built, so a throw here stops the file before a single test
// starts. `replaceQueryParam` drops the other parameters but keeps `lang` in its place, and
// `1:02:03` gives 3600 + 120 + 3 = 3723.
test.each([
  [insertQueryParam("id", "2", "/a?uid=5"), "/a?uid=5&id=2"],
  [insertQueryParam("id", "2", "/a?id=1&b=3"), "/a?id=2&b=3"],
  [replaceQueryParam("x", "1", "/a?b=2&c=3"), "/a?x=1"],
  [replaceQueryParam("x", "1", "/a?lang=en&c=3"), "/a?lang=en&x=1"],
  [replaceQueryParam("x", "1", "/a?c=3&lang=en"), "/a?x=1&lang=en"],
  [queryWith("?page=2&a=1", "b", "x y"), "?a=1&b=x%20y"],
  [queryWith("?a=1&page=2", "year", "2026"), "?year=2026"],
  [addslashes('a"\\\n'), 'a\\"\\\\\\n'],
  [strTimeToSeconds("1:02:03"), 3723],
])("a utility gives %j", (result, expected) => {
  expect(result).toBe(expected);
});

test("a good reply gives its text, JSON or not; any other gives nothing", () => {
  answer("/form", "<p>Hi</p>");
  answer("/refused", "[]", 500);
  expect([getAjxResponse("/form"), getAjxResponse("/refused")]).toEqual(["<p>Hi</p>", undefined]);
});

test("without a network a category isn't thanked for", () => {
  startSignedIn();
  document.body.innerHTML = `<div id="video-actions"><button class="category-button"></button></div>`;
  VideoActionsManager.initialize();
  setCookie("lid", "1");
  // Going offline comes after the sign-in and the set-up, so the tap alone meets the missing
  // network.
  phone.online = false;
  tap(".category-button");
  expect([message(), document.querySelector(".category-active")]).toEqual([ERROR_MESSAGE, null]);
});

test("the portal changes nothing without a session, and breaks only for a teacher", () => {
  const unsigned = (address: string) =>
    schoolPortal()({ method: "GET", address, body: "", session: "", origin: "http://school.test" }).status;
  expect(["/playlist/delete", "/report/video?uid=0", "/update/break"].map(unsigned)).toEqual([403, 403, 403]);
  startSignedIn();
  // A signed-in user who may not delete gets 401, as distinct from the 403 for a missing session.
  expect(portalGet("/vrex/content/delete", { nid: "220011" }).status).toBe(401);
  expect(portalGet("/report/video", { uid: 0, nid: "220001" }).status).toBe(200);
});
