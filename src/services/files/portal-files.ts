import { CONTROLLER } from "../../core/controller";
import { AUTH_ENABLED, portalGet, type Query } from "../../core/portal";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import {
  DOCUMENT_FORMAT,
  OBJECT_CATEGORY,
  OBJECT_VIDEO,
  RESOURCE_FORMAT,
  RESOURCE_ONLINE_FORMAT,
  STREAM_TYPE,
} from "../../edition/words";
import type { Id } from "../../host/contract";
import { isPdf } from "./kinds";

/** Rendition to address; documents have "original". */
export type ResourceAddresses = Record<string, string>;

declare module "../../core/blackboard" {
  interface Blackboard {
    /** The portal's addresses of an item's file, and the item. */
    activeresourcepath: ResourceAddresses;
    activeresourcepathof: Id;
  }
}

/**
 * Asks the portal whether the user may open an item. 200: yes, and its addresses are kept as `activeresourcepath`;
 * 401: not subscribed; 403: the session is over; 404: there is nothing to download. Nothing when no reply came.
 */
export function getResourceStatus(
  nid: Id,
  filetype: string | undefined,
  courseid: Id = "",
  download = "",
  cat_id: Id = "",
): number | undefined {
  const { status, addresses } = askForAddresses({
    nid,
    ...(isDocument(filetype) ? { format: "original" } : { format: RESOURCE_ONLINE_FORMAT, stream: STREAM_TYPE }),
    download: download === "true" ? "true" : undefined,
    courseid,
    cat_id,
  });
  if (status === 200) {
    if (!addresses) return undefined;
    CONTROLLER.setVariable("activeresourcepath", addresses);
    CONTROLLER.setVariable("activeresourcepathof", nid);
  }
  return status || undefined;
}

/** The address of an item's file on the portal. */
export function getResourcePathFromUrl(nid: Id, filetype: string | undefined, courseid?: Id): string | undefined {
  const format = isDocument(filetype) ? DOCUMENT_FORMAT : RESOURCE_FORMAT;
  const { status, addresses } = askForAddresses({ nid, format, courseid, auth: AUTH_ENABLED });
  return status === 200 ? addresses?.[format] : undefined;
}

/** The address under which the portal shows an item's file; "error" when the user may not have it. */
export function getResourceUrlFromResourceData(
  nid: Id,
  filetype: string | undefined,
  chapterid?: Id,
  courseid?: Id,
  categoryid?: Id,
): string {
  const format = isPdf({ filetype }) ? "original" : RESOURCE_FORMAT;
  const { status, addresses } = askForAddresses({
    nid,
    format,
    topicid: chapterid || undefined,
    courseid: courseid || undefined,
    cat_id: skillTid(categoryid),
    auth: AUTH_ENABLED,
  });
  return (status === 200 && addresses?.[format]) || "error";
}

/** How far the user is with a collection of tests. */
export interface CollectionState {
  attempts: number;
  /** The activity to take next; "" when there is none. */
  quiznid: string;
}

/** What the portal tells of a workout that is a collection of tests, in place of a file's address. */
export function getCollectionState(nid: Id, chapterid: Id, courseid: Id, categoryid: Id): CollectionState | "error" {
  const { status, data } = portalGet<Partial<CollectionState>[]>(`/api/download${OBJECT_VIDEO}`, {
    nid,
    topicid: chapterid || undefined,
    courseid: courseid || undefined,
    cat_id: skillTid(categoryid),
    auth: AUTH_ENABLED,
    uid: state.OBJECT_USER_ID,
  });
  if (status !== 200 || !data?.[0]) return "error";
  return { attempts: Number(data[0].attempts) || 0, quiznid: data[0].quiznid ?? "" };
}

function askForAddresses(query: Query): { status: number; addresses: ResourceAddresses | undefined } {
  const { status, data } = portalGet<{ videourl: ResourceAddresses }[]>(`/api/download${OBJECT_VIDEO}`, {
    ...query,
    uid: state.OBJECT_USER_ID,
  });
  return { status, addresses: data?.[0]?.videourl };
}

function isDocument(filetype: string | undefined): boolean {
  return isPdf({ filetype }) || filetype === "Document";
}

/** The id by which the portal knows a skill in requests for files. */
export function skillTid(catid: Id | undefined): string | undefined {
  if (!catid) return undefined;
  const skill = storedRecord(OBJECT_CATEGORY, catid);
  if (!skill) throw new Error(`no ${OBJECT_CATEGORY} ${catid}`);
  return skill.tid;
}
