/*
 * Offers the operations on a workout as fields of one object: finding it, locating and downloading
 * its file, and recording its use. The fields are references to functions of other modules, apart
 * from two small wrappers around `Platform`, and the class holds no data between calls.
 */
import { downloadResourcesForChapterAsync, downloadSingleResourceMeta } from "../catalog/fetches";
import { getVideoDurationFromSeconds } from "../core/dates";
import { getBreaksDataForResource } from "./breaks";
import { deleteResource, downloadAllResources, downloadResourceAsync } from "./downloads";
import { addOrUpdateVideoViewHistory, getVideoViewedCount } from "./history";
import { getResourcePath, getResourceUrlFromResourceData, getUnsubscribedResourcePath } from "./playback";
import { getResourcePosterPath } from "./posters";
import {
  checkDownloadStatus,
  getAllResource,
  getIndexOfresource,
  getResourceById,
  getResourceIdFromExternalId,
} from "./resources";
import { getScormData, setScormData } from "./scorm";

/** The "Resource" service: one workout, its file and its history. Each operation lives in the module of its subject. */
export class MobileResourceService {
  getResourceById = getResourceById;
  getAllResource = getAllResource;
  getIndexOfresource = getIndexOfresource;
  getResourceIdFromExternalId = getResourceIdFromExternalId;
  getBreaksDataForResource = getBreaksDataForResource;

  getResourcePath = getResourcePath;
  getUnsubscribedResourcePath = getUnsubscribedResourcePath;
  getResourceUrlFromResourceData = getResourceUrlFromResourceData;
  getResourcePosterPath = getResourcePosterPath;

  downloadResourceAsync = downloadResourceAsync;
  downloadAllResources = downloadAllResources;
  deleteResource = deleteResource;
  checkDownloadStatus = checkDownloadStatus;
  /**
   * The arrow looks up `Platform` only when it is called, and keeps it as the receiver of the
   * host's method. The result is text, not a number: "512-2048" means 512 of 2048 bytes are done.
   */
  getDownloadFileProgress = (path: string) => Platform.getDownloadFileProgress(path);
  /**
   * Shows a plain toast, unlike the function of the same name in `ContentUtilsService`, which
   * comes from `../files/display`.
   */
  showDownloadMessage = (text: string) => Platform.showMessage(text);
  downloadSingleResourceMeta = downloadSingleResourceMeta;
  downloadResourcesForChapterAsync = downloadResourcesForChapterAsync;

  addOrUpdateVideoViewHistory = addOrUpdateVideoViewHistory;
  getVideoViewedCount = getVideoViewedCount;
  getVideoDurationFromSeconds = getVideoDurationFromSeconds;
  getScormData = getScormData;
  setScormData = setScormData;
}
