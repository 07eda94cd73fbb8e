import type { PlatformHost } from "../src/host/contract";
import type { PhoneReceipt, PhoneReport } from "../src/host/exchange";
import type { Store } from "./store";

/** What the phone reads of an attempt at a quiz and of a contest of one of its questions. */
interface Attempt {
  result_id: string;
  nid: string;
  uid: string;
  is_evaluated: number | string;
  /** Milliseconds when a phone made it, seconds when the portal did. */
  time_start?: number | string;
}

/** Quiz attempts and contested questions, which the app keeps as records until the portal has them. */
export class Attempts {
  constructor(private readonly store: Store) {}

  /** The user's attempts at a quiz, or all of them without one, the first made first. */
  of(quizId: string, uid: string): Attempt[] {
    const ids = quizId
      ? this.store.children("activity", quizId, "quiz_result")
      : [...this.store.ofType("quiz_result").keys()];
    const attempts: Attempt[] = ids.map((id) => JSON.parse(this.store.get("quiz_result", id)));
    return attempts.filter((attempt) => String(attempt.uid) === uid).sort((a, b) => startOf(a) - startOf(b));
  }

  /** Finished attempts and contests that still carry the phone's own id. */
  toSend(uid: string): Pick<PhoneReport, "quizResults" | "contests"> {
    const finished = this.of("", uid).filter((attempt) => isOwnId(attempt.result_id) && isFinished(attempt));
    const contests = [...this.store.ofType("contest")]
      .filter(([id]) => isOwnId(id))
      .map(([id, text]) => ({ ...JSON.parse(text), id }))
      .filter((contest) => String(contest.uid) === uid);
    return { quizResults: finished.map((attempt) => ({ ...attempt })), contests };
  }

  /** Gives what was sent the portal's ids, in its old place. */
  sent({ quizResults, contests }: PhoneReceipt): void {
    for (const [own, id] of Object.entries(quizResults)) {
      const text = this.store.get("quiz_result", own);
      if (!text) continue;
      this.store.save("quiz_result", own, JSON.stringify({ ...JSON.parse(text), result_id: id }));
      this.store.rename("quiz_result", own, id);
      for (const contest of this.store.children("quiz_result", id, "contest")) {
        const record = { ...JSON.parse(this.store.get("contest", contest)), resultid: id };
        this.store.save("contest", contest, JSON.stringify(record));
      }
    }
    for (const [own, id] of Object.entries(contests)) this.store.rename("contest", own, id);
  }

  /** Stores the attempts that the portal knows. */
  receive(attempts: Record<string, unknown>[]): void {
    for (const attempt of attempts) {
      const { result_id, nid, is_evaluated } = attempt as Partial<Attempt>;
      if (!result_id || !nid) continue;
      const own = this.store.get("quiz_result", result_id);
      if (own && isFinished(JSON.parse(own)) && !isFinished({ is_evaluated })) continue;
      this.store.save("quiz_result", result_id, JSON.stringify(attempt));
      this.store.link("activity", nid, "quiz_result", result_id);
    }
  }
}

function isOwnId(id: string): boolean {
  return id.startsWith("temp_");
}

function isFinished({ is_evaluated }: Partial<Attempt>): boolean {
  return Number(is_evaluated) === 1;
}

function startOf({ time_start }: Attempt): number {
  const time = Number(time_start) || 0;
  return time > 1e11 ? time / 1000 : time;
}

export function attemptOperations(attempts: Attempts) {
  return {
    getQuizResultsByUid: (quizId, uid) => JSON.stringify({ quiz_result: attempts.of(String(quizId), String(uid)) }),
  } satisfies Partial<PlatformHost>;
}
