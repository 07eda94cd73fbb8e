/*
 * Brings the phone's store in line with what the portal reports as changed. A notice about one
 * skill, module or workout either removes the record with its view history or has it fetched
 * again; other notices do nothing. Skills that arrive complete with a pending event are stored
 * directly, together with their group relations and pictures.
 */
import { guarded } from "../../core/log";
import type { SkillRecord } from "../../core/records";
import { saveRecord, storedAsSent } from "../../core/store";
import { OBJECT_CATEGORY, OBJECT_CHAPTER, OBJECT_GROUP, OBJECT_VIDEO } from "../../edition/words";
import type { Id } from "../../host/contract";
import type { ModifiedObjectItem } from "../../host/exchange";
import { downloadSingleCategory, downloadSingleChapter, downloadSingleResourceMeta } from "../catalog/fetches";
import { deleteResource } from "./downloads";
import { deleteMetaImage, downloadImage } from "./posters";

/** What the portal tells about a record that has changed. */
type ChangeNotice = Pick<ModifiedObjectItem, "nid" | "changed" | "operation" | "offline">;

export function downloadModifiedCategory(notice: ChangeNotice): void {
  // Only "delete" removes a skill. A "modified" notice with `offline` "0" fetches the skill again,
  // whereas it would remove a module or a workout.
  if (notice.operation === "delete") forget(OBJECT_CATEGORY, notice.nid, "subject");
  else if (isNews(notice)) downloadSingleCategory(notice.nid, notice.changed);
}

export function downloadModifiedChapter(notice: ChangeNotice): void {
  // Being gone is tested first, because a "modified" notice with `offline` "0" also passes
  // `isNews` and would otherwise be fetched.
  if (isGone(notice)) forget(OBJECT_CHAPTER, notice.nid, "chapter");
  else if (isNews(notice)) downloadSingleChapter(notice.nid, notice.changed);
}

export function downloadModifiedResource(notice: ChangeNotice): void {
  if (isGone(notice)) {
    deleteResource(notice.nid);
    forget(OBJECT_VIDEO, notice.nid, "resource");
  } else if (isNews(notice)) downloadSingleResourceMeta(notice.nid, notice.changed);
}

export function isNews({ operation }: ChangeNotice): boolean {
  return operation === "created" || operation === "modified";
}

export function isGone({ operation, offline }: ChangeNotice): boolean {
  // Only the text "0" counts; a notice without `offline` is judged by its operation alone.
  return operation === "delete" || offline === "0";
}

/** A removed record takes its view history along. */
function forget(type: string, nid: Id, level: "subject" | "chapter" | "resource"): void {
  Platform.removeObject(type, nid);
  Platform.deleteVideoViewHistoryByType(nid, level);
}

/** Stores the skills that a pending event has brought, then drops the event. */
export function downloadPendingCategories(skills: readonly SkillRecord[], event: { id: Id }): void {
  for (const skill of skills) {
    guarded("downloadPendingCategories", () => {
      // Must be read before `saveRecord` overwrites it, or the old and new thumbnail ids would
      // always match and the outdated picture would stay.
      const stored = storedAsSent(OBJECT_CATEGORY, skill.nid);
      if (stored && stored.thumbnail_id !== skill.thumbnail_id) deleteMetaImage(OBJECT_CATEGORY, skill.nid);
      saveRecord(OBJECT_CATEGORY, skill.nid, skill);
      // Empty ids and the text "null" are dropped: ["12", "", "null"] relates the skill to group
      // 12 alone.
      const groups = skill.group?.filter((id) => id && id !== "null") ?? [];
      for (const group of groups) Platform.addRelation(OBJECT_GROUP, group, OBJECT_CATEGORY, skill.nid);
      downloadImage(skill.nid, skill.thumbnail_filename);
    });
  }
  // Comes after the loop, so the event stays pending while its skills are being stored; an empty
  // list drops it too.
  Platform.removePendingEvent(event.id);
}
