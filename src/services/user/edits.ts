import { guarded } from "../../core/log";
import { AUTH_ENABLED, portalPost } from "../../core/portal";
import type { UserRecord } from "../../core/records";
import { orSignIn } from "../../core/session";
import { state } from "../../core/state";
import { saveRecord, storedRecord } from "../../core/store";
import {
  EDIT_USER_FAILURE,
  INTERNET_ERROR,
  USER_ALREADY_EXIST,
  USER_NOT_EXISTS,
  USER_NOT_REGISTERED,
} from "../../edition/messages";
import { OBJECT_USER } from "../../edition/words";
import { saveUser } from "./current-user";
import { askOnline } from "./reviewer";

/** Sends the edited record, as JSON text, to the portal and stores it. */
export function updateUser(userjson: string): string | undefined {
  return guarded("updateUser", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    const user: UserRecord = JSON.parse(userjson);
    const { status, data } = portalPost<{ uid: string }[]>("/api/edituser", { uid: state.OBJECT_USER_ID }, user);
    if (status !== 200) return EDIT_USER_FAILURE;
    const uid = data?.[0]?.uid;
    if (!uid) throw new Error("the reply names no user");
    saveUser({ ...user, uid });
    return "true";
  });
}

/** Sends the profile form. 200 when the portal has saved it. */
export function setUserInfo(profile: object): number | undefined {
  return askOnline("setUserInfo", () => orSignIn(portalPost("/api/edituser", { auth: AUTH_ENABLED }, profile)).status);
}

/** Changes the address and mobile number at the portal: JSON text with `uid`, `mail` and `field_mobile`. */
export function setUserAttributes(attributes: string): true | string | undefined {
  return guarded("setUserAttributes", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    const asked: { uid: string; mail: string; field_mobile: string } = JSON.parse(attributes);
    Client.showProgressBar("Loading");
    const { status } = orSignIn(portalPost("/api/setuser/attributes", { auth: AUTH_ENABLED }, asked));
    Client.closeProgressBar();
    if (status === 401) return USER_NOT_REGISTERED;
    if (status === 205) return USER_ALREADY_EXIST;
    if (status !== 200 || !state.OBJECT_USER_DATA) return undefined;
    state.OBJECT_USER_DATA.email = asked.mail;
    saveUser(state.OBJECT_USER_DATA);
    return true;
  });
}

const MD5_HEX = /^[0-9a-f]{32}$/;

/** Brings the digest of a stored user's password up to date. */
export function getPassword(userjson: string, uid: string): string | undefined {
  return guarded("getPassword", () => {
    if (!Platform.getNetworkState()) return INTERNET_ERROR;
    const { status, data } = portalPost<{ password: string }[]>(
      "/api/get/password",
      { auth: AUTH_ENABLED },
      JSON.parse(userjson),
    );
    if (status === 404) return USER_NOT_EXISTS;
    if (status !== 200) return EDIT_USER_FAILURE;
    const password = data?.[0]?.password;
    if (!password) throw new Error("the reply holds no password");
    const user = storedRecord(OBJECT_USER, uid);
    if (!user) throw new Error(`user ${uid} is not stored`);
    saveRecord(OBJECT_USER, uid, {
      ...user,
      password: MD5_HEX.test(password) ? password : Platform.getMD5String(password),
    });
    return "true";
  });
}
