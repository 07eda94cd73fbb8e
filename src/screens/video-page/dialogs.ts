import "./dialogs.css";
import { withQuery } from "../../core/address";
import { confirm, type DialogButton, openDialog } from "../../core/dialogs";
import { all } from "../../core/dom";
import { escaped } from "../../core/markup";
import { pageGlobals } from "../player/settings";
import { whenDragged } from "./dragging";
import { fetchForm, reloadPage, sendChange, vrex_url } from "./requests";

/** A dialog that is moved by its title. `markup` is the app's or the portal's own; it stands in `.portal_form`. */
export function openTitled(id: string, title: string, markup: string, buttons?: DialogButton[]): HTMLDialogElement {
  const content = `<h2>${escaped(title)}</h2><div class="portal_form">${markup}</div>`;
  const dialog = openDialog({ id, className: "portal_dialog", content, buttons, cross: true });
  whenDragged(all("h2", dialog)[0], () => {
    const [x = 0, y = 0] = dialog.style.translate.split(" ").map((length) => Number.parseFloat(length) || 0);
    return (right, down) => dialog.style.setProperty("translate", `${x + right}px ${y + down}px`);
  });
  return dialog;
}

/** A page of the portal in a dialog. */
export function openFramed(id: string, title: string, path: string, values: Record<string, string | number>): Element {
  const address = vrex_url(withQuery(path, { ...values, dialog: "true" }));
  return all(
    "iframe",
    openTitled(id, title, `<iframe title="${escaped(title)}" src="${escaped(address)}"></iframe>`),
  )[0];
}

export function login_popup(): void {
  const form = fetchForm("/load/login/form");
  if (form === undefined) return;
  openTitled("login-popup", "Login Form", form);
  pageGlobals.UserActionsManager?.initialize();
}

/** Deletes a break or an item on the portal once the user has agreed, and shows the page without it. */
export function removeContent(nid: string, question: string): void {
  confirm(question, () => sendChange("/vrex/content/delete", { nid }, reloadPage));
}

/** Runs the action that a tapped element names by its attribute "action". The tap goes no further. */
export function bindActions(selector: string, actions: Record<string, ((element: Element) => void) | undefined>): void {
  for (const element of all(selector)) {
    element.addEventListener("click", (event) => {
      event.preventDefault();
      event.stopPropagation();
      actions[element.getAttribute("action") ?? ""]?.(element);
    });
  }
}
