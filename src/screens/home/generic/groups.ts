import { CONTROLLER } from "../../../core/controller";
import type { GroupRecord } from "../../../core/records";
import { state } from "../../../core/state";
import { switches } from "../../../edition/switches";
import {
  checkMultipleParentGroups,
  contentGroupsToBeShown,
  getUserGroupsToBeShown,
  orderUserGroups,
  settleActiveGroup,
} from "../../../shell/groups";
import { setTabStyles, showGroupTabs } from "../../../widgets/tab-strip";

/** Makes a group the active one, unless one was chosen before, and gives those to choose from. */
export function settleGroups(): GroupRecord[] {
  const own = orderUserGroups(state.OBJECT_USER_GROUPS);
  const shown = contentGroupsToBeShown(own);
  settleActiveGroup(shown[0]?.nid ?? own[0]);
  return switches.MAIN_GROUPS ? getUserGroupsToBeShown(checkMultipleParentGroups("groupinfo")) : shown;
}

export function showGroups(groups: GroupRecord[]): void {
  showGroupTabs("#home_groups", groups, CONTROLLER.getVariable("activegroupid"), onSelectedItemClick);
}

/** The tiles stay: the group counts for what they open. */
function onSelectedItemClick(nid: string): void {
  CONTROLLER.setVariable("activegroupid", nid);
  setTabStyles(`group_${nid}`);
}
