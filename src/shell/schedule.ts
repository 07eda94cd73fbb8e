import { getFormattedDate } from "../core/dates";
import { alert } from "../core/dialogs";
import type { Id } from "../host/contract";
import type { BatchScheduleEntry } from "../services/catalog/schedule";

/** The last day of a schedule counts to its last second. */
const REST_OF_DAY = 86_399;

/**
 * Whether the batch's schedule lets the module's workouts open today; with `showMessage` a refusal tells when they do.
 * Without it the question is whether to list the module: one whose time has passed stays listed.
 */
export function checkScheduleOfChaptersInCourse(
  { subskill }: BatchScheduleEntry,
  chapterid: Id,
  showMessage = false,
): boolean {
  const module = subskill.module?.find(({ nid }) => nid === chapterid);
  const start = Number(module?.start_date) || 0;
  const lastDay = Number(module?.end_date) || 0;
  const end = lastDay && lastDay + REST_OF_DAY;
  const now = Math.round(Date.now() / 1000);
  const isEarly = now < start;
  const isLate = end > 0 && now > end;
  if (!isEarly && !isLate) return true;
  if (!showMessage) return isLate && subskill.status !== true;

  const from = start ? ` from ${getFormattedDate(start)}` : "";
  const to = end ? ` ${start ? "to" : "till"} ${getFormattedDate(end)}` : "";
  alert(`The content is scheduled to be available${from}${to}.`);
  return false;
}
