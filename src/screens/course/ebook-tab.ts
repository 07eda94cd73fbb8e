import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import type { BookRecord } from "../../core/records";
import { state } from "../../core/state";
import { FILE_NOT_AVAILABLE } from "../../edition/messages";
import { OBJECT_BOOK } from "../../edition/words";
import type { Id } from "../../host/contract";
import { getEbooksForCourse } from "../../services/catalog/subskills";
import { checkResourceDownloadStatus, DOWNLOADED, isFileAvailable } from "../../services/files/availability";
import { versionOf } from "../../services/files/kinds";
import { lacksNetwork, type SubskillPlace } from "./opening";
import { asksForCard, tellNone } from "./tabs";

/**
 * The e-books tab lists the books; a single one that can be read opens at once. `wanted` asks for the list or the first
 * book in any case. `select` makes room for the tab.
 */
export function onEbookClick(place: SubskillPlace, select: () => void, wanted?: "list" | "book"): void {
  const { courseid } = place;
  const { book: books } = getEbooksForCourse(courseid);
  if (lacksNetwork()) alert("Internet is required to view ebooks");
  else if (books.length === 0) tellNone("eBooks");
  else if (asksForCard(place)) return;
  else if (wanted === "list" || (!wanted && (books.length > 1 || !isAtHand(books[0])))) {
    select();
    CONTROLLER.loadView("EbookList", courseid);
  } else if (state.USER_PRODUCT_TYPE === "offline" && fileOfBook(books[0], courseid)?.filestatus !== "Available") {
    alert(FILE_NOT_AVAILABLE);
  } else {
    select();
    showEbook(books[0], courseid);
  }
}

function isAtHand({ nid }: BookRecord): boolean {
  return state.USER_PRODUCT_TYPE === "online" || checkResourceDownloadStatus(nid, OBJECT_BOOK) === DOWNLOADED;
}

export function fileOfBook(book: BookRecord, courseid: Id): ReturnType<typeof isFileAvailable> {
  return isFileAvailable(book.nid, versionOf(book), courseid, "ebook");
}

/** Books are no workouts: reading them isn't recorded. */
export function showEbook(book: BookRecord, courseid: Id): void {
  CONTROLLER.loadView("BookItem", { ...book, courseid, updateVideoViewHistory: "false" });
}
