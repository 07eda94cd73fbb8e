import { exposeToHost } from "../../core/expose";
import { guarded } from "../../core/log";
import { AUTH_ENABLED, portalAddress, portalGet, portalPost, type Query } from "../../core/portal";
import { withProgress } from "../../core/progress";
import type { TeacherRecord, UserRecord } from "../../core/records";
import { openSignin } from "../../core/session";
import { state } from "../../core/state";
import { OBJECT_SERVER_DOMAIN, PORTAL_SERVER_DOMAIN } from "../../edition/addresses";
import {
  INTERNET_ERROR,
  LOGIN_FAILURE,
  LOGOUT_FAILURE,
  USER_LOGIN_FAILURE,
  USER_NOT_REGISTERED,
} from "../../edition/messages";
import { switches } from "../../edition/switches";
import { noteSession, saveTeacher, saveUser, setCurrentUser } from "./current-user";

/** What a sign-in sends, as JSON text. */
interface SigninRequest {
  username: string;
  email: string;
  password: string;
  /** `password` and `OBJECT_USER_PASSWORD` already hold the digest. */
  hash?: boolean;
}

/**
 * Signs in at the portal. `OBJECT_USER_PASSWORD` must hold the password by then; the record keeps its digest only. The
 * caller stores the record once it has the user's groups.
 */
export function loginUser(request: string): string | undefined {
  return guarded("loginUser", () => {
    const asked: SigninRequest = JSON.parse(request);
    const digest = () => (asked.hash ? state.OBJECT_USER_PASSWORD : Platform.getMD5String(state.OBJECT_USER_PASSWORD));
    return signIn(asked, { useractive: true, auth: AUTH_ENABLED }, digest, { loginRequiredOnline: false });
  });
}

/** Signs in with the digest in place of the password. */
export function loginUserWithEncryptedPassword(request: string): string | undefined {
  return guarded("loginUserWithEncryptedPassword", () => {
    const asked: SigninRequest = { ...JSON.parse(request), hash: true };
    return signIn(asked, {}, () => Platform.getMD5String(state.OBJECT_USER_PASSWORD));
  });
}

function signIn(asked: SigninRequest, query: Query, digest: () => string, marks: Partial<UserRecord> = {}): string {
  if (!Platform.getNetworkState()) return INTERNET_ERROR;
  const { status, data } = portalPost<UserRecord[]>("/api/login/user", query, asked);
  if (status !== 200 && status !== 201) return signInFailure(status);
  if (!data?.[0]) throw new Error("the reply holds no user");
  const user: UserRecord = { ...data[0], ...marks, isloggedin: true, password: digest() };
  if (!switches.DOWNLOAD_DATABASE) saveUser(user);
  state.OBJECT_USER_PASSWORD = user.password ?? "";
  setCurrentUser(user);
  Platform.setUserID(user.uid);
  return "true";
}

export function signInFailure(status: number): string {
  if (status === 401) return LOGIN_FAILURE;
  return status === 404 ? USER_NOT_REGISTERED : USER_LOGIN_FAILURE;
}

/** Signs in a user whom this device knows, without the portal. */
export function loginUserOffline(password: string, user: UserRecord): string | undefined {
  return guarded("loginUserOffline", () => {
    if (Platform.getMD5String(password) !== user.password) return LOGIN_FAILURE;
    user.loginRequiredOffline = false;
    saveUser(user);
    setCurrentUser(user);
    return "true";
  });
}

/** Signs in a teacher whom this device knows, for a review; the student stays signed in. */
export function loginTeacherOffline(password: string, teacher: TeacherRecord): string | undefined {
  return guarded("loginTeacherOffline", () => {
    if (Platform.getMD5String(password) !== teacher.password) return LOGIN_FAILURE;
    teacher.loginRequiredOffline = false;
    saveTeacher(teacher);
    return "true";
  });
}

/** Signs in from the web view itself, which keeps the portal's cookie. */
export function loginThroughBrowser(request: string): string | undefined {
  return guarded("loginThroughBrowser", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    const call = new XMLHttpRequest();
    const domain = switches.USE_PORTAL_SERVER_DOMAIN ? PORTAL_SERVER_DOMAIN : OBJECT_SERVER_DOMAIN;
    call.open("POST", `${domain}/api/login/user`, false);
    call.withCredentials = true;
    try {
      call.send(request);
    } catch (failure) {
      // The portal signs in even where the web view may not read its answer.
      if (failure instanceof Error && failure.message.toLowerCase().includes("a network error")) return "true";
      throw failure;
    }
    return call.status >= 200 && call.status < 300 ? "true" : USER_LOGIN_FAILURE;
  });
}

/** Renews the portal's session, if it still knows this device or gets the proof of a sign-in on its own page. */
export function loginRedirect(email?: string, path = "", proof?: string): boolean | string | undefined {
  return guarded("loginRedirect", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    const { status } = portalGet("/api/login/redirect", {
      uid: state.OBJECT_USER_ID,
      email,
      proof,
      path,
      login_source: Platform.getPreference("loginsource"),
      useractive: true,
      auth: AUTH_ENABLED,
    });
    return status === 200;
  });
}

const RENEWAL_PAUSE = 5000;

/** Whose session is being renewed. Who has signed in again meanwhile has another record. */
let renewing: UserRecord | undefined;

/** Renews the portal's session in the background, again and again until it succeeds. */
export function loginUserAsync(): void {
  renewing = state.OBJECT_USER_DATA;
  const url = portalAddress("/api/login/redirect", {
    uid: state.OBJECT_USER_ID,
    login_history_update: true,
    login_source: Platform.getPreference("loginsource"),
    auth: true,
    useractive: true,
    path: "/",
  });
  exposeToHost({ onAsyncLoginComplete });
  Platform.makeAsyncTaskCall(
    JSON.stringify({
      message: "",
      data: "",
      url,
      method: "get",
      showdialog: "false",
      callback: "onAsyncLoginComplete",
    }),
  );
}

export function onAsyncLoginComplete(reply: { status?: number | string }): void {
  const status = Number(reply.status ?? 200);
  const failed = ![200, 302].includes(status);
  state.ASYNC_LOGIN_REQUIRED = failed ? "true" : "false";
  if (failed) setTimeout(loginUserAsync, RENEWAL_PAUSE);
  // Any other failure says nothing about the session, nor does a refusal of the one before.
  const isRefused = status === 403 && renewing === state.OBJECT_USER_DATA;
  if (!failed || isRefused) noteSession(state.OBJECT_USER_ID, isRefused);
}

/** The user has to sign in again; without a network the digest on this device is enough. */
export function onAccesDenied(): void {
  if (!Platform.getNetworkState()) return;
  withProgress("Loading", () => {
    if (state.OBJECT_USER_DATA) saveUser(Object.assign(state.OBJECT_USER_DATA, { loginRequiredOffline: true }));
    openSignin();
  });
}

/** Ends the portal's session; what the device holds stays. */
export function logout(): string | undefined {
  return guarded("logout", () => (portalPost("/api/logout").status === 200 ? "true" : LOGOUT_FAILURE));
}
