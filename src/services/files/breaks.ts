import { AUTH_ENABLED, doneReply, portalGet } from "../../core/portal";
import { state } from "../../core/state";
import type { Id, Numeric } from "../../host/contract";

/** Something that a video shows or asks at a set position. */
export interface BreakRecord {
  breakId: string;
  clippingNid: string;
  /** "html": a page over the video; "quiz": an activity; "question": one question; "skip": nothing visible. */
  type?: "html" | "quiz" | "question" | "skip";
  /** Markup; of a "question" a frame whose address carries the question's id. */
  content?: string;
  /** The activity of a "quiz". */
  breakContentId?: string;
  /** Position in milliseconds. */
  duration: number | string;
  breakPos: "pre" | "mid" | "post";
  timeout?: number | string;
  /** 1: the video waits. */
  modal?: Numeric;
  /** "on": it can be closed. */
  enableClose?: string;
  enableResize?: string;
  /** Pixels, or a text ending in "%"; "" for the whole player. */
  leftPos?: number | string;
  topPos?: number | string;
  width?: number | string;
  height?: number | string;
}

/** The breaks of a video by their ids; "error" when the portal doesn't tell them. */
export function getBreaksDataForResource(resourceid: Id): Record<string, BreakRecord> | "error" {
  if (!Platform.getNetworkState()) return "error";
  const query = { clip_id: resourceid, uid: state.OBJECT_USER_ID, auth: AUTH_ENABLED };
  return doneReply(portalGet<Record<string, BreakRecord>>("/api/getclippingbreaks", query)) || "error";
}
