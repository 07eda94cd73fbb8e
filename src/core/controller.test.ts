import { beforeEach, expect, test, vi } from "vitest";
import { phone } from "../../test/phone";
import { SERVICECONFIG } from "../registry/services";
import { Controller } from "./controller";
import { byId, rebuildPage } from "./dom";
import type { ScreenName } from "./screens";
import { View } from "./view";

let controller: Controller;
/** The active and the target screen as the second one saw them while it was drawn. */
let seen: string[];

/** The screens of this test stand in no registry. */
const load = (name: string): void => controller.loadView(name as ScreenName);
const active = (): string => controller.activeViewName;

beforeEach(async () => {
  rebuildPage();
  vi.spyOn(console, "log").mockReturnValue();
  controller = new Controller();
  class First extends View {
    override render(): void {}
  }
  class Second extends View {
    override render(): void {
      seen = [controller.activeViewName, controller.targetViewname];
    }
  }
  class Failing extends View {
    override render(): void {
      throw new Error("a fault in the screen");
    }
  }
  controller.loadConfig(SERVICECONFIG, {
    First: async () => First,
    Second: async () => Second,
    Failing: async () => Failing,
    Lost: () => Promise.reject(new Error("no such file")),
  });
  load("First");
  await vi.waitUntil(() => controller.activeView);
});

test("a screen is the active one from the moment it stands, not while it is drawn", async () => {
  load("Second");
  expect(controller.activeViewName).toBe("First");
  await vi.waitUntil(() => active() === "Second");
  expect(seen).toEqual(["First", "Second"]);
});

test("of two screens the one asked for last opens, though the other's files come later", async () => {
  const late = vi.fn();
  controller.loadConfig(SERVICECONFIG, {
    Late: () =>
      new Promise((resolve) =>
        setTimeout(
          () =>
            resolve(
              class extends View {
                override render = late;
              },
            ),
          20,
        ),
      ),
    Second: async () => View,
  });
  load("Late");
  load("Second");
  await new Promise((resolve) => setTimeout(resolve, 40));
  expect([controller.activeViewName, late.mock.calls.length]).toEqual(["Second", 0]);
});

test("an unknown screen changes nothing", async () => {
  controller.loadView("TestSeries");
  load("Second");
  await vi.waitUntil(() => active() === "Second");
  expect(seen).toEqual(["First", "Second"]);
  expect(byId("alert_dialog")).toBeNull();
});

test.each(["Failing", "Lost"])(
  "a screen that can't be opened says so and leaves the one that stands: %s",
  async (name) => {
    Client.showProgressBar("Loading");
    load(name);
    await vi.waitUntil(() => byId("alert_dialog"));
    expect(byId("alert_dialog")?.textContent).toContain("Something went wrong.");
    expect(controller.activeViewName).toBe("First");
    expect(phone.shown.progress).toBeUndefined();
  },
);

test("a screen's name and parameter are checked by the compiler", () => {
  // @ts-expect-error: a sub-skill needs its id
  controller.loadView("Course");
  // @ts-expect-error: no such screen
  controller.loadView("Cuorse", "7");
  expect(controller.activeViewName).toBe("First");
});
