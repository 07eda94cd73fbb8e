import { portalGet, type Query } from "../../core/portal";
import { state } from "../../core/state";
import type { Id } from "../../host/contract";

/** The user's assignments of a sub-skill, as the portal lists them; "error" when it doesn't. */
export function getAllAssignment(courseid: Id, status: Id = 0): unknown[] | "error" {
  return assignments({ course_id: courseid, status });
}

export function getAssignmentAttempts(assignmentid: Id): unknown[] | "error" {
  return assignments({ assignment_nid: assignmentid });
}

function assignments(query: Query): unknown[] | "error" {
  const { status, data } = portalGet<unknown[]>("/api/getalluserassignment", { uid: state.OBJECT_USER_ID, ...query });
  return status === 200 && data ? data : "error";
}
