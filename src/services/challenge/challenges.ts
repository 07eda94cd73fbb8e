import { guarded } from "../../core/log";
import { AUTH_ENABLED, type PortalAnswer, portalGet, portalGetInBackground } from "../../core/portal";
import type { ChallengeRecord } from "../../core/records";
import { onAccessDenied } from "../../core/session";
import { state } from "../../core/state";
import { ERROR_MESSAGE, INTERNET_ERROR } from "../../edition/messages";
import { OBJECT_CHALLENGE } from "../../edition/words";

/** What the portal has sent, the text of what went wrong, or false when the session has ended. */
type ChallengeResult = ChallengeRecord[] | string | false | undefined;

/** The games that the user can play. With a callback the page goes on meanwhile. */
export function getAcceptedChallenge(
  groups?: string,
  search_text?: string,
  callback?: (result: ChallengeResult) => void,
): ChallengeResult {
  const handler = "onGetAcceptedChallengeComplete";
  return guarded(handler, () => {
    const path = `/api/get/created${OBJECT_CHALLENGE}`;
    const query = {
      uid: state.OBJECT_USER_ID,
      groups: groups || undefined,
      search_text: search_text || undefined,
      auth: AUTH_ENABLED,
    };
    const online = Platform.getNetworkState();
    if (!callback) return online ? resultOf(portalGet(path, query)) : INTERNET_ERROR;
    if (online) portalGetInBackground<ChallengeRecord[]>(handler, path, query, (answer) => callback(resultOf(answer)));
    else callback(INTERNET_ERROR);
    return undefined;
  });
}

function resultOf({ status, data }: PortalAnswer<ChallengeRecord[]>): ChallengeResult {
  if (status === 403) return onAccessDenied();
  if (status === 404) return [];
  return status === 200 ? data : ERROR_MESSAGE;
}
