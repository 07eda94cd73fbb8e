import { vi } from "vitest";
import { CONTROLLER } from "../src/core/controller";
import { rebuildPage } from "../src/core/dom";
import { setUserProductType } from "../src/core/session";
import { state } from "../src/core/state";
import { SERVICECONFIG } from "../src/registry/services";
import { VIEWCONFIG } from "../src/registry/views";

const fresh = structuredClone(state);

/** The page as after a load: an empty skeleton, and whoever the phone has stored as its user. */
export function startPage(): void {
  Object.assign(state, structuredClone(fresh));
  CONTROLLER.loadConfig(SERVICECONFIG, VIEWCONFIG);
  rebuildPage();
  Client.removeDialog();
  CONTROLLER.getService("Settings").setLastLoggedinUser();
}

/** Opens a screen and waits until it stands. */
export async function open(viewname: string, params?: unknown): Promise<void> {
  const before = CONTROLLER.activeView;
  CONTROLLER.loadView(viewname, params);
  await vi.waitUntil(() => CONTROLLER.activeView !== before);
}

/** The page of a sample student who has signed in before: all his content is on the phone. */
export function startSignedIn(email = "student@school.test"): void {
  startPage();
  const user = CONTROLLER.getService("User");
  const password = "learn2026";
  state.OBJECT_USER_PASSWORD = password;
  user.loginUser(JSON.stringify({ username: email, email, password }));
  if (!state.OBJECT_USER_DATA) throw new Error(`the portal does not know ${email}`);
  Platform.bootstrapUser(JSON.stringify(state.OBJECT_USER_DATA));
  user.saveUser(state.OBJECT_USER_DATA);
  startPage();
  setUserProductType();
}
