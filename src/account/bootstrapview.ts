import { CONTROLLER } from "../core/controller";
import { logFailure } from "../core/log";
import { openPage } from "../core/pages";
import { portalAddress, portalGet } from "../core/portal";
import type { GroupRecord } from "../core/records";
import { saveRecord, storedRecord } from "../core/store";
import { View } from "../core/view";
import { API_VERSION } from "../edition/words";

/** The first download from the network: the content of the user's groups, one after the other, under the wait dialog. */
export class BootstrapView extends View {
  private readonly bootstrap = CONTROLLER.getService("Bootstrap");

  override render(): void {
    const user = storedRecord("currentuser", 1);
    if (!user) {
      openPage("index", { deployment: "true" });
      return;
    }
    const groups = Array.isArray(user.groups) ? user.groups.filter((id) => id && id !== "null") : [];
    this.downloadEverything(groups).catch((failure) => {
      logFailure("bootstrap", failure);
      finish("");
    });
  }

  private async downloadEverything(groups: string[]): Promise<void> {
    this.bootstrap.downloadAllLanguages();
    for (const id of groups) {
      if (!storedRecord("group", id)) this.loadGroups();
      const group = storedRecord("group", id);
      // A download that was broken off is still "started", and is begun again.
      if (group && !isComplete(id) && Platform.getNetworkState()) await this.start_bootstrap(group);
    }
    this.bootstrap.downloadAllQuiz();
    const missing = groups.find((id) => !isComplete(id));
    finish(missing && (storedRecord("group", missing)?.title ?? ""));
  }

  /** Brings the records of all groups; their content counts as missing from now on. */
  private loadGroups(): void {
    this.bootstrap.downloadAllGroups();
    const groups = CONTROLLER.getService("User").getAllgroupsFromDatabase()?.group ?? [];
    for (const group of groups) saveRecord("group_bootstrap", group.nid, { ...group, bootstrapStatus: "ready" });
  }

  private async start_bootstrap(group: GroupRecord): Promise<void> {
    this.bootstrap.setBootstrapStatus("started", group);
    const { data } = portalGet<{ time: number | string }[]>("/api/gettime");
    const time = data?.[0]?.time;
    if (!time) {
      this.bootstrap.setBootstrapStatus("failed", group);
      return;
    }
    register_cron(group, time);
    await this.bootstrap.downloadAllCategories(group.nid);
    if (storedRecord("group_bootstrap", group.nid)?.bootstrapStatus !== "failed") {
      saveRecord("group_bootstrap", group.nid, { ...group, bootstrapStatus: "completed" });
    }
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

/** Opens the app or, when a group's content is missing, the page that offers to go on with it. */
function finish(missing: string | undefined): void {
  Platform.setBootstrapStatus(missing === undefined ? "completed" : "failed");
  if (missing === undefined) openPage("index");
  else openPage("bootstrapfailed", { classname: missing });
}
