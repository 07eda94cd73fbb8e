import { CONTROLLER } from "../../core/controller";
import { logFailure } from "../../core/log";
import { openPage } from "../../core/pages";
import { paint } from "../../core/progress";
import type { UserRecord } from "../../core/records";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { INSTALLATION_ERROR } from "../../edition/messages";
import type { BootstrapReply } from "../../host/contract";
import { getAllUsers } from "../../services/user/account";
import { saveUser } from "../../services/user/current-user";
import { getGroupsForUser } from "../../services/user/groups";
import type { Outcome } from "./signin";

/**
 * The portal has accepted the user: brings the groups and the content, stores the user and opens the app anew for him.
 * Nothing is stored when a step before that fails.
 */
export async function loginSuccess(): Promise<Outcome> {
  try {
    const user = state.OBJECT_USER_DATA;
    if (!user) throw new Error("nobody is signed in");
    const groups = getUserGroups();
    if (!groups.length) {
      console.log("downloading groups failed");
      return "User group(s) not supported";
    }
    const identity = JSON.stringify(user);
    const complete = Platform.getBootstrapStatus() === "completed";
    if (state.NETWORK_BOOTSTRAP || !complete || Platform.isUserExistInDB(identity)) {
      Client.closeProgressBar();
      Client.showDialog();
    }
    if (state.NETWORK_BOOTSTRAP) {
      Platform.initializeNetworkDataBase();
      state.DATABASE_DOWNLOADED = true;
      saveUserData(user, groups);
      CONTROLLER.loadView("Bootstrap", groups);
      state.NETWORK_BOOTSTRAP = false;
      return true;
    }
    const failure = complete ? "" : await bootstrapUser(user);
    if (failure) return failure;

    state.DATABASE_DOWNLOADED = true;
    if (getAllUsers() && !Platform.isUserExistInDB(identity)) {
      Platform.getNewUserSubscription(user.uid);
      if (!Platform.isUserExistInDB(identity)) throw new Error("the user's content did not arrive");
    }
    saveUserData(user, groups);
    Platform.saveUserSchedule(user.uid);
    Platform.startBackGroundJOB(true);
    Platform.initializeUser(JSON.stringify(user));
    reopenApp();
    return true;
  } catch (failure) {
    logFailure("loginSuccess", failure);
    Client.closeProgressBar();
    Client.removeDialog();
    return INSTALLATION_ERROR;
  }
}

function getUserGroups(): string[] {
  const groups = getGroupsForUser(state.OBJECT_USER_ID);
  return Array.isArray(groups) ? groups.map(({ nid }) => nid) : [];
}

/** Has the phone bring the user's content. Gives what to tell the user when it fails. */
async function bootstrapUser(user: UserRecord): Promise<string> {
  Client.showMessage("Downloading Course Content");
  await paint();
  const text = Platform.bootstrapUser(JSON.stringify(user));
  const reply: Partial<BootstrapReply> = text ? JSON.parse(text) : {};
  if (reply.bootstrap_status === "success" || Platform.getBootstrapStatus() === "completed") return "";
  Client.removeDialog();
  Platform.logMessage("Downloading database failed.");
  if (!reply.bootstrap_message) return INSTALLATION_ERROR;
  return `${reply.bootstrap_message}. Contact ${edition.PROJECT_TITLE} support with your user details for further assistance`;
}

function saveUserData(user: UserRecord, groups: string[]): void {
  user.groups = groups;
  saveUser(user);
}

/** Starts the app anew for the user who has just signed in. */
export function reopenApp(): void {
  openPage("index", { ftl: "true" });
}
