import type { TeacherRecord } from "../../core/records";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { ERROR_MESSAGE } from "../../edition/messages";
import { OBJECT_TEACHER } from "../../edition/words";
import { saveTeacher } from "../../services/user/current-user";
import type { getUserInfo } from "../../services/user/profile";

/**
 * Lets in the teacher whom the portal has named; gives a text when his profile didn't come. The digest of his password
 * is kept for a sign-in without a network.
 */
export function admitTeacher(profile: ReturnType<typeof getUserInfo>, passcode: string, password?: string): string {
  const found = Array.isArray(profile) ? profile[0] : undefined;
  if (!found?.uid) return typeof profile === "string" ? profile : ERROR_MESSAGE;
  const teacher: TeacherRecord = {
    ...found,
    password: password ? Platform.getMD5String(password) : storedRecord(OBJECT_TEACHER, found.uid)?.password,
  };
  saveTeacher(teacher);
  state.TEACHER_PASSCODE = passcode;
  startReview(teacher);
  return "";
}

export function startReview({ uid }: TeacherRecord): void {
  state.TEACHER_UID = uid;
  state.SHOW_ATTENDANCE_POPUP = true;
  Platform.setPreference("teacherreview", "on");
}
