/*
 * Answers the Course Info tab in one of two ways, depending on the stored description. Ordinary
 * text replaces the rows in the panel, while a framed PDF goes to the BookItem reader inside a
 * dialog and leaves the panel as it was.
 */
import "./templates/course_info.hbs";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { hide } from "../../core/dom";
import { storedRecord } from "../../core/store";
import { renderTemplate } from "../../core/templates";
import { INTERNET_ERROR } from "../../edition/messages";
import { OBJECT_CATEGORY } from "../../edition/words";
import type { Id } from "../../host/contract";
import { setTabStyles } from "../../widgets/tab-strip";
import { showSolutionDialog } from "../resource/solution-dialog";

/** Shows the skill's description in place of its sub-skills. A PDF that it frames opens in the reader instead. */
export function onCourseInfoClick(catid: Id): void {
  // Without a stored record both are empty, and the panel shows an empty description.
  const { title = "", description = "" } = storedRecord(OBJECT_CATEGORY, catid) ?? {};
  const framed = /<iframe\b[^>]*?\ssrc="(http:\/\/[^"]*)"/.exec(description)?.[1];
  // Also true when no frame matched, as `framed` is undefined then.
  if (!framed?.includes(".pdf")) {
    setTabStyles("course_info");
    hide("#video_image_place");
    renderTemplate("course_info", { description }, "#category_content_wrapper", true);
  } else if (Platform.getNetworkState()) {
    // The address comes from markup: "a.pdf?x=1&amp;y=2" must become "a.pdf?x=1&y=2" before it is
    // loaded.
    showCourseInfoDialog(title, framed.replaceAll("&amp;", "&"));
  } else {
    alert(INTERNET_ERROR);
  }
}

function showCourseInfoDialog(title: string, path: string): void {
  const dialog = showSolutionDialog();
  const book = { nid: "", title, type: "Document" as const, pdftype: "link", path };
  CONTROLLER.loadChildView(
    "BookItem",
    (reader) => reader.render({ ...book, solution_embed: true, updateVideoViewHistory: "false" }),
    () => dialog.isConnected,
  );
}
