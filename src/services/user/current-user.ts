import { guarded } from "../../core/log";
import type { TeacherRecord, UserRecord } from "../../core/records";
import { state } from "../../core/state";
import { saveRecord, storedRecord } from "../../core/store";
import { OBJECT_TEACHER, OBJECT_USER } from "../../edition/words";
import type { Id } from "../../host/contract";

/** Stores the record as the user's own and as the device's current user. */
export function saveUser(user: UserRecord): void {
  saveRecord(OBJECT_USER, user.uid, user);
  saveRecord("currentuser", 1, user);
}

/** The same for the teacher who reviews. */
export function saveTeacher(teacher: TeacherRecord): void {
  saveRecord("Currentteacher", 2, teacher);
  saveRecord(OBJECT_TEACHER, teacher.uid, teacher);
}

/** The app opens for the user again once he has signed in at the portal. */
export function requireSignIn(): void {
  const user = state.OBJECT_USER_DATA;
  if (user) saveUser(Object.assign(user, { loginRequiredOnline: true }));
}

/**
 * The portal has ended a user's session, or has renewed it after all. He goes on with what he has open: only his next
 * sign-in and the app's next start go by it.
 */
export function noteSession(uid: Id, isOver: boolean): void {
  const user = storedRecord(OBJECT_USER, uid);
  if (user) saveRecord(OBJECT_USER, uid, { ...user, loginRequiredOnline: isOver });
}

/** Makes this the user whom the page works for. Nothing is stored. */
export function setCurrentUser(user: UserRecord): void {
  state.OBJECT_USER_DATA = user;
  state.OBJECT_USER_ID = user.uid;
  state.OBJECT_USER_NAME = user.username;
}

export function getLastLoggedinUser(): UserRecord | "" | undefined {
  return guarded("getLastLoggedinUser", () => storedRecord("currentuser", 1) ?? "");
}

/** The device's current user, unless he has to sign in again. */
export function signedInUser(): UserRecord | undefined {
  const user = getLastLoggedinUser();
  return user && !user.loginRequiredOffline && !user.loginRequiredOnline ? user : undefined;
}

export function getLastLoggedinTeacher(): TeacherRecord | TeacherRecord[] | "" | undefined {
  return guarded("getLastLoggedinTeacher", () => storedRecord("Currentteacher", 2) ?? "");
}

/** Makes the device's current user the page's. */
export function setLastLoggedinUser(): void {
  guarded("setLastLoggedinUser", () => {
    const user = storedRecord("currentuser", 1);
    state.OBJECT_USER_DATA = user;
    state.OBJECT_USER_ID = user?.uid ?? "";
    state.OBJECT_USER_NAME = user?.username ?? "";
    if (!user) return;
    state.OBJECT_USER_PASSWORD = user.password ?? "";
    state.OBJECT_USER_GROUPS = Array.isArray(user.groups) ? user.groups : [];
    state.OBJECT_USER_GROUPS_JSON = state.OBJECT_USER_GROUPS.map((id) => storedRecord("group", id) ?? null);
  });
}

export function isLoggedin(): boolean {
  return state.OBJECT_USER_DATA?.isloggedin ?? false;
}

export function isTrainer(): boolean {
  return state.OBJECT_USER_DATA?.roles?.["10"] === "Trainer";
}
