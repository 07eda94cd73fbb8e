import { guarded } from "../../core/log";
import { AUTH_ENABLED, portalPost, RawBody } from "../../core/portal";
import type { UserRecord } from "../../core/records";
import { orSignIn } from "../../core/session";
import { state } from "../../core/state";
import { saveRecord, storedRecord, storedRecords } from "../../core/store";
import {
  CHANGE_CLASS_SUBSCRIPTION_ERROR,
  CHANGE_PASSWORD_FAILURE,
  EMAIL_ID_DOES_NOT_EXIST,
  ERROR_MESSAGE,
  INTERNET_ERROR,
  MOBILE_NO_ALREADY_EXIST_ERROR_MESSAGE,
  OPERATION_ERROR,
  USER_ALREADY_REGISTERED,
  USER_CREATION_FAILURE,
  USER_EXIST_CHECK_ERROR,
  USER_HAS_BLOCKED_MESSAGE,
  USER_NOT_REGISTERED,
  WRONG_CURRENT_PASSWORD,
} from "../../edition/messages";
import { switches } from "../../edition/switches";
import { OBJECT_USER } from "../../edition/words";
import { requireSignIn, saveUser, setCurrentUser } from "./current-user";
import { signInFailure } from "./session";

/** Registers a user. The request is JSON text with at least `username`, `email` and `password`. */
export function createUser(userjson: string, externalid?: string): string | undefined {
  return guarded("createUser", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    const status = register("/api/createuser", userjson, externalid);
    if (status === 409 || status === 205) return USER_ALREADY_REGISTERED;
    if (status === 405) return MOBILE_NO_ALREADY_EXIST_ERROR_MESSAGE;
    return succeeded(status) ? "true" : USER_CREATION_FAILURE;
  });
}

/** Gives a registered user other groups; the request is as for `createUser`. */
export function retagUser(userjson: string): string | undefined {
  return guarded("retagUser", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    return changeResult(register("/api/retag/usergroups", userjson));
  });
}

/** Sends the request, stores the user when the reply names him, and gives the status. */
function register(path: string, userjson: string, externalid?: string): number {
  const request = JSON.parse(userjson);
  if (switches.EMAIL_VERIFIED) request.email_verified = true;
  const { status, text, data } = portalPost<UserRecord[]>(path, { auth: AUTH_ENABLED }, request);
  if (succeeded(status) && text.trim()) {
    if (!data?.[0]) throw new Error("the reply names no user");
    saveUserData(request, data[0], externalid);
  }
  return status;
}

/**
 * Stores a user who has just registered: the request with the id and groups that the portal has given him.
 * `externalid` is his id at a partner, "" for none.
 */
export function saveUserData(
  request: Partial<UserRecord> & Pick<UserRecord, "username" | "email">,
  reply: Pick<UserRecord, "uid" | "groups">,
  externalid?: string,
): void {
  const user: UserRecord = { ...request, uid: reply.uid, groups: reply.groups };
  if (user.password) user.password = Platform.getMD5String(user.password);
  Platform.setUserID(user.uid);
  saveUser(user);
  if (externalid) saveRecord("usermapping", externalid, { nid: user.uid, externalid });
  setCurrentUser(user);
}

export function changeClassStream(userjson: string): string | undefined {
  return guarded("changeClassStream", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    const query = { uid: state.OBJECT_USER_ID, auth: AUTH_ENABLED };
    return changeResult(portalPost("/api/change/class_stream", query, JSON.parse(userjson)).status);
  });
}

function changeResult(status: number): string {
  if (succeeded(status)) return "true";
  return status === 401 ? CHANGE_CLASS_SUBSCRIPTION_ERROR : OPERATION_ERROR;
}

export function verifyUser(userjson: string): string | undefined {
  return guarded("verifyUser", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    const { status } = portalPost("/api/verify/user", {}, JSON.parse(userjson));
    return succeeded(status) ? "true" : signInFailure(status);
  });
}

/** "false" when nobody has this name; 409: the address is taken, 405: the mobile number is. */
export function doesUserExist(userjson: string): string | number | undefined {
  return guarded("doesUserExist", () => {
    const query = { auth: AUTH_ENABLED };
    const answer = portalPost<{ status: boolean; status_code?: number | string }[]>(
      "/api/isuserexist",
      query,
      JSON.parse(userjson),
    );
    if (answer.status !== 200) return USER_EXIST_CHECK_ERROR;
    const { status, status_code } = answer.data?.[0] ?? {};
    if (status === false) return "false";
    if (status !== true) return undefined;
    const taken = Number(status_code);
    return taken === 409 || taken === 405 ? taken : "true";
  });
}

/** Has a new password sent to the parent: 200, or the status with what to tell the user. */
export function forgotPassword(userjson: string): 200 | string | { status: number; data: string } | undefined {
  return guarded("forgotPassword", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    const asked: Pick<UserRecord, "email"> = JSON.parse(userjson);
    const { status } = portalPost("/api/forgot/password", {}, asked);
    if (status !== 200) return { status, data: FORGOT_PASSWORD_FAILURES[status] ?? ERROR_MESSAGE };
    // Only the portal knows the new one.
    if (asked.email.toLowerCase() === state.OBJECT_USER_DATA?.email.toLowerCase()) requireSignIn();
    return 200;
  });
}

const FORGOT_PASSWORD_FAILURES: Record<number, string> = {
  401: USER_HAS_BLOCKED_MESSAGE,
  404: USER_NOT_REGISTERED,
  405: EMAIL_ID_DOES_NOT_EXIST,
};

/** Changes the password at the portal; the caller stores the new digest. */
export function changePassword(currentpassword: string, newpassword: string): string | undefined {
  return guarded("changePassword", () => {
    const body = { uid: state.OBJECT_USER_ID, currentpassword, newpassword };
    const { status } = orSignIn(portalPost("/api/chgpwd", {}, new RawBody(JSON.stringify(body))));
    if (status === 200) return "true";
    return status === 422 ? WRONG_CURRENT_PASSWORD : CHANGE_PASSWORD_FAILURE;
  });
}

/** The user whom a partner knows under this id, "" when there is none. */
export function getUseridFromExternalId(externalid: string): string | undefined {
  return guarded("getUseridFromExternalId", () => storedRecord("usermapping", externalid)?.nid ?? "");
}

/** Everybody who has signed in on this device, "" when there is nobody. */
export function getAllUsers(): { user: UserRecord[] } | "" | undefined {
  return guarded("getAllUsers", () => storedRecords(OBJECT_USER) ?? "");
}

/** Fetches a user's picture unless the device has it. */
export function downloadUserImage(username: string, imagedownloadurl: string): void {
  guarded("downloadUserImage", () => {
    if (/[/\\]|\.\./.test(username)) return;
    const place = `/sites/default/files/users/${username}.png`;
    if (Platform.isFilePresentInDocRoot(place)) return;
    const localurl = Platform.getDataFolder() + place;
    const request = {
      objectid: "",
      objecttype: "content",
      serverurl: imagedownloadurl,
      localurl,
      message: "",
      sync: switches.FILE_DOWNLOAD_ASYNC,
    };
    Platform.downloadFile(JSON.stringify(request));
  });
}

function succeeded(status: number): boolean {
  return status === 200 || status === 201;
}
