import type { ModifiedObjectItem } from "../src/host/exchange";
import type { Account } from "./accounts";
import { createCatalog, type RecordType } from "./catalog";
import type { Portal } from "./route";
import { secondsNow } from "./route";
import type { School } from "./school/types";

/** An entry of the portal's log, and whom it concerns. */
export interface Change {
  entry: ModifiedObjectItem;
  /** Unix seconds. The entry's `changed` may be ahead of the clock. */
  time: number;
  /** The groups that reached the record before, and those that do now. Absent: it is for everybody. */
  groups?: { before: string[]; now: string[] };
  /** The one user whom it concerns. */
  uid?: string;
}

/** A record as far as phones care. */
interface Form {
  about: Pick<ModifiedObjectItem, "type" | "nid" | "content_type">;
  text: string;
  groups?: string[];
}

/** Changes the school until the portal ends, and logs every record that phones have to fetch again or drop. */
export function changeSchool(portal: Portal, edit: (school: School) => void): void {
  const before = formsOf(portal);
  const school = structuredClone(portal.school);
  edit(school);
  Object.assign(portal, { school, catalog: createCatalog(school) });
  const after = formsOf(portal);
  for (const [nid, { about }] of new Map([...after, ...before])) {
    const [old, form] = [before.get(nid), after.get(nid)];
    if (old?.text === form?.text) continue;
    const groups = (form ?? old)?.groups && { before: old?.groups ?? [], now: form?.groups ?? [] };
    log(portal, { ...about, operation: form ? (old ? "modified" : "created") : "delete" }, { groups });
  }
}

/** Lets a student begin a sub-skill afresh, here and on the phone. */
export function resetSubskill(portal: Portal, uid: string, nid: string): void {
  const { accounts, catalog, school } = portal;
  const account = accounts.all.find((one) => one.uid === uid);
  if (!account) throw new Error(`no user ${uid}`);
  const workouts = school.workouts.filter((workout) => catalog.subskillsWith(workout.nid).includes(nid));
  const tests = workouts.flatMap(({ series = [] }) => series);
  account.viewHistory = account.viewHistory.filter(({ courseid }) => String(courseid) !== nid);
  account.results = account.results.filter((attempt) => !tests.includes(attempt.nid));
  log(
    portal,
    { type: "command", nid, operation: "delete", command: "video_view_history_delete", param1: nid },
    { uid },
  );
}

/** Whether the sub-skill was reset after that time (Unix seconds): a phone may report late what came before. */
export function isResetSince({ changes }: Portal, uid: string, subskill: string, since: number): boolean {
  return changes.some((change) => change.uid === uid && change.entry.param1 === subskill && change.time > since);
}

/** What has changed for a user since then, oldest first. What has left all his groups is to go from his phone. */
export function changesFor({ changes }: Portal, account: Account, since: number): ModifiedObjectItem[] {
  const isOwn = (group: string): boolean => account.groups.includes(group);
  return changes.flatMap(({ entry, groups, uid = account.uid }) => {
    if (Number(entry.changed) <= since || uid !== account.uid) return [];
    if (!groups || groups.now.some(isOwn)) return entry;
    return groups.before.some(isOwn) ? { ...entry, offline: "0" } : [];
  });
}

/** No two entries share a time, and none has the present second: a phone may have just asked for it. */
function log(portal: Portal, entry: Omit<ModifiedObjectItem, "changed">, whom: Pick<Change, "groups" | "uid">): void {
  const time = secondsNow(portal);
  const changed = String(Math.max(time, Number(portal.changes.at(-1)?.entry.changed ?? 0)) + 1);
  portal.changes.push({ entry: { ...entry, changed }, time, ...whom });
}

/** By id, parents before their children. A parent changes with its lists, also with those that it doesn't deliver. */
function formsOf({ school, catalog }: Portal): Map<string, Form> {
  const tree = <Node extends { nid: string }>(
    recordType: RecordType,
    nodes: Node[],
    about: Omit<Form["about"], "nid">,
    lists?: (node: Node) => unknown,
  ): Form[] =>
    nodes.map((node) => {
      const record = catalog.record(recordType, node.nid);
      const text = JSON.stringify([{ ...record, rank: undefined }, lists?.(node)]);
      return { about: { ...about, nid: node.nid }, text, groups: record?.group };
    });
  const plain = (type: string, records: { nid: string }[]): Form[] =>
    records.map((record) => ({ about: { type, nid: record.nid }, text: JSON.stringify(record) }));

  const forms = [
    ...tree("skill", school.skills, { type: "category_properties" }, ({ subskill }) => subskill),
    ...tree("subskill", school.subskills, { type: "subskill" }, ({ book, activity }) => [book, activity]),
    ...tree("module", school.modules, { type: "module" }, ({ supportdocs }) => supportdocs),
    ...tree("workout", school.workouts, { type: "workout" }, ({ index }) => index),
    ...tree("supportdocs", school.supportdocs, { type: "workout", content_type: "supporting doc" }),
    ...tree("book", school.books, { type: "workout", content_type: "ebook" }),
    ...tree("activity", school.activities, { type: "quiz" }),
    ...plain("faq", school.faq),
    ...plain("folder", school.folders),
  ];
  return new Map(forms.map((form) => [form.about.nid, form]));
}
