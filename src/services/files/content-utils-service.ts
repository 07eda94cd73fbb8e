import type { DownloadItem } from "../../core/records";
import type { Id } from "../../host/contract";
import * as availability from "./availability";
import { checkDownloadStatus } from "./buttons";
import * as counters from "./counters";
import * as display from "./display";
import { downloadItem } from "./downloads";
import * as portalfiles from "./portal-files";
import * as posters from "./posters";
import * as sdcards from "./sd-cards";

/** The "ContentUtils" service: files on the phone, their downloads and pictures. */
export class ContentUtilsService {
  isFileAvailable = availability.isFileAvailable;
  contentAvailable = availability.contentAvailable;
  checkResourceDownloadStatus = availability.checkResourceDownloadStatus;
  getResourceStatus = portalfiles.getResourceStatus;
  getResourcePathFromUrl = portalfiles.getResourcePathFromUrl;
  checkContentAvailableInToc = sdcards.checkContentAvailableInToc;
  checkContentAvailableInSdcard = sdcards.checkContentAvailableInSdcard;

  checkDownloadStatus = checkDownloadStatus;
  showDownloadMessage = display.showDownloadMessage;
  showRemoveMessage = display.showRemoveMessage;
  showInProgressMessage = display.showInProgressMessage;
  showNewFileAvailable = display.showNewFileAvailable;
  hideDownloadMessage = display.hideDownloadMessage;
  showProgressBar = display.showProgressBar;
  getFilePauseState = display.getFilePauseState;
  displayProgress = display.displayProgress;

  filedownloadprogresstimer = counters.filedownloadprogresstimer;
  filedownloadProgressTimerForCategory = counters.filedownloadProgressTimerForCategory;
  filedownloadProgressTimerForCourse = counters.filedownloadProgressTimerForCourse;
  showDownloadProgressForCategory = counters.showDownloadProgressForCategory;
  showDownloadProgressForCourse = counters.showDownloadProgressForCourse;

  getPosterPath = posters.getPosterPath;
  getResourcePosterPath = posters.getResourcePosterPath;
  downloadImage = posters.downloadImage;
  downloadResourcePosterImage = posters.downloadResourcePosterImage;
  deleteMetaImage = posters.deleteMetaImage;
  uploadFiletoServer = posters.uploadFiletoServer;

  /** In place, by the ranks as they are stored: as texts, "10" comes before "9". */
  sortByRank(list: { rank: string | number }[]): void {
    list.sort((a, b) => Number(a.rank > b.rank) - Number(a.rank < b.rank));
  }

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
}
