import { CONTROLLER } from "../core/controller";
import { rebuildPage, whenTurned } from "../core/dom";
import { state } from "../core/state";
import { disableZoom } from "../core/zoom";
import type { ResourceView } from "./resourceview";

/** Closes the item and notes what was seen of it. */
export function leave(screen: ResourceView): void {
  disableZoom();
  screen.updateVideoViewHistory();
  state.player?.dispose();
  state.RESOURCE_PARAMS = undefined;
  state.resourceMeta = undefined;
  Platform.setStatusAndNavigationBar(true);
  Platform.keepScreenOff();
}

/** Leaves the item, and the phone stands upright again. */
export function onBack(screen: ResourceView): void {
  leave(screen);
  rebuildPage();
  whenTurned("portrait", () => screen.goBack());
}

/** Opens the screen from which the item was chosen. */
export function goBack(): void {
  const text = (name: string): string => CONTROLLER.getVariable(name) ?? "";
  const open = (view: string, params?: string, done?: string): void => {
    if (done) CONTROLLER.setVariable(done, "");
    CONTROLLER.loadView(view, params);
  };
  const [search, previous, skill, subskill] = ["activesearchtext", "previousView", "activecatid", "activecourseid"].map(
    text,
  );

  if (search) open("Search", search, "activesearchtext");
  else if (previous === "HomePage" && text("myactivity") === "true") open("MyActivities", undefined, "myactivity");
  else if (previous === "SubscribedCategories" && !skill) open("SubscribedCategories", "");
  else if (previous === "Vizi") open("Vizi", undefined, "previousView");
  else if (!skill) open("AllSubjects");
  else if (!subskill) open("Category", skill);
  else open("Course", subskill);
}

/** Back to the sub-skill, after an item that opens outside the app. */
export function loadCoursePage(): void {
  disableZoom();
  rebuildPage();
  whenTurned("portrait", () => CONTROLLER.loadView("Course", CONTROLLER.getVariable("activecourseid")));
}
