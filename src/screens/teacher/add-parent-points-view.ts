/*
 * Shows the shared points form for a parent's award and, once a choice is submitted, sends it
 * through addUserPoints under the parent rule before the same points go into the stored total. The
 * quiz list is kept on rendering so that the back action, like a successful award, can hand it to
 * returnToReview.
 */
import { alert } from "../../core/dialogs";
import { withProgress } from "../../core/progress";
import { state } from "../../core/state";
import { ERROR_MESSAGE } from "../../edition/messages";
import { PARENT_POINTS, PARENT_SUBSKILL_POINTS_RULE } from "../../edition/words";
import type { Id } from "../../host/contract";
import type { SubskillQuizList } from "../../services/quiz/subskill-quizzes";
import { addStoredPoints } from "../../services/user/profile";
import { addUserPoints } from "../../services/user/reviewer";
import { PlainView } from "../../shell/plain-view";
import { returnToReview, showPointsForm } from "./points-form";

interface ParentPointsParams {
  quiz_list: SubskillQuizList;
  subskill_id: Id;
}

/** The teacher enters the points that a parent gives for a sub-skill. */
export class AddParentPointsView extends PlainView<ParentPointsParams> {
  /**
   * Undefined until renderContent has run; returnToReview accepts that and opens the home screen.
   */
  private quiz_list?: SubskillQuizList;

  override getTitle(): string {
    return "Parent Points";
  }

  override renderContent(params: ParentPointsParams): void {
    this.quiz_list = params.quiz_list;
    showPointsForm(params.quiz_list, {
      choices: PARENT_POINTS,
      give: (points) => withProgress("Loading...", () => send(params, points)),
    });
  }

  override onBack(): void {
    returnToReview(this.quiz_list);
  }
}

function send({ quiz_list, subskill_id }: ParentPointsParams, points: number): void {
  const award = { uid: state.OBJECT_USER_ID, rule: PARENT_SUBSKILL_POINTS_RULE, resource: subskill_id, points };
  const isTaken = addUserPoints(award);
  // Only an exact false raises the message. With another falsy reply the call ends quietly, and
  // the stored total stays as it was too.
  if (isTaken === false) alert(ERROR_MESSAGE);
  if (!isTaken) return;
  addStoredPoints(points);
  returnToReview(quiz_list);
}
