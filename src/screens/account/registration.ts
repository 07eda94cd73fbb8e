import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { portalAddress } from "../../core/portal";
import type { UserRecord } from "../../core/records";
import { forgetUser } from "../../core/session";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { USER_ALREADY_REGISTERED, USER_CREATION_FAILURE, USER_LOGIN_FAILURE } from "../../edition/messages";
import { API_VERSION } from "../../edition/words";
import { createUser } from "../../services/user/account";
import { downloadUserProducts } from "../../services/user/products";
import { loginUser } from "../../services/user/session";
import {
  bootstrapUser,
  initializeUser,
  loginSuccess,
  type Outcome,
  removeUserData,
  saveUserData,
  showWaitDialog,
} from "./arrival";
import { onUserProductsError } from "./product-arrival";

/** What the sign-up form sends. */
export interface SignupRecord {
  username: string;
  email: string;
  password: string;
  firstname: string;
  grade: string;
  /** Titles, joined by commas. */
  groups: string;
  parentname: string;
  parentemail?: string;
  parentnumber: string;
}

declare module "../../core/blackboard" {
  interface Blackboard {
    /** The sign-up form as JSON text, and the groups and stream that were chosen after it. */
    userJson: string;
    usergroups: string;
    userstream: string;
  }
}

/** Creates the user at the portal: "true", or why not. The device keeps him only once his content is there. */
export function createAccount(record: SignupRecord): string {
  const before = state.OBJECT_USER_DATA;
  const answer = createUser(JSON.stringify(record));
  if (state.OBJECT_USER_DATA && state.OBJECT_USER_DATA !== before) {
    removeUserData(state.OBJECT_USER_DATA);
    forgetUser();
  }
  return answer ?? USER_CREATION_FAILURE;
}

const NO_GROUPS = "There is some problem Problem while performing this operation. Please try again later.";

/** Completes a sign-up with the class that was chosen, or tells why it can't. */
export async function registerUser(): Promise<void> {
  const outcome = await register({
    ...JSON.parse(CONTROLLER.getVariable("userJson") ?? "{}"),
    groups: CONTROLLER.getVariable("usergroups"),
    stream: CONTROLLER.getVariable("userstream"),
    utm_source: "corvathapp",
    role: "Student",
  });
  if (outcome !== true) alert(outcome);
}

async function register(record: SignupRecord): Promise<Outcome> {
  // An earlier try may have come this far.
  const created = createAccount(record);
  if (created !== "true" && created !== USER_ALREADY_REGISTERED) return created;
  state.OBJECT_USER_PASSWORD = record.password;
  const answer = loginUser(JSON.stringify(record));
  return answer === "true" ? loginSuccess(arriveInClass, NO_GROUPS) : (answer ?? USER_LOGIN_FAILURE);
}

async function arriveInClass(user: UserRecord, groups: string[]): Promise<Outcome> {
  const products = downloadUserProducts();
  if (products === undefined || products === "access forbidden" || products === "error") {
    return onUserProductsError(user, products);
  }
  showWaitDialog();
  const failure = await bootstrapUser({ ...user, groups });
  if (failure) return failure;
  state.DATABASE_DOWNLOADED = true;
  saveUserData(user, groups);
  downloadUserProducts();
  registerCron(groups);
  return initializeUser(user);
}

/** Unix seconds from which changes are asked for at first. */
const FIRST_STAMP = "1428364800";

/** Has the phone ask for changes in each of the edition's own groups that the user is in, from where it has got to. */
function registerCron(groups: string[]): void {
  let timestamp = FIRST_STAMP;
  for (const { title } of groups.flatMap((id) => edition.APP_USER_GROUPS.filter(({ nid }) => nid === id))) {
    const id = `objectsmodified-${encodeURIComponent(title)}`;
    const jobs: { id: string; url: string }[] = JSON.parse(Platform.getAllCronJobs() || "[]");
    timestamp = jobs.findLast((job) => job.id === id)?.url.match(/=([^&]*)/)?.[1] ?? timestamp;
    Platform.unregisterCronJob(id);
    Platform.unregisterCronJob(`${id}%20`);
    const query = { timestamp, uid: state.OBJECT_USER_ID, version: API_VERSION, groups: title };
    Platform.registerCronJob(portalAddress("/api/getobjectsmodified", query), 1, id);
  }
}
