import { onTestFinished, vi } from "vitest";
import { CONTROLLER } from "../src/core/controller";
import { rebuildPage } from "../src/core/dom";
import type { Opening, ScreenName } from "../src/core/screens";
import { setUserProductType } from "../src/core/session";
import { state } from "../src/core/state";
import { edition, isGeneric } from "../src/edition/edition";
import { HOMEPAGEDATA, HOMEPAGEHEADERDATA } from "../src/edition/home";
import { switches } from "../src/edition/switches";
import { loadGenericEdition } from "../src/registry/generic";
import { SERVICECONFIG } from "../src/registry/services";
import { VIEWCONFIG } from "../src/registry/views";
import { restartPhone } from "./phone";

const fresh = structuredClone(state);

/** Until the test ends, the app is the generic edition. Texts that were built from the title keep the shipped one. */
export function chooseGeneric(): void {
  const tables = [switches, edition, HOMEPAGEDATA, HOMEPAGEHEADERDATA];
  const shipped = tables.map((table) => ({ ...table }));
  Platform.getClientName = () => "generic";
  Object.assign(edition, { PROJECT_TITLE: "Riverside", CLIENT_NAME: "Riverside" });
  loadGenericEdition();
  onTestFinished(() => {
    tables.forEach((table, index) => {
      for (const name of Object.keys(table)) Reflect.deleteProperty(table, name);
      Object.assign(table, shipped[index]);
    });
    CONTROLLER.loadConfig(SERVICECONFIG, VIEWCONFIG);
  });
}

/** The page as after a load: an empty skeleton, and whoever the phone has stored as its user. */
export function startPage(): void {
  for (const name of Object.keys(state)) Reflect.deleteProperty(state, name);
  Object.assign(state, structuredClone(fresh));
  if (!isGeneric()) CONTROLLER.loadConfig(SERVICECONFIG, VIEWCONFIG);
  rebuildPage();
  Client.removeDialog();
  CONTROLLER.getService("Settings").setLastLoggedinUser();
}

/** Opens a screen and waits until it stands. */
export async function open<N extends ScreenName>(viewname: N, ...params: Opening<N>): Promise<void> {
  const before = CONTROLLER.activeView;
  CONTROLLER.loadView(viewname, ...params);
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

/** Closes the app and opens it again, also when something was stored just now. */
export async function reopenApp(): Promise<void> {
  await Promise.resolve();
  restartPhone();
  startPage();
  setUserProductType();
}

/** Gives `switches` or `edition` other values until the test ends. */
export function setForTest<T extends object>(table: T, values: Partial<T>): void {
  const before = { ...table };
  Object.assign(table, values);
  onTestFinished(() => {
    for (const name of Object.keys(values)) Reflect.deleteProperty(table, name);
    Object.assign(table, before);
  });
}
