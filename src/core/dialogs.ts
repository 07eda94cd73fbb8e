import { byId } from "./dom";
import { guarded } from "./log";
import { cleanStrictly } from "./markup";
import { state } from "./state";

export interface DialogButton {
  text: string;
  /** Name of an icon in front of the text. */
  icon?: string;
  /** The lesser of two choices. */
  quiet?: boolean;
  /** It destroys something. */
  danger?: boolean;
  /** Runs after the dialog has gone. */
  run?: () => void;
  /** The dialog stays open; `run` runs at once. */
  stays?: boolean;
}

interface DialogOptions {
  id: string;
  /** Styles beside the common ones, such as "full" for one that fills the window. */
  className?: string;
  /** Markup of the app's own; texts from elsewhere go through `cleanMarkup` first. */
  content: string;
  buttons?: DialogButton[];
  /** A tap beside the dialog and the Escape key close it. */
  closable?: boolean;
  /** A cross in the corner. */
  cross?: boolean;
  /** Runs whenever the dialog goes, in whatever way. */
  onGone?: () => void;
}

/** Nobody has read a question that soon. */
const READING_TIME = 400;

const goneSteps = new WeakMap<Element, () => void>();

/** Opens a modal dialog over the page. One with the same id goes first, without any of its buttons running. */
export function openDialog(options: DialogOptions): HTMLDialogElement {
  removeDialog(byId(options.id));
  const dialog = document.createElement("dialog");
  dialog.id = options.id;
  dialog.className = options.className ?? "";
  dialog.innerHTML = `<div class="dialog_content">${options.content}</div>`;
  if (options.onGone) goneSteps.set(dialog, options.onGone);

  if (options.cross) {
    const cross = document.createElement("button");
    cross.className = "icon_button dialog_close";
    cross.ariaLabel = "Close";
    cross.innerHTML = `<i class="icon icon-close"></i>`;
    cross.addEventListener("click", () => removeDialog(dialog));
    dialog.prepend(cross);
  }
  if (options.buttons?.length) dialog.append(buttonRow(dialog, options.buttons));

  dialog.addEventListener("cancel", (event) => {
    event.preventDefault();
    if (options.closable) removeDialog(dialog);
  });
  dialog.addEventListener("click", (event) => {
    if (options.closable && event.target === dialog && isBeside(dialog, event)) removeDialog(dialog);
  });
  // The keyboard starts at the first choice, not at the cross.
  dialog.querySelector(".buttons button")?.setAttribute("autofocus", "");
  document.body.append(dialog);
  dialog.showModal();
  return dialog;
}

function buttonRow(dialog: HTMLElement, buttons: DialogButton[]): HTMLElement {
  const row = document.createElement("div");
  row.className = "buttons";
  for (const { text, icon, quiet, danger, run, stays } of buttons) {
    const button = document.createElement("button");
    button.className = danger ? "button danger" : quiet ? "button quiet" : "button";
    if (icon) button.innerHTML = `<i class="icon icon-${icon}"></i>`;
    button.append(text);
    button.addEventListener("click", () => {
      if (!stays) removeDialog(dialog);
      run?.();
    });
    row.append(button);
  }
  // A key that is held, or pressed twice, was meant for what has opened the dialog.
  const readable = performance.now() + READING_TIME;
  row.addEventListener("keydown", (press) => {
    if (["Enter", " "].includes(press.key) && (press.repeat || performance.now() < readable)) press.preventDefault();
  });
  return row;
}

/** The shade belongs to the dialog element, so only the place of the tap tells them apart. */
function isBeside(dialog: HTMLElement, { clientX, clientY }: MouseEvent): boolean {
  const { left, right, top, bottom } = dialog.getBoundingClientRect();
  return clientX < left || clientX > right || clientY < top || clientY > bottom;
}

/** Runs when a dialog that stands has gone, in whatever way. */
export function whenGone(dialog: Element, run: () => void): void {
  const before = goneSteps.get(dialog);
  goneSteps.set(dialog, () => {
    before?.();
    run();
  });
}

/** Takes one dialog off the page; its shade goes with it. */
export function removeDialog(dialog: Element | null | undefined): void {
  if (!dialog) return;
  dialog.remove();
  goneSteps.get(dialog)?.();
  goneSteps.delete(dialog);
}

/**
 * Removes every dialog of the page when one is open, or in any case when `common` is true. True when it acted: Back
 * then goes no further.
 */
export function closeDialog(common?: boolean): true | undefined {
  const dialogs = [...document.querySelectorAll("dialog")];
  if (!dialogs[0]?.open && !common) return undefined;
  for (const dialog of dialogs) removeDialog(dialog);
  return true;
}

/** Removes the picture that is shown enlarged. */
export function closeImage(): void {
  for (const layer of document.querySelectorAll("[data-id=b_layer]")) layer.remove();
}

/**
 * Opens the dialog that all messages and questions share: one discards the other. `text` is markup of the app's own.
 * Back closes it and goes on to the screen when its `className` names it a "message"; to a question Back means no.
 */
export function openMessage(text: string, options: Omit<DialogOptions, "id" | "content">): HTMLDialogElement {
  const content = `<div class="alert_dialog_title" tabindex="0">${text}</div>`;
  return openDialog({ ...options, id: "alert_dialog", content });
}

interface AlertOptions {
  /** The way on lies in the callback, so only the button closes it; Back answers for the user. */
  mustBeAnswered?: boolean;
}

/** Shows a message and returns at once. `callback` runs after OK, not when the message is closed in another way. */
export function alert(message: unknown, callback?: () => void, options?: AlertOptions): void {
  guarded("alert", () =>
    state.showAlert ? state.showAlert(String(message), callback) : zolvane_alert_dialog(message, callback, options),
  );
}

function zolvane_alert_dialog(message: unknown, callback?: () => void, { mustBeAnswered }: AlertOptions = {}): void {
  openMessage(cleanStrictly(message), {
    className: mustBeAnswered ? "must_be_answered" : "message",
    buttons: [{ text: "OK", run: callback }],
    closable: !mustBeAnswered,
    cross: !mustBeAnswered,
  });
}

/** Asks a question and returns at once. `callback` runs only after the first button. */
export function confirm(message: unknown, callback?: () => void, okText = "OK", cancelText = "Cancel"): void {
  guarded("confirm", () => corvath_confirm_dialog_show(message, callback, okText, cancelText));
}

function corvath_confirm_dialog_show(
  message: unknown,
  callback: (() => void) | undefined,
  okText: string,
  cancelText: string,
): void {
  openMessage(cleanStrictly(message), {
    buttons: [
      { text: okText, run: callback },
      { text: cancelText, quiet: true },
    ],
  });
}
