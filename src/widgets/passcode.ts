import "./templates/passcode_dialog.hbs";
import "./passcode.css";
import { CONTROLLER } from "../core/controller";
import { alert, openMessage, removeDialog } from "../core/dialogs";
import { all, byId } from "../core/dom";
import { state } from "../core/state";
import { renderMarkup } from "../core/templates";
import {
  ENTER_ALL_FIELDS,
  ENTER_PASSCODE,
  INCORRECT_PASSCODE,
  INTERNET_ERROR,
  INVALID_PASSCODE_MESSAGE,
} from "../edition/messages";

declare module "../core/state" {
  interface State {
    /** The passcode of the teacher who reviews. It is never stored, so it ends with the page. */
    TEACHER_PASSCODE?: string;
    /** The last entry in the passcode dialog has matched. */
    TEACHER_PASSCODE_VERIFIED?: boolean;
  }
}

/** What the template "passcode_boxes" is drawn from. */
export const PASSCODE_BOXES = { boxes: [1, 2, 3, 4, 5, 6] };

const NUMBER = /^[+-]?\d+(\.\d+)?([eE][+-]?\d+)?$/;

/** Time for the phone's keyboard to close. */
export const KEYBOARD_TIME = 500;

/** Asks the teacher for his passcode before an action that changes the student's results. It ends with its screen. */
export function corvath_ask_validate_passcode(callback: () => void, errorMsg?: string): void {
  state.TEACHER_PASSCODE_VERIFIED = false;
  const act = CONTROLLER.whileActive(callback);
  const context = { ...PASSCODE_BOXES, errorMsg, isRepeated: errorMsg !== undefined };
  const validate = (): void => {
    if (!Platform.getNetworkState()) {
      alert(INTERNET_ERROR);
      return;
    }
    const fault = faultOfEntry(ENTER_PASSCODE) ?? (verifyEnteredPasscode(entry()) ? undefined : INCORRECT_PASSCODE);
    if (fault) {
      corvath_ask_validate_passcode(act, fault);
      return;
    }
    removeDialog(dialog);
    setTimeout(act, KEYBOARD_TIME);
  };
  const dialog = openMessage(renderMarkup("passcode_dialog", context), {
    buttons: [{ text: "VALIDATE", run: validate, stays: true }],
    cross: true,
    closable: true,
  });
  dialog.querySelector(".dialog_close")?.setAttribute("id", "validate_dialog_close");
  bindInputPasscode(validate);
}

function verifyEnteredPasscode(entered_passcode: string): boolean {
  state.TEACHER_PASSCODE_VERIFIED = entered_passcode === state.TEACHER_PASSCODE;
  return state.TEACHER_PASSCODE_VERIFIED;
}

/** The six characters in the page's boxes; nothing after telling why they are of no use. */
export function validatePasscodeInfo(): string | undefined {
  const fault = Platform.getNetworkState() ? faultOfEntry(ENTER_ALL_FIELDS) : INTERNET_ERROR;
  if (!fault) return entry();
  alert(fault);
  return undefined;
}

/** Typing fills the boxes from the left and locks each but the last; Backspace steps back. */
export function bindInputPasscode(onEnter: () => void): void {
  const row = boxes();
  row.forEach((box, index) => {
    // Phone keyboards send no key codes for characters.
    box.addEventListener("input", () => {
      mark(box);
      const next = row[index + 1];
      if (!box.value || !next) return;
      next.focus();
      box.disabled = true;
    });
    box.addEventListener("keydown", (event) => {
      if (event.key === "Enter") onEnter();
      else if (event.key === "Backspace" && !box.value) onClearPasscode(box.id);
      else return;
      event.preventDefault();
    });
  });
  row[0]?.focus();
}

/** Empties the box before this one and goes on there. */
function onClearPasscode(id: string): void {
  const before = byId(id)?.previousElementSibling;
  if (!(before instanceof HTMLInputElement)) return;
  before.value = "";
  before.disabled = false;
  before.focus();
  mark(before);
}

function mark(box: HTMLInputElement): void {
  box.classList.toggle("passcode_entered", box.value !== "");
  box.classList.toggle("passcode_cleared", box.value === "");
}

function boxes(): HTMLInputElement[] {
  return all<HTMLInputElement>("#input_passcode input");
}

function entry(): string {
  return boxes()
    .map(({ value }) => value)
    .join("");
}

function faultOfEntry(whenEmpty: string): string | undefined {
  if (boxes().some(({ value }) => !value)) return whenEmpty;
  return NUMBER.test(entry()) ? undefined : INVALID_PASSCODE_MESSAGE;
}
