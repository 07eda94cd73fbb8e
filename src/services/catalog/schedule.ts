import { guarded } from "../../core/log";
import { AUTH_ENABLED, portalGet } from "../../core/portal";
import type { SubskillSchedule } from "../../core/records";
import { orSignIn } from "../../core/session";
import { state } from "../../core/state";
import { relatedRecords } from "../../core/store";
import { INTERNET_ERROR, RESOURCE_ERROR, USER_SUBSCRIPTION_ERROR } from "../../edition/messages";
import { OBJECT_BATCH_SCHEDULE, OBJECT_GROUP } from "../../edition/words";
import type { Id, LearningPathRecord } from "../../host/contract";

/** The user's batches, lowest id first: an object lists numeric names in that order. */
function batches(): [string, string][] {
  return Object.entries(state.USER_PROGRAMS).filter(([batch]) => state.OBJECT_USER_GROUPS.includes(batch));
}

/** The user's batch for a programme, "" without one. */
export function getbatchid(program_name: string): string {
  return batches().find(([, program]) => program === program_name)?.[0] ?? "";
}

/** The ids of all the user's batches, joined by commas. */
export function getallbatchids(): string {
  return batches()
    .map(([batch]) => batch)
    .join();
}

/** The start of the user's batch in Unix seconds and the sub-skill that tells it, as ["1700000000,501"]; else []. */
export function getBatchStartDate({ program, chapter_nid }: LearningPathRecord): string[] {
  const batch = getbatchid(program);
  for (const subskill of chapter_nid) {
    const start = Number(getBatchScheduleOfCourse(batch, subskill).subskill.topic?.[0]?.start_date);
    if (start) return [`${start},${subskill}`];
  }
  return [];
}

/** When a batch may open a sub-skill's modules; an empty `subskill` when that isn't limited. */
export interface BatchScheduleEntry {
  subskill: Partial<SubskillSchedule>;
}

export function getBatchScheduleOfCourse(groupid: Id, courseid: Id): BatchScheduleEntry {
  const subskill = guarded("getBatchScheduleOfCourse", () => {
    const schedules = relatedRecords(OBJECT_GROUP, groupid, OBJECT_BATCH_SCHEDULE).batch_schedule;
    const own = schedules.find(({ groups }) => groups === groupid);
    return own?.subskill?.find(({ nid }) => nid === courseid);
  });
  return { subskill: subskill ?? {} };
}

/** The titles of the sub-skills that a programme has planned for the user, or the text of what went wrong. */
export function programSchedule(program: string): { subskill: string }[] | string {
  if (!Platform.getNetworkState()) return INTERNET_ERROR;
  const query = { uid: state.OBJECT_USER_ID, program, auth: AUTH_ENABLED };
  const { status, data } = orSignIn(portalGet<{ subskill: string }[]>("/api/getall/batchschedules", query));
  if (status === 404) return USER_SUBSCRIPTION_ERROR;
  return status === 200 && data ? data : RESOURCE_ERROR;
}
