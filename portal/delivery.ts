/*
 * Flattens what some groups may see into two lists for a phone: records, and links that say what
 * hangs below what. The walk goes from group to skill, sub-skill and module down to the items, and
 * descends only through records that the catalog knows. Each step writes into the same two maps,
 * so whatever is reached by several ways is delivered once.
 */
import type { DeliveredLink, DeliveredRecord } from "../src/host/exchange";
import { type Catalog, type Delivered, type RecordType, videoIndex } from "./catalog";

/** Everything that the groups hold, as records and links for a phone. */
export function contentOf(
  catalog: Catalog,
  groups: readonly string[],
): { records: DeliveredRecord[]; links: DeliveredLink[] } {
  const records = new Map<string, DeliveredRecord>();
  const links = new Map<string, DeliveredLink>();
  // The joined parts are the key: a skill that two of the groups share is walked twice, and its
  // links still come out once.
  const link = (...parts: DeliveredLink): void => void links.set(parts.join(" "), parts);
  const keep = (type: string, id: string, content: unknown): void =>
    void records.set(`${type} ${id}`, { type, id, content });

  const linkToGroups = (type: RecordType, { nid, group }: Delivered): void => {
    // A record may also name groups that weren't asked for; those get no link.
    for (const own of group) if (groups.includes(own)) link("group", own, type, nid);
  };

  /** Delivers the records of one list below a node, and links them there and to the groups that they belong to. */
  const hang = (parentType: RecordType, parentId: string, type: RecordType, nids: readonly string[]): Delivered[] => {
    const found = catalog.records(type, nids);
    for (const record of found) {
      keep(type, record.nid, record);
      link(parentType, parentId, type, record.nid);
      linkToGroups(type, record);
    }
    return found;
  };
  const hangItems = (module: string, type: "workout" | "supportdocs", nids: string[]): void => {
    for (const { nid, captions = [] } of hang("module", module, type, nids)) {
      // A supporting document's captions hang below a "workout" too.
      for (const caption of captions) {
        keep("clipping_caption", caption.nid, caption);
        link("workout", nid, "clipping_caption", caption.nid);
      }
      const item = catalog.workout(nid);
      const sections = videoIndex(item);
      if (sections) {
        keep("videoindex", sections.nid, sections);
        link("workout", nid, "videoindex", sections.nid);
      }
      // An assessment's url is the id of its quiz. The quiz is linked to the groups, but not to
      // the workout.
      const quiz = item?.type === "Assessment" ? catalog.record("activity", item.url) : undefined;
      if (quiz) {
        keep("activity", quiz.nid, quiz);
        linkToGroups("activity", quiz);
      }
    }
  };

  for (const group of groups) {
    for (const skill of catalog.records("skill", catalog.skillsOf(group))) {
      keep("skill", skill.nid, skill);
      link("group", group, "skill", skill.nid);
      // Passes all the groups, not just the current one, so sub-skills that only another of them
      // holds hang here too.
      for (const subskill of hang("skill", skill.nid, "subskill", catalog.subskillsOf(skill.nid, groups))) {
        const below = catalog.children("subskill", subskill.nid);
        hang("subskill", subskill.nid, "book", below.book);
        hang("subskill", subskill.nid, "activity", below.activity);
        for (const module of hang("subskill", subskill.nid, "module", below.module)) {
          const items = catalog.children("module", module.nid);
          hangItems(module.nid, "workout", items.workout);
          hangItems(module.nid, "supportdocs", items.supportdocs);
        }
      }
    }
  }
  return { records: [...records.values()], links: [...links.values()] };
}
