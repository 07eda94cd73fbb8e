import { CONTROLLER } from "../../core/controller";
import { logFailure } from "../../core/log";
import { openPage } from "../../core/pages";
import { paint } from "../../core/progress";
import type { UserRecord } from "../../core/records";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { INSTALLATION_ERROR } from "../../edition/messages";
import { OBJECT_USER } from "../../edition/words";
import type { BootstrapReply } from "../../host/contract";
import { getAllUsers } from "../../services/user/account";
import { saveUser } from "../../services/user/current-user";
import { getGroupsForUser } from "../../services/user/groups";

/** True once the user is signed in and his first screen is on its way, else what to tell him; "" when he was told. */
export type Outcome = true | string;

/** Brings the content of a user whom the portal has accepted, stores him and opens the app. Each form has its own. */
export type Arrival = (user: UserRecord, groups: string[]) => Promise<Outcome>;

/** The portal has accepted the user: asks for his groups and lets him arrive. Nothing is stored when a step fails. */
export async function loginSuccess(arrive: Arrival, noGroups = "User group(s) not supported"): Promise<Outcome> {
  try {
    const user = state.OBJECT_USER_DATA;
    if (!user) throw new Error("nobody is signed in");
    const groups = getUserGroups();
    if (groups.length) return await arrive(user, groups);
    console.log("downloading groups failed");
    return noGroups;
  } catch (failure) {
    logFailure("loginSuccess", failure);
    Client.closeProgressBar();
    Client.removeDialog();
    return INSTALLATION_ERROR;
  }
}

/** The usual arrival. A user who `isNew` has subscriptions that the phone can't know yet. */
export async function arrive(user: UserRecord, groups: string[], isNew = false): Promise<Outcome> {
  const identity = JSON.stringify(user);
  const complete = Platform.getBootstrapStatus() === "completed";
  if (state.NETWORK_BOOTSTRAP || !complete || Platform.isUserExistInDB(identity)) showWaitDialog();
  if (state.NETWORK_BOOTSTRAP) {
    prepareNetworkBootstrap();
    return openBootstrap(user, groups);
  }
  const failure = complete ? "" : await bootstrapUser(user);
  if (failure) return failure;

  state.DATABASE_DOWNLOADED = true;
  if (isNew || (getAllUsers() && !Platform.isUserExistInDB(identity))) {
    Platform.getNewUserSubscription(user.uid);
    if (!Platform.isUserExistInDB(identity)) throw new Error("the user's content did not arrive");
  }
  saveUserData(user, groups);
  Platform.saveUserSchedule(user.uid);
  Platform.startBackGroundJOB(true);
  return initializeUser(user);
}

export function showWaitDialog(): void {
  Client.closeProgressBar();
  Client.showDialog();
}

export function prepareNetworkBootstrap(): void {
  Platform.initializeNetworkDataBase();
  state.DATABASE_DOWNLOADED = true;
}

/** The app fills the store itself. */
export function openBootstrap(user: UserRecord, groups: string[]): true {
  saveUserData(user, groups);
  CONTROLLER.loadView("Bootstrap", groups);
  state.NETWORK_BOOTSTRAP = false;
  return true;
}

/** A group stands once more for each of the edition's own groups that its title names. */
function getUserGroups(): string[] {
  const groups = getGroupsForUser(state.OBJECT_USER_ID);
  if (!Array.isArray(groups)) return [];
  return groups.flatMap(({ nid, title }) => [
    ...edition.APP_USER_GROUPS.filter((own) => title.includes(own.title)).map(() => nid),
    nid,
  ]);
}

/** Has the phone bring the user's content. Gives what to tell the user when it fails. */
export async function bootstrapUser(user: UserRecord): Promise<string> {
  Client.showMessage("Downloading Course Content");
  await paint();
  const text = Platform.bootstrapUser(JSON.stringify(user));
  const reply: Partial<BootstrapReply> = text ? JSON.parse(text) : {};
  // The phone's own status may tell of another user's content.
  const isDone = text ? reply.bootstrap_status === "success" : Platform.getBootstrapStatus() === "completed";
  if (isDone) return "";
  Client.removeDialog();
  Platform.logMessage("Downloading database failed.");
  if (!reply.bootstrap_message) return INSTALLATION_ERROR;
  return `${reply.bootstrap_message}. Contact ${edition.PROJECT_TITLE} support with your user details for further assistance`;
}

export function saveUserData(user: UserRecord, groups: string[]): void {
  user.groups = groups;
  saveUser(user);
}

/** Takes a user off the device whose sign-in or sign-up can't be completed. */
export function removeUserData({ uid }: UserRecord): void {
  Platform.removeObject("currentuser", "1");
  Platform.removeObject(OBJECT_USER, uid);
}

export function initializeUser(user: UserRecord): true {
  Platform.initializeUser(JSON.stringify(user));
  reopenApp();
  return true;
}

/** Starts the app anew for the user who has just signed in. */
export function reopenApp(): void {
  openPage("index", { ftl: "true" });
}
