import { beforeEach, expect, test, vi } from "vitest";
import { phone } from "../../test/phone";
import { SERVICECONFIG } from "../registry/services";
import { Controller } from "./controller";
import { byId, rebuildPage } from "./dom";
import { View } from "./view";

let controller: Controller;
/** The active and the target screen as the second one saw them while it was drawn. */
let seen: string[];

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
  controller.loadView("First");
  await vi.waitUntil(() => controller.activeView);
});

test("a screen is the active one from the moment it stands, not while it is drawn", async () => {
  controller.loadView("Second");
  expect(controller.activeViewName).toBe("First");
  await vi.waitUntil(() => controller.activeViewName === "Second");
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
  controller.loadView("Late");
  controller.loadView("Second");
  await new Promise((resolve) => setTimeout(resolve, 40));
  expect([controller.activeViewName, late.mock.calls.length]).toEqual(["Second", 0]);
});

test("an unknown screen changes nothing", async () => {
  controller.loadView("TestSeries");
  controller.loadView("Second");
  await vi.waitUntil(() => controller.activeViewName === "Second");
  expect(seen).toEqual(["First", "Second"]);
  expect(byId("alert_dialog")).toBeNull();
});

test.each(["Failing", "Lost"])(
  "a screen that can't be opened says so and leaves the one that stands: %s",
  async (name) => {
    Client.showProgressBar("Loading");
    controller.loadView(name);
    await vi.waitUntil(() => byId("alert_dialog"));
    expect(byId("alert_dialog")?.textContent).toContain("Something went wrong.");
    expect(controller.activeViewName).toBe("First");
    expect(phone.shown.progress).toBeUndefined();
  },
);
