import { logFailure } from "../../core/log";
import { openPage } from "../../core/pages";
import { portalAddress, portalGet } from "../../core/portal";
import type { GroupRecord } from "../../core/records";
import { saveRecord, storedRecord, storedRecords } from "../../core/store";
import { View } from "../../core/view";
import { API_VERSION } from "../../edition/words";
import { setBootstrapStatus } from "../../services/catalog/bootstrap-status";
import {
  downloadAllCategories,
  downloadAllGroups,
  downloadAllLanguages,
  downloadAllQuiz,
} from "../../services/sync/bootstrap";

/** The first download from the network: the content of the user's groups, one after the other, under the wait dialog. */
export class BootstrapView extends View {
  override render(): void {
    const user = storedRecord("currentuser", 1);
    if (!user) {
      openPage("index", { deployment: "true" });
      return;
    }
    const groups = Array.isArray(user.groups) ? user.groups.filter((id) => id && id !== "null") : [];
    downloadEverything(groups).catch((failure) => {
      logFailure("bootstrap", failure);
      bootstrap_failed();
    });
  }
}

async function downloadEverything(groups: string[]): Promise<void> {
  downloadAllLanguages();
  const isListed = groups.every(isKnown) || loadGroups();
  for (const id of groups) await initializeBootstrap(id);
  downloadAllQuiz();
  // A group that the portal doesn't list can't be had by another try either.
  const known = groups.filter(isKnown);
  const missing = known.find((id) => !isComplete(id));
  if (isListed && known.length > 0 && !missing) {
    Platform.setBootstrapStatus("completed");
    openPage("index");
  } else {
    bootstrap_failed(missing && storedRecord("group", missing)?.title);
  }
}

function isKnown(groupId: string): boolean {
  return storedRecord("group", groupId) !== undefined;
}

/** A download that was broken off is still "started", and is begun again. */
async function initializeBootstrap(groupId: string): Promise<void> {
  const group = storedRecord("group", groupId);
  if (!group) logFailure("initializeBootstrap", `no record of the group ${groupId}`);
  else if (!isComplete(groupId) && Platform.getNetworkState()) await start_bootstrap(group);
}

/** Brings the records of all groups; their content counts as missing from now on. Gives whether the portal has sent them. */
function loadGroups(): boolean {
  const isListed = downloadAllGroups();
  for (const group of storedRecords("group")?.group ?? []) {
    saveRecord("group_bootstrap", group.nid, { ...group, bootstrapStatus: "ready" });
  }
  return isListed;
}

async function start_bootstrap(group: GroupRecord): Promise<void> {
  setBootstrapStatus("started", group);
  const { data } = portalGet<{ time: number | string }[]>("/api/gettime");
  const time = data?.[0]?.time;
  if (!time) {
    setBootstrapStatus("failed", group);
    return;
  }
  register_cron(group, time);
  await downloadAllCategories(group.nid);
  bootstrap_complete(group);
}

function bootstrap_complete(group: GroupRecord): void {
  if (storedRecord("group_bootstrap", group.nid)?.bootstrapStatus !== "failed") {
    saveRecord("group_bootstrap", group.nid, { ...group, bootstrapStatus: "completed" });
  }
}

/** Has the phone ask the portal from time to time what has changed in the group since then. */
function register_cron({ title }: GroupRecord, timestamp: number | string): void {
  const address = portalAddress("/api/getobjectsmodified", { timestamp, version: API_VERSION, groups: title });
  Platform.registerCronJob(address, 1, `objectsmodified-${encodeURIComponent(title)}`);
}

function isComplete(groupId: string): boolean {
  return storedRecord("group_bootstrap", groupId)?.bootstrapStatus === "completed";
}

/** Opens the page that offers to go on with the group of this title. */
function bootstrap_failed(classname = ""): void {
  Platform.setBootstrapStatus("failed");
  openPage("bootstrapfailed", { classname });
}
