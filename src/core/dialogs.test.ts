/*
 * Opens messages, questions, sections and enlarged pictures in a real page, answers them by click,
 * key or `handleBackClick`, and then reads what is left in the document. Each test starts on an
 * emptied page with a fresh skeleton, but that reset touches only the body: what a test puts into
 * `CONTROLLER` outlives it.
 */
import { beforeEach, expect, test, vi } from "vitest";
import { tap } from "../../test/page";
import { showSection } from "../shell/chapter-description";
import { corvath_dialog_show } from "../shell/platform-alert";
import { handleBackClick } from "./back";
import { CONTROLLER } from "./controller";
import { alert, closeDialog, confirm } from "./dialogs";
import { all, rebuildPage } from "./dom";
import { popImg } from "./image";
import { View } from "./view";

/**
 * Looks the buttons up anew at each call, since every dialog builds its own row. They stand in the
 * order they were given: for a question 0 agrees and 1 declines.
 */
const buttons = () => [...document.querySelectorAll<HTMLButtonElement>("dialog .buttons button")];

beforeEach(rebuildPage);

test("a later message replaces an earlier one, and only OK runs what comes after it", () => {
  const first = vi.fn();
  const second = vi.fn();
  alert("one", first);
  alert("two", second);
  expect(document.querySelectorAll("dialog")).toHaveLength(1);
  buttons()[0].click();
  expect(document.querySelector("dialog")).toBeNull();
  expect([first.mock.calls.length, second.mock.calls.length]).toEqual([0, 1]);

  confirm("sure?", first, "Yes", "No");
  expect(buttons().map((button) => button.textContent)).toEqual(["Yes", "No"]);
  buttons()[1].click();
  expect(first).not.toHaveBeenCalled();
});

test("a question takes no Enter from a held key, nor before it can be read", async () => {
  // False means that the row's listener swallowed the key. The event must bubble to reach the row,
  // and be cancelable, or `preventDefault` would leave the result true.
  const enter = (repeat = false): boolean =>
    buttons()[0].dispatchEvent(new KeyboardEvent("keydown", { key: "Enter", repeat, bubbles: true, cancelable: true }));
  confirm("sure?");
  expect(enter()).toBe(false);
  // Tries until the 400 ms of reading time are over; from then on only `repeat` can still get the
  // key refused.
  await vi.waitUntil(() => enter());
  expect(enter(true)).toBe(false);
});

test("a message is markup without scripts", () => {
  alert('<b>bold</b><img src="x" onerror="window.hacked = true"><script>window.hacked = true</script>');
  const text = document.querySelector(".alert_dialog_title");
  expect(text?.innerHTML).toBe('<b>bold</b><img src="x">');
});

test("the other alert leads away from a screen that a notification opened", async () => {
  const callback = vi.fn();
  CONTROLLER.setVariable("notificationType", "action");
  CONTROLLER.setVariable("previousView", "Course");
  const loadView = vi.spyOn(CONTROLLER, "loadView").mockReturnValue(undefined);
  corvath_dialog_show("message", callback);
  buttons()[0].click();
  await vi.waitFor(() => expect(loadView).toHaveBeenCalledWith("HomePage"));
  expect(callback).toHaveBeenCalledTimes(1);

  // Nothing sets the notification again, so this OK runs the callback a second time while
  // `loadView` stays at one call.
  corvath_dialog_show("message", callback);
  buttons()[0].click();
  expect([loadView.mock.calls.length, callback.mock.calls.length]).toEqual([1, 2]);
  loadView.mockRestore();
});

test("Back closes a message and goes on to the screen; questions and other dialogs it closes and stays", () => {
  const view = new View();
  const onBack = vi.spyOn(view, "onBack").mockReturnValue(undefined);
  CONTROLLER.activeView = view;

  alert("message");
  handleBackClick();
  expect(document.querySelector("dialog")).toBeNull();
  expect(onBack).toHaveBeenCalledTimes(1);

  const goOn = vi.fn();
  // Back runs `goOn` in the user's stead and stops there, so `onBack` keeps its one call from the
  // plain message.
  alert("the only way on", goOn, { mustBeAnswered: true });
  handleBackClick();
  expect([goOn.mock.calls.length, onBack.mock.calls.length]).toEqual([1, 1]);

  const yes = vi.fn();
  confirm("submit?", yes);
  handleBackClick();
  expect([yes.mock.calls.length, onBack.mock.calls.length]).toEqual([0, 1]);

  // Made without `openDialog`, so it has no id or class to go by; `closeDialog` finds it by its
  // tag and acts because it is open.
  const other = document.createElement("dialog");
  document.body.append(other);
  other.showModal();
  handleBackClick();
  expect(document.querySelector("dialog")).toBeNull();
  expect(onBack).toHaveBeenCalledTimes(1);
  expect(closeDialog()).toBeUndefined();
});

test("a section fills the window until Ok, and a later one takes its place", () => {
  showSection("First");
  showSection("<b>Second</b>");
  expect(all("dialog.full .dialog_text").map(({ innerHTML }) => innerHTML)).toEqual(["<b>Second</b>"]);
  buttons()[0].click();
  expect(all("dialog")).toEqual([]);
});

test("a double tap enlarges one picture at a time; a tap beside it ends that, closeDialog doesn't", () => {
  document.body.innerHTML = `<img src="one.png"><img src="two.png">`;
  const images = all<HTMLImageElement>("img");
  const enlarged = () => all<HTMLImageElement>(".image_container img").map(({ src }) => src);
  popImg(images);
  for (const image of images) image.dispatchEvent(new MouseEvent("dblclick"));
  // The click's target is the picture, neither the layer nor the cross, so it stays;
  // `closeDialog(true)` removes only dialog elements, and the layer is a div.
  tap(".image_container img");
  closeDialog(true);
  expect(enlarged()).toEqual([images[1].src]);
  tap("[data-id=b_layer]");
  expect(enlarged()).toEqual([]);
});
