import { CONTROLLER } from "../../../core/controller";
import { alert, confirm } from "../../../core/dialogs";
import { state } from "../../../core/state";
import {
  ASK_MARK_ATTENDANCE,
  ATTENDANCE_ALREADY_MARKED,
  ATTENDANCE_MARKED,
  ATTENDANCE_NO_MARK,
} from "../../../edition/messages";
import { checkIfAttendanceMarked, compareDate, markAttendancePreference } from "../../../services/catalog/attendance";
import { getbatchid } from "../../../services/catalog/schedule";
import { markAttendance } from "../../../services/user/reviewer";

/** Asks the teacher whether the student is to be marked present, unless that was done today. */
export function attendanceCheck(): void {
  const program = CONTROLLER.getVariable("activeLearningPath")?.program;
  if (!program || !Platform.getNetworkState()) return;
  const marked = checkIfAttendanceMarked(program);
  if (marked !== "" && !compareDate(marked)) return;
  state.SHOW_ATTENDANCE_POPUP = false;
  confirm(ASK_MARK_ATTENDANCE, () => alert(mark(program)), "Yes", "No");
}

/** Gives what to tell the teacher. */
function mark(program: string): string {
  const groups = getbatchid(program);
  const { OBJECT_USER_ID: uid, TEACHER_UID: trainer_uid } = state;
  const timestamp = Math.floor(Date.now() / 1000);
  const answer = groups && markAttendance({ uid, trainer_uid, groups, timestamp });
  if (answer !== true && answer !== 409) return ATTENDANCE_NO_MARK;
  markAttendancePreference(timestamp, uid, trainer_uid, program);
  return answer === true ? ATTENDANCE_MARKED : ATTENDANCE_ALREADY_MARKED;
}
