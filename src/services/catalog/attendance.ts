import { state } from "../../core/state";
import type { Id } from "../../host/contract";

interface AttendanceMark {
  /** The student. */
  uid: string;
  trainer_id: string;
  program_name: string;
  /** Unix seconds. */
  marked_timestamp: number | string;
}

/** When the user's attendance of a programme was last marked, in Unix seconds; "" when it never was. */
export function checkIfAttendanceMarked(program_name: string): number | string {
  return marks()[program_name]?.marked_timestamp ?? "";
}

export function markAttendancePreference(
  timestamp: number | string,
  uid: Id,
  trainer_id: Id,
  program_name: string,
): void {
  const known = marks();
  known[program_name] = {
    ...(known[program_name] ?? { uid, program_name }),
    trainer_id,
    marked_timestamp: timestamp,
  };
  Platform.saveObject(recordType(), state.OBJECT_USER_ID, "content", JSON.stringify(known));
}

/** True when the moment, in Unix seconds, lies before today. */
export function compareDate(attendanceMarkedDate: number | string): boolean {
  return Number.parseInt(String(attendanceMarkedDate), 10) * 1000 < new Date().setHours(0, 0, 0, 0);
}

/** Programme name to its last mark. */
function marks(): Record<string, AttendanceMark> {
  return JSON.parse(Platform.getObjectProperty(recordType(), state.OBJECT_USER_ID, "content") || "{}");
}

function recordType(): string {
  return `user_attendance_${state.OBJECT_USER_ID}`;
}
