import { guarded } from "../../core/log";
import type { GroupRecord } from "../../core/records";
import type { BootstrapStatus } from "../../host/contract";
import { saveTrimmed } from "./trim";

/** Notes how far the phone's content is and, when a group is given, the group's. */
export function setBootstrapStatus(status: BootstrapStatus, group?: GroupRecord): void {
  guarded("setBootstrapStatus", () => {
    Platform.setBootstrapStatus(status);
    if (group) saveTrimmed("group_bootstrap", group.nid, { ...group, bootstrapStatus: status });
  });
}
