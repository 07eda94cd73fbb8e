import { CONTROLLER } from "../../core/controller";
import { guarded, logFailure } from "../../core/log";
import { state } from "../../core/state";
import type { Id, PendingEvent } from "../../host/contract";
import { pauseForUser } from "./pause";

// An event is removed only after its last record. A page that is left before gets it again from its start, so a step
// must do no harm when it runs twice.

declare module "../../core/state" {
  interface State {
    /** Settles when all lists that are being applied record by record have ended. */
    listsApplied?: Promise<unknown>;
  }
}

/** `position` is the record's place in the list, from 1. */
type Step<T> = (record: T, position: number) => void;

export function removePendingEvent(id: Id): void {
  guarded("removePendingEvent", () => Platform.removePendingEvent(id));
  CONTROLLER.getService("Sync").setTimer();
}

/** Applies all records, then removes the event. */
export function applyAtOnce<T extends { nid: Id }>(records: readonly T[], event: PendingEvent, step: Step<T>): void {
  for (const [index, record] of records.entries()) {
    if (record?.nid) attempt(event, record, () => step(record, index + 1));
  }
  removePendingEvent(event.id);
}

/** Applies a record every `pause` milliseconds, so that the requests which follow from them don't come all at once. */
export function applyInTurn<T>(
  records: readonly T[],
  event: PendingEvent,
  pause: number,
  step: Step<T>,
  finish = (): void => removePendingEvent(event.id),
): void {
  const steps = records.map((record, index) =>
    pauseForUser(pause * index).then(() => attempt(event, record, () => step(record, index + 1))),
  );
  state.listsApplied = Promise.all([state.listsApplied, Promise.all(steps).then(finish)]);
}

/** Runs once the lists that have begun so far have ended. */
export function afterOlderLists(run: () => void): void {
  void Promise.resolve(state.listsApplied).then(run);
}

/** A record that fails is logged, and the next one goes on. */
function attempt(event: PendingEvent, record: unknown, work: () => void): void {
  try {
    work();
  } catch (failure) {
    logFailure(`${event.name} ${JSON.stringify(record)}`, failure);
  }
}
