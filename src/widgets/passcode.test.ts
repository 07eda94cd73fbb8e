/*
 * Drives the passcode dialog as a teacher would: keys go to the focused box, then VALIDATE is
 * pressed. Every test starts with the dialog open and the passcode 123456. Faked timers hold back
 * the action, which runs only after the keyboard's delay, so a test can step in between the press
 * and the action.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { startPage } from "../../test/app";
import { message, press, tap, text } from "../../test/page";
import { phone } from "../../test/phone";
import { handleBackClick } from "../core/back";
import { CONTROLLER } from "../core/controller";
import { all, byId } from "../core/dom";
import { state } from "../core/state";
import { View } from "../core/view";
import { INCORRECT_PASSCODE } from "../edition/messages";
import { corvath_ask_validate_passcode } from "./passcode";

const action = vi.fn();
const entry = (): string[] => all<HTMLInputElement>("#input_passcode input").map(({ value }) => value);

beforeEach(() => {
  startPage();
  vi.useFakeTimers();
  action.mockClear();
  state.TEACHER_PASSCODE = "123456";
  corvath_ask_validate_passcode(action);
});
afterEach(() => vi.useRealTimers());

/** Types where the focus is; "<" is Backspace in an empty box. */
function type(keys: string): void {
  // The focused box is looked up for each key because the dialog's own handlers move the focus.
  for (const key of keys) {
    const box = document.activeElement as HTMLInputElement;
    if (key === "<") box.dispatchEvent(new KeyboardEvent("keydown", { key: "Backspace" }));
    else Object.assign(box, { value: key }).dispatchEvent(new Event("input"));
  }
}

test.each([
  ["12345", "123456", "Please enter Passcode to proceed"],
  ["12345a", "123456", "Please enter only numbers"],
  ["123457", "123456", INCORRECT_PASSCODE],
  ["123456", undefined, INCORRECT_PASSCODE],
])("%s for the passcode %s opens the dialog anew, empty", (keys, passcode, fault) => {
  // The dialog is already open, but it compares with the passcode held when VALIDATE is pressed.
  // With none held, no entry matches.
  state.TEACHER_PASSCODE = passcode;
  type(keys);
  press("VALIDATE");
  vi.runAllTimers();
  expect([text("#passcode_error_msg"), text("dialog h2"), entry().join("")]).toEqual([fault, "Re-Enter Passcode:", ""]);
  expect(action).not.toHaveBeenCalled();
});

test("Backspace steps back, and the right digits run the action once the keyboard has closed", () => {
  // The 9 lands in the third box and moves the focus to the fourth. Backspace there is in an empty
  // box, so it empties the third, and the entry becomes 123456.
  type("129<3456");
  press("VALIDATE");
  // One millisecond short of KEYBOARD_TIME: the dialog has gone, the action hasn't run.
  vi.advanceTimersByTime(499);
  expect([byId("alert_dialog"), action.mock.calls.length]).toEqual([null, 0]);
  vi.runAllTimers();
  expect([state.TEACHER_PASSCODE_VERIFIED, action.mock.calls.length]).toEqual([true, 1]);
});

test("Back while the keyboard closes takes the action with its screen", () => {
  type("123456");
  press("VALIDATE");
  CONTROLLER.activate("HomePage", new View());
  vi.runAllTimers();
  expect(action).not.toHaveBeenCalled();
});

test("the cross, Back and a missing network run nothing, and the screen stays", () => {
  const onBack = vi.spyOn(CONTROLLER, "onBack");
  for (const close of [() => tap("#validate_dialog_close"), handleBackClick]) {
    type("123456");
    close();
    expect(byId("alert_dialog")).toBeNull();
    // Opened anew for the next way of closing; the last one serves the offline check below.
    corvath_ask_validate_passcode(action);
  }
  type("123456");
  phone.online = false;
  press("VALIDATE");
  vi.runAllTimers();
  expect([message(), action.mock.calls, onBack.mock.calls]).toEqual(["Internet is required.", [], []]);
});
