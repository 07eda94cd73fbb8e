/*
 * Lists the documents of a sub-skill's modules and opens the one that is tapped. Modules without
 * documents are dropped, the others are numbered and rendered, and the rows are then bound by
 * position to a flat list in the same order. A tap goes one of two ways: a PDF that isn't streamed
 * is checked for its file and shown as a book, anything else has to be admitted to the "Resource"
 * screen. The untouched record travels beside the row's display data because opening and download
 * states need it.
 */
import "./templates/supportdocs.hbs";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { all, whenTapped } from "../../core/dom";
import { withProgress } from "../../core/progress";
import type { WorkoutRecord } from "../../core/records";
import { state } from "../../core/state";
import { FILE_DOWNLOAD_IN_PROGRESS, FILE_NOT_AVAILABLE_AND_DOWNLOAD, INTERNET_ERROR } from "../../edition/messages";
import { switches } from "../../edition/switches";
import { OBJECT_SUPPORT_DOCS } from "../../edition/words";
import type { Id } from "../../host/contract";
import { activeGroup } from "../../services/catalog/groups";
import { getSupportDocsForChapter } from "../../services/catalog/modules";
import { getChaptersForCourse } from "../../services/catalog/subskills";
import { checkDownloadStatus } from "../../services/files/buttons";
import { viewedItems } from "../../services/files/history";
import { isPdf, isStreamed } from "../../services/files/kinds";
import { isUsable } from "../../services/files/playback";
import { showsDownloadStates } from "../../services/files/sd-cards";
import { admit } from "../../shell/assessment";
import { showDownloadDialog } from "../../shell/download-dialogs";
import { PANEL, PanelView } from "../../shell/panel-view";
import { whileDimmed, workoutRow } from "../../widgets/workout-row";
import { bindDownloadResourceClick, offersDownloads } from "./downloads";
import { fileOfBook } from "./ebook-tab";
import { lacksNetwork, type WorkoutPlace } from "./opening";
import { withSeenState } from "./workouts";

/** The documents tab: what the modules of a sub-skill offer beside their workouts. No order or schedule holds for it. */
export class SupportDocsListView extends PanelView {
  override renderContent(): void {
    const courseid = CONTROLLER.getVariable("activecourseid") ?? "";
    const catid = CONTROLLER.getVariable("activecatid") ?? "";
    const groupid = activeGroup();
    const learningunit = modulesWithDocuments(courseid);
    // Returning before the rendering leaves the panel as it was.
    if (learningunit.length === 0) {
      alert("There are no Support Docs with content");
      return;
    }
    const show_download_icon = switches.ALLOW_WORKOUT_DOWNLOAD === "true" && offersDownloads();
    this.renderTemplate("supportdocs", { learningunit, show_download_icon }, PANEL, true);

    // Flattened in the order in which the template draws, so that the row at an index belongs to
    // the document at that index. With two documents in the first module, row 2 is the first
    // document of the second.
    const listed = learningunit.flatMap(({ nid, supportdocs }) =>
      supportdocs.map((item) => ({ chapterid: nid, item })),
    );
    for (const [index, row] of all(`${PANEL} .item_row`).entries()) {
      const { chapterid, item } = listed[index];
      const place = { catid, groupid, courseid, chapterid, resourceid: item.nid, type: OBJECT_SUPPORT_DOCS };
      bindResourceClick(row, item.record, place);
      // No condition is passed, unlike in the list of workouts, since no schedule holds here.
      bindDownloadResourceClick(row, place);
    }
    const records = listed.map(({ item }) => item.record);
    if (showsDownloadStates()) checkDownloadStatus(records, OBJECT_SUPPORT_DOCS, courseid);
  }
}

/** Each is numbered by its sub-skill, or else by its own place among all modules, and by its place among these. */
function modulesWithDocuments(courseid: Id) {
  // The first part of the number is the same for all modules if the sub-skill has one. Otherwise
  // it is the module's place before the filter, while the second part counts after it. If only the
  // first and third of three modules have documents, they become 1.1 and 3.2; in sub-skill 5 they
  // would be 5.1 and 5.2.
  const subskillNumber = state.COURSE_INDEX || state.COURSE_INDEX_MAP[courseid]?.offset;
  return (getChaptersForCourse(courseid)?.module ?? [])
    .map(({ nid, title }, index) => {
      const records = getSupportDocsForChapter(nid).supportdocs;
      const seen = withSeenState(records, viewedItems(nid, "chapter", OBJECT_SUPPORT_DOCS));
      // `records[at]` relies on `withSeenState` keeping the length and order of the records.
      const supportdocs = seen.map((item, at) => ({ ...workoutRow(item), record: records[at] }));
      return { nid, title, supportdocs, courseoffset: subskillNumber ?? index + 1 };
    })
    .filter(({ supportdocs }) => supportdocs.length > 0)
    .map((module, index) => ({ ...module, number: `${module.courseoffset}.${index + 1}` }));
}

function bindResourceClick(row: HTMLElement, item: WorkoutRecord, place: WorkoutPlace): void {
  const open = () => withProgress("Loading...", () => openDocument(item, place));
  whenTapped(".resource_row", () => whileDimmed(row, open), row);
}

function openDocument(item: WorkoutRecord, place: WorkoutPlace): void {
  const { chapterid, courseid } = place;
  // Documents don't go through `passesGates`, so the module is noted here.
  CONTROLLER.setVariables({ activechapterid: chapterid, notificationType: "" });
  if (!isStreamed(item) && isPdf(item)) {
    if (isReadable(item, courseid)) CONTROLLER.loadView("BookItem", { ...item, courseid, chapterid });
    return;
  }
  const opening = admitted(item, place);
  // "false" keeps streamed documents out of the history, so they don't become seen; for others the
  // key is present but undefined.
  const updateVideoViewHistory = isStreamed(item) ? "false" : undefined;
  if (opening) CONTROLLER.loadView("Resource", { ...opening, updateVideoViewHistory });
}

/**
 * A "Document" needs the network here whatever the product. Other types are stopped only if the
 * user streams everything; the rest is left to `admit`.
 */
function admitted(item: WorkoutRecord, place: WorkoutPlace): ReturnType<typeof admit> {
  const isRemote = item.type === "Document" && !Platform.getNetworkState();
  if (!isRemote && !lacksNetwork()) return admit(item, place);
  alert(INTERNET_ERROR);
  return undefined;
}

/** Whether a PDF is on the phone or can be had; tells it when not. */
function isReadable(item: WorkoutRecord, courseid: Id): boolean {
  const file = fileOfBook(item, courseid);
  // No information about the file counts as readable, just like a usable file.
  if (!file || isUsable(file)) return true;
  const isMissing = file.filestatus === "Not Available";
  if (isMissing && state.USER_PRODUCT_TYPE === "offline") {
    showDownloadDialog(FILE_NOT_AVAILABLE_AND_DOWNLOAD, item, { type: OBJECT_SUPPORT_DOCS, courseid });
    return false;
  }
  // With a network a missing or unfinished file is no obstacle. Without one, the message depends
  // on which it is: missing asks for the internet, any other unusable state means that it is still
  // arriving.
  if (Platform.getNetworkState()) return true;
  alert(isMissing ? INTERNET_ERROR : FILE_DOWNLOAD_IN_PROGRESS);
  return false;
}
