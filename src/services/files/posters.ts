import { guarded } from "../../core/log";
import { portalAddress } from "../../core/portal";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { registerHelper } from "../../core/templates";
import { OBJECT_DATA_FOLDER, OBJECT_RESOURCE_FOLDER } from "../../edition/addresses";
import { edition } from "../../edition/edition";
import { INTERNET_ERROR } from "../../edition/messages";
import { picture } from "../../edition/pictures";
import { switches } from "../../edition/switches";
import {
  OBJECT_BOOK,
  OBJECT_PRESET,
  OBJECT_SUPPORT_DOCS,
  OBJECT_VIDEO,
  POSTER_IMAGE_NAME,
  RESOURCE_PRESET,
} from "../../edition/words";
import type { DownloadRequest, Id } from "../../host/contract";
import { isPdf } from "./kinds";
import { pathOfAddress } from "./paths";

/** The picture of a skill or sub-skill: the phone's copy, or the portal's while that one is on its way. */
export function getPosterPath(nid: Id, image: string | undefined, preset = OBJECT_PRESET): string | undefined {
  return guarded("getPosterPath", () => {
    if (edition.EXEC_MODE === "test") return portalPicture(nid, preset);
    if (!image) return picture("no-image");
    const path = imagePath(image);
    if (Platform.isFilePresentInDocRoot(path)) return localAddress(path);
    downloadImage(nid, image, preset);
    return canShowPortalPictures() ? portalPicture(nid, edition.CATEGORY_PRESET ?? preset) : picture("no-image");
  });
}

/** `{{getposter "12,http://…/picture.jpg"}}`: the same for the id and the address of a picture. */
registerHelper("getposter", (name: string) => {
  const [nid = "", image] = name.split(",");
  return getPosterPath(nid, image);
});

/** Queues the phone's copy of a skill's or sub-skill's picture unless it is there. */
export function downloadImage(nid: Id, image: string | undefined, preset = OBJECT_PRESET): void {
  guarded("downloadImage", () => {
    if (!image) return;
    const path = imagePath(image);
    if (Platform.isFilePresentInDocRoot(path)) return;
    queue({
      objectid: nid,
      objecttype: "content",
      serverurl: portalPicture(nid, edition.CATEGORY_PRESET ?? preset),
      localurl: OBJECT_DATA_FOLDER + path,
      type: "none",
    });
  });
}

/** Deletes the phone's copy of the picture of a skill, a sub-skill or a module. */
export function deleteMetaImage(type: "skill" | "subskill" | "module", nid: Id): void {
  guarded("deleteMetaImage", () => {
    const image = storedRecord(type, nid)?.thumbnail_filename;
    if (image && Platform.isFilePresentInDocRoot(imagePath(image))) Platform.deleteFileFromDocRoot(imagePath(image));
  });
}

/** The picture of a workout, a supporting document or a book. */
export function getResourcePosterPath(resourceid: Id, filetype?: string, preset = RESOURCE_PRESET): string | undefined {
  return guarded("getResourcePosterPath", () => {
    const path = posterPath(resourceid);
    if (Platform.isFilePresentInDocRoot(path)) return localAddress(path);
    downloadResourcePosterImage(resourceid, filetype);
    if (isPdf({ filetype })) return picture("document");
    return canShowPortalPictures() ? portalPicture(resourceid, preset) : picture("no-image");
  });
}

/** Queues the phone's copy of an item's picture unless it is there. PDF documents share one picture. */
export function downloadResourcePosterImage(resourceid: Id, filetype?: string): void {
  guarded("downloadResourcePosterImage", () => {
    const path = posterPath(resourceid);
    if (isPdf({ filetype }) || Platform.isFilePresentInDocRoot(path)) return;
    queue({
      objectid: resourceid,
      objecttype: "resource",
      serverurl: portalPicture(resourceid, RESOURCE_PRESET),
      localurl: OBJECT_RESOURCE_FOLDER + path,
      type: "poster",
    });
  });
}

export function deletePoster(resourceid: Id): void {
  if (Platform.isContentPosterAvailableInFilesTable(resourceid, "", "")) {
    Platform.deleteFileFromDocRoot(posterPath(resourceid));
  }
}

/**
 * Lets the phone send a picture to the portal; the reply comes to the global that the request names. Offline the answer
 * is `INTERNET_ERROR`.
 */
export function uploadFiletoServer(request: string): typeof INTERNET_ERROR | undefined {
  return guarded("uploadFiletoServer", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    Platform.makeAsyncTaskCall(request);
    return undefined;
  });
}

function queue(request: Omit<DownloadRequest, "message" | "sync" | "youtubeid" | "format">): void {
  Platform.downloadFile(
    JSON.stringify({ ...request, message: "", sync: switches.FILE_DOWNLOAD_ASYNC, youtubeid: "", format: "" }),
  );
}

/** Where the picture with this address on the portal lies on the phone. */
function imagePath(address: string): string {
  const path = pathOfAddress(address);
  const folder = path.slice(0, path.lastIndexOf("/") + 1);
  return `/${folder}${decodeURIComponent(path.slice(folder.length))}`;
}

function posterPath(resourceid: Id): string {
  const record =
    storedRecord(OBJECT_VIDEO, resourceid) ??
    storedRecord(OBJECT_SUPPORT_DOCS, resourceid) ??
    storedRecord(OBJECT_BOOK, resourceid);
  if (!record) throw new Error(`no ${OBJECT_VIDEO} ${resourceid}`);
  const { thumbnail_id, thumbnail_filename } = record;
  const isOwn = thumbnail_id && thumbnail_id !== "null" && thumbnail_filename;
  return `/video/${resourceid}/${isOwn ? thumbnail_filename : `${POSTER_IMAGE_NAME}.jpg`}`;
}

function localAddress(path: string): string {
  return Platform.getLocalServerPath() + path.split("/").map(encodeURIComponent).join("/");
}

function canShowPortalPictures(): boolean {
  return switches.BOOTSTRAP_IMAGES_SYNC !== "true" && Platform.getNetworkState();
}

function portalPicture(nid: Id, preset: string): string {
  return portalAddress("/api/downloadposter", { nid, preset, uid: state.OBJECT_USER_ID });
}
