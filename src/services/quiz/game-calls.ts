import { guarded } from "../../core/log";
import {
  AUTH_ENABLED,
  doneReply,
  type PortalAnswer,
  portalGet,
  portalGetInBackground,
  type Query,
} from "../../core/portal";
import { orSignIn } from "../../core/session";
import { state } from "../../core/state";
import { ERROR_MESSAGE, INTERNET_ERROR } from "../../edition/messages";
import { OBJECT_QUIZ } from "../../edition/words";
import type { Id } from "../../host/contract";
import type { QuizRecord } from "./records";

/** What the portal has sent, or the text of what went wrong. */
export type Outcome<T> = T | string;
export type Callback<T> = (outcome: Outcome<T>) => void;

/** Asks the portal about games. With a callback the page goes on meanwhile, and the phone calls `handler`. */
export function askAboutGames<T>(
  handler: string,
  path: string,
  query: Query,
  callback?: Callback<T>,
  read: (answer: PortalAnswer<T>) => Outcome<T> = outcomeOf,
): Outcome<T> | undefined {
  return guarded(handler, () => {
    const online = Platform.getNetworkState();
    if (!callback) return online ? read(portalGet(path, query)) : INTERNET_ERROR;
    if (online) portalGetInBackground<T>(handler, path, query, (answer) => callback(read(answer)));
    else callback(INTERNET_ERROR);
    return undefined;
  });
}

export function outcomeOf<T>(answer: PortalAnswer<T>): Outcome<T> {
  return dataOf(orSignIn(answer));
}

/** As `outcomeOf`, where nobody reads what the portal says to it. */
export function doneOf<T>(answer: PortalAnswer<T>): Outcome<Partial<T>> {
  return doneReply(answer) === undefined ? outcomeOf(answer) : (answer.data ?? {});
}

function dataOf<T>({ status, data }: PortalAnswer<T>): Outcome<T> {
  return (status === 200 ? data : undefined) ?? ERROR_MESSAGE;
}

/** Has the portal make a challenge of a template. The times are Unix seconds. */
export function replicateQuiz(
  quizId: Id,
  startTime: number,
  endTime: number,
  title?: string,
  callback?: Callback<Partial<QuizRecord>>,
): Outcome<Partial<QuizRecord>> | undefined {
  const query = {
    quiz_id: quizId,
    uid: state.OBJECT_USER_ID,
    start_time: startTime,
    end_time: endTime,
    quiz_title: title || undefined,
    auth: AUTH_ENABLED,
  };
  return askAboutGames("onReplicateQuizComplete", `/api/${OBJECT_QUIZ}/replicate`, query, callback, doneOf);
}

interface ActiveAttemptsReply {
  total_attempts: number;
  active_attempts: number;
}

/** How many players have begun a game, and how many of them are still in it. */
export function getActiveAttemptDetails(
  nid: Id,
  starttime: number,
  callback?: Callback<ActiveAttemptsReply>,
): Outcome<ActiveAttemptsReply> | undefined {
  const path = `/api/${OBJECT_QUIZ}/getactiveattemptdetails`;
  const query = { nid, start_time: starttime, uid: state.OBJECT_USER_ID };
  return askAboutGames("onGetActiveAttemptDetailsComplete", path, query, callback, dataOf);
}
