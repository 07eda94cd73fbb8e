import { alert } from "../../core/dialogs";
import { guarded } from "../../core/log";
import { AUTH_ENABLED, portalGet, portalPost, RawBody } from "../../core/portal";
import { orSignIn } from "../../core/session";
import { state } from "../../core/state";
import { ERROR_MESSAGE, INTERNET_ERROR } from "../../edition/messages";
import type { Id, Numeric } from "../../host/contract";
import { getLastLoggedinTeacher } from "./current-user";

// What a teacher or a parent tells the portal about the student.

const auth = { auth: AUTH_ENABLED };

/** A teacher has signed in on this phone and reviews the student's work. */
export function isReviewing(): boolean {
  return Platform.getPreference("teacherreview") === "on";
}

/** The id of the teacher who reviews; "" when his record can't be read. */
export function getreviewerID(): string | undefined {
  if (!isReviewing()) return undefined;
  const teacher = getLastLoggedinTeacher();
  if (teacher === undefined) return "";
  return teacher ? [teacher].flat()[0]?.uid : undefined;
}

/** Runs a request; without a network it says so and gives nothing. */
export function askOnline<T>(operation: string, request: () => T): T | undefined {
  if (Platform.getNetworkState()) return guarded(operation, request);
  alert(INTERNET_ERROR);
  return undefined;
}

/** 200: a parent has given feedback on the sub-skill; 204: not yet. */
export function getParentFeedback(nid: Id): number | string | undefined {
  return askOnline("getParentFeedback", () => {
    const { status } = portalGet("/api/getparentfeedback", { uid: state.OBJECT_USER_ID, nid, ...auth });
    return status === 200 || status === 204 ? status : INTERNET_ERROR;
  });
}

export function submitParentFeedback(rating: string, points: Numeric, nid: Id, program: string): 200 | undefined {
  return guarded("submitParentFeedback", () => {
    if (!Platform.getNetworkState()) return undefined;
    const feedback = { uid: state.OBJECT_USER_ID, subskill_nid: nid, rating, points: String(points), program };
    if (orSignIn(portalPost("/api/setparentfeedback", auth, feedback)).status === 200) return 200;
    alert(ERROR_MESSAGE);
    return undefined;
  });
}

/** `data` is JSON text with the sub-skill's `nid`; 204 when none is completed. */
export function getLastCompletedSubSkill(program: string): { status: 200; data: string } | 204 | undefined {
  return askOnline("getLastCompletedSubSkill", () => {
    const query = { uid: state.OBJECT_USER_ID, program, ...auth };
    const { status, text } = portalGet("/api/get/lastcompletedsubskill", query);
    if (status === 200) return { status, data: text };
    return status === 204 ? status : undefined;
  });
}

interface AttendanceMark {
  uid: string;
  trainer_uid: string;
  /** The batch. */
  groups: string;
  /** Seconds. */
  timestamp: number;
  comment?: string;
}

/** True, or the status of the refusal: 409 when the day is marked already. */
export function markAttendance(mark: AttendanceMark): true | number | undefined {
  return askOnline("markAttendance", () => {
    const { status } = portalPost("/api/markuserattendance", auth, mark);
    return status === 200 || status;
  });
}

/** The points that a parent has given for a sub-skill. */
export function getUserPointsById(nid: Id): { bonus_points?: number | string } | undefined {
  return askOnline("getUserPointsById", () => {
    const query = { uid: state.OBJECT_USER_ID, nid, ...auth };
    const { status, data } = portalGet<{ bonus_points?: number | string }>("/api/getuserpointsbyid", query);
    return status === 200 ? data : undefined;
  });
}

export function addUserPoints(award: { uid: string; rule: string; resource: Id; points: number }): boolean | undefined {
  return askOnline("addUserPoints", () => orSignIn(portalPost("/api/adduserpoints", auth, award)).status === 200);
}

export function isUserSessionActive(): boolean | undefined {
  return askOnline("isUserSessionActive", () => portalGet("/api/user/isloggedin", auth).status === 200);
}

/** The teachers' remarks under a tag; the latest has the key 0. */
interface Remarks {
  total_items: number;
  0?: { remark: string };
}

export function getUserRemarks(tag: string): Remarks | string | undefined {
  return askOnline("getUserRemarks", () => {
    const body = JSON.stringify({ uid: state.OBJECT_USER_ID, tags: escape(tag) });
    const { status, data } = portalPost<Remarks>("/api/get/userremarks", auth, new RawBody(body));
    return status === 200 ? data : ERROR_MESSAGE;
  });
}

/** `body` is JSON text of `uid`, `reviewer_uid`, `remark` and `tags`, the last two as `escape` writes them. */
export function setUserRemarks(body: string): number | undefined {
  return askOnline(
    "setUserRemarks",
    () => orSignIn(portalPost("/api/set/userremarks", auth, new RawBody(body))).status,
  );
}
