import type { AnyId, LearningPathRecord, SubscriptionQuery, SubscriptionRecord } from "../src/host/contract";
import type { DeliveredLink, PhoneReceipt, PhoneReport, UserContent } from "../src/host/exchange";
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
    private readonly attempts: Attempts,
    readonly reviews: Reviews,
  ) {
    this.deliveries = tables.open("delivery");
    this.status = tables.open("subskill status");
    this.unsentStatus = tables.open("unsent subskill status");
  }

  has(uid: AnyId): boolean {
    return this.deliveries.has(String(uid));
  }

  learningPaths(uid: AnyId): LearningPathRecord[] {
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

  subskillStatus(uid: AnyId): SubskillStatus {
    return this.status.get(String(uid)) ?? {};
  }

  setSubskillStatus(uid: AnyId, subskill: AnyId, status: "0" | "1"): void {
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
    // The first attempt at a quiz counts, so the portal's order holds for them too.
    const attempts = delivered.quizResults.map(
      ({ nid, result_id }): DeliveredLink => ["activity", String(nid), "quiz_result", String(result_id)],
    );
    const content = {
      ...delivered,
      records: delivered.records.filter(({ type }) => isOwn(type)),
      links: [...delivered.links.filter(([, , childType]) => isOwn(childType)), ...attempts],
    };
    const records = content.records.map(({ type, id }) => `${type} ${id}`);
    const before = new Set(this.deliveries.get(uid)?.records.filter((record) => isOwn(halves(record)[0])));
    this.deliveries.renew(uid, {
      records,
      learningPaths: content.learningPaths,
      subscriptions: content.subscriptions,
    });
    for (const { type, id, content: record } of content.records) this.store.renew(type, id, JSON.stringify(record));
    this.relate(content.links, before);

    const kept = new Set([...this.deliveries.values()].flatMap((delivery) => delivery.records));
    for (const record of before) {
      const [type, id] = halves(record);
      if (!kept.has(record)) this.store.remove(type, id);
    }

    const status = Object.fromEntries(content.subskillStatus.map(({ nid, status }) => [nid, status]));
    this.status.renew(uid, { ...status, ...this.unsentStatus.get(uid) });
    this.attempts.receive(uid, content.quizResults);
    this.reviews.receive(uid, content);
    this.history.receive(content.viewHistory);
    this.notes.receive(uid, content.notes);
  }

  /** Whether the portal has everything of every user. Half-done quizzes are only here. */
  get isHandedOver(): boolean {
    return this.unsentStatus.size === 0 && isEmpty(this.news()) && !this.attempts.isAnyHalfDone;
  }

  /**
   * What the portal doesn't know yet, as much as goes in one request; `done` is to be called with its receipt. Attempts
   * come first, since others hang on them.
   */
  report(uid: string): { report: PhoneReport; isEmpty: boolean; done(receipt: PhoneReceipt): void } {
    const news = this.news(uid);
    const status = this.unsentStatus.get(uid);
    const fits = portion();
    const report = {
      quizResults: news.quizResults.filter(fits),
      contests: news.contests.filter(fits),
      reviews: news.reviews.filter(fits),
      withdrawnContests: news.withdrawnContests.filter(fits),
      withdrawnAttempts: news.withdrawnAttempts.filter(fits),
      viewHistory: news.viewHistory.filter(fits),
      notes: news.notes.filter(fits),
      subskillStatus: Object.entries(status ?? {}).map(([nid, value]) => ({ nid, status: value })),
    };
    this.attempts.offer(report);
    this.reviews.offer(report);
    return {
      report,
      isEmpty: isEmpty(report),
      done: (receipt) => {
        this.attempts.sent(report, receipt);
        this.reviews.sent(report, receipt);
        this.history.sent(report.viewHistory);
        this.notes.sent(report.notes);
        this.unsentStatus.deleteIf(uid, status);
      },
    };
  }

  /** Of one user, or of all. */
  private news(uid?: string): Omit<PhoneReport, "subskillStatus"> {
    return {
      ...this.attempts.toSend(uid),
      ...this.reviews.toSend(uid),
      viewHistory: this.history.toSend(uid),
      notes: this.notes.toSend(uid),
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

/** Characters of one request. A slow line must carry them within the time that a request has. */
const PORTION = 30_000;

/** Lets entries pass until the portion is full, and the first in any case. */
function portion(): (entry: unknown) => boolean {
  let size = 0;
  return (entry) => {
    const isFirst = size === 0;
    size += JSON.stringify(entry).length;
    return isFirst || size <= PORTION;
  };
}

function isEmpty(lists: object): boolean {
  return Object.values(lists).every((list) => list.length === 0);
}

function halves(record: string): [type: string, id: string] {
  const at = record.indexOf(" ");
  return [record.slice(0, at), record.slice(at + 1)];
}
