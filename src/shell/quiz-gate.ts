import { CONTROLLER } from "../core/controller";
import { alert } from "../core/dialogs";
import { guarded } from "../core/log";
import type { ActivityRecord } from "../core/records";
import { state } from "../core/state";
import { CHAMP_QUIZ_END_DATE_ERROR_MESSAGE, QUIZ_END_DATE_ERROR_MESSAGE } from "../edition/messages";
import { switches } from "../edition/switches";
import type { Id } from "../host/contract";
import { isFileAvailable } from "../services/files/availability";
import { begunAttempts, getQuizAttempts, getQuizAttemptsinOffline } from "../services/quiz/attempt-calls";
import { getQuiz } from "../services/quiz/quiz-data";

/** Whether an activity may be taken now; false after telling why not. `closed`: what to say outside its time. */
export function isQuizOpen(
  quiz: Pick<ActivityRecord, "nid" | "changed">,
  closed: string = QUIZ_END_DATE_ERROR_MESSAGE,
): boolean {
  const answer = isQuizViewable(quiz);
  if (typeof answer === "string") alert(closed);
  return answer === true;
}

/** The same for the list of Olympiads, which shows the message itself when a test is outside its time. */
export function isQuizViewable({
  nid,
  changed,
}: Pick<ActivityRecord, "nid" | "changed">): boolean | typeof CHAMP_QUIZ_END_DATE_ERROR_MESSAGE | undefined {
  return guarded("isQuizViewable", () => {
    const file = isFileAvailable(nid, changed, "", "quiz");
    const quiz = getQuiz(nid);
    if (typeof quiz === "object" && isClosed(quiz)) {
      if (CONTROLLER.getVariable("previousView") === "Championship") return CHAMP_QUIZ_END_DATE_ERROR_MESSAGE;
      return refuse(QUIZ_END_DATE_ERROR_MESSAGE);
    }
    if (!file) return undefined;
    const isStreamed = state.USER_PRODUCT_TYPE !== "offline";
    if (file.filestatus === "Available" || (isStreamed && Platform.getNetworkState())) return true;
    const advice = isStreamed ? "Please check your internet connection" : "";
    const isOnItsWay = file.filestatus === "In Progress";
    return refuse((isOnItsWay ? "Quiz download in progress " : "Quiz not downloaded ") + advice);
  });
}

function refuse(message: string): false {
  Client.closeProgressBar();
  alert(message);
  return false;
}

/** Outside its time, unless the attempts are used up: then its report can still be seen. */
function isClosed(quiz: ActivityRecord): boolean {
  if (!isOutsideItsTime(quiz)) return false;
  // 0 takes are no limit.
  const allowed = Number(quiz.takes) || Number.POSITIVE_INFINITY;
  return switches.CHECK_QUIZ_ATTEMPTS !== "true" || attemptsAt(quiz.nid) < allowed;
}

/** Whoever has begun in time gets in after it, too: a test then ends at once, with what he has answered. */
export function isOutsideItsTime({ nid, quiz_always, quiz_open, quiz_close }: ActivityRecord): boolean {
  const now = Math.round(Date.now() / 1000);
  const [open = 0, close = 0] = [quiz_open, quiz_close].map((time) => Number.parseInt(String(time), 10) || 0);
  if (Number(quiz_always) === 1) return false;
  return open > now || (close !== 0 && close < now && begunAttempts(nid).length === 0);
}

/** How often the user has taken an activity. */
export function attemptsAt(nid: Id): number {
  const known = getQuizAttempts(nid);
  return typeof known === "object" ? known.attempts.total_attempts : getQuizAttemptsinOffline(nid);
}
