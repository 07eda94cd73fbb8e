import { whenTapped } from "../../core/dom";
import { readJson } from "../../core/json";
import { state } from "../../core/state";
import { switches } from "../../edition/switches";
import { OBJECT_CONTEST } from "../../edition/words";
import type { Id } from "../../host/contract";
import { hasFeature } from "../../services/catalog/features";
import { isFinished, isTemporary, QUIZ_RESULT, saveAttempt } from "../../services/quiz/attempt-calls";
import type { ContestRecord } from "../../services/quiz/records";
import { isReviewing } from "../../services/user/reviewer";
import { CONTEST_BUTTONS, corvath_contest_dialog_show } from "../../widgets/contest-dialog";
import { corvath_ask_validate_passcode } from "../../widgets/passcode";
import type { QuestionView } from "./question-view";

/** What a contest is about: the question, and the quiz with its attempt. */
export type Contested = Pick<QuestionView, "question" | "quizAttrs">;

/** Whether the student's programme lets him dispute marks. */
export function mayContest(): boolean {
  return switches.OBJECT_ACTIVITY_CONTEST_ENABLE === "true" && hasFeature("iContest");
}

/** The contest of the question in the present attempt, with its id. */
export function contestOf({ question, quizAttrs }: Contested): ReturnType<typeof getContestData> {
  return getContestData(quizAttrs.quiz_result?.result_id, question.nid);
}

export function getContestData(
  attempt: string | undefined,
  question: Id,
): { id: string; contest: ContestRecord } | undefined {
  if (!attempt || !mayContest()) return undefined;
  const ids: string[] = JSON.parse(Platform.getRelationsOfType(QUIZ_RESULT, attempt, OBJECT_CONTEST) || "[]");
  const text = Platform.getRelatedObjects(QUIZ_RESULT, attempt, OBJECT_CONTEST);
  const contests = text ? readJson<Record<typeof OBJECT_CONTEST, ContestRecord[]>>(text)[OBJECT_CONTEST] : [];
  const index = contests.findLastIndex(({ question_nid }) => question_nid === question);
  const [id, contest] = [ids[index], contests[index]];
  return id && contest ? { id, contest } : undefined;
}

/**
 * What the template `contest_mark` is drawn from. Only a review tells the teacher's decision, and where `isDecidedHere`
 * it lets him take it.
 */
export function contestMark(view: QuestionView, isDecidedHere = true) {
  const contest_data = contestOf(view)?.contest;
  const reviewmode = isDecidedHere && switches.OBJECT_ACTIVITY_REVIEW_ENABLE === "true" && isReviewing();
  const hasButton = contest_data && view.isReview && (reviewmode || contest_data.status !== "0");
  return { isContested: contest_data && !hasButton, contestButton: hasButton && contestButton(contest_data) };
}

/** What the template `contest_button` is drawn from; `suffix` tells several on one page apart. */
export function contestButton({ status }: ContestRecord, suffix = "") {
  const look = CONTEST_BUTTONS[status];
  return look && { ...look, status, suffix, isDecided: status !== "0" };
}

/** The button in `root` lets a teacher who knows the passcode accept or reject the question's contest. */
export function bindContestButtonClick(root: ParentNode, attempt: string | undefined, question: Id): void {
  const decide = (): void => {
    const found = getContestData(attempt, question);
    if (!found) return;
    corvath_contest_dialog_show("Accept or Reject Contest", question, found.id, found.contest, "ACCEPT", "REJECT");
  };
  whenTapped(".contested_btn", () => corvath_ask_validate_passcode(decide), root);
}

/** The student disputes the question's mark. A later attempt's contest takes the place of an earlier one's. */
export function raiseContest({ question, quizAttrs }: Contested): void {
  const resultid = quizAttrs.quiz_result?.result_id ?? "";
  const id = `temp_contest_${question.nid}`;
  const contest: ContestRecord = {
    quiz_nid: quizAttrs.nid,
    question_nid: question.nid,
    resultid,
    uid: state.OBJECT_USER_ID,
    trainer_uid: "",
    status: "0",
  };
  // An attempt that has no answer yet would begin anew after a restart, under another id.
  const attempt = quizAttrs.quiz_result;
  if (attempt && isTemporary(resultid) && !isFinished(attempt)) saveAttempt(attempt);
  Platform.saveObject(OBJECT_CONTEST, id, "content", JSON.stringify(contest));
  Platform.addRelation(QUIZ_RESULT, resultid, OBJECT_CONTEST, id);
}

export function withdrawContest(contested: Contested): void {
  const attempt = contested.quizAttrs.quiz_result;
  const found = contestOf(contested);
  if (!attempt || !found) return;
  Platform.removeObject(OBJECT_CONTEST, found.id);
  Platform.removeRelation(QUIZ_RESULT, attempt.result_id, OBJECT_CONTEST, found.id);
}
