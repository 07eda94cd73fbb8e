import { CONTROLLER } from "../../core/controller";
import { webAddress } from "../../core/links";
import { getLoginRedirectUrl } from "../../core/portal";
import type { WorkoutRecord } from "../../core/records";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { OBJECT_SERVER_DOMAIN } from "../../edition/addresses";
import { ERROR_MESSAGE, INTERNET_ERROR, UNSUBSCRIBED_RESOURCE_MESSAGE } from "../../edition/messages";
import { ISAVAILABLE_HTML_TYPE } from "../../edition/words";
import { contentAvailable } from "../../services/files/availability";
import { isPackage, versionOf } from "../../services/files/kinds";
import { getResourcePath, isUsable, type PlaybackSource } from "../../services/files/playback";
import {
  getResourceStatus,
  getResourceUrlFromResourceData,
  type ResourceAddresses,
} from "../../services/files/portal-files";
import { type Display, hasRuntime, isForNewTab, quizOf } from "./display";
import type { ResourceOpenParams } from "./params";

/** Of what has no address: its record is all there is, or another screen finds its file. */
const OWN: PlaybackSource = ["offline", ""];

/** Where an item is shown from, or why it can't be. It is asked before anything on screen changes. */
export function findSource(display: Display, item: WorkoutRecord, params: ResourceOpenParams): PlaybackSource {
  const { resourceid, chapterid, courseid, catid } = params;
  const { url = "" } = item;
  const portalPage = () => {
    const page = getResourceUrlFromResourceData(resourceid, item.filetype, chapterid, courseid, catid);
    return page === "error" ? "" : getLoginRedirectUrl(page);
  };
  switch (display) {
    case "video":
      return videoSource(item, params);
    case "package":
      return localCopy(item) ?? online(portalPage);
    case "webpage":
      if (isForNewTab(item)) return online(() => url.replaceAll("&new_tab=1", "").replaceAll("&new_tab=true", ""));
      return localCopy(item) ?? online(() => url && getLoginRedirectUrl(url));
    case "assignment":
      return online(portalPage);
    case "file":
      return online(() => portalAddresses(item, params)?.original);
    case "activity":
      return quizOf(item) ? OWN : online(() => url);
    default:
      return OWN;
  }
}

function videoSource(item: WorkoutRecord, params: ResourceOpenParams): PlaybackSource {
  const { resourceid, courseid, catid, type, solution_embed } = params;
  const source = getResourcePath(resourceid, courseid, catid, type) ?? ["error", ERROR_MESSAGE];
  // A solution has passed no gate.
  const isRefused = solution_embed && source[0] === "online" && askPortal(item, params) === 401;
  return isRefused ? ["error", UNSUBSCRIBED_RESOURCE_MESSAGE] : source;
}

function askPortal({ nid, type }: WorkoutRecord, { courseid, catid = "" }: ResourceOpenParams): number | undefined {
  return getResourceStatus(nid, type, courseid, "", storedRecord("skill", catid)?.tid);
}

function online(find: () => string | undefined): PlaybackSource {
  if (!Platform.getNetworkState()) return ["error", INTERNET_ERROR];
  const address = webAddress(find(), `${OBJECT_SERVER_DOMAIN}/`);
  return address ? ["online", address] : ["error", ERROR_MESSAGE];
}

/** The start page of a package on the phone; of one with a run-time, the frame page around it. */
function localCopy(item: WorkoutRecord): PlaybackSource | undefined {
  const { nid, url = "" } = item;
  const file = contentAvailable(nid, versionOf(item), ISAVAILABLE_HTML_TYPE, state.USER_PRODUCT_TYPE);
  if (!isPackage(item.type) || !file || !isUsable(file)) return undefined;
  const origin = Platform.getPackageOrigin();
  const start = encodeURI(`${origin}/video/${nid}${url.split(ISAVAILABLE_HTML_TYPE)[1] ?? ""}`);
  // The frame page decodes its path twice.
  const framed = `${origin}/pages/corvath-scorm-adapter.html?path=${encodeURIComponent(encodeURI(start))}`;
  return ["offline", hasRuntime(item) ? framed : start];
}

/** The portal's addresses of this very item: those that the last gate has left may be another's. */
export function portalAddresses(item: WorkoutRecord, params: ResourceOpenParams): ResourceAddresses | undefined {
  const known = (): ResourceAddresses | undefined =>
    CONTROLLER.getVariable("activeresourcepathof") === item.nid
      ? CONTROLLER.getVariable("activeresourcepath")
      : undefined;
  if (!known()) askPortal(item, params);
  return known();
}

/** The address that was found for the item; the view history is told whether it is the portal's. */
export function takeSource({ respath }: ResourceOpenParams): string {
  CONTROLLER.setVariable("resourcevvhmode", respath?.[0] === "online" ? 1 : 0);
  return respath?.[1] ?? "";
}
