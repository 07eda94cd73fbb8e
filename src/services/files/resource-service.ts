/*
 * Gathers functions of the neighbouring modules into one object and keeps no state of its own.
 * Most fields are the imported functions themselves, so they take the same arguments, fail in the
 * same way and don't depend on `this`. The few arrow functions fix an argument or look up
 * `Platform` only when called.
 */
import { getVideoDurationFromSeconds } from "../../core/dates";
import { OBJECT_PRESET } from "../../edition/words";
import type { Id } from "../../host/contract";
import * as fetches from "../catalog/fetches";
import { getBreaksDataForResource } from "./breaks";
import * as downloads from "./downloads";
import * as history from "./history";
import * as playback from "./playback";
import { getResourceUrlFromResourceData } from "./portal-files";
import { getResourcePosterPath } from "./posters";
import * as resources from "./resources";
import * as scorm from "./scorm";

/** The "Resource" service: one workout, its file and its history. */
export class MobileResourceService {
  getResourceById = resources.getResourceById;
  getAllResource = resources.getAllResource;
  getIndexOfresource = resources.getIndexOfresource;
  getResourceIdFromExternalId = resources.getResourceIdFromExternalId;
  getBreaksDataForResource = getBreaksDataForResource;

  getResourcePath = playback.getResourcePath;
  getUnsubscribedResourcePath = playback.getUnsubscribedResourcePath;
  getResourceUrlFromResourceData = getResourceUrlFromResourceData;
  /**
   * A third argument from the caller is dropped. The preset shapes only the portal address shown
   * meanwhile; the copy queued for the phone keeps `RESOURCE_PRESET`.
   */
  getResourcePosterPath = (nid: Id, filetype?: string) => getResourcePosterPath(nid, filetype, OBJECT_PRESET);

  downloadResourceAsync = downloads.downloadResourceAsync;
  downloadAllResources = downloads.downloadAllResources;
  deleteResource = downloads.deleteResource;
  checkDownloadStatus = resources.checkDownloadStatus;
  getDownloadFileProgress = (path: string) => Platform.getDownloadFileProgress(path);
  showDownloadMessage = (text: string) => Platform.showMessage(text);
  downloadSingleResourceMeta = fetches.downloadSingleResourceMeta;
  downloadResourcesForChapterAsync = fetches.downloadResourcesForChapterAsync;

  addOrUpdateVideoViewHistory = history.addOrUpdateVideoViewHistory;
  /**
   * Offline, the callback gets "error" before this call returns.
   */
  getVideoViewedCount = history.getVideoViewedCount;
  getVideoDurationFromSeconds = getVideoDurationFromSeconds;
  getScormData = scorm.getScormData;
  setScormData = scorm.setScormData;
}
