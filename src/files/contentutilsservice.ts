/*
 * Gathers functions from several modules into one object, so that callers reach them all through a
 * single service. It keeps no state of its own: nearly every field is the imported function
 * itself, and a change to behaviour belongs in the module it comes from. Only `fileDownload` does
 * work here, turning a long positional call into the form that `downloadItem` takes.
 */
import type { DownloadItem } from "../core/records";
import type { Id } from "../host/contract";
import {
  checkResourceDownloadStatus,
  contentAvailable,
  getResourcePathFromUrl,
  getResourceStatus,
  isFileAvailable,
} from "./availability";
import { checkDownloadStatus } from "./buttons";
import {
  filedownloadProgressTimerForCategory,
  filedownloadProgressTimerForCourse,
  filedownloadprogresstimer,
  showDownloadProgressForCategory,
  showDownloadProgressForCourse,
} from "./counters";
import {
  displayProgress,
  getFilePauseState,
  hideDownloadMessage,
  showDownloadMessage,
  showInProgressMessage,
  showNewFileAvailable,
  showProgressBar,
  showRemoveMessage,
} from "./display";
import { downloadItem } from "./downloads";
import {
  deleteMetaImage,
  downloadImage,
  downloadResourcePosterImage,
  getPosterPath,
  getResourcePosterPath,
  uploadFiletoServer,
} from "./posters";
import { checkContentAvailableInSdcard, checkContentAvailableInToc } from "./sdcards";

/** The "ContentUtils" service: files on the phone, their downloads and pictures. Each operation lives in the module of its subject. */
export class ContentUtilsService {
  isFileAvailable = isFileAvailable;
  contentAvailable = contentAvailable;
  checkResourceDownloadStatus = checkResourceDownloadStatus;
  getResourceStatus = getResourceStatus;
  getResourcePathFromUrl = getResourcePathFromUrl;
  checkContentAvailableInToc = checkContentAvailableInToc;
  checkContentAvailableInSdcard = checkContentAvailableInSdcard;

  /**
   * `_format` and `_message` are ignored but hold their places, since callers pass arguments by
   * position. For example, `fileDownload(item, 1, "done", "", 7, "course", 3)` becomes
   * `downloadItem(item, { type: "course", courseid: 7, catid: 3 }, "done")`.
   */
  fileDownload(
    item: DownloadItem,
    _format?: Id,
    onComplete?: string,
    _message?: string,
    courseid?: Id,
    type?: string,
    catid?: Id,
  ): void {
    downloadItem(item, { type, courseid, catid }, onComplete);
  }
  /**
   * Not the function that `MobileResourceService` offers under this name: this one comes from
   * `./buttons`, that one from `./resources`.
   */
  checkDownloadStatus = checkDownloadStatus;
  showDownloadMessage = showDownloadMessage;
  showRemoveMessage = showRemoveMessage;
  showInProgressMessage = showInProgressMessage;
  showNewFileAvailable = showNewFileAvailable;
  hideDownloadMessage = hideDownloadMessage;
  showProgressBar = showProgressBar;
  getFilePauseState = getFilePauseState;
  displayProgress = displayProgress;

  /**
   * The capitals differ between this name and the next two, so a caller must spell each exactly.
   */
  filedownloadprogresstimer = filedownloadprogresstimer;
  filedownloadProgressTimerForCategory = filedownloadProgressTimerForCategory;
  filedownloadProgressTimerForCourse = filedownloadProgressTimerForCourse;
  showDownloadProgressForCategory = showDownloadProgressForCategory;
  showDownloadProgressForCourse = showDownloadProgressForCourse;

  getPosterPath = getPosterPath;
  getResourcePosterPath = getResourcePosterPath;
  downloadImage = downloadImage;
  downloadResourcePosterImage = downloadResourcePosterImage;
  deleteMetaImage = deleteMetaImage;
  uploadFiletoServer = uploadFiletoServer;
}
