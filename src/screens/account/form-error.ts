import { byId, show } from "../../core/dom";

/** Writes into a form's error line; "" takes the line away. */
export function showFormError(text: string): void {
  byId("error-text")?.replaceChildren(text);
  show("#error-div", text !== "");
}

/** Runs in place of the browser's own sending of the form. */
export function whenSubmitted(formId: string, run: () => void): void {
  byId(formId)?.addEventListener("submit", (event) => {
    event.preventDefault();
    run();
  });
}
