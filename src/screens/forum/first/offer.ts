import { withoutRepeats } from "../../../core/lists";
import type { SkillRecord } from "../../../core/records";
import { state } from "../../../core/state";
import { getUserProductCategories, removeCategory } from "../skills";

/** The first forum knows no classes: it offers the skills of all the user's groups. */
export function offeredSkills(): SkillRecord[] {
  return removeCategory(withoutRepeats(state.OBJECT_USER_GROUPS.flatMap(getUserProductCategories)));
}
