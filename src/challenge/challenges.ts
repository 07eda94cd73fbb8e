import { guarded } from "../core/log";
import { AUTH_ENABLED, type PortalAnswer, portalGet, portalGetInBackground, type Query } from "../core/portal";
import type { ChallengeRecord } from "../core/records";
import { onAccessDenied } from "../core/session";
import { state } from "../core/state";
import { ERROR_MESSAGE, INTERNET_ERROR } from "../edition/messages";
import { OBJECT_CHALLENGE } from "../edition/words";

/** What the portal has sent, the text of what went wrong, or false when the session has ended. */
export type ChallengeResult<T> = T | string | false | undefined;

/** The games that the user can play. With a callback the page goes on meanwhile. */
export function getAcceptedChallenge(
  groups?: string,
  search_text?: string,
  callback?: (result: ChallengeResult<ChallengeRecord[]>) => void,
): ChallengeResult<ChallengeRecord[]> {
  const query = {
    uid: state.OBJECT_USER_ID,
    groups: groups || undefined,
    search_text: search_text || undefined,
    auth: AUTH_ENABLED,
  };
  return ask("onGetAcceptedChallengeComplete", `/api/get/created${OBJECT_CHALLENGE}`, query, [], callback);
}

/** `none` stands for a reply that says that there is nothing. */
function ask<T>(
  handler: string,
  path: string,
  query: Query,
  none: T | string,
  callback?: (result: ChallengeResult<T>) => void,
): ChallengeResult<T> {
  return guarded(handler, () => {
    const result = ({ status, data }: PortalAnswer<T>): ChallengeResult<T> => {
      if (status === 403) return onAccessDenied();
      if (status === 404) return none;
      return status === 200 ? data : ERROR_MESSAGE;
    };
    const online = Platform.getNetworkState();
    if (!callback) return online ? result(portalGet(path, query)) : INTERNET_ERROR;
    if (online) portalGetInBackground<T>(handler, path, query, (answer) => callback(result(answer)));
    else callback(INTERNET_ERROR);
    return undefined;
  });
}
