import { sameId } from "../core/ids";
import { logFailure } from "../core/log";
import { AUTH_ENABLED, portalGet } from "../core/portal";
import type { SubskillSchedule } from "../core/records";
import { state } from "../core/state";
import { relatedRecords } from "../core/store";
import { INTERNET_ERROR, RESOURCE_ERROR, USER_SUBSCRIPTION_ERROR } from "../edition/messages";
import { OBJECT_BATCH_SCHEDULE, OBJECT_GROUP } from "../edition/words";
import type { Id } from "../host/contract";

/** When a batch may open a sub-skill's modules; an empty `subskill` when that isn't limited. */
export interface BatchScheduleEntry {
  subskill: Partial<SubskillSchedule>;
}

export function getBatchScheduleOfCourse(groupid: Id, courseid: Id): BatchScheduleEntry {
  try {
    const schedules = relatedRecords(OBJECT_GROUP, groupid, OBJECT_BATCH_SCHEDULE).batch_schedule;
    const own = schedules.find(({ groups }) => sameId(groups, groupid));
    return { subskill: own?.subskill?.find(({ nid }) => sameId(nid, courseid)) ?? {} };
  } catch (failure) {
    logFailure("getBatchScheduleOfCourse", failure);
    return { subskill: {} };
  }
}

/** The titles of the sub-skills that a programme has planned for the user, or the text of what went wrong. */
export function programSchedule(program: string): { subskill: string }[] | string {
  if (!Platform.getNetworkState()) return INTERNET_ERROR;
  const { status, data } = portalGet<{ subskill: string }[]>("/api/getall/batchschedules", {
    uid: state.OBJECT_USER_ID,
    program,
    auth: AUTH_ENABLED,
  });
  if (status === 404) return USER_SUBSCRIPTION_ERROR;
  return status === 200 && data ? data : RESOURCE_ERROR;
}
