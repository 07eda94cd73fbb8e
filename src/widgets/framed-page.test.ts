/*
 * Exercises the frames against a simulated phone whose portal answers can be replaced. Load events
 * are dispatched by hand and time is mostly faked, so the tests decide when a page "comes" and can
 * tell the load, the time limit and a failing portal apart.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { startSignedIn } from "../../test/app";
import { text } from "../../test/page";
import { answerWith, phone } from "../../test/phone";
import { OBJECT_SERVER_DOMAIN } from "../edition/addresses";
import { ERROR_MESSAGE } from "../edition/messages";
import { showFrame, showPortalPage } from "./framed-page";

beforeEach(() => startSignedIn());
afterEach(() => vi.useRealTimers());

test("a portal page travels as one value of the signed redirect, and a sign stands until it has come", () => {
  showPortalPage("/faq", { cat_id: 1, dialog: true }, { title: "FAQ" });
  const frame = document.querySelector("iframe");
  const { pathname, searchParams } = new URL(frame?.src ?? "");
  expect(pathname).toBe("/api/login/redirect");
  expect(searchParams.get("token")).toBeTruthy();
  // Reading the parameter decodes it. The page's own query must still be inside, not split off as
  // parameters of the redirect.
  expect(searchParams.get("path")).toBe(`${OBJECT_SERVER_DOMAIN}/faq?cat_id=1&dialog=true`);

  expect(document.querySelector(".spinner")).not.toBeNull();
  frame?.dispatchEvent(new Event("load"));
  expect(document.querySelector(".spinner")).toBeNull();
});

test("the indicator closes once, also for a page that never comes or has no address", () => {
  vi.useFakeTimers();
  const closed = vi.spyOn(Client, "closeProgressBar");
  showPortalPage("/faq", {}, { title: "FAQ", wait: 2000 });
  vi.advanceTimersByTime(1999);
  expect(closed).not.toHaveBeenCalled();
  vi.advanceTimersByTime(1);
  // The limit has closed the indicator at 2000 ms and taken its load listener away, so this late
  // load must not close it again.
  document.querySelector("iframe")?.dispatchEvent(new Event("load"));
  expect(closed).toHaveBeenCalledTimes(1);

  // The address throws here, so the second close comes at once, without the wait.
  showFrame(() => new URL("nowhere").href, { title: "FAQ", wait: 2000 });
  expect(closed).toHaveBeenCalledTimes(2);
});

test("a message takes the place of a portal page that doesn't come; a package on the phone needs no portal", async () => {
  const down = vi.fn(() => {
    throw new Error("no reply");
  });
  answerWith("/api/gettime", down);
  showFrame(() => `${phone.Platform.getPackageOrigin()}/video/41/index.html`, { title: "Package" });
  expect(down).not.toHaveBeenCalled();
  // This address is the portal's, so the failing request is made and its answer replaces the
  // frame.
  showPortalPage("/faq", {}, { title: "FAQ", wait: 2000 });
  await vi.waitFor(() => expect(text("#content_wrapper")).toBe(ERROR_MESSAGE));
  expect(phone.shown.progress).toBeUndefined();
});
