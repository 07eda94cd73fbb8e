import type { PlatformHost } from "../src/host/contract";
import type { PhoneReceipt, PhoneReport } from "../src/host/exchange";
import { isOf, type Store } from "./store";
import type { Table, Tables } from "./tables";

type Report = Pick<PhoneReport, "quizResults" | "withdrawnAttempts">;

/** What the phone reads of an attempt at a quiz. */
interface Attempt {
  result_id: string;
  nid: string;
  uid: string;
  is_evaluated: number | string;
  /** Set as soon as the student hands it in, whatever the portal says. */
  time_end: number | string;
  /** Answers haven't reached a portal that has begun the attempt. */
  is_unsent?: boolean;
  /** An answer that is still being written. */
  draft?: object;
}

/** Quiz attempts, which the app keeps as records until the portal has them. */
export class Attempts {
  /** Ids of those that the portal knows as finished. */
  private readonly settled: Table<true>;
  /** Whose those are that were sent and have no receipt yet, by the phone's ids. */
  private readonly offered: Table<string>;

  constructor(
    tables: Tables,
    private readonly store: Store,
  ) {
    this.settled = tables.open("settled attempt");
    this.offered = tables.open("offered attempt");
  }

  /** The user's attempts at a quiz, or all of them without one, in the order in which they came: clocks can be wrong. */
  of(quizId: string, uid?: string): Attempt[] {
    const ids = quizId
      ? this.store.children("activity", quizId, "quiz_result")
      : [...this.store.ofType("quiz_result").keys()];
    const attempts: Attempt[] = ids.map((id) => JSON.parse(this.store.get("quiz_result", id)));
    return attempts.filter((attempt) => isOf(attempt, uid));
  }

  /**
   * Finished attempts that the portal doesn't know as such, but for those at games that it has begun: it ends them by
   * itself. And those that were taken back here, though the portal may have them.
   */
  toSend(uid?: string): Report {
    const unsent = this.of("", uid).filter(
      (attempt) =>
        (isFinished(attempt) || Number(attempt.time_end) > 0) &&
        !this.settled.has(attempt.result_id) &&
        (attempt.result_id.startsWith("temp_") || !this.isOfGame(attempt)),
    );
    const withdrawnAttempts = [...this.offered].flatMap(([id, owner]) =>
      isOf({ uid: owner }, uid) && !this.store.has("quiz_result", id) ? id : [],
    );
    return { quizResults: unsent.map((attempt) => ({ ...attempt, is_evaluated: 1 })), withdrawnAttempts };
  }

  /** Whether the portal lacks what somebody has written in a quiz which he can still go on with. */
  get isAnyHalfDone(): boolean {
    const isUnsent = ({ result_id, is_unsent, draft }: Attempt): boolean =>
      result_id.startsWith("temp_") || is_unsent === true || draft !== undefined;
    return this.of("").some((attempt) => !isFinished(attempt) && !this.isOfGame(attempt) && isUnsent(attempt));
  }

  /** These are on their way. The receipt may get lost. */
  offer({ quizResults }: Report): void {
    for (const { result_id, uid } of quizResults)
      if (String(result_id).startsWith("temp_")) this.offered.renew(String(result_id), String(uid));
  }

  /** Gives what was sent the portal's ids, in its old place. */
  sent({ withdrawnAttempts }: Report, { quizResults }: PhoneReceipt): void {
    for (const id of withdrawnAttempts) this.offered.delete(id);
    for (const [own, id] of Object.entries(quizResults)) {
      this.settled.set(id, true);
      const text = this.store.get("quiz_result", own);
      if (!text) continue;
      this.store.save("quiz_result", own, JSON.stringify({ ...JSON.parse(text), result_id: id }));
      this.store.rename("quiz_result", own, id);
      this.offered.delete(own);
    }
  }

  /** Stores the attempts that the portal knows, and drops those that it knows no more. */
  receive(uid: string, attempts: Record<string, unknown>[]): void {
    const others = this.of("").filter((attempt) => !isOf(attempt, uid));
    const known = new Set([...attempts, ...others].map(({ result_id }) => result_id));
    for (const id of this.settled.keys()) {
      if (known.has(id)) continue;
      this.settled.delete(id);
      this.store.remove("quiz_result", id);
    }
    for (const attempt of attempts) {
      const { result_id, nid, is_evaluated } = attempt as Partial<Attempt>;
      if (!result_id || !nid) continue;
      const isHere = this.store.has("quiz_result", result_id);
      // Of an open one, the phone may hold answers that the portal lacks.
      if (!isFinished({ is_evaluated }) && isHere) continue;
      // It was taken back here while this reply was on its way.
      if (this.settled.has(result_id) && !isHere && !this.store.has("quiz_result", `eval_${result_id}`)) continue;
      this.store.renew("quiz_result", result_id, JSON.stringify(attempt));
      if (!isFinished({ is_evaluated })) continue;
      this.settled.renew(result_id, true);
      // The app has kept this copy while answers waited for a teacher.
      this.store.remove("quiz_result", `eval_${result_id}`);
      this.store.unlink("activity", nid, "quiz_result", `eval_${result_id}`);
    }
  }

  private isOfGame({ nid }: Attempt): boolean {
    const quiz = this.store.get("activity", nid);
    return quiz !== "" && ["game", "practice_game"].includes(JSON.parse(quiz).type);
  }
}

function isFinished({ is_evaluated }: Partial<Attempt>): boolean {
  return Number(is_evaluated) === 1;
}

export function attemptOperations(attempts: Attempts) {
  return {
    getQuizResultsByUid: (quizId, uid) => JSON.stringify({ quiz_result: attempts.of(String(quizId), String(uid)) }),
  } satisfies Partial<PlatformHost>;
}
