import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { switches } from "../../edition/switches";
import { activeGroup } from "../catalog/groups";
import { getallbatchids } from "../catalog/schedule";

/** The groups whose games are asked for, joined by commas. */
export function getGroup(): string {
  if (switches.GROUP_SPECIFIC_DATA === "true") return activeGroup();
  return switches.BATCH_SPECIFIC_DATA === "true" ? getallbatchids() : state.OBJECT_USER_GROUPS.join();
}

/** Games are made for an age: the title of the user's group for it, such as "AGE 8-9 SP". */
export function getGroupName(): string | undefined {
  if (!switches.USE_GAME_SEARCH_TEXT) return "";
  return state.OBJECT_USER_GROUPS.map((id) => storedRecord("group", id)).find(
    (group) => group?.type === "user" && /^AGE.*\d-\d/i.test(group.title),
  )?.title;
}
