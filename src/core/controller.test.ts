import { beforeEach, expect, test, vi } from "vitest";
import { phone } from "../../test/phone";
import { SERVICECONFIG } from "../registry/services";
import { Controller } from "./controller";
import { byId, rebuildPage } from "./dom";
import type { ScreenName } from "./screens";
import { state } from "./state";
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

test("of two screens the one asked for last opens, and takes Back while the other's files are still to come", async () => {
  const late = vi.fn();
  const onBack = vi.fn();
  let arrive = (_: new () => View): void => {};
  controller.loadConfig(SERVICECONFIG, {
    Late: () => new Promise((resolve) => (arrive = resolve)),
    Second: async () =>
      class extends View {
        override render(): void {}
        override onBack = onBack;
      },
  });
  load("Late");
  load("Second");
  controller.onBack();
  await vi.waitUntil(() => active() === "Second");
  await Promise.resolve();
  controller.onBack();
  arrive(
    class extends View {
      override render = late;
    },
  );
  await new Promise((resolve) => setTimeout(resolve));
  expect([active(), late.mock.calls.length, onBack.mock.calls.length]).toEqual(["Second", 0, 1]);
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

/** Opens a screen of this level and gives it back with what it was told. */
async function open(level: View["level"], steps: Partial<View<unknown>> = {}) {
  const told = { leave: vi.fn(), onBack: vi.fn() };
  controller.loadConfig(SERVICECONFIG, {
    Next: async () =>
      class extends View {
        override readonly level = level;
        override leave = told.leave;
        override onBack = told.onBack;
        override render = () => steps.render?.(undefined);
        override finish = () => steps.finish?.();
      },
  });
  const before = controller.activeView;
  load("Next");
  await vi.waitUntil(() => controller.activeView !== before);
  return told;
}

test("a screen is left once, when what needs a moment for it has ended, and takes no Back meanwhile", async () => {
  let end = (): void => {};
  const first = await open("item", { finish: () => new Promise((ended) => (end = ended)) });
  const late = vi.fn();
  const reply = controller.whileActive(late);
  reply("in time");
  const opening = open("list");
  controller.onBack();
  await new Promise((resolve) => setTimeout(resolve, 10));
  expect(first.leave).not.toHaveBeenCalled();
  end();
  const second = await opening;
  reply("too late");
  controller.onBack();
  expect(first.leave).toHaveBeenCalledOnce();
  expect([first.onBack, second.onBack].map(({ mock }) => mock.calls.length)).toEqual([0, 1]);
  expect(late.mock.calls).toEqual([["in time"]]);
});

test("a tap that falls between Back and the next screen leaves no indicator behind", async () => {
  const screen = await open("list");
  screen.onBack.mockImplementation(() => load("Next"));
  controller.onBack();
  Client.showProgressBar("Loading...");
  await vi.waitUntil(() => screen.leave.mock.calls.length);
  expect(phone.shown.progress).toBeUndefined();
});

test("a screen that covers another ends without it, and goes with it", async () => {
  const below = await open("item");
  const { activeView } = controller;
  const above = Object.assign(new View(), { leave: vi.fn() });
  controller.cover("Practicequiz", above);
  controller.uncover();
  expect([controller.activeView, above.leave.mock.calls.length]).toEqual([activeView, 1]);
  expect(below.leave).not.toHaveBeenCalled();
  controller.cover("Practicequiz", above);
  await open("list");
  expect([above, below].map(({ leave }) => leave.mock.calls.length)).toEqual([2, 1]);
});

test.each([
  ["item", { activeresourceid: "4", activecatid: "7", activegroupid: "11" }, 2],
  ["list", { activeresourceid: undefined, activecatid: "7", activegroupid: "11" }, 2],
  ["root", { activeresourceid: undefined, activecatid: "", activegroupid: "11" }, ""],
] as const)("of what was left for others, the next %s finds %j", async (level, left, index) => {
  const QUIZ_RESOURCE_PARAMS = { resourceid: "4", courseid: "", catid: "7", chapterid: "", groupid: "" };
  Object.assign(state, { QUIZ_RESOURCE_PARAMS, COURSE_INDEX: 2 });
  controller.setVariables({ activeresourceid: "4", activecatid: "7", activegroupid: "11" });
  const found = vi.fn();
  await open(level, { render: () => found(state.QUIZ_RESOURCE_PARAMS, state.COURSE_INDEX) });
  expect(found).toHaveBeenCalledWith(level === "item" ? QUIZ_RESOURCE_PARAMS : "", index);
  expect({
    activeresourceid: controller.getVariable("activeresourceid"),
    activecatid: controller.getVariable("activecatid"),
    activegroupid: controller.getVariable("activegroupid"),
  }).toEqual(left);
});

test("a failure of a screen that another has overtaken, or of a part that nobody wants any more, says nothing", async () => {
  load("Lost");
  load("Second");
  controller.loadChildView(
    "Lost" as ScreenName,
    () => {},
    () => false,
  );
  await vi.waitUntil(() => active() === "Second");
  expect(byId("alert_dialog")).toBeNull();
});

test("a screen's name and parameter are checked by the compiler", () => {
  // @ts-expect-error: a sub-skill needs its id
  controller.loadView("Course");
  // @ts-expect-error: no such screen
  controller.loadView("Cuorse", "7");
  expect(controller.activeViewName).toBe("First");
});
