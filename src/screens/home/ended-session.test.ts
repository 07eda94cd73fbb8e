/*
 * Taps the controls of a screen one by one after the session has ended, and compares the outcome
 * with the same tap in a live session. A tap may lead to the sign-in; otherwise view, content and
 * message must be equal.
 */
import { expect, test, vi } from "vitest";
import { chooseGeneric, open, startSignedIn } from "../../../test/app";
import { message, text } from "../../../test/page";
import { phone } from "../../../test/phone";
import { CONTROLLER } from "../../core/controller";
import { all } from "../../core/dom";
import { isStarting, sleep } from "../../core/progress";

/** What the page shows once it has come to rest. Frames have no end here. */
async function shown(): Promise<string[]> {
  const look = () => [CONTROLLER.activeViewName, text("#content_wrapper"), message()];
  const isBusy = () =>
    isStarting() ||
    !all("#content_wrapper > *").length ||
    (phone.shown.progress !== undefined && !all("iframe").length);
  // Returns once two looks 10 ms apart agree and nothing is busy. An open frame excuses a progress
  // bar that stays.
  for (let before = look(); ; before = look()) {
    await vi.dynamicImportSettled();
    await sleep(10);
    if (!isBusy() && look().join() === before.join()) return before;
  }
}

test.each([
  ["home", "shipped", "HomePage", "#wrapper button"],
  ["the More page", "shipped", "RightMenu", "#wrapper button:not(#Logout)"],
  ["home", "generic", "HomePage", ".home_tile, .homemenu_li:not(#Logout)"],
] as const)(
  "after the session's end a tap on %s (%s) shows the same as before, or the sign-in",
  async (_, edition, screen, controls) => {
    if (edition === "generic") chooseGeneric();
    // Every request gets the same reply, so a difference can only come from the session.
    vi.stubGlobal("fetch", async () => Response.json({ error: "" }));
    const tapOn = async (at: number, isOver: boolean) => {
      Client.closeProgressBar();
      startSignedIn();
      await open(screen);
      // The session ends after the screen is drawn, so its controls are those of a signed-in user.
      if (isOver) CONTROLLER.getService("User").logout();
      all(controls)[at].click();
      return shown();
    };
    startSignedIn();
    await open(screen);
    const { length } = all(controls);
    // Without this, a selector that matches nothing would let the loop pass unchecked.
    expect(length).toBeGreaterThan(12);
    for (let at = 0; at < length; at++) {
      const after = await tapOn(at, true);
      if (after[0] !== "Signin") expect(after).toEqual(await tapOn(at, false));
    }
  },
);
