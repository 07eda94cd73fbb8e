/*
 * Draws a small screen built on platformView and checks what the shell around it does: header,
 * right menu, search box, footer tabs and the account entries of the menu. One class is registered
 * under several view names, so a tap can lead to a neighbouring screen without that screen's own
 * code, and CONTROLLER.activeViewName tells where it led. DemoView writes its calls into the
 * shared list steps, which shows their order, or that Back was used up before it reached the
 * screen. Views load asynchronously, so a test waits for the new name before it looks at the page.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { open, setForTest, startPage } from "../../test/app";
import { press } from "../../test/page";
import { answer, phone } from "../../test/phone";
import { readRecord, saveRecord } from "../../test/records";
import { handleBackClick } from "../core/back";
import { CONTROLLER } from "../core/controller";
import { byId } from "../core/dom";
import { state } from "../core/state";
import { edition } from "../edition/edition";
import { switches } from "../edition/switches";
import { SERVICECONFIG } from "../registry/services";
import { renderFooter } from "./footer";
import { platformView } from "./platform-view";

/** A name of this test's own, for a screen that takes a text or nothing. */
const DEMO = "Demo" as "Weeks";
/**
 * Filled by DemoView in the order of its calls, and emptied before each test so that nothing from
 * an earlier one is compared.
 */
let steps: string[] = [];

class DemoView extends platformView<string | undefined> {
  /**
   * The default applies when the screen is opened without a text. Its tags show that a title is
   * put in as markup: the header then reads "Angles and turns".
   */
  override getTitle(title = "Angles <i>and</i> turns"): string {
    return title;
  }
  /**
   * Reads the title from the page, not from its parameter, so the entry in steps also proves that
   * the header stood before the content was drawn.
   */
  override renderContent(): void {
    steps.push(`content after ${document.querySelector(".title_text")?.textContent}`);
  }
  override setCustomStyles(): void {
    steps.push("styles");
  }
  override onBack(): void {
    steps.push("back");
  }
}

beforeEach(() => {
  saveRecord("currentuser", 1, { uid: "5", username: "rina", email: "rina@school.test" });
  startPage();
  const names = ["Demo", "Search", "NotesList", "Weeks", "HomePage", "Signin", "Dashboard"];
  CONTROLLER.loadConfig(SERVICECONFIG, Object.fromEntries(names.map((name) => [name, async () => DemoView])));
  steps = [];
});

/**
 * Looks at the element and at what holds it, so an entry of a closed menu isn't shown. A missing
 * element gives undefined, not null, and counts as not shown too.
 */
const isShown = (id: string): boolean => byId(id)?.closest(".hidden") === null;
const tap = (id: string): void => byId(id)?.click();

test("a screen is drawn from its header to its last styles; Back is the screen's", async () => {
  await open(DEMO);
  expect(steps).toEqual(["content after Angles and turns", "styles"]);
  tap("back");
  expect(steps.at(-1)).toBe("back");
});

test.each([
  ["Angles", true, true, true],
  ["All Skills", false, true, false],
  ["Notes", true, false, true],
])("header of %j", async (title, back, menu, notes) => {
  await open(DEMO, title);
  expect(["back", "right-menu-icon", "search_wrapper"].map(isShown)).toEqual([back, menu, menu]);
  // An entry shows only while the menu around it is open. Where the header hides the icon, as for
  // "Notes", the wrapper is opened by hand.
  if (menu) tap("right-menu-icon");
  else byId("right-menu-wrapper")?.classList.remove("hidden");
  expect(isShown("right-menu-notes")).toBe(notes);
});

test("a tap on the icon opens the menu, a tap anywhere closes it, and so do Back and a keyboard that goes on", async () => {
  await open(DEMO);
  // If a second opening added another click handler, one tap would toggle the menu twice and leave
  // it closed.
  await open(DEMO);
  tap("right-menu-icon");
  expect(isShown("right-menu-wrapper")).toBe(true);
  tap("content_wrapper");
  expect(isShown("right-menu-wrapper")).toBe(false);
  tap("right-menu-icon");
  handleBackClick();
  expect([isShown("right-menu-wrapper"), steps.at(-1)]).toEqual([false, "styles"]);
  tap("right-menu-icon");
  const isShownAt = (id: string): boolean => {
    byId(id)?.focus();
    return isShown("right-menu-wrapper");
  };
  // The order counts: focus on the two entries keeps the menu open, and focus on the content
  // closes it, so that comes last.
  expect(["right-menu-notes", "right-menu-info", "content_wrapper"].map(isShownAt)).toEqual([true, true, false]);
  tap("right-menu-icon");
  tap("right-menu-notes");
  await vi.waitUntil(() => CONTROLLER.activeViewName === "NotesList");
});

test("Enter searches for what the box holds once the keyboard has gone; Back closes the box", async () => {
  await open(DEMO);
  tap("search_icon");
  const box = byId<HTMLInputElement>("search_text");
  if (!box) throw new Error("no search box");
  const enter = () => box.dispatchEvent(new KeyboardEvent("keydown", { key: "Enter" }));
  const load = vi.spyOn(CONTROLLER, "loadView");
  box.value = "ang";
  enter();
  // Back comes while the first search is still waiting. It closes the box and is not passed on to
  // the screen.
  tap("back");
  expect(isShown("search_text")).toBe(false);
  expect(steps).not.toContain("back");

  tap("search_icon");
  box.value = "angle";
  enter();
  // The box changes after Enter, and the search takes what it holds later: the title becomes
  // "angles", neither "angle" nor with the space at the end.
  box.value = "angles ";
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Search");
  expect(document.querySelector(".title_text")?.textContent).toBe("angles");
  expect(load).not.toHaveBeenCalledWith("Search", "");
});

