import type { AnyId } from "../src/host/contract";

type Level = "group" | "skill" | "subskill" | "module" | "workout" | "supportdocs" | "book" | "activity";

/** A record, or just its id. */
type Node = string | ({ nid: string } & Record<string, unknown>);

/** Where a level hangs. */
const PARENT: Partial<Record<Level, Level>> = {
  subskill: "skill",
  module: "subskill",
  workout: "module",
  supportdocs: "module",
  book: "subskill",
  activity: "subskill",
};

export function saveRecord(type: string, id: AnyId, record: unknown): void {
  Platform.saveObject(type, id, "content", typeof record === "string" ? record : JSON.stringify(record));
}

export function readRecord<T = Record<string, unknown>>(type: string, id: AnyId): T | undefined {
  const text = Platform.getObjectProperty(type, id, "content");
  return text ? JSON.parse(text) : undefined;
}

/**
 * Stores one branch of the content tree, each level below the first of the level above, and everything below the group:
 *
 *     saveTree({ skill: "3", subskill: { nid: "7", title: "Fractions" }, module: "8", workout: ["10", "11"] });
 *
 * A further call with the same ids adds to the branch.
 */
export function saveTree(tree: Partial<Record<Level, Node | Node[]>>): void {
  const nodes = Object.entries(tree).map(([level, node]) => ({ level: level as Level, list: [node].flat() as Node[] }));
  const first = (level: Level | undefined): string | undefined => {
    const node = nodes.find((entry) => entry.level === level)?.list[0];
    return typeof node === "object" ? node.nid : node;
  };
  for (const { level, list } of nodes) {
    for (const node of list) {
      const record = typeof node === "object" ? node : { nid: node, title: `${level} ${node}` };
      const above = (["group", "skill", "subskill", "module"] as const).filter((type) => type !== level && first(type));
      const links = Object.fromEntries(above.map((type) => [type, [first(type)]]));
      if (typeof node === "object" || !readRecord(level, record.nid))
        saveRecord(level, record.nid, { ...links, ...record });
      for (const type of new Set([PARENT[level], "group" as const])) {
        const parent = type !== level && first(type);
        if (type && parent) Platform.addRelation(type, parent, level, record.nid);
      }
    }
  }
}

/** The user "5" has seen so many seconds of a video of one minute. */
export function see(resourceid: string, duration = 60): void {
  const view = { uid: "5", resourceid, starttime: 1, endtime: 2, duration, totalduration: 60, session: "5-1" };
  Platform.addOrUpdateVideoViewHistory(JSON.stringify(view));
}
