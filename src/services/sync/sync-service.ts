import { exposeToHost } from "../../core/expose";
import { guarded, logFailure } from "../../core/log";
import type { UserRecord } from "../../core/records";
import type { PendingEvent } from "../../host/contract";
import { pauseForUser } from "./pause";

/** Milliseconds between an event's arrival and its handler. */
const DELAY = 2000;

/**
 * The "Sync" service: what the phone's background requests bring is applied here. Most phones keep the store up to date
 * by themselves and send no event, so the rest of it loads with the first one.
 */
export class SyncService {
  doSetTimeout = doSetTimeout;

  /** Called whenever a screen opens or an event is done. The phone brings its events, so there is nothing to fetch. */
  setTimer(): void {}
}

/** Tells the phone whom it serves. From now on the page takes the events that it brings for him. */
export function takeEventsFor(user: UserRecord): void {
  exposeToHost({ doSetTimeout });
  guarded("initializeUser", () => Platform.initializeUser(JSON.stringify(user)));
}

export function doSetTimeout(event: PendingEvent): void {
  pauseForUser(DELAY)
    .then(() => import("./events"))
    .then(({ applyEvent }) => applyEvent(event))
    .catch((failure) => logFailure(event.name, failure));
}
