/*
 * Carries a webinar's meeting from the tap to its end, as a chain of replies. A trainer's start
 * goes from the account check to a stored status and then to the meeting; joining goes from stored
 * attendance to the meeting. The phone answers through functions exposed to it, so those are set
 * before the call that leads to them.
 */
import { CONTROLLER } from "../../core/controller";
import { alert, confirm } from "../../core/dialogs";
import { exposeToHost } from "../../core/expose";
import { state } from "../../core/state";
import { ERROR_MESSAGE, WEBINAR_ACCOUNT_PROBLEM, WEBINAR_RESTART_MSG } from "../../edition/messages";
import { ADMIN, WEBINAR_COMPLETED, WEBINAR_STARTED } from "../../edition/words";
import { isTrainer } from "../../services/user/current-user";
import type { WebinarRecord } from "./webinar-service";

/**
 * A webinar made by `ADMIN` belongs to its `owners`, or to every trainer when that list is empty
 * or absent. For another creator's webinar `owners` is not consulted.
 */
export function isOwn({ uid, owners = [] }: WebinarRecord): boolean {
  const isMe = (id: string): boolean => id === state.OBJECT_USER_ID;
  return isTrainer() && (isMe(uid) || (uid === ADMIN && (owners.length === 0 || owners.some(isMe))));
}

/** Opens the meeting of a trainer's own webinar, if the phone finds his account in order. `onEnd` runs after it. */
export function startWebinar(webinar: WebinarRecord, onEnd: () => void): void {
  // The meeting opens only after the portal has stored the started status; its end stores the
  // completed one before `onEnd` runs.
  const begin = (): void =>
    setStatus(webinar, WEBINAR_STARTED, () => {
      exposeToHost({ onWebinarEnded: () => setStatus(webinar, WEBINAR_COMPLETED, onEnd) });
      Client.startWebinar(webinar.nid, webinar.title);
    });
  exposeToHost({
    checkWebinarAccountStatus: CONTROLLER.whileActive((isUsable: boolean) => {
      Client.closeProgressBar();
      if (!isUsable) alert(WEBINAR_ACCOUNT_PROBLEM);
      else if (webinar.status === WEBINAR_COMPLETED) confirm(WEBINAR_RESTART_MSG, begin);
      else begin();
    }),
  });
  Client.showProgressBar("Loading...");
  Client.checkWebinarAccount(state.OBJECT_USER_ID);
}

function setStatus({ nid }: WebinarRecord, status: string, then: () => void): void {
  CONTROLLER.getService("Webinar").updateStatus(nid, status, (isStored) => (isStored ? then() : alert(ERROR_MESSAGE)));
}

/** Enters a meeting that runs. The portal takes the attendance only while it does. */
export function joinWebinar({ nid, title }: WebinarRecord, onEnd: () => void): void {
  const join = CONTROLLER.whileActive((isStored: boolean) => {
    // A refusal still hands `onEnd` to the dialog, so the caller can move on without a meeting.
    if (!isStored) return alert(ERROR_MESSAGE, onEnd);
    exposeToHost({ onWebinarEnded: onEnd });
    Client.joinWebinar(nid, title);
  });
  CONTROLLER.getService("Webinar").updateAttendance(nid, join);
}
