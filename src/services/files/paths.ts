import { guarded } from "../../core/log";
import type { WorkoutRecord } from "../../core/records";
import { OBJECT_SERVER_DOMAIN } from "../../edition/addresses";
import { DOCUMENT_FORMAT, POSTER_IMAGE_NAME, RESOURCE_FORMAT, RESOURCE_TYPE_LINK } from "../../edition/words";
import type { Id } from "../../host/contract";
import { type Item, isActivity, isMedia, isPackage, isPdf } from "./kinds";

/** What stands for the path of an item without a file. */
const NO_FILE = "/video";

/**
 * Where an item's file lies on the phone, below the document root. The same path asks for the download, tells its
 * progress and deletes the file.
 */
export function getResourceLocalPath(item: Item): string | undefined {
  return guarded("getResourceLocalPath", () => {
    const { nid } = item;
    if (isActivity(item)) return `video/${nid}/${nid}_${item.changed}.zip`;
    if (isPackage(item.type)) return `video/${nid}/content.zip`;
    if (isMedia(item)) return `/video/${inStoredRendition(portalPath(item))}`;
    if (!isPdf(item)) return NO_FILE;
    if (DOCUMENT_FORMAT === "native") return `/video/${nid}/${item.youtube_id}.pdf`;
    return `/video/${portalPath(item).replace("pdf", "zip").replace("html", "zip")}`;
  });
}

/** Whether an item has a file. A link has none of its own, unless it leads to a package on the portal. */
export function canBeDownloaded(item: Item): boolean {
  if (isActivity(item)) return true;
  const isOutside =
    item.source === RESOURCE_TYPE_LINK && !(isPackage(item.type) && item.url?.includes(OBJECT_SERVER_DOMAIN));
  const path = getResourceLocalPath(item);
  return !isOutside && path !== undefined && path !== NO_FILE;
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
