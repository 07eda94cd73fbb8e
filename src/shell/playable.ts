import { CONTROLLER } from "../core/controller";
import { alert } from "../core/dialogs";
import { logFailure } from "../core/log";
import type { ActivityRecord } from "../core/records";
import type { ParamsOf } from "../core/screens";
import { onAccessDenied } from "../core/session";
import { state } from "../core/state";
import { storedRecord } from "../core/store";
import {
  FILE_DOWNLOAD_IN_PROGRESS,
  FILE_NOT_AVAILABLE_AND_DOWNLOAD,
  FILE_NOT_AVALABLE_FOR_DOWNLOAD,
  INTERNET_ERROR,
  RESOURCE_ERROR,
  UNSUBSCRIBED_RESOURCE_MESSAGE,
} from "../edition/messages";
import { switches } from "../edition/switches";
import {
  ISAVAILABLE_HTML_TYPE,
  OBJECT_BOOK,
  OBJECT_CONTENT,
  OBJECT_QUIZ,
  OBJECT_SUPPORT_DOCS,
  OBJECT_VIDEO,
  RESOURCE_TYPE_ASSIGNMENT,
} from "../edition/words";
import type { FileStatus, Id } from "../host/contract";
import { contentAvailable, isArriving, isFileAvailable } from "../services/files/availability";
import { type Item, isPackage, isPage, isPdf, versionOf } from "../services/files/kinds";
import { getResourcePath } from "../services/files/playback";
import { getResourceStatus } from "../services/files/portal-files";
import { renewsOutsideSignIn } from "../services/user/outside-signin";
import { loginRedirect } from "../services/user/session";
import { showDownloadDialog, showUserSubscriptionError } from "./download-dialogs";
import { callAccessDenied } from "./signout";

/** What an item is asked for. */
interface Purpose {
  /** The skill in which it was chosen. */
  catid?: Id;
  /** The caller is about to show it with these parameters. */
  params?: ParamsOf<"UnsubscribedResource">;
  /** It is to be downloaded, not opened. */
  isDownload?: boolean;
  /** "book": its record is kept under the store type "content". */
  contenttype_ebook?: string;
}

interface Opening extends Purpose {
  item: Item;
  type: string;
  courseid: Id;
}

/**
 * Whether an item may be opened or downloaded now: false after telling why not. `type` is its store type, "workout" for
 * everything in a module.
 */
export function isResourcePlayable(
  resourceid: Id,
  courseid: Id,
  type: string,
  purpose: Purpose = {},
): boolean | undefined {
  try {
    return mayOpen({
      item: recordOf(resourceid, purpose.contenttype_ebook === OBJECT_BOOK ? OBJECT_CONTENT : type),
      type,
      courseid,
      ...purpose,
    });
  } catch (failure) {
    Client.closeProgressBar();
    logFailure("isResourcePlayable", failure);
    return undefined;
  }
}

/** Documents of a module are asked for as books too. */
function recordOf(nid: Id, type: string): Item {
  const stores = [OBJECT_QUIZ, OBJECT_BOOK, OBJECT_SUPPORT_DOCS, OBJECT_CONTENT] as const;
  const store = stores.find((name) => name === type);
  const record = (store && storedRecord(store, nid)) ?? storedRecord(OBJECT_VIDEO, nid);
  if (!record) throw new Error(`no ${type} ${nid}`);
  return record;
}

function mayOpen(opening: Opening): boolean {
  const { item, type } = opening;
  if (state.USER_PRODUCT_TYPE === "online") return checkResourceStatus(opening);

  const kind = item.type;
  if (isPage(kind) || isPackage(kind) || kind === RESOURCE_TYPE_ASSIGNMENT) {
    if (isPage(kind) && !Platform.getNetworkState()) return true;
    const file = contentAvailable(item.nid, versionOf(item), ISAVAILABLE_HTML_TYPE, state.USER_PRODUCT_TYPE);
    return known(file).filestatus !== "Not Available" || checkResourceStatus(opening);
  }
  // All of these need a file or the portal.
  kind satisfies "Video" | "Document" | "Assessment" | "Flash" | "Test Collection" | ActivityRecord["type"];
  if (type === OBJECT_VIDEO || kind === "Video") return isWorkoutPlayable(opening);
  if (type === OBJECT_QUIZ) return fileAllows(opening, "quiz");
  if (type !== OBJECT_BOOK && kind === "Document") return true;
  return "filetype" in item && isPdf(item) ? fileAllows(opening, "ebook") : checkResourceStatus(opening);
}

