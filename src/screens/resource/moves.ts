import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { withProgress } from "../../core/progress";
import type { WorkoutRecord } from "../../core/records";
import { state } from "../../core/state";
import { disableZoom } from "../../core/zoom";
import { FILE_DOWNLOAD_IN_PROGRESS, FIRST_CONTENT_MSG, INTERNET_ERROR } from "../../edition/messages";
import { OBJECT_SUPPORT_DOCS, OBJECT_VIDEO, RESOURCE_TYPE_LINK, RESOURCE_TYPE_QUIZ } from "../../edition/words";
import { getSupportDocsForChapter } from "../../services/catalog/modules";
import { isArriving, isFileAvailable } from "../../services/files/availability";
import { isPdf } from "../../services/files/kinds";
import { admit } from "../../shell/assessment";
import { isVideoViewable, workoutsOf } from "../../shell/sequence";
import { displayOf, isForNewTab } from "./display";
import { reopenViewHistory, updateVideoViewHistory } from "./history";
import { addToGoogleAnalytics, SHOW } from "./items";
import { loadCoursePage, updateScormData } from "./leave";
import { checkInternet, pauseForMessage } from "./online";
import { paramsOfNeighbour, type ResourceOpenParams } from "./params";
import type { ResourceView } from "./resource-view";
import { findSource } from "./source";

/** Opens the next item of the module; behind the last one the screen closes. `autonext`: a video has ended. */
export function nextResource(screen: ResourceView, params: ResourceOpenParams, autonext = false): void {
  const { items, at } = place(params);
  const target = items[at + 1];
  if (at < 0) return;
  if (target) move(screen, params, target, true);
  else if (!autonext || isOwnVideo(items[at])) CONTROLLER.onBack();
}

export function prevResource(screen: ResourceView, params: ResourceOpenParams): void {
  const { items, at } = place(params);
  const target = items[at - 1];
  if (at < 0) return;
  if (target) {
    move(screen, params, target, false);
  } else {
    alert(FIRST_CONTENT_MSG);
    pauseForMessage();
  }
}

/** The module's items in order, and which of them is on screen. */
function place({ chapterid = "", type }: ResourceOpenParams): { items: WorkoutRecord[]; at: number } {
  const items = type === OBJECT_SUPPORT_DOCS ? getSupportDocsForChapter(chapterid).supportdocs : workoutsOf(chapterid);
  const active = CONTROLLER.getVariable("activeresourceid");
  return { items, at: items.findIndex(({ nid }) => nid === active) };
}

function isOwnVideo(item: WorkoutRecord | undefined): boolean {
  return item?.type === "Video" && item.source !== RESOURCE_TYPE_LINK;
}

/** Shows another item in place of the present one. As long as anything refuses it, the present one stays as it is. */
function move(screen: ResourceView, params: ResourceOpenParams, target: WorkoutRecord, isForward: boolean): void {
  const display = displayOf(target, true);
  const neighbour = paramsOfNeighbour(target, params);
  if (neighbour.type !== OBJECT_SUPPORT_DOCS)
    neighbour.type = display === "activity" ? RESOURCE_TYPE_QUIZ : OBJECT_VIDEO;

  withProgress("Loading...", async () => {
    const isBook = target.type === "Document" && isPdf(target);
    const next = isBook ? isPdfThere(target) && neighbour : admit(target, neighbour);
    if (!next) return pauseForMessage();
    if (display === "activity" && !checkInternet()) return;
    next.respath = findSource(display, target, next);
    if (next.respath[0] === "error") return refuse(next.respath[1]);
    if (state.QUIZ_TIMER !== null) return CONTROLLER.onBack();

    // The order of the module is checked against what has been seen, the present item included.
    state.SCORM_ADAPTER?.LMSCommit();
    const closed = updateVideoViewHistory();
    if (isForward && isEarlierLeft(next)) {
      reopenViewHistory(closed);
      return pauseForMessage();
    }
    if (state.SCORM_ADAPTER) {
      const shown = state.RESOURCE_PARAMS;
      await updateScormData();
      if (state.RESOURCE_PARAMS !== shown) return;
    }
    if (display !== "video") addToGoogleAnalytics(target.title);
    const showing = SHOW[display](screen, next, target);
    if (display === "webpage" && isForNewTab(target)) loadCoursePage();
    disableZoom();
    await showing;
  });
}

function refuse(message: string): void {
  alert(message);
  pauseForMessage();
}

function isEarlierLeft({ catid = "", courseid = "", chapterid = "", resourceid }: ResourceOpenParams): boolean {
  return isVideoViewable({ catid, courseid, chapterid, resourceid }) === false;
}

/** Whether a PDF is on the phone or can be had; tells it when not. */
function isPdfThere({ nid, youtube_id = "" }: WorkoutRecord): boolean {
  if (Platform.getNetworkState()) return true;
  const courseid = CONTROLLER.getVariable("activecourseid") ?? "";
  const file = isFileAvailable(nid, youtube_id, courseid, "ebook");
  const isMissing = file?.filestatus === "Not Available" && state.USER_PRODUCT_TYPE === "hybrid";
  const isOnItsWay = isArriving(file);
  if (isMissing) alert(INTERNET_ERROR);
  else if (isOnItsWay) alert(FILE_DOWNLOAD_IN_PROGRESS);
  return !isMissing && !isOnItsWay;
}
