import type { PlatformHost } from "../src/host/contract";
import type { AboutAttempt, PhoneReceipt, PhoneReport, UserContent } from "../src/host/exchange";
import { isOf, type Store } from "./store";
import type { Table, Tables } from "./tables";

/** Store type to the name of its list between phone and portal. */
const LISTS = { contest: "contests", review: "reviews" } as const;
type Kind = keyof typeof LISTS;
const KINDS: Kind[] = ["contest", "review"];

type Report = Pick<PhoneReport, "contests" | "reviews" | "withdrawnContests">;

/**
 * What hangs on attempts: a student's contests and a teacher's reviews. The app changes and removes them like any
 * record, so the phone finds the news by comparing them with the portal's copies.
 */
export class Reviews {
  private readonly copies: Record<Kind, Table<AboutAttempt>>;
  /** Contests that were sent and have no receipt yet, by attempt and question. */
  private readonly offered: Table<AboutAttempt>;

  constructor(
    tables: Tables,
    private readonly store: Store,
  ) {
    this.copies = { contest: tables.open("portal contests"), review: tables.open("portal reviews") };
    this.offered = tables.open("offered contest");
  }

  /**
   * The app names a contest by its question alone. So those that others have not sent yet step aside under names of their
   * own, until their student is back.
   */
  changeUser(uid: string): void {
    const raised = [...this.store.ofType("contest").keys()].filter((id) => id.startsWith("temp_contest_"));
    for (const id of raised) {
      const owner = this.read("contest", id)?.uid;
      if (!id.includes(" ") && String(owner) !== uid) this.store.rename("contest", id, `${id} ${owner}`);
    }
    for (const id of raised) if (id.endsWith(` ${uid}`)) this.store.rename("contest", id, id.split(" ")[0]);
  }

  /** Of one user, or of all. Nothing goes before its attempt. */
  toSend(uid?: string): Report {
    const stored = (kind: Kind): AboutAttempt[] =>
      [...this.store.ofType(kind).keys()].flatMap((id) => this.read(kind, id) ?? []);
    const news = (kind: Kind): AboutAttempt[] =>
      stored(kind).filter(
        (record) => isOf(record, uid) && !this.isAsAtPortal(kind, record.id) && !this.isRunning(record.resultid),
      );
    const present = new Set(stored("contest").map(subjectOf));
    return {
      contests: news("contest"),
      reviews: news("review"),
      withdrawnContests: [...this.copies.contest.values(), ...this.offered.values()].filter(
        (contest) => isOf(contest, uid) && !present.has(subjectOf(contest)),
      ),
    };
  }

  /** These are on their way. The receipt may get lost. */
  offer({ contests }: Report): void {
    for (const contest of contests) this.offered.set(subjectOf(contest), contest);
  }

  /** Gives what was sent the portal's ids. What has changed meanwhile stays news. */
  sent(report: Report, receipt: PhoneReceipt): void {
    const attemptId = (own: string): string => receipt.quizResults[own] ?? own;
    for (const contest of report.withdrawnContests) {
      this.copies.contest.deleteIf(contest.id, contest);
      this.offered.deleteIf(subjectOf(contest), contest);
    }
    for (const contest of report.contests) this.offered.delete(subjectOf(contest));
    for (const kind of KINDS) {
      for (const record of report[LISTS[kind]]) {
        const id = receipt[LISTS[kind]]?.[record.id];
        if (!id) continue;
        this.copies[kind].set(id, { ...record, id, resultid: attemptId(record.resultid) });
        // A later attempt's contest may have taken the phone's id.
        if (this.read(kind, record.id)?.resultid !== record.resultid) continue;
        if (id !== record.id) this.store.remove(kind, id);
        this.store.rename(kind, record.id, id);
      }
      for (const id of [...this.store.ofType(kind).keys()]) {
        const record = this.read(kind, id);
        if (!record || attemptId(record.resultid) === record.resultid) continue;
        this.store.save(kind, id, JSON.stringify({ ...record, resultid: attemptId(record.resultid) }));
        if (id === `temp_review_${record.resultid}`)
          this.store.rename(kind, id, `temp_review_${attemptId(record.resultid)}`);
      }
    }
  }

  /** Takes over the portal's, but for those of which the phone has news. */
  receive(uid: string, content: UserContent): void {
    for (const kind of KINDS) {
      const list = content[LISTS[kind]];
      if (!list) continue;
      const delivered = new Map(list.map((record) => [record.id, record]));
      for (const copy of this.copies[kind].values()) {
        const { id } = copy;
        if (!isOf(copy, uid) || delivered.has(id) || !this.isAsAtPortal(kind, id)) continue;
        this.store.remove(kind, id);
        this.copies[kind].delete(id);
      }
      for (const [id, record] of delivered) {
        if (this.copies[kind].has(id) && !this.isAsAtPortal(kind, id)) continue;
        this.copies[kind].renew(id, record);
        this.store.renew(kind, id, JSON.stringify(record));
        this.store.link("quiz_result", record.resultid, kind, id);
      }
    }
  }

  /** Whether the contest that has the phone's own id is the one with the other id, and not a later attempt's. */
  isSameContest(raisedId: string, contestId: string): boolean {
    const raised = this.read("contest", raisedId);
    return raisedId !== contestId && !!raised && raised.resultid === this.read("contest", contestId)?.resultid;
  }

  private isAsAtPortal(kind: Kind, id: string): boolean {
    const copy = this.copies[kind].get(id);
    return !!copy && JSON.stringify(this.read(kind, id)) === JSON.stringify(copy);
  }

  /** An attempt that the portal doesn't know gets there when it is finished. */
  private isRunning(resultid: string): boolean {
    const attempt = resultid.startsWith("temp_") && this.store.get("quiz_result", resultid);
    return !!attempt && Number(JSON.parse(attempt).is_evaluated) !== 1;
  }

  private read(kind: Kind, id: string): AboutAttempt | undefined {
    const text = this.store.get(kind, id);
    if (!text) return undefined;
    const record = JSON.parse(text);
    return { ...record, id, resultid: String(record.resultid) };
  }
}

/** What a contest is about. The phone's ids tell only the question. */
function subjectOf({ resultid, question_nid }: AboutAttempt): string {
  return `${resultid} ${question_nid}`;
}

export function reviewOperations(reviews: Reviews, store: Store) {
  return {
    updateContest: (type, _raisedId, _property, text, contestId) => store.save(type, contestId, text),
    updateContestRelation(raisedId, contestId) {
      const [raised, decided] = [String(raisedId), String(contestId)];
      if (!reviews.isSameContest(raised, decided)) return;
      const text = store.get("contest", decided);
      store.remove("contest", decided);
      store.rename("contest", raised, decided);
      store.save("contest", decided, text);
    },
  } satisfies Partial<PlatformHost>;
}
