import { CONTROLLER } from "../../core/controller";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { OBJECT_CATEGORY, OBJECT_CHAPTER } from "../../edition/words";

/** Every class that has an item adds its own skills and groups to the item's record. */
interface SharedRecord {
  skill?: string[];
  group?: string[];
}

export interface OwnPlace {
  catid: string;
  groupid: string;
}

/**
 * The skill and group in which an item stands for this student: they belong together, and what was chosen, or else is
 * open, comes first. That a skill is stored says nothing, since other classes share the phone.
 */
export function ownPlace(item: SharedRecord = {}, chosen: Partial<OwnPlace> = {}): OwnPlace {
  const { skill = [chosen.catid ?? ""], group = state.OBJECT_USER_GROUPS } = item;
  const openGroup = chosen.groupid || CONTROLLER.getVariable("activegroupid");
  const groups = state.OBJECT_USER_GROUPS.filter((id) => group.includes(id));
  groups.sort((a, b) => Number(b === openGroup) - Number(a === openGroup));
  const skills = skill.flatMap((id) => storedRecord(OBJECT_CATEGORY, id) ?? []);
  const places = groups.flatMap((groupid) =>
    skills.filter(({ group }) => group?.includes(groupid) ?? true).map(({ nid }) => ({ catid: nid, groupid })),
  );
  const openSkill = chosen.catid || CONTROLLER.getVariable("activecatid");
  return (
    places.find(({ catid }) => catid === openSkill) ??
    places[0] ?? { catid: skill[0] ?? "", groupid: groups[0] ?? group[0] ?? "" }
  );
}

/** The same for what stands in a module, with that module. */
export function ownPlaceInModule(
  item: SharedRecord & { module?: string[] },
  chosen?: Partial<OwnPlace>,
): OwnPlace & { chapterid: string } {
  const place = ownPlace(item, chosen);
  const [first = "", ...further] = item.module ?? [];
  // The search asks for a hundred items at once: records are only read where there is a choice.
  if (further.length === 0) return { ...place, chapterid: first };
  const openSubskill = CONTROLLER.getVariable("activecourseid") ?? "";
  const modules = [first, ...further]
    .flatMap((id) => storedRecord(OBJECT_CHAPTER, id) ?? [])
    .filter((one) => standsIn(one, place));
  const own = modules.find(({ subskill }) => subskill?.includes(openSubskill)) ?? modules[0];
  return { ...place, chapterid: own?.nid ?? first };
}

/** A record without these lists may stand anywhere. */
export function standsIn({ skill, group }: SharedRecord, { catid, groupid }: OwnPlace): boolean {
  return (skill?.includes(catid) ?? true) && (group?.includes(groupid) ?? true);
}
