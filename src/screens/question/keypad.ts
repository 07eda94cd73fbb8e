import "./templates/numeric_keypad.hbs";
import { all, whenTapped } from "../../core/dom";
import { renderMarkup } from "../../core/templates";
import { asRead } from "./short-score";

const MOST_CHARACTERS = 10;
const BACK_SPACE = 8;
const CLEAR = 46;
const POINT = 190;
const MINUS = 45;

const digits = (row: string) => [...row].map((label) => ({ label, code: label.charCodeAt(0) }));

/** In rows of three; a wide key has a row of its own. */
const KEYS = [
  { label: "Back Space", code: BACK_SPACE, isWide: true },
  ...digits("7894561230"),
  { label: ".", code: POINT },
  { label: "-", code: MINUS },
  { label: "Clear", code: CLEAR, isWide: true },
];

/** The field's text, and the caret's place in it. */
interface Entry {
  text: string;
  caret: number;
}

/** Puts keys for a number at the end of `area`. They write into the field, and the phone's keyboard stays shut. */
export function initKeypad(field: HTMLInputElement, area: Element): void {
  field.inputMode = "none";
  field.maxLength = MOST_CHARACTERS;
  // A keyboard on a cable still reaches the field.
  field.addEventListener("input", () => {
    const entered = asRead(field.value).replace(/[^\d.-]/g, "");
    if (field.value !== entered) field.value = entered;
  });
  activateKeypad(field, area);
}

function activateKeypad(field: HTMLInputElement, area: Element): void {
  area.insertAdjacentHTML("beforeend", createKeypad());
  whenTapped(".keypad button", (key) => getKeyPressedValue(field, key), area);
  // The caret stays in sight while the keys are tapped.
  for (const keypad of all(".keypad", area)) keypad.addEventListener("mousedown", (down) => down.preventDefault());
}

function createKeypad(): string {
  return renderMarkup("numeric_keypad", { keys: KEYS });
}

function getKeyPressedValue(field: HTMLInputElement, key: HTMLElement): void {
  const entry = { text: field.value, caret: field.selectionStart ?? field.value.length };
  const { text, caret } = afterKey(entry, Number(key.dataset.code), key.textContent ?? "");
  field.value = text;
  field.setSelectionRange(caret, caret);
}

function afterKey(entry: Entry, code: number, label: string): Entry {
  switch (code) {
    case BACK_SPACE:
      return onDeleteKeyPressed(entry);
    case CLEAR:
      return onClearKeyPressed();
    case POINT:
      return onDotKeyPressed(entry);
    case MINUS:
      return onMinusPressed(entry);
    default:
      return onAlphaNumericKeyPressed(entry, label);
  }
}

function onDeleteKeyPressed({ text, caret }: Entry): Entry {
  if (text.length === 1) return onClearKeyPressed();
  const before = Math.max(0, caret - 1);
  return { text: text.slice(0, before) + text.slice(caret), caret: before };
}

function onClearKeyPressed(): Entry {
  return { text: "", caret: 0 };
}

function onDotKeyPressed(entry: Entry): Entry {
  return entry.text.includes(".") ? entry : insertValueToString(entry, ".");
}

function onMinusPressed(entry: Entry): Entry {
  return entry.text.includes("-") || entry.caret > 0 ? entry : insertValueToString(entry, "-");
}

function onAlphaNumericKeyPressed(entry: Entry, digit: string): Entry {
  return insertValueToString(entry, digit);
}

function insertValueToString(entry: Entry, value: string): Entry {
  const { text, caret } = entry;
  if (text.length >= MOST_CHARACTERS) return entry;
  return { text: text.slice(0, caret) + value + text.slice(caret), caret: caret + 1 };
}
