import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { sameId } from "../../core/ids";
import { withProgress } from "../../core/progress";
import type { WorkoutRecord } from "../../core/records";
import { state } from "../../core/state";
import { disableZoom } from "../../core/zoom";
import { ERROR_MESSAGE, FILE_DOWNLOAD_IN_PROGRESS, FIRST_CONTENT_MSG, INTERNET_ERROR } from "../../edition/messages";
import { OBJECT_QUIZ, OBJECT_SUPPORT_DOCS, OBJECT_VIDEO, RESOURCE_TYPE_LINK } from "../../edition/words";
import { getSupportDocsForChapter } from "../../services/catalog/modules";
import { isFileAvailable } from "../../services/files/availability";
import { isPdf } from "../../services/files/kinds";
import { getResourcePath } from "../../services/files/playback";
import { isResourcePlayable } from "../../shell/playable";
import { isVideoViewable, workoutsOf } from "../../shell/sequence";
import { displayOf } from "./display";
import { reopenViewHistory, updateVideoViewHistory } from "./history";
import { SHOW } from "./items";
import { pauseForMessage } from "./online";
import type { ResourceOpenParams } from "./params";
import type { ResourceView } from "./resource-view";

/** Opens the next item of the module; behind the last one the screen closes. `autonext`: a video has ended. */
export function nextResource(screen: ResourceView, params: ResourceOpenParams, autonext = false): void {
  const { items, at } = place(params);
  const target = items[at + 1];
  if (at < 0) return;
  if (target) move(screen, params, target, autonext ? "end" : "next");
  else if (!autonext || isOwnVideo(items[at])) CONTROLLER.onBack();
}

export function prevResource(screen: ResourceView, params: ResourceOpenParams): void {
  const { items, at } = place(params);
  const target = items[at - 1];
  if (at < 0) return;
  if (target) {
    move(screen, params, target, "previous");
  } else {
    alert(FIRST_CONTENT_MSG);
    pauseForMessage();
  }
}

/** The module's items in order, and which of them is on screen. */
function place({ chapterid = "", type }: ResourceOpenParams): { items: WorkoutRecord[]; at: number } {
  const items = type === OBJECT_SUPPORT_DOCS ? getSupportDocsForChapter(chapterid).supportdocs : workoutsOf(chapterid);
  const active = CONTROLLER.getVariable("activeresourceid");
  return { items, at: items.findIndex(({ nid }) => sameId(nid, active)) };
}

function isOwnVideo(item: WorkoutRecord | undefined): boolean {
  return item?.type === "Video" && item.source !== RESOURCE_TYPE_LINK;
}

/** Shows another item in place of the present one. As long as anything refuses it, the present one stays as it is. */
async function move(
  screen: ResourceView,
  params: ResourceOpenParams,
  target: WorkoutRecord,
  way: "next" | "previous" | "end",
): Promise<void> {
  const display = displayOf(target, true);
  const show = SHOW[display];
  if (!show) {
    if (way !== "end") refuse(ERROR_MESSAGE);
    return;
  }
  const isVideo = display === "video";
  // A source, and a place to begin at, belong to the item that is left.
  const left = { respath: undefined, notes: undefined, bookmark: undefined };
  const next: ResourceOpenParams = { ...params, ...left, resourceid: target.nid };
  if (isVideo && next.type !== OBJECT_SUPPORT_DOCS) next.type = OBJECT_VIDEO;

  await withProgress("Loading...", async () => {
    if (!mayOpen(target, next)) {
      pauseForMessage();
      return;
    }
    if (isVideo) {
      const { resourceid, courseid, catid, type } = next;
      next.respath = getResourcePath(resourceid, courseid, catid, type);
      const [mode, address] = next.respath ?? ["error", ERROR_MESSAGE];
      if (mode === "error") {
        refuse(address);
        return;
      }
    }
    if (state.QUIZ_TIMER !== null) {
      CONTROLLER.onBack();
      return;
    }
    // The order of the module is checked against what has been seen, the present item included.
    updateVideoViewHistory();
    if (way !== "previous" && isEarlierLeft(next)) {
      reopenViewHistory();
      pauseForMessage();
      return;
    }
    disableZoom();
    state.resourceMeta = undefined;
    await show(screen, next, target);
  });
}

function refuse(message: string): void {
  alert(message);
  pauseForMessage();
}

function isEarlierLeft({ catid = "", courseid = "", chapterid = "", resourceid }: ResourceOpenParams): boolean {
  return isVideoViewable({ catid, courseid, chapterid, resourceid }) === false;
}

/** Asks the gate that fits the item; a refusal has told why. */
function mayOpen(target: WorkoutRecord, params: ResourceOpenParams): boolean {
  const { courseid = "", type } = params;
  if (displayOf(target) === "assessment") {
    return isResourcePlayable(target.url ?? "", courseid, OBJECT_QUIZ) !== false;
  }
  if (target.type === "Document" && isPdf(target)) return isPdfThere(target);
  const store = type === OBJECT_SUPPORT_DOCS ? type : OBJECT_VIDEO;
  const catid = CONTROLLER.getVariable("activecatid");
  return isResourcePlayable(target.nid, courseid, store, { catid, params }) !== false;
}

function isPdfThere({ nid, youtube_id = "" }: WorkoutRecord): boolean {
  if (Platform.getNetworkState()) return true;
  const courseid = CONTROLLER.getVariable("activecourseid") ?? "";
  const file = isFileAvailable(nid, youtube_id, courseid, "ebook");
  const isMissing = file?.filestatus === "Not Available" && state.USER_PRODUCT_TYPE === "hybrid";
  const isOnItsWay = file?.filestatus === "In Progress" && file.version !== "old";
  if (isMissing) alert(INTERNET_ERROR);
  else if (isOnItsWay) alert(FILE_DOWNLOAD_IN_PROGRESS);
  return !isMissing && !isOnItsWay;
}