function isWorkoutPlayable(opening: Opening): boolean {
  const { item, type, courseid, catid } = opening;
  const [mode] = known(getResourcePath(item.nid, courseid, catid, type));
  const isHybrid = state.USER_PRODUCT_TYPE === "hybrid";
  if (mode === "online" && isHybrid) return checkResourceStatus(opening);
  if (mode !== "error") return true;

  if (isHybrid && !Platform.getNetworkState()) {
    alert(INTERNET_ERROR);
    return false;
  }
  const file = known(isFileAvailable(item.nid, versionOf(item), courseid, "video", catid));
  if (file.filestatus === "Not Available") {
    showDownloadDialog(FILE_NOT_AVAILABLE_AND_DOWNLOAD, item, { type, courseid });
  } else if (isOnItsWay(file)) {
    alert(FILE_DOWNLOAD_IN_PROGRESS);
  }
  return false;
}

/** Activities and PDF books: a file on the phone opens, else the portal is asked. */
function fileAllows(opening: Opening, kind: "quiz" | "ebook"): boolean {
  const file = known(isFileAvailable(opening.item.nid, versionOf(opening.item), opening.courseid, kind));
  const isHybrid = state.USER_PRODUCT_TYPE === "hybrid";
  if (file.filestatus === "Available") return true;
  if (isHybrid && Platform.getNetworkState()) return checkResourceStatus(opening);
  if (isHybrid && file.filestatus === "Not Available") {
    alert(INTERNET_ERROR);
    return false;
  }
  if (isOnItsWay(file)) {
    alert(FILE_DOWNLOAD_IN_PROGRESS);
    return false;
  }
  return true;
}

/** Nothing can be shown of it before it has arrived. An earlier version can. */
export function isOnItsWay(file: FileStatus): boolean {
  return isArriving(file) && !Platform.getNetworkState();
}

function known<T>(answer: T | undefined): T {
  if (answer === undefined) throw new Error("the phone tells nothing about the file");
  return answer;
}

/** Asks the portal, which decides by the user's session and subscriptions, and tells the user about a refusal. */
function checkResourceStatus(opening: Opening): boolean {
  if (!Platform.getNetworkState()) {
    alert(INTERNET_ERROR);
    return false;
  }
  let status = askPortal(opening);
  if (status === 403) {
    if (state.ASYNC_LOGIN_REQUIRED !== "true") {
      onAccessDenied(Platform.getPreference("socialLogin") === "true" ? "SigninLanding" : "Signin");
      return false;
    }
    // The session hasn't been renewed since the app was started.
    if (loginRedirect() === true) status = askPortal(opening);
  }
  switch (status) {
    case 200:
      return true;
    case 401:
      refuseUnsubscribed(opening);
      return false;
    case 403:
      if (renewsOutsideSignIn()) return true;
      callAccessDenied();
      return false;
    case 404:
      // There is no file to fetch, but the item may have other ways to be shown.
      if (!opening.isDownload) {
        CONTROLLER.setVariable("activeresourcepath", undefined);
        return true;
      }
      alert(FILE_NOT_AVALABLE_FOR_DOWNLOAD);
      return false;
    default:
      alert(RESOURCE_ERROR);
      return false;
  }
}

function askPortal({ item, courseid, catid = "", isDownload = false }: Opening): number | undefined {
  const tid = storedRecord("skill", catid)?.tid ?? "";
  return getResourceStatus(item.nid, item.type, courseid, String(isDownload), tid);
}

function refuseUnsubscribed({ item, params }: Opening): void {
  if (switches.SHOW_UNSUBSCRIBED_RES_MESSAGE === "true") alert(UNSUBSCRIBED_RESOURCE_MESSAGE);
  else if (params && item.type === "Video" && switches.HIDE_UNSUBSCRIBED_RESOURCE === undefined)
    CONTROLLER.loadView("UnsubscribedResource", params);
  else showUserSubscriptionError();
}
