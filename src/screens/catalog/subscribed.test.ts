/*
 * Runs the list of subscribed sub-skills in the test app with a simulated phone. One test follows
 * a tap into a sub-skill and back; the other compares personal with group subscriptions.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { chooseGeneric, open, startSignedIn } from "../../../test/app";
import { tap, text } from "../../../test/page";
import { phone } from "../../../test/phone";
import { handleBackClick } from "../../core/back";
import { CONTROLLER } from "../../core/controller";
import { all } from "../../core/dom";
import { state } from "../../core/state";
import { USER_SUBSCRIPTION_ERROR } from "../../edition/messages";
import { switches } from "../../edition/switches";

beforeEach(() => {
  chooseGeneric();
  startSignedIn("second@school.test");
});

/**
 * Waits for the progress display to go as well, since the view's name alone doesn't show that
 * loading has ended.
 */
const shown = (view: string) => vi.waitUntil(() => CONTROLLER.activeViewName === view && !phone.shown.progress);

test("only subscribed sub-skills show; one opens in its own skill and group, and Back returns", async () => {
  // Leaves no active group, so the screen has to fall back on the user's first one.
  CONTROLLER.setVariable("activegroupid", "");
  await open("SubscribedCategories");
  expect(all(".subskill_row")).toHaveLength(1);
  expect(text(".subskill_row")).toMatch(/\b0% completed/);
  // Both sub-skills have a place although only one has a row, as numbering comes before the
  // filter.
  expect(state.COURSES_MAP).toEqual(expect.arrayContaining(["51", "52"]));
  tap(".course");
  await shown("Course");
  // The list itself has cleared the skill, so these values come from the tap on the card.
  expect([CONTROLLER.getVariable("activecatid"), CONTROLLER.getVariable("activegroupid")]).toEqual(["72", "12"]);
  handleBackClick();
  await shown("SubscribedCategories");
  expect([text("h1"), CONTROLLER.getVariable("activecatid")]).toEqual(["Science", ""]);
});

test("without a subscription the list says so, unless whole groups are subscribed", async () => {
  vi.spyOn(phone.Platform, "getUserSubscription").mockReturnValue("");
  await open("SubscribedCategories");
  expect(text("#no-subscription-text")).toBe(USER_SUBSCRIPTION_ERROR);
  // The mocked platform still reports no subscription, so the rows that follow are due to this
  // switch alone.
  switches.GROUP_SUBSCRIPTION = "true";
  await open("SubscribedCategories");
  // COURSES_MAP holds all candidates, so equal counts mean that none was filtered out.
  expect(all(".subskill_row")).toHaveLength(state.COURSES_MAP.length);
  expect(text(".subskill_row")).toContain("50% completed");
});
