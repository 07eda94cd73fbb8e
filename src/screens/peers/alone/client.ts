import "../templates/peersync_header.hbs";
import "./alone.css";
import { closeSearch } from "../../../core/back";
import { CONTROLLER } from "../../../core/controller";
import { closeDialog } from "../../../core/dialogs";
import { all, byId, show } from "../../../core/dom";
import { guarded } from "../../../core/log";
import { state } from "../../../core/state";
import { disableZoom } from "../../../core/zoom";

/** Pixels of the box in whose place a dialog stands. */
const DIALOG_HEIGHT = 226;

/** The Back key of this page. Unlike the app's, it goes no further once it has closed a message. */
export function handleBackClick(): "" {
  if (closeDialog()) {
    guarded("disposing the player", () => state.player?.dispose());
    disableZoom();
    Platform.setDeviceOrientation("portrait");
  } else if (closeSearch()) show("#notifications, #search_icon, .title_text");
  else CONTROLLER.onBack();
  return "";
}

export function calculateDialogHeight(difference: number): void {
  for (const dialog of all("dialog")) dialog.style.minHeight = `${DIALOG_HEIGHT - difference}px`;
}

/** Places the open dialog so many pixels from the top, without any place in the middle, or over the whole window. */
export function setdialogstyle(left?: number, top?: number, fullscreen = false): void {
  const middle = left === undefined ? (window.innerHeight - DIALOG_HEIGHT) / 2 : undefined;
  const place = fullscreen ? 0 : (top ?? middle);
  for (const dialog of all("dialog")) {
    dialog.classList.add("placed");
    dialog.classList.toggle("full", fullscreen);
    if (place !== undefined) Object.assign(dialog.style, { top: `${place}px`, marginTop: "0" });
  }
  window.scrollTo({ top: 0, behavior: "smooth" });
}

export function divFadeIn(): void {
  byId("wrapper")?.classList.add("zooms_in");
}
