import { portalGet, type Query } from "../../core/portal";
import { state } from "../../core/state";
import type { Id, Numeric } from "../../host/contract";

/** Written work that is done on the portal. Times are Unix seconds. */
export interface AssignmentRecord {
  nid: Id;
  /** Markup. */
  title: string;
  /** 0: not submitted. */
  attempt_status: Numeric;
  start_date: Numeric;
  submitted_date: Numeric;
}

/** The user's assignments of a sub-skill, as the portal lists them; "error" when it doesn't. */
export function getAllAssignment(courseid: Id, status: Numeric = 0): AssignmentRecord[] | "error" {
  return assignments({ course_id: courseid, status });
}

export function getAssignmentAttempts(assignmentid: Id): AssignmentRecord[] | "error" {
  return assignments({ assignment_nid: assignmentid });
}

function assignments(query: Query): AssignmentRecord[] | "error" {
  const { status, data } = portalGet<AssignmentRecord[]>("/api/getalluserassignment", {
    uid: state.OBJECT_USER_ID,
    ...query,
  });
  return status === 200 && data ? data : "error";
}
