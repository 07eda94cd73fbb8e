/*
 * Lists a sub-skill's e-books in the panel and decides at a tap whether a book opens, is offered
 * for download or is refused with a message. Rows and books are matched by position. The download
 * button has its own handler and doesn't pass through the opening logic here.
 */
import "./templates/listebooks.hbs";
import "../../widgets/workout-row";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { all, whenTapped } from "../../core/dom";
import { withProgress } from "../../core/progress";
import type { BookRecord } from "../../core/records";
import { state } from "../../core/state";
import { FILE_DOWNLOAD_IN_PROGRESS, FILE_NOT_AVAILABLE_AND_DOWNLOAD, INTERNET_ERROR } from "../../edition/messages";
import { OBJECT_BOOK } from "../../edition/words";
import type { Id } from "../../host/contract";
import { getEbooksForCourse } from "../../services/catalog/subskills";
import { isArriving } from "../../services/files/availability";
import { checkDownloadStatus } from "../../services/files/buttons";
import { showsDownloadStates } from "../../services/files/sd-cards";
import { showDownloadDialog } from "../../shell/download-dialogs";
import { PANEL, PanelView } from "../../shell/panel-view";
import { isResourcePlayable } from "../../shell/playable";
import { bindDownloadEbookClick } from "./downloads";
import { fileOfBook, showEbook } from "./ebook-tab";

/** The e-books of a sub-skill, below its tabs. */
export class EbookListView extends PanelView<Id> {
  override renderContent(courseid: Id): void {
    const { book: books } = getEbooksForCourse(courseid);
    const place = { type: OBJECT_BOOK, courseid, catid: CONTROLLER.getVariable("activecatid") };
    const show_download_icon = showsDownloadStates();
    // Numbered copies go to the template, while the handlers below get the original records.
    const book = books.map((record, index) => ({ ...record, number: index + 1, show_download_icon }));
    this.renderTemplate("listebooks", { book }, PANEL, true);
    for (const [index, row] of all(".ebook_detail_wrapper").entries()) {
      // Relies on the template drawing one row for each book, in the order of the list.
      whenTapped(".row", () => openBook(books[index], courseid, place.catid), row);
      bindDownloadEbookClick(row, books[index], place);
    }
    if (show_download_icon) checkDownloadStatus(books, OBJECT_BOOK, courseid);
  }
}

function openBook(book: BookRecord, courseid: Id, catid?: Id): void {
  const file = fileOfBook(book, courseid);
  // Without a file entry this is false, so such a book isn't treated as missing.
  const isMissing = file?.filestatus === "Not Available";
  const product = state.USER_PRODUCT_TYPE;
  // This is the kind of product, not the state of the network: such a phone is offered the
  // download even while connected.
  if (isMissing && product === "offline") {
    showDownloadDialog(FILE_NOT_AVAILABLE_AND_DOWNLOAD, book, { type: OBJECT_BOOK, courseid });
  } else if (isArriving(file)) {
    alert(FILE_DOWNLOAD_IN_PROGRESS);
  } else if (!isMissing) {
    // A book that is neither missing nor arriving opens without asking for a network or whether it
    // may be played.
    showEbook(book, courseid);
  } else if (Platform.getNetworkState()) {
    withProgress("Loading...", () => {
      // Only an exact false keeps the book closed.
      if (isResourcePlayable(book.nid, courseid, OBJECT_BOOK, { catid }) !== false) showEbook(book, courseid);
    });
  } else {
    alert(INTERNET_ERROR);
  }
}
