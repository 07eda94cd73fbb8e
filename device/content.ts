import type { Id, LearningPathRecord, SubscriptionQuery, SubscriptionRecord } from "../src/host/contract";
import type { PhoneReceipt, PhoneReport, UserContent } from "../src/host/exchange";
import type { Attempts } from "./attempts";
import type { History } from "./history";
import type { Notes } from "./notes";
import type { Reviews } from "./reviews";
import type { Store } from "./store";
import type { Table, Tables } from "./tables";

/** What the portal last delivered to a user, besides the records themselves. */
interface Delivery {
  /** "type id" of every record. */
  records: string[];
  learningPaths: LearningPathRecord[];
  subscriptions: SubscriptionRecord[];
}

/** Store types of the content tree. */
const TREE = "skill subskill module workout supportdocs book activity clipping_caption videoindex".split(" ");

type SubskillStatus = Record<string, "0" | "1">;

/** Users' content as the portal delivers it, and what the portal has to hear in return. */
export class Content {
  private readonly deliveries: Table<Delivery>;
  private readonly status: Table<SubskillStatus>;
  private readonly unsentStatus: Table<SubskillStatus>;

  constructor(
    tables: Tables,
    private readonly store: Store,
    private readonly history: History,
    private readonly notes: Notes,
    readonly attempts: Attempts,
    private readonly reviews: Reviews,
  ) {
    this.deliveries = tables.open("delivery");
    this.status = tables.open("subskill status");
    this.unsentStatus = tables.open("unsent subskill status");
  }

  has(uid: Id): boolean {
    return this.deliveries.has(String(uid));
  }

  learningPaths(uid: Id): LearningPathRecord[] {
    return this.deliveries.get(String(uid))?.learningPaths ?? [];
  }

  /** The user's subscriptions that open the skill (by `nid` or `tid`) and the sub-skill; either may be "". */
  subscriptions({ uid, category_id = "", collection_id = "" }: SubscriptionQuery): SubscriptionRecord[] {
    const skill = !category_id || this.store.has("skill", category_id) ? category_id : this.skillWithTid(category_id);
    const opens = (granted: SubscriptionRecord, type: "skill" | "subskill", nid: string): boolean => {
      if (granted.collection_id)
        return type === "subskill" ? granted.collection_id === nid : granted.category_id === nid;
      if (granted.group_id) return this.store.isChild("group", granted.group_id, type, nid);
      return type === "skill"
        ? granted.category_id === nid
        : this.store.isChild("skill", granted.category_id, type, nid);
    };
    return (this.deliveries.get(uid)?.subscriptions ?? []).filter((granted) =>
      collection_id ? opens(granted, "subskill", collection_id) : !skill || opens(granted, "skill", skill),
    );
  }

  subskillStatus(uid: Id): SubskillStatus {
    return this.status.get(String(uid)) ?? {};
  }

  setSubskillStatus(uid: Id, subskill: Id, status: "0" | "1"): void {
    for (const table of [this.status, this.unsentStatus]) {
      table.set(String(uid), { ...table.get(String(uid)), [String(subskill)]: status });
    }
  }

  /**
   * Takes over a user's content. What was delivered before and isn't any more goes away. `withoutTree` leaves the content
   * tree and its links as they are.
   */
  receive(uid: string, delivered: UserContent, withoutTree: boolean): void {
    const isOwn = (type: string): boolean => !withoutTree || !TREE.includes(type);
    const content = {
      ...delivered,
      records: delivered.records.filter(({ type }) => isOwn(type)),
      links: delivered.links.filter(([, , childType]) => isOwn(childType)),
    };
    const records = content.records.map(({ type, id }) => `${type} ${id}`);
    const before = new Set(this.deliveries.get(uid)?.records.filter((record) => isOwn(halves(record)[0])));
    this.deliveries.set(uid, {
      records,
      learningPaths: content.learningPaths,
      subscriptions: content.subscriptions,
    });
    for (const { type, id, content: record } of content.records) {
      const text = JSON.stringify(record);
      if (this.store.get(type, id) !== text) this.store.save(type, id, text);
    }
    this.relate(content.links, before);

    const kept = new Set([...this.deliveries.values()].flatMap((delivery) => delivery.records));
    for (const record of before) {
      const [type, id] = halves(record);
      if (!kept.has(record)) this.store.remove(type, id);
    }

    const status = Object.fromEntries(content.subskillStatus.map(({ nid, status }) => [nid, status]));
    this.status.set(uid, { ...status, ...this.unsentStatus.get(uid) });
    this.attempts.receive(content.quizResults);
    this.reviews.receive(uid, content);
    this.history.receive(content.viewHistory);
    this.notes.receive(uid, content.notes);
  }

  /** What the portal doesn't know yet; `done` is to be called with its receipt. */
  report(uid: string): { report: PhoneReport; isEmpty: boolean; done(receipt: PhoneReceipt): void } {
    const history = this.history.toSend(uid);
    const notes = this.notes.toSend(uid);
    const status = this.unsentStatus.get(uid);
    const attempts = this.attempts.toSend(uid);
    const reviews = this.reviews.toSend(uid);
    const report = {
      ...attempts,
      ...reviews,
      viewHistory: history,
      notes,
      subskillStatus: Object.entries(status ?? {}).map(([nid, value]) => ({ nid, status: value })),
    };
    return {
      report,
      isEmpty: Object.values(report).every((list) => list.length === 0),
      done: (receipt) => {
        this.attempts.sent(receipt);
        this.reviews.sent(reviews, receipt);
        this.history.sent(history);
        this.notes.sent(notes);
        if (this.unsentStatus.get(uid) === status) this.unsentStatus.delete(uid);
      },
    };
  }

  private skillWithTid(tid: string): string {
    const skills = [...this.store.ofType("skill")];
    return skills.find(([, text]) => String(JSON.parse(text).tid) === tid)?.[0] ?? tid;
  }

  /** Puts the delivered children in their order. Those that came from elsewhere stay behind them. */
  private relate(links: UserContent["links"], before: ReadonlySet<string>): void {
    const lists = new Map<string, Set<string>>();
    for (const [parentType, parentId, childType, childId] of links) {
      const key = [parentType, parentId, childType].join("\t");
      const children = lists.get(key) ?? new Set();
      lists.set(key, children.add(childId));
    }
    // A parent that has lost its last child of a type isn't among the links.
    for (const record of before) {
      const [type, id] = halves(record);
      for (const childType of this.store.childTypes(type, id)) {
        const key = [type, id, childType].join("\t");
        if (!lists.has(key)) lists.set(key, new Set());
      }
    }
    for (const [key, delivered] of lists) {
      const [parentType, parentId, childType] = key.split("\t");
      const present = this.store.children(parentType, parentId, childType);
      const others = present.filter((id) => !delivered.has(id) && !before.has(`${childType} ${id}`));
      const children = [...delivered, ...others];
      if (children.join() !== present.join()) this.store.setChildren(parentType, parentId, childType, children);
    }
  }
}

function halves(record: string): [type: string, id: string] {
  const at = record.indexOf(" ");
  return [record.slice(0, at), record.slice(at + 1)];
}
