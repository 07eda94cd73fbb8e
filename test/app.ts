import { vi } from "vitest";
import { CONTROLLER } from "../src/core/controller";
import { rebuildPage } from "../src/core/dom";
import { state } from "../src/core/state";
import { SERVICECONFIG } from "../src/edition/services";
import { VIEWCONFIG } from "../src/edition/views";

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