test("the tabs lead to their screens; without workouts two of them stay", async () => {
  await open(DEMO);
  CONTROLLER.setVariable("activeModule", "M2");
  tap("resume_icon");
  expect(byId("resume_icon")?.classList.contains("active_item")).toBe(true);
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Weeks");
  expect(document.querySelector(".title_text")?.textContent).toBe("M2");
  renderFooter(true);
  expect(["home_icon", "resume_icon", "dashboard_icon", "hamburger_menu_icon"].map(isShown)).toEqual([
    true,
    false,
    false,
    true,
  ]);
});

test("a reset asks first, needs the network and leaves nothing on the phone", async () => {
  Platform.setPreference("image_filepath_filepath", "http://school.test/photo");
  await open(DEMO);
  phone.online = false;
  tap("right-menu-delete-db");
  expect(document.querySelector("dialog")?.textContent).toContain("Internet is required.");
  phone.online = true;
  tap("right-menu-delete-db");
  press("OK");
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Signin");
  expect([readRecord("user", "5"), Platform.getPreference("image_filepath_filepath")]).toEqual([undefined, ""]);
  expect(phone.requests.some(({ address }) => address.startsWith("/api/logout"))).toBe(true);
});

// The rows are compared with the stored product 1, "Basic": the same nid and title are no upgrade,
// a new product with "Online" needs no card, one with "memcard" does, and an answer that is no
// list counts as a failure.
test.each([
  [[{ nid: "1", title: "Basic", type: "", model: "online" }], 200, "No new upgrades"],
  [[{ nid: "2", title: "Plus", type: "", model: "Online" }], 200, "New upgrade available."],
  [[{ nid: "2", title: "Plus", type: "", model: "memcard" }], 200, "required SD card"],
  ["", 500, "Something went wrong while checking for upgrade."],
])("an upgrade check with %j, %s", async (products, status, text) => {
  const stored = [{ nid: "1", title: "Basic" }];
  saveRecord("userproducts", "5", stored);
  // Set to true so that the last line can tell whether the check, which turns the flag off for its
  // request, has put it back.
  state.DATABASE_DOWNLOADED = true;
  await open(DEMO);
  byId("right-menu-wrapper")?.insertAdjacentHTML("beforeend", `<button id="right-menu-upgrade-user"></button>`);
  answer("/api/getuserproducts", products, status);
  tap("right-menu-upgrade-user");
  await vi.waitUntil(() => document.querySelector("dialog"));
  expect(document.querySelector("dialog")?.textContent).toContain(text);
  expect(readRecord("userproducts", "5")).toEqual(stored);
  expect(state.DATABASE_DOWNLOADED).toBe(true);
});

test("a password reset asks first, and tells a refusal or leads to the sign-in", async () => {
  await open(DEMO);
  // The refusal comes first, since a success leaves the screen for the sign-in. Only the second
  // round may show a toast.
  for (const status of [404, 200]) {
    answer("/api/forgot/password", "", status);
    tap("right-menu-reset-password");
    press("OK");
    await vi.waitUntil(() => (status === 200 ? CONTROLLER.activeViewName === "Signin" : byId("alert_dialog")));
  }
  expect(phone.shown.toasts).toEqual(["Your password has been reset."]);
  // The one that this phone knows is no longer good.
  expect(readRecord("currentuser", 1)).toMatchObject({ uid: "5", loginRequiredOnline: true });
});

test("an edition may show the first group's logo, and need Back to close the search", async () => {
  setForTest(switches, { SHOW_GROUP_LOGO: "true", HOME_PAGE_ENABLED: "false" });
  setForTest(edition, { COURSE_PAGE_TITLE: "All Skills" });
  state.OBJECT_USER_GROUPS = ["Plain", "Red", "Blue"];
  for (const title of state.OBJECT_USER_GROUPS) saveRecord("group", title, { title });
  // There is no logo for "Plain", so the first group that has one is "Red".
  vi.spyOn(Platform, "isFileAvailableInAssets").mockImplementation((path) => !path.includes("plain"));
  await open(DEMO, "All Skills");
  expect(document.querySelector(".title_text img")?.getAttribute("src")).toBe("../images/red.jpg");
  tap("search_icon");
  expect(isShown("back")).toBe(true);
});

test("a screen's own menu icon folds the dashboard's entry out and in", async () => {
  await open(DEMO);
  byId("back")?.insertAdjacentHTML(
    "afterend",
    `<button id="menu"></button><button id="dashboard_menu" class="hidden">`,
  );
  for (const expected of [true, false]) {
    tap("menu");
    expect([isShown("dashboard_menu"), byId("dashboard_menu")?.matches(".activeDasboardMenu")]).toEqual([
      expected,
      expected,
    ]);
  }
  tap("menu");
  tap("dashboard_menu");
  await vi.waitUntil(() => CONTROLLER.activeViewName === "Dashboard");
});
