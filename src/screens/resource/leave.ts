import { CONTROLLER } from "../../core/controller";
import { rebuildPage } from "../../core/dom";
import type { Destination } from "../../core/screens";
import { leaveUpright } from "../../core/session";
import { state } from "../../core/state";
import { disableZoom } from "../../core/zoom";
import { updateVideoViewHistory } from "./history";

/** Closes the item and notes what was seen of it. */
export function leave(): void {
  disableZoom();
  state.SCORM_ADAPTER?.LMSCommitFromApp();
  updateVideoViewHistory();
  state.player?.dispose();
  state.RESOURCE_PARAMS = undefined;
  state.resourceMeta = undefined;
  state.YOUTUBE_PLAYER = false;
  Platform.setStatusAndNavigationBar(true);
  Platform.keepScreenOff();
}

/** Leaves the item, and the phone stands upright again. */
export function onBack(goOn = goBack): Promise<void> {
  return leaveUpright(goOn, rebuildPage);
}

/** Ends the SCORM package on screen, if one is there, and saves what it writes on its way out. */
export function updateScormData(): Promise<void> | undefined {
  return state.SCORM_ADAPTER?.endPackage();
}

/** Opens the screen from which the item was chosen. */
function goBack(): void {
  openOrigin("SubscribedCategories", "Vizi");
}

/**
 * Opens the search or the list of activities that has led to the item, else one of `lists` if it has, else the place in
 * the content tree that the student has come to.
 */
export function openOrigin(...lists: ("SubscribedCategories" | "Vizi")[]): void {
  const search = CONTROLLER.getVariable("activesearchtext");
  const skill = CONTROLLER.getVariable("activecatid");
  const subskill = CONTROLLER.getVariable("activecourseid");
  const previous = CONTROLLER.getVariable("previousView");
  const list = lists.find((name) => name === previous);
  if (search) {
    CONTROLLER.setVariable("activesearchtext", "");
    open({ view: "Search", params: search });
  } else if (previous === "HomePage" && CONTROLLER.getVariable("myactivity") === "true") {
    CONTROLLER.setVariable("myactivity", "");
    open({ view: "MyActivities" });
  } else if (list === "SubscribedCategories" && !skill) {
    open({ view: list, params: "" });
  } else if (list === "Vizi") {
    CONTROLLER.setVariable("previousView", "");
    open({ view: list });
  } else if (!skill) open({ view: "AllSubjects" });
  else if (!subskill) open({ view: "Category", params: skill });
  else open({ view: "Course", params: subskill });
}

/** A screen that this edition lacks gives way to home: an item must never be without a way back. */
function open(destination: Destination): void {
  CONTROLLER.goTo(CONTROLLER.hasView(destination.view) ? destination : { view: "HomePage" });
}

/** Back to the sub-skill, or to the search that has led here, after an item that opens outside the app. */
export function loadCoursePage(): void {
  const subskill = !CONTROLLER.getVariable("activesearchtext") && CONTROLLER.getVariable("activecourseid");
  onBack(subskill ? () => CONTROLLER.loadView("Course", subskill) : goBack);
}
