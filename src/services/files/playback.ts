import { CONTROLLER } from "../../core/controller";
import { guarded } from "../../core/log";
import { portalAddress } from "../../core/portal";
import type { WorkoutRecord } from "../../core/records";
import { state } from "../../core/state";
import { OBJECT_RESOURCE_FOLDER } from "../../edition/addresses";
import { edition } from "../../edition/edition";
import { FILE_NOT_AVAILABLE, NO_INTERNET_AND_FILE_NOT_AVAILABLE } from "../../edition/messages";
import { switches } from "../../edition/switches";
import {
  API_VERSION,
  OBJECT_VIDEO,
  RESOURCE_ONLINE_FORMAT,
  RESOURCE_TYPE_LINK,
  STREAM_TYPE,
  UNSUBSCRIBED_VIDEO_FORMAT,
} from "../../edition/words";
import type { FileStatus, Id } from "../../host/contract";
import { isFileAvailable, itemRecord } from "./availability";
import { isPdf, versionOf } from "./kinds";
import { getResourceLocalPath } from "./paths";
import { skillTid } from "./portal-files";
import { checkContentAvailableInSdcard, dependsOnCards } from "./sd-cards";

/**
 * Where an item is shown from. "offline": the address of the phone's copy, of a PDF its path in the resource folder;
 * "online": the portal's stream; "error": the message to show instead.
 */
export type PlaybackSource = ["offline" | "online" | "error", string];

/** The source of a workout or supporting document. Its first part is kept as `resourcemode` for the player. */
export function getResourcePath(resourceid: Id, courseid?: Id, catid?: Id, type?: string): PlaybackSource | undefined {
  return guarded("getResourcePath", () => {
    const otherCard = dependsOnCards() && checkContentAvailableInSdcard(courseid ?? "", catid ?? "");
    if (otherCard) return otherCard;
    const item = itemRecord(resourceid, type);
    const file = isFileAvailable(item.nid, versionOf(item), courseid ?? "", "video", catid);
    if (!file) throw new Error(`the phone gives no file status for ${resourceid}`);
    const source = isUsable(file) ? storedSource(item, file) : portalSource(item, courseid, catid);
    CONTROLLER.setVariable("resourcemode", source[0]);
    return source;
  });
}

/** An earlier version plays until the new one has arrived. */
export function isUsable({ filestatus, version }: FileStatus): boolean {
  return filestatus === "Available" || (filestatus === "In Progress" && version === "old");
}

function storedSource(item: WorkoutRecord, file: FileStatus): PlaybackSource {
  if (item.filetype === "html") return ["offline", pageAddress(item)];
  if (isPdf(item)) return ["offline", `${OBJECT_RESOURCE_FOLDER}/${documentPath(item, file.youtubeid)}`];
  return ["offline", `${Platform.getLocalServerPath()}/${storedPath(item, file.youtubeid)}`];
}

/** Where a PDF lies on the phone. It arrives packed under the name of its package. */
export function documentPath(item: WorkoutRecord, youtubeid: string): string {
  return storedPath(item, youtubeid).replace(/\.zip$/, ".pdf");
}

/** The path of the version that is on the phone: some addresses carry the version's id. */
function storedPath(item: WorkoutRecord, youtubeid: string): string {
  const path = getResourceLocalPath(item);
  if (!path) throw new Error(`no path for ${item.nid}`);
  const earlier = item.youtube_id && youtubeid ? path.replace(item.youtube_id, youtubeid) : path;
  return (earlier !== path && Platform.isFilePresentInDocRoot(earlier) ? earlier : path).replace(/^\//, "");
}

function portalSource(item: WorkoutRecord, courseid?: Id, catid?: Id): PlaybackSource {
  const product = state.USER_PRODUCT_TYPE;
  if (Platform.getNetworkState() && product !== "offline") {
    return ["online", item.filetype === "html" ? pageAddress(item) : streamAddress(item.nid, courseid, catid)];
  }
  if (isPdf(item)) return ["error", FILE_NOT_AVAILABLE];
  return [
    "error",
    item.source === RESOURCE_TYPE_LINK || product === "online"
      ? "Internet connectivity is required to view this content"
      : NO_INTERNET_AND_FILE_NOT_AVAILABLE,
  ];
}

export function streamAddress(nid: Id, courseid?: Id, catid?: Id): string {
  const address = portalAddress(`/api/download${OBJECT_VIDEO}`, {
    nid,
    redirect: true,
    format: RESOURCE_ONLINE_FORMAT,
    uid: state.OBJECT_USER_ID,
    auth: switches.VIDEO_AUTH_ENABLED,
    courseid: courseid || undefined,
    cat_id: skillTid(catid),
    stream: STREAM_TYPE,
  });
  return switches.VIDEO_AUTH_ENABLED ? Platform.getAuthenticatedURL(address, "GET", "cloud") : address;
}

/** A web page on the phone; the time keeps an earlier copy out of the web view's cache. */
function pageAddress({ url = "" }: WorkoutRecord): string {
  return `${Platform.getLocalServerPath()}/${url}${url.includes("?") ? "&" : "?"}content=true&local=${Date.now()}`;
}

/** The portal's preview of an item that the user hasn't subscribed to. */
export function getUnsubscribedResourcePath(resourceid: Id): string {
  return portalAddress(`${edition.UNSUBSCRIBED_RES_PATH ?? "/sites/all/includes"}/public_video.php`, {
    nid: resourceid,
    format: UNSUBSCRIBED_VIDEO_FORMAT,
    uid: state.OBJECT_USER_ID,
    app: true,
    api_version: API_VERSION,
  });
}
