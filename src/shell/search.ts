import { CONTROLLER } from "../core/controller";
import { byId, show } from "../core/dom";
import { switches } from "../edition/switches";

/** Time for the keyboard to close, in milliseconds. */
const KEYBOARD_TIME = 800;

/** Opens the header's search box; Back and the menu icon close it. */
export function onSearchClick(): void {
  const box = byId("search_text");
  box?.classList.remove("hidden");
  box?.focus();
  // Without a home page the first screen has no back icon, which closes the box.
  if (switches.HOME_PAGE_ENABLED !== "true") show("#back");
}

/** Searches for what stands in the box once the keyboard has closed. */
export function search(): void {
  const box = byId<HTMLInputElement>("search_text");
  if (!box?.value.trim()) return;
  box.blur();
  setTimeout(() => {
    // Back may have closed and emptied it.
    const text = box.isConnected && box.value.trim();
    if (text) CONTROLLER.loadView("Search", text);
  }, KEYBOARD_TIME);
}
