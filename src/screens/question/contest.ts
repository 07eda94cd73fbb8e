import { CONTROLLER } from "../../core/controller";
import { sameId } from "../../core/ids";
import { state } from "../../core/state";
import { switches } from "../../edition/switches";
import { OBJECT_CONTEST } from "../../edition/words";
import { QUIZ_RESULT } from "../../services/quiz/attempt-calls";
import type { ContestRecord } from "../../services/quiz/records";
import type { QuestionView } from "./question-view";

/** What a contest is about: the question, and the quiz with its attempt. */
export type Contested = Pick<QuestionView, "question" | "quizAttrs">;

/** Whether the student's programme lets him dispute marks. */
export function mayContest(): boolean {
  const isOff = CONTROLLER.getVariable("featuresToDisable")?.includes("iContest");
  return switches.OBJECT_ACTIVITY_CONTEST_ENABLE === "true" && !isOff;
}

/** The contest of the question in the present attempt, with its id. */
export function contestOf({ question, quizAttrs }: Contested): { id: string; contest: ContestRecord } | undefined {
  const attempt = quizAttrs.quiz_result?.result_id;
  if (!attempt || !mayContest()) return undefined;
  const ids: string[] = JSON.parse(Platform.getRelationsOfType(QUIZ_RESULT, attempt, OBJECT_CONTEST) || "[]");
  const text = Platform.getRelatedObjects(QUIZ_RESULT, attempt, OBJECT_CONTEST);
  const contests: ContestRecord[] = text ? JSON.parse(text)[OBJECT_CONTEST] : [];
  const index = contests.findLastIndex(({ question_nid }) => sameId(question_nid, question.nid));
  const [id, contest] = [ids[index], contests[index]];
  return id && contest ? { id, contest } : undefined;
}

/** How far a contest has come, by its status. */
const CONTEST_STATES = { "0": "Contested", "1": "Accepted", "2": "Rejected" };

/** What the template `contest_mark` is drawn from. Only a review tells the teacher's decision. */
export function contestMark(contested: Contested, isReview: boolean) {
  const contest_data = contestOf(contested)?.contest;
  return { contest_data, contestState: CONTEST_STATES[isReview && contest_data ? contest_data.status : "0"] };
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
