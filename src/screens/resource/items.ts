import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { whenTurned } from "../../core/dom";
import { logFailure } from "../../core/log";
import { withProgress } from "../../core/progress";
import type { BookRecord } from "../../core/records";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { ERROR_MESSAGE } from "../../edition/messages";
import { OBJECT_BOOK, OBJECT_SUPPORT_DOCS, OBJECT_VIDEO } from "../../edition/words";
import { getResourcePath } from "../../services/files/playback";
import { showAssessment } from "./assessment";
import { type Display, displayOf } from "./display";
import { drawPage } from "./page";
import type { ResourceOpenParams } from "./params";
import type { ResourceView } from "./resource-view";
import { showSolutionDialog } from "./solution-dialog";

type Show = (screen: ResourceView, params: ResourceOpenParams, item: BookRecord) => void | Promise<void>;

/** How this app shows an item. What is missing it can't show. */
export const SHOW: Partial<Record<Display, Show>> = {
  video: openVideo,
  book: showEbook,
  assessment: showAssessment,
  activity: showAssessment,
};

export function renderContent(screen: ResourceView, params: ResourceOpenParams): void {
  const item = itemOf(params);
  if (!item) throw new Error(`no ${params.type ?? OBJECT_VIDEO} ${params.resourceid}`);
  const show = SHOW[displayOf(item)];
  if (!show) {
    alert(ERROR_MESSAGE);
    return;
  }
  const place = {
    catid: params.catid || item.skill?.[0],
    groupid: params.groupid || item.group?.[0],
    chapterid: params.chapterid || item.module?.[0],
  };
  show(screen, { ...params, ...place }, item);
}

/** Supporting documents and books have stores of their own; some books are kept as workouts. */
function itemOf({ type, resourceid }: ResourceOpenParams): BookRecord | undefined {
  const own = type === OBJECT_SUPPORT_DOCS || type === OBJECT_BOOK ? storedRecord(type, resourceid) : undefined;
  return own ?? (type === OBJECT_SUPPORT_DOCS ? undefined : storedRecord(OBJECT_VIDEO, resourceid));
}

function openVideo(screen: ResourceView, params: ResourceOpenParams, item: BookRecord): Promise<void> | undefined {
  const { resourceid, courseid, catid, type } = params;
  const [mode, address] = params.respath ?? getResourcePath(resourceid, courseid, catid, type) ?? [];
  if (!address) throw new Error(`no source of ${resourceid}`);
  if (mode === "error") {
    alert(address);
    return undefined;
  }
  if (params.solution_embed) {
    showSolutionDialog(`<div class="player"><div class="video-player"></div></div>`);
  } else {
    state.player?.dispose();
    drawPage(screen, params, item.title);
    // The item before may have handed the page over to a quiz.
    Object.assign(CONTROLLER, { activeView: screen, activeViewName: "Resource" });
  }
  state.RESOURCE_PARAMS = params;
  const files = import("./video");
  const turned = new Promise<void>((done) => (params.solution_embed ? done() : whenTurned("landscape", done)));
  return withProgress("Loading...", async () => {
    try {
      const [{ showResource }] = await Promise.all([files, turned]);
      if (state.RESOURCE_PARAMS === params) showResource(screen, params, item, address);
    } catch (failure) {
      logFailure("showResource", failure);
      alert(ERROR_MESSAGE);
    }
  });
}

/** The book screen shows PDF documents. */
export function showEbook(
  _screen: ResourceView,
  { courseid, catid, chapterid, solution_embed, solutionDuration, updateVideoViewHistory }: ResourceOpenParams,
  item: BookRecord,
): void {
  const book = { ...item, searchcid: courseid, searchcatid: catid, searchchapterid: chapterid };
  if (!solution_embed) {
    state.player?.dispose();
    CONTROLLER.loadView("BookItem", book);
    return;
  }
  const dialog = showSolutionDialog();
  CONTROLLER.loadChildView("BookItem", (reader) => {
    // Its files may arrive after the dialog was closed.
    if (!dialog.isConnected) return;
    reader.render({ ...book, solution_embed, page: solutionDuration, updateVideoViewHistory });
  });
}
