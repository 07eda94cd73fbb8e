import { whenTurned } from "../../core/dom";
import { sandboxFor } from "../../core/links";
import type { WorkoutRecord } from "../../core/records";
import { state } from "../../core/state";
import { enableZoom } from "../../core/zoom";
import { switches } from "../../edition/switches";
import { getScormData } from "../../services/files/scorm";
import { showFrame } from "../../widgets/framed-page";
import { SCORMAdapter } from "../scorm/adapter";
import { hasRuntime, isForNewTab } from "./display";
import { openViewHistory } from "./history";
import { openPlace } from "./page";
import type { ResourceOpenParams } from "./params";
import type { ResourceView } from "./resource-view";
import { takeSource } from "./source";
import { updateTask } from "./task";

// Items that are pages of their own, in a frame below the title.

const FRAME = "flash_iframe";
/** A package may come by way of the portal's redirect, so its origin isn't the one in the frame's address. */
const PACKAGE_RIGHTS = "unload *; fullscreen *; autoplay *";
/** Milliseconds for which the indicator waits for an assignment. */
const ASSIGNMENT_TIME = 5000;

export function showSCORMResource(screen: ResourceView, params: ResourceOpenParams, item: WorkoutRecord): void {
  showSideways(screen, params, item, () => {
    if (!hasRuntime(item)) return openViewHistory(params, 1, 1);
    openViewHistory(params, 1, 1, { type: "scorm", status: "viewed" });
    new SCORMAdapter(item.nid, FRAME, "iframe", state.OBJECT_USER_ID, getScormData(item.nid) ?? {});
  });
}

/** A web package or a linked page. One that is marked for a new tab goes to the browser, and the caller leaves. */
export function showHTML(screen: ResourceView, params: ResourceOpenParams, item: WorkoutRecord): void {
  if (isForNewTab(item)) {
    Platform.openBrowser(takeSource(params));
    if (params.solution_embed) return;
    // The next record to be closed is the link's, not that of a video which was left for it.
    state.resourceMeta = undefined;
    openViewHistory(params, 1, 1);
    updateTask(params);
  } else showSideways(screen, params, item, () => openViewHistory(params, 1, 1));
}

/** An activity that is a page of the web. It always counts as seen. */
export function showFlashContent(
  screen: ResourceView,
  params: ResourceOpenParams,
  { title, url }: WorkoutRecord,
): void {
  const wrapper = openPlace(screen, params, title);
  if (!params.solution_embed) Platform.setDeviceOrientation("portrait");
  const address = takeSource(params);
  showFrame(() => address, { id: FRAME, title, wrapper, sandbox: sandboxFor(url) });
  openViewHistory({ ...params, updateVideoViewHistory: undefined }, 1, 1);
  updateTask(params);
}

/** The portal's page of an assignment; the portal keeps track of it. */
export function showAssignment(screen: ResourceView, params: ResourceOpenParams, { title }: WorkoutRecord): void {
  const wrapper = openPlace(screen, params, title);
  Platform.setDeviceOrientation("remove");
  showFrame(() => takeSource(params), { id: FRAME, title, wrapper, wait: ASSIGNMENT_TIME });
}

/** Packages are made for a wide window, and measure it as they start. */
function showSideways(screen: ResourceView, params: ResourceOpenParams, item: WorkoutRecord, begin: () => void): void {
  const wrapper = openPlace(screen, params, item.title);
  const show = () => {
    if (state.RESOURCE_PARAMS !== params) return;
    enableZoom();
    if (switches.HTML_RESIZE_ORIENTATION === "true") Platform.setDeviceOrientation("remove");
    const rights = { allow: PACKAGE_RIGHTS, sandbox: sandboxFor(item.url) };
    showFrame(() => takeSource(params), { id: FRAME, title: item.title, wrapper, ...rights });
    begin();
    updateTask(params);
  };
  if (params.solution_embed) show();
  else whenTurned("landscape", show);
}
