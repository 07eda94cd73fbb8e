/*
 * Supplies attendance marks for two students, dated back from the present day so that they stay
 * recent.
 */
import type { Day } from "./contests";
import { SATURDAY_CLUB, SCIENCE_CLUB, TUESDAY_CLASS } from "./groups";

/** A student was in a batch's class on this day. */
export interface AttendanceMark {
  uid: string;
  group: string;
  /** Unix seconds. */
  time: number;
}

export function attendance(day: Day): AttendanceMark[] {
  // The lists count days ago, hence the minus. The Tuesday row goes in weeks but skips 46 and 95,
  // so those weeks have no mark.
  const marks = (uid: string, group: string, days: number[]) => days.map((ago) => ({ uid, group, time: day(-ago) }));
  return [
    ...marks("9001", TUESDAY_CLASS, [4, 11, 18, 25, 32, 39, 53, 60, 67, 74, 81, 88, 102]),
    ...marks("9001", SCIENCE_CLUB, [2, 9, 23, 30, 44, 51, 58, 79, 93]),
    ...marks("9002", SATURDAY_CLUB, [7, 14, 35]),
  ];
}
