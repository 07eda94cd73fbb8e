/*
 * Opens an item: finds its record, completes its place in the course, finds its source and passes
 * them to the function for its kind of display. When the source can't be had, a message ends the
 * opening before the item is drawn. Videos are handled here, and their code is loaded only when
 * one is opened. The shared RESOURCE_PARAMS holds the opening that counts, so that a late step can
 * tell whether it is still wanted.
 */
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { whenTurned } from "../../core/dom";
import { guarded, logFailure } from "../../core/log";
import { withProgress } from "../../core/progress";
import type { BookRecord } from "../../core/records";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { ERROR_MESSAGE } from "../../edition/messages";
import { switches } from "../../edition/switches";
import { OBJECT_BOOK, OBJECT_SUPPORT_DOCS, OBJECT_VIDEO } from "../../edition/words";
import { ownPlaceInModule } from "../../services/catalog/place";
import { showAssessment, showFlash, showTestCollection } from "./assessment";
import { type Display, displayOf, isForNewTab } from "./display";
import { showDocumentofTypeNotPdf, showEbook, showInlineHtmlContent } from "./documents";
import { showAssignment, showHTML, showSCORMResource } from "./frames";
import { onBack } from "./leave";
import { drawPage, hideNxtPrvForSingleContent } from "./page";
import type { ResourceOpenParams } from "./params";
import type { ResourceView } from "./resource-view";
import { showSolutionDialog } from "./solution-dialog";
import { findSource, takeSource } from "./source";
import { updateTask } from "./task";

/** `params.respath` holds the item's source. */
type Show = (screen: ResourceView, params: ResourceOpenParams, item: BookRecord) => void | Promise<void>;

/**
 * The type asks for an entry for each Display, so a new kind without one doesn't compile.
 */
export const SHOW: Record<Display, Show> = {
  video: openVideo,
  book: showEbook,
  file: showDocumentofTypeNotPdf,
  page: showInlineHtmlContent,
  webpage: showHTML,
  package: showSCORMResource,
  assignment: showAssignment,
  assessment: showAssessment,
  activity: showFlash,
  collection: showTestCollection,
};

export function renderContent(screen: ResourceView, given: ResourceOpenParams): void {
  const item = itemOf(given);
  if (!item) throw new Error(`no ${given.type ?? OBJECT_VIDEO} ${given.resourceid}`);
  addToGoogleAnalytics(item.title);
  // What a notification has opened before is over. The lists of workouts say so themselves.
  if (given.mode === "task") CONTROLLER.setVariable("notificationType", "");
  const display = displayOf(item);
  // What the caller gave comes first, and the item's own place fills the gaps. An empty string
  // counts as a gap too.
  const { catid, groupid, chapterid } = ownPlaceInModule(item, given);
  const params = {
    ...given,
    catid: given.catid || catid,
    groupid: given.groupid || groupid,
    chapterid: given.chapterid || chapterid,
  };
  // A source that was given is kept. The object is a copy, so the caller's isn't changed, and it
  // is this copy that later checks compare by identity.
  params.respath ??= findSource(display, item, params);
  if (params.respath[0] === "error") {
    alert(params.respath[1]);
    stayBehind();
    return;
  }
  SHOW[display](screen, params, item);
  // The browser shows the link, so there is no page to stay on. This must follow the call above,
  // which notes the view that leaving closes.
  if (isForNewTab(item) && !params.solution_embed) onBack();
}

/** The screen that has asked for the item is still the one to be seen: Back is its own. */
function stayBehind(): void {
  const { activeView, activeViewName } = CONTROLLER;
  // The view is taken now but activated after the running code has ended, so it replaces whatever
  // that code makes active in the meantime.
  if (activeView) queueMicrotask(() => CONTROLLER.activate(activeViewName, activeView));
}

export function addToGoogleAnalytics(title: string): void {
  if (switches.GA_ENABLED !== "true") return;
  guarded("addToGoogleAnalytics", () => Platform.trackScreen(`${OBJECT_VIDEO}-${title}`));
}

/** Supporting documents and books have stores of their own; some books are kept as workouts. */
function itemOf({ type, resourceid }: ResourceOpenParams): BookRecord | undefined {
  // A book that isn't in its own store is looked for among the workouts, but a missing supporting
  // document stays missing.
  const own = type === OBJECT_SUPPORT_DOCS || type === OBJECT_BOOK ? storedRecord(type, resourceid) : undefined;
  return own ?? (type === OBJECT_SUPPORT_DOCS ? undefined : storedRecord(OBJECT_VIDEO, resourceid));
}

function openVideo(screen: ResourceView, params: ResourceOpenParams, item: BookRecord): Promise<void> {
  if (params.solution_embed) {
    showSolutionDialog(`<div class="player"><div class="video-player"></div></div>`);
    // A solution draws no page, so it registers itself here. Without this the check after loading
    // would drop it.
    state.RESOURCE_PARAMS = params;
  } else {
    drawPage(screen, params, item.title);
    hideNxtPrvForSingleContent();
  }
  // Started before the turn is awaited, so that loading and turning overlap.
  const files = import("./video");
  // A solution doesn't turn the phone and is ready at once.
  const turned = new Promise<void>((done) => (params.solution_embed ? done() : whenTurned("landscape", done)));
  return withProgress("Loading...", async () => {
    try {
      const [{ showResource }] = await Promise.all([files, turned]);
      // Another item may have been opened during the wait, and this video must not appear over it.
      if (state.RESOURCE_PARAMS !== params) return;
      showResource(screen, params, item, takeSource(params));
      updateTask(params);
    } catch (failure) {
      // A failed import also ends here, so the student gets a message and the returned promise
      // isn't rejected by it.
      logFailure("showResource", failure);
      alert(ERROR_MESSAGE);
    }
  });
}
