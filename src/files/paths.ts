import { guarded } from "../core/log";
import type { WorkoutRecord } from "../core/records";
import { DOCUMENT_FORMAT, POSTER_IMAGE_NAME, RESOURCE_FORMAT } from "../edition/words";
import type { Id } from "../host/contract";
import { type Item, isActivity, isMedia, isPackage, isPdf } from "./kinds";

/**
 * Where an item's file lies on the phone, below the document root. The same path asks for the download, tells its
 * progress and deletes the file. "/video" is no file: the item can't be downloaded.
 */
export function getResourceLocalPath(item: Item): string | undefined {
  return guarded("getResourceLocalPath", () => {
    const { nid } = item;
    if (isActivity(item)) return `video/${nid}/${nid}_${item.changed}.zip`;
    if (isPackage(item)) return `video/${nid}/content.zip`;
    if (isMedia(item)) return `/video/${inStoredRendition(portalPath(item))}`;
    if (!isPdf(item)) return "/video";
    if (DOCUMENT_FORMAT === "native") return `/video/${nid}/${item.youtube_id}.pdf`;
    return `/video/${portalPath(item).replace("pdf", "zip").replace("html", "zip")}`;
  });
}

/** Where a workout's poster lies. */
export function getResourceImagePath(resourceid: Id): string {
  return `/video/${resourceid}/${POSTER_IMAGE_NAME}.jpg`;
}

/** The file's path on the portal. */
function portalPath(item: WorkoutRecord): string {
  const { url = "", resourceurl, filetype } = item;
  if (resourceurl && filetype !== "html" && url.includes("sites/default")) return pathOfAddress(resourceurl);
  const [, stored] = /sites\/default\/files\/(.*)/.exec(url) ?? /sites\/default\/videos\/?(.*)/.exec(url) ?? [];
  if (stored !== undefined) return stored + extension(item);
  return url.includes("sites") ? withoutHost(url) + extension(item) : url;
}

/** The path of a full address, without its query. */
export function pathOfAddress(address: string): string {
  return withoutHost(address.split("?", 1)[0] ?? "");
}

function withoutHost(address: string): string {
  return address.split("/").slice(3).join("/");
}

function extension(item: WorkoutRecord): string {
  return isMedia(item) ? ".mp4" : isPdf(item) ? ".zip" : "";
}

/** The portal names the renditions of a video "…_240.mp4", "…_480.mp4"; the phone keeps one of them. */
function inStoredRendition(path: string): string {
  const [name = "", type] = path.split(".");
  return type === undefined ? path : `${name.slice(0, -3)}${RESOURCE_FORMAT}.${type}`;
}
