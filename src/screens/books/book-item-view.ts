import "./templates/nativepdfview.hbs";
import "./reader.css";
import { withQuery } from "../../core/address";
import { CONTROLLER } from "../../core/controller";
import { byId, rebuildSkeleton } from "../../core/dom";
import type { WorkoutRecord } from "../../core/records";
import { leaveUpright } from "../../core/session";
import { state } from "../../core/state";
import { disableZoom, enableZoom } from "../../core/zoom";
import { OBJECT_SERVER_DOMAIN, OBJECT_VIDEOS_DOMAIN } from "../../edition/addresses";
import { switches } from "../../edition/switches";
import { DOCUMENT_FORMAT, OBJECT_BOOK } from "../../edition/words";
import type { FileStatus, Id, Numeric } from "../../host/contract";
import { ownPlaceInModule } from "../../services/catalog/place";
import { isFileAvailable } from "../../services/files/availability";
import { versionOf } from "../../services/files/kinds";
import { showUserSubscriptionError } from "../../shell/download-dialogs";
import { platformView } from "../../shell/platform-view";
import { openViewHistory, updateVideoViewHistory } from "../resource/history";
import { openOrigin } from "../resource/leave";
import { updateTask } from "../resource/task";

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
  page?: Numeric;
  /** The document shows a question's solution above the quiz. */
  solution_embed?: boolean;
  /** "false": this opening isn't recorded. */
  updateVideoViewHistory?: string;
  /** "task": opened from a list of tasks; the task is done by opening it while its status is 0. */
  mode?: "task";
  task_id?: Id;
  task_status?: Numeric;
}

/** A PDF, or a document that the portal has converted into pages, over the whole page. */
export class BookItemView extends platformView<BookOpenParams> {
  override render(book: BookOpenParams): void {
    const { title, mode, task_id: taskid, task_status } = book;
    if (switches.GA_ENABLED === "true") Platform.trackScreen(`${OBJECT_BOOK}-${title}`);
    const frame = { title, address: viewerOf(book) };
    Platform.setDeviceOrientation("remove");
    enableZoom();
    if (book.solution_embed) {
      this.renderTemplate("nativepdfview", frame, "#solution_embed_wrapper", true);
    } else {
      rebuildSkeleton();
      this.renderTemplate("nativepdfview", frame, "#content_wrapper", true);
    }
    byId("ebookview-frame")?.addEventListener("unsubscribed", () => {
      disableZoom();
      showUserSubscriptionError();
    });
    noteOpening(book);
    Client.closeProgressBar();
    updateTask({ mode, taskid, task_status });
  }

  override leave(): void {
    disableZoom();
    updateVideoViewHistory();
  }

  override onBack(): void {
    leaveUpright(openOrigin);
  }
}

/** The page that shows the document: from the phone's copy, or from the portal while there is a network and no copy. */
function viewerOf(book: BookOpenParams): string {
  const { nid, pdftype, courseid = "", page = "" } = book;
  if (pdftype === "link") return withQuery("pdfviewer.html", { pdftype, serverurl: book.path ?? "" });
  const file = isFileAvailable(nid, versionOf(book), CONTROLLER.getVariable("activecourseid") ?? "", "ebook");
  const isStored = file?.filestatus === "Available" || !Platform.getNetworkState();
  const phone = Platform.getLocalServerPath();
  const videosdomain = isStored ? phone : OBJECT_VIDEOS_DOMAIN;
  const value = isStored && file?.version === "old" ? file.youtubeid : versionOf(book);
  CONTROLLER.setVariable("resourcevvhmode", isStored ? 0 : 1);
  const source = {
    uid: state.OBJECT_USER_ID,
    nid,
    totalpages: book.duration ?? "",
    serverurl: isStored ? phone : OBJECT_SERVER_DOMAIN,
    value,
    nstatus: isStored ? "offline" : "online",
  };
  return file && isConverted(file)
    ? withQuery("showpdf.html", { ...source, courseid, page, doctitle: book.title, videosdomain })
    : withQuery("pdfviewer.html", { ...source, videosdomain, courseid, page, youtube_id: value });
}

/** Of a file that isn't on the phone any type tells that the portal has it in pages. */
function isConverted({ type, filestatus }: FileStatus): boolean {
  return type === "text/html" || (!!type && filestatus === "Not Available" && DOCUMENT_FORMAT !== "native");
}

function noteOpening(book: BookOpenParams): void {
  const params = {
    resourceid: book.nid,
    courseid: book.courseid || book.searchcid || "",
    groupid: CONTROLLER.getVariable("activegroupid"),
    catid: CONTROLLER.getVariable("activecatid") || book.searchcatid || "",
    chapterid: book.chapterid || ownPlaceInModule(book).chapterid || book.searchchapterid || "",
    updateVideoViewHistory: book.updateVideoViewHistory,
  };
  openViewHistory(params, 1, 1);
}
