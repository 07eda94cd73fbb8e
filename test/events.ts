import { expect, onTestFinished, vi } from "vitest";
import type { School } from "../portal/school/types";
import { exposeToHost } from "../src/core/expose";
import { setUserProductType } from "../src/core/session";
import { state } from "../src/core/state";
import type { PendingEvent } from "../src/host/contract";
import { downloadAllCategories, downloadAllGroups, downloadAllQuiz } from "../src/services/sync/bootstrap";
import "../src/services/sync/events";
import { doSetTimeout } from "../src/services/sync/sync-service";
import { saveUser } from "../src/services/user/current-user";
import { getGroupsForUser } from "../src/services/user/groups";
import { loginUser } from "../src/services/user/session";
import { startPage } from "./app";
import { schoolPortal } from "./phone";

export const GROUPS = ["11", "12", "13", "140001", "14", "15"];

/** Sets up Rosa's phone with the app's own download. From then on the test moves the clock. */
export async function startFromNetwork(): Promise<void> {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  startPage();
  signIn();
  Platform.initializeNetworkDataBase();
  downloadAllGroups();
  for (const group of GROUPS) {
    const address = `/api/getobjectsmodified?timestamp=${Math.floor(Date.now() / 1000)}`;
    Platform.registerCronJob(Platform.getPortalDomain() + address, 1, `objectsmodified-${group}`);
    await Promise.all([downloadAllCategories(group), vi.runAllTimersAsync()]);
  }
  downloadAllQuiz();
  reloadPage();
}

/** Signs in at the portal, and fetches no content. */
export function signIn(email = "student@school.test"): void {
  const password = "learn2026";
  state.OBJECT_USER_PASSWORD = password;
  loginUser(JSON.stringify({ username: email, email, password }));
  const groups = getGroupsForUser(state.OBJECT_USER_ID);
  if (!state.OBJECT_USER_DATA || !Array.isArray(groups)) throw new Error(`${email} is not signed in`);
  saveUser({ ...state.OBJECT_USER_DATA, groups: groups.map(({ nid }) => nid) });
}

/** The page begins anew, and its timers are gone. Gives the list of the events that it gets. */
export function reloadPage(): PendingEvent[] {
  const events: PendingEvent[] = [];
  vi.clearAllTimers();
  startPage();
  setUserProductType();
  exposeToHost({
    doSetTimeout(event: PendingEvent) {
      events.push(event);
      doSetTimeout(event);
    },
  });
  onTestFinished(() => void Reflect.deleteProperty(globalThis, "doSetTimeout"));
  Platform.initializeUser(JSON.stringify(state.OBJECT_USER_DATA));
  return events;
}

/** Lets the clock run, second by second, until the condition holds or nothing is left to do. */
export async function runUntil(isReached = (): unknown => false): Promise<void> {
  do {
    await vi.advanceTimersByTimeAsync(1000);
    // The handlers are imported, which takes real time.
    await vi.dynamicImportSettled();
  } while (!isReached() && vi.getTimerCount() > 0);
}

/** The school changes, and the student taps "Update Content" and waits until no event is left. */
export async function update(edit?: (school: School) => void): Promise<void> {
  if (edit) schoolPortal().change(edit);
  Platform.updateContent();
  await runUntil();
  expect(reloadPage()).toEqual([]);
}
