import { CONTROLLER } from "../../core/controller";
import { rebuildPage, whenTurned } from "../../core/dom";
import type { Destination } from "../../core/screens";
import { state } from "../../core/state";
import { disableZoom } from "../../core/zoom";
import { updateVideoViewHistory } from "./history";

/** Closes the item and notes what was seen of it. */
export function leave(): void {
  disableZoom();
  updateVideoViewHistory();
  state.player?.dispose();
  state.RESOURCE_PARAMS = undefined;
  state.resourceMeta = undefined;
  Platform.setStatusAndNavigationBar(true);
  Platform.keepScreenOff();
}

/** Leaves the item, and the phone stands upright again. */
export function onBack(): void {
  leave();
  rebuildPage();
  whenTurned("portrait", () => goBack());
}

/** Opens the screen from which the item was chosen. */
export function goBack(): void {
  const previous = CONTROLLER.getVariable("previousView");
  if (CONTROLLER.getVariable("activesearchtext")) {
    openOrigin();
  } else if (previous === "HomePage" && CONTROLLER.getVariable("myactivity") === "true") {
    CONTROLLER.setVariable("myactivity", "");
    open({ view: "MyActivities" });
  } else if (previous === "SubscribedCategories" && !CONTROLLER.getVariable("activecatid")) {
    open({ view: "SubscribedCategories", params: "" });
  } else if (previous === "Vizi") {
    CONTROLLER.setVariable("previousView", "");
    open({ view: "Vizi" });
  } else {
    openOrigin();
  }
}

/** Opens the search that has found the item, else the place in the content tree that the student has come to. */
export function openOrigin(): void {
  const search = CONTROLLER.getVariable("activesearchtext");
  const skill = CONTROLLER.getVariable("activecatid");
  const subskill = CONTROLLER.getVariable("activecourseid");
  CONTROLLER.setVariable("activesearchtext", "");
  if (search) open({ view: "Search", params: search });
  else if (!skill) open({ view: "AllSubjects" });
  else if (!subskill) open({ view: "Category", params: skill });
  else open({ view: "Course", params: subskill });
}

/** A screen that this edition lacks gives way to home: an item must never be without a way back. */
function open(destination: Destination): void {
  CONTROLLER.goTo(CONTROLLER.hasView(destination.view) ? destination : { view: "HomePage" });
}

/** Back to the sub-skill, after an item that opens outside the app. */
export function loadCoursePage(): void {
  disableZoom();
  rebuildPage();
  whenTurned("portrait", () => CONTROLLER.loadView("Course", CONTROLLER.getVariable("activecourseid") ?? ""));
}
