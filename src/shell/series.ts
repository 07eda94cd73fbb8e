import { serverSeconds } from "../core/clock";
import { CONTROLLER } from "../core/controller";
import { fullTimeText } from "../core/dates";
import { alert } from "../core/dialogs";
import { all } from "../core/dom";
import { escaped } from "../core/markup";
import { state } from "../core/state";
import { TESTSERIES_TITLE } from "../edition/messages";
import type { Id } from "../host/contract";
import { isTemporary, storedAttempts } from "../services/quiz/attempt-calls";
import type { QuizRecord } from "../services/quiz/records";
import type { Refusal } from "../services/quiz/series";
import type { ListKind, TestCollectionRecord } from "../services/quiz/series-records";
import { showUserSubscriptionError } from "./download-dialogs";
import { isOfSeries, quizArea } from "./quiz-place";

/** The collection that is open, and the list of its tests that was chosen. */
export type TestCollectionParams = Pick<TestCollectionRecord, "nid" | "title" | "subscription"> & { id?: ListKind };

declare module "../core/state" {
  interface State {
    TEST_COLL_ID?: TestCollectionParams;
  }
}

/** Whether the portal has given what was asked about test collections. A refusal is told to the student. */
export function isGranted<T extends object>(reply: T | Refusal | undefined): reply is T {
  if (reply === 401) showUserSubscriptionError();
  else if (typeof reply === "string") alert(reply);
  return typeof reply === "object";
}

/** The header's title above a test of a series, as markup. */
export function seriesTitle(): string {
  return escaped(state.TEST_COLL_ID?.title || TESTSERIES_TITLE);
}

/** A series, or a sub-skill that has asked for it, reports on its tests with the portal's summary. */
export function wantsSummary(): boolean {
  return isOfSeries() || ["course", "TestSeries"].includes(CONTROLLER.getVariable("contextView") ?? "");
}

/** Outside a series that also takes a network, and in a sub-skill an attempt that the portal knows. */
export function getsSummary(nid: Id): boolean {
  if (isOfSeries()) return true;
  const last = CONTROLLER.getVariable("contextView") === "course" ? storedAttempts(nid).at(-1) : undefined;
  return wantsSummary() && Platform.getNetworkState() && !isTemporary(last?.result_id ?? "");
}

type Publication = Pick<QuizRecord, "show_results">;

export function areResultsOut({ show_results }: Publication): boolean {
  return (Number(show_results) || 0) <= serverSeconds();
}

/** Tells in the quiz's place when the results will be out. */
export function showResultsLater({ show_results }: Publication): void {
  const text = `Thank you for taking quiz. Results will be announced after ${fullTimeText(show_results)}`;
  const notice = `<div class="notice" id="end_dtate_message"><i class="icon icon-seal-check"></i><p>${text}</p></div>`;
  for (const area of all(quizArea())) area.innerHTML = notice;
}
