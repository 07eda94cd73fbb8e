/*
 * Shows documents as text in the page, as a link to a file for another app, or in the book screen.
 * The first two share one function that draws their template, notes the view and returns the link.
 * A book replaces the whole screen, or opens in a dialog when it is the solution to a question.
 */
import "./templates/inlinehtml.hbs";
import "./templates/document_filetype_notpdf.hbs";
import { CONTROLLER } from "../../core/controller";
import { whenTapped } from "../../core/dom";
import type { BookRecord, WorkoutRecord } from "../../core/records";
import { state } from "../../core/state";
import { renderTemplate } from "../../core/templates";
import { openViewHistory } from "./history";
import { openPlace } from "./page";
import type { ResourceOpenParams } from "./params";
import type { ResourceView } from "./resource-view";
import { showSolutionDialog } from "./solution-dialog";
import { takeSource } from "./source";
import { updateTask } from "./task";

/** The record's own text. A link that reads as an address leads there; any other where it points. */
export function showInlineHtmlContent(screen: ResourceView, params: ResourceOpenParams, item: WorkoutRecord): void {
  showUpright(screen, params, item, "inlinehtml");
  whenTapped(".inline_html_content a", ({ textContent }, event) => {
    const text = textContent?.trim() ?? "";
    // The whole text must be one address. With a space in it, or empty, the link keeps its usual
    // behaviour.
    if (!/^https?:\/\/\S+$/i.test(text)) return;
    // Otherwise the link's own target would be followed as well.
    event.preventDefault();
    Platform.openBrowser(text);
  });
}

/** Another app shows the file: the browser finds it. */
export function showDocumentofTypeNotPdf(screen: ResourceView, params: ResourceOpenParams, item: WorkoutRecord): void {
  const link = showUpright(screen, params, item, "document_filetype_notpdf");
  whenTapped(".document_content_link", () => Platform.openBrowser(link));
}

function showUpright(screen: ResourceView, params: ResourceOpenParams, item: WorkoutRecord, template: string): string {
  const wrapper = openPlace(screen, params, item.title);
  if (!params.solution_embed) Platform.setDeviceOrientation("portrait");
  // Asked for once and returned, so that the link drawn and the one opened on a tap are the same.
  const link = takeSource(params);
  renderTemplate(template, { ...item, link }, wrapper, true);
  // One of one: a document has no length, so opening it counts as seen.
  openViewHistory(params, 1, 1);
  updateTask(params);
  return link;
}

/** The book screen shows PDF documents. */
export function showEbook(_screen: ResourceView, params: ResourceOpenParams, item: BookRecord): void {
  const { courseid, catid, chapterid, solution_embed, solutionDuration, updateVideoViewHistory } = params;
  const book = { ...item, searchcid: courseid, searchcatid: catid, searchchapterid: chapterid };
  if (!solution_embed) {
    state.player?.dispose();
    CONTROLLER.loadView("BookItem", book);
    updateTask(params);
    return;
  }
  const dialog = showSolutionDialog();
  // The last function tells whether the dialog is still in the document, as it may be closed
  // before the book is ready. For a book, solutionDuration is a page, while for a video it's a
  // time.
  CONTROLLER.loadChildView(
    "BookItem",
    (reader) => reader.render({ ...book, solution_embed, page: solutionDuration, updateVideoViewHistory }),
    () => dialog.isConnected,
  );
}
