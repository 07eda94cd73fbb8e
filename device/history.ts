import type { AnyId, PlatformHost, VideoViewHistoryRecord, ViewedItem } from "../src/host/contract";
import { idList, reached, walk, withoutIgnored } from "./catalog";
import { isOf, type Store } from "./store";
import type { Table, Tables } from "./tables";

/** Store type of a level, and the field of a history record that names it. */
const LEVELS: Record<string, { type: string; field: "categoryid" | "courseid" | "chapterid" | "resourceid" }> = {
  subject: { type: "skill", field: "categoryid" },
  course: { type: "subskill", field: "courseid" },
  subskill: { type: "subskill", field: "courseid" },
  chapter: { type: "module", field: "chapterid" },
  resource: { type: "workout", field: "resourceid" },
};
const TREE = ["skill", "subskill", "module"];

/** What each user has seen: one merged entry for an item, and the single openings that the portal doesn't know yet. */
export class History {
  private readonly items: Table<ViewedItem>;
  private readonly unsent: Table<VideoViewHistoryRecord>;

  constructor(
    tables: Tables,
    private readonly store: Store,
  ) {
    this.items = tables.open("history");
    this.unsent = tables.open("unsent history");
  }

  add(record: VideoViewHistoryRecord): void {
    this.merge(record);
    this.unsent.set(`${record.session} ${record.resourceid}`, record);
  }

  item(uid: AnyId, resourceId: AnyId): ViewedItem | undefined {
    return this.items.get(`${uid} ${resourceId}`);
  }

  isCompleted(uid: AnyId, resourceId: AnyId): boolean {
    return this.item(uid, resourceId)?.status === "completed";
  }

  /** Openings that the portal lacks. */
  toSend(uid?: string): VideoViewHistoryRecord[] {
    return [...this.unsent.values()].filter((record) => isOf(record, uid));
  }

  /** Forgets openings that have been sent, unless they have changed since. */
  sent(records: VideoViewHistoryRecord[]): void {
    for (const record of records) this.unsent.deleteIf(`${record.session} ${record.resourceid}`, record);
  }

  /** Takes over what the portal knows. */
  receive(records: VideoViewHistoryRecord[]): void {
    for (const record of records) this.merge(record);
  }

  /** Without a user, for everybody. */
  forget(field: "categoryid" | "courseid" | "chapterid" | "resourceid", nid: string, uid?: string): void {
    for (const table of [this.items, this.unsent]) {
      for (const [key, record] of table) {
        if (String(record[field]) === nid && (!uid || String(record.uid) === uid)) table.delete(key);
      }
    }
  }

  /** Seen items of these types below the nodes. */
  below(uid: AnyId, group: AnyId, nodeIds: string[], level: string, types: string[]): ViewedItem[] {
    const start = LEVELS[level].type;
    const path = TREE.slice(TREE.indexOf(start) + 1);
    return types.flatMap((type) => {
      const steps = [...path, type].map((object_type) => ({ object_type }));
      const ids = level === "resource" ? nodeIds : walk(this.store, start, nodeIds, steps);
      const items = reached(this.store, group, type, ids).map((id) => this.item(uid, id));
      return items.filter((item) => item !== undefined);
    });
  }

  /** An item stays completed, and goes on where it was left last. Openings come in any order, from other phones too. */
  private merge(record: VideoViewHistoryRecord): void {
    const before = this.item(record.uid, record.resourceid);
    const isCompleted = before?.status === "completed" || record.status === "completed" || isSeenToTheEnd(record);
    const isLater = !before || Number(record.starttime) >= Number(before.starttime);
    // An opening ends at 0 until it is closed.
    const isLeftLater = !before || Number(record.endtime) >= (Number(before.endtime) || 1);
    const { duration, endtime } = isLeftLater ? record : before;
    this.items.renew(`${record.uid} ${record.resourceid}`, {
      ...(isLater ? { ...before, ...record } : before),
      resourceid: String(record.resourceid),
      courseid: String((isLater && record.courseid) || before?.courseid || ""),
      chapterid: String((isLater && record.chapterid) || before?.chapterid || ""),
      duration,
      endtime,
      status: isCompleted ? "completed" : record.status || before?.status || "viewed",
    });
  }
}

/** A player may stop some tenths of a second before the end. Activities count 1 of 2 at their start. */
function isSeenToTheEnd({ type, duration, totalduration }: VideoViewHistoryRecord): boolean {
  // A SCORM package tells it by its status alone.
  if (type === "scorm") return false;
  const total = Number(totalduration);
  const slack = total > 2 ? 1 : 0;
  return total > 0 && Number(duration) >= total - slack;
}

/** The operations on the view history. */
export function historyOperations(history: History, store: Store, signedIn: () => string) {
  const seen = (uid: AnyId, groupId: AnyId, nodeId: AnyId, level: string, type?: string): ViewedItem[] =>
    history.below(uid, groupId, idList(nodeId), level, type ? [type] : ["workout", "supportdocs"]);
  const inOrder = (...asked: Parameters<typeof seen>): ViewedItem[] =>
    seen(...asked).sort((a, b) => Number(a.starttime) - Number(b.starttime));
  const listed = (...asked: Parameters<typeof seen>): string => JSON.stringify({ videoviewed: inOrder(...asked) });

  return {
    addOrUpdateVideoViewHistory: (record) => history.add(JSON.parse(record)),
    getVideoViewHistory(first: AnyId, groupId?: AnyId, nodeId?: AnyId, level?: string) {
      if (nodeId !== undefined && level) return listed(first, groupId ?? "", nodeId, level);
      const { uid, resourceid } = JSON.parse(String(first));
      const item = history.item(uid, resourceid);
      return JSON.stringify(item ? { ...item, endtime: item.duration } : {});
    },
    getVideoViewHistoryByType: listed,
    getLastViewedByType: (...asked) => JSON.stringify(inOrder(...asked).at(-1)) ?? "",
    getVideoViewHistoryCount: (uid, groupId, nodeId, level) => seen(uid, groupId, nodeId, level).length,
    getVideoViewHistoryCountByType: (uid, groupId, nodeId, level) => seen(uid, groupId, nodeId, level).length,
    getVideoViewHistoryCompletedCountByType(uid, groupId, nodeId, level, ignore = "") {
      const completed = seen(uid, groupId, nodeId, level, "workout").filter(({ status }) => status === "completed");
      const ids = completed.map(({ resourceid }) => resourceid);
      return withoutIgnored(store, "workout", ids, ignore).length;
    },
    deleteVideoViewHistoryByType: (nid, level) =>
      history.forget(LEVELS[level].field, String(nid), level === "subskill" ? signedIn() : undefined),
    getContentStatusCount(uid, _group, subskillIds, path) {
      const steps = path.split(",").map((object_type) => ({ object_type }));
      const counts = idList(subskillIds).map((subskill) => {
        const ids = walk(store, "subskill", [subskill], steps);
        const completed = ids.filter((id) => history.isCompleted(uid, id));
        return [subskill, { resourcecount: ids.length, resourcecompletedcount: completed.length }];
      });
      return JSON.stringify(Object.fromEntries(counts));
    },
  } satisfies Partial<PlatformHost>;
}
