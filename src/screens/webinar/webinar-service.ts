import { guarded } from "../../core/log";
import { AUTH_ENABLED, portalGet, portalGetInBackground, portalPostInBackground } from "../../core/portal";
import { orSignIn } from "../../core/session";
import { state } from "../../core/state";
import { ERROR_MESSAGE, INTERNET_ERROR } from "../../edition/messages";
import { OBJECT_WEBINAR } from "../../edition/words";

export interface WebinarRecord {
  nid: string;
  title: string;
  /** Unix seconds. */
  start: number | string;
  /** Who created it, and the trainers to whom the administrator has given it. */
  uid: string;
  owners?: string[];
  /** `WEBINAR_STARTED`, `WEBINAR_COMPLETED`, or anything else before that. */
  status: string;
  /** On the first of a page: how many there are on all pages. */
  total_items?: number | string;
}

/** The portal's webinars. */
export class WebinarService {
  /** A page of them, counted from 0, or the text of what went wrong. */
  getWebinars(page: number, limit: number): WebinarRecord[] | string {
    const webinars = guarded("getWebinars", () => {
      if (!Platform.getNetworkState()) return INTERNET_ERROR;
      const query = { page, limit, uid: state.OBJECT_USER_ID, auth: AUTH_ENABLED };
      const answer = portalGet<{ webinar?: WebinarRecord[] }>(`/api/getall${OBJECT_WEBINAR}`, query);
      const { status, data } = orSignIn(answer);
      return status === 200 && data?.[OBJECT_WEBINAR];
    });
    return webinars || ERROR_MESSAGE;
  }

  /** `done` runs only when the portal has told the status. */
  getStatus(nid: string, done: (status: string) => void): void {
    portalGetInBackground<{ status: string }>(
      "onWebinarStatus",
      `/api/get${OBJECT_WEBINAR}status`,
      about(nid),
      (answer) => {
        const { status, data } = orSignIn(answer);
        if (status === 200 && data) done(data.status);
      },
    );
  }

  updateStatus(nid: string, status: string, done: (isStored: boolean) => void): void {
    update("onWebinarStatusUpdated", "status", nid, { status }, done);
  }

  updateAttendance(nid: string, done: (isStored: boolean) => void): void {
    update("onWebinarAttendanceUpdated", "attendance", nid, {}, done);
  }
}

function about(nid: string) {
  return { nid, uid: state.OBJECT_USER_ID, auth: AUTH_ENABLED };
}

function update(callback: string, what: string, nid: string, body: object, done: (isStored: boolean) => void): void {
  Client.showProgressBar("Loading...");
  portalPostInBackground(callback, `/api/update/${OBJECT_WEBINAR}${what}`, about(nid), body, (answer) => {
    Client.closeProgressBar();
    done(orSignIn(answer).status === 200);
  });
}
