import type { UserRecord } from "../core/records";

/** Stores the record as the user's own and as the device's current user. */
export function saveUser(user: UserRecord): void {
  const text = JSON.stringify(user);
  Platform.saveObject("user", user.uid, "content", text);
  Platform.saveObject("currentuser", "1", "content", text);
}
