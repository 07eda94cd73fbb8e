import "./templates/nativepdfview.hbs";
import "./reader.css";
import { withQuery } from "../../core/address";
import { CONTROLLER } from "../../core/controller";
import { rebuildSkeleton, whenTurned } from "../../core/dom";
import type { WorkoutRecord } from "../../core/records";
import { disableZoom, enableZoom } from "../../core/zoom";
import type { Id } from "../../host/contract";
import { isFileAvailable } from "../../services/files/availability";
import { versionOf } from "../../services/files/kinds";
import { documentPath } from "../../services/files/playback";
import { getResourcePathFromUrl } from "../../services/files/portal-files";
import { platformView } from "../../shell/platform-view";
import { openViewHistory, updateVideoViewHistory } from "../resource/history";
import { openOrigin } from "../resource/leave";

/** What the reader is opened with: the document's record, and where it was chosen. */
export interface BookOpenParams extends WorkoutRecord {
  /** "link": the document lies at `path`. */
  pdftype?: string;
  path?: string;
  courseid?: Id;
  chapterid?: Id;
  /** Sub-skill, skill and module for an opening that knows no others. */
  searchcid?: Id;
  searchcatid?: Id;
  searchchapterid?: Id;
  /** Page to open at. */
  page?: Id;
  /** The document shows a question's solution above the quiz. */
  solution_embed?: boolean;
  /** "false": this opening isn't recorded. */
  updateVideoViewHistory?: string;
}

/** A PDF over the whole page. */
export class BookItemView extends platformView<BookOpenParams> {
  override render(book: BookOpenParams): void {
    const { title, page = "" } = book;
    const address = withQuery("pdfviewer.html", { serverurl: sourceOf(book), doctitle: title, page });
    const frame = { title, address };
    Platform.setDeviceOrientation("remove");
    enableZoom();
    if (book.solution_embed) {
      this.renderTemplate("nativepdfview", frame, "#solution_embed_wrapper", true);
    } else {
      rebuildSkeleton();
      this.renderTemplate("nativepdfview", frame, "#content_wrapper", true);
    }
    noteOpening(book);
    Client.closeProgressBar();
  }

  override leave(): void {
    disableZoom();
    updateVideoViewHistory();
  }

  override onBack(): void {
    whenTurned("portrait", () => {
      this.leave();
      openOrigin();
    });
  }
}

/** The address of the document's file: the phone's copy, or the portal's while there is a network and no copy. */
function sourceOf(book: BookOpenParams): string {
  if (book.pdftype === "link") return book.path ?? "";
  const courseid = CONTROLLER.getVariable("activecourseid") ?? "";
  const file = isFileAvailable(book.nid, versionOf(book), courseid, "ebook");
  const isStored = file && (file.filestatus === "Available" || !Platform.getNetworkState());
  CONTROLLER.setVariable("resourcevvhmode", isStored ? 0 : 1);
  if (isStored) return `${Platform.getLocalServerPath()}/${documentPath(book, file)}`;
  return getResourcePathFromUrl(book.nid, "pdf", courseid) ?? "";
}

function noteOpening(book: BookOpenParams): void {
  const params = {
    resourceid: book.nid,
    courseid: book.courseid || book.searchcid || "",
    groupid: CONTROLLER.getVariable("activegroupid"),
    catid: CONTROLLER.getVariable("activecatid") || book.searchcatid || "",
    chapterid: book.chapterid || book.module?.[0] || book.searchchapterid || "",
    updateVideoViewHistory: book.updateVideoViewHistory,
  };
  openViewHistory(params, 1, 1);
}
