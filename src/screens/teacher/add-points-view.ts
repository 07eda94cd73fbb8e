/*
 * Spreads a teacher's points evenly over the quizzes of a sub-skill and stores each share as a
 * review related to the quiz's first attempt. The form is locked when hasFacultyPoints finds
 * enough reviewed quizzes. Giving points saves the reviews first, then raises the stored total by
 * the full amount, leaves the form through returnToReview and starts a background job.
 */
import { getSyncedServerTime } from "../../core/clock";
import { state } from "../../core/state";
import { OBJECT_REVIEW, TEACHER_POINTS } from "../../edition/words";
import { answersOf } from "../../services/quiz/answers";
import { QUIZ_RESULT } from "../../services/quiz/attempt-calls";
import type { AttemptedQuiz, SubskillQuizList } from "../../services/quiz/subskill-quizzes";
import { addStoredPoints } from "../../services/user/profile";
import { getreviewerID } from "../../services/user/reviewer";
import { PlainView } from "../../shell/plain-view";
import { hasFacultyPoints, returnToReview, showPointsForm } from "./points-form";

/** The teacher gives points for the quizzes of a sub-skill. */
export class AddPointsView extends PlainView<{ quiz_list: SubskillQuizList }> {
  private quiz_list?: SubskillQuizList;

  override getTitle(): string {
    return "Faculty Points";
  }

  override renderContent({ quiz_list }: { quiz_list: SubskillQuizList }): void {
    this.quiz_list = quiz_list;
    const { quiz } = quiz_list;
    showPointsForm(quiz_list, {
      choices: TEACHER_POINTS,
      isLocked: hasFacultyPoints(quiz_list),
      give(points) {
        // The share isn't rounded: 10 points over 4 quizzes are saved as 2.5 each.
        for (const entry of quiz) saveReview(entry, points / quiz.length);
        addStoredPoints(points);
        returnToReview(quiz_list);
        Platform.startBackGroundJOB(true);
      },
    });
  }

  override onBack(): void {
    returnToReview(this.quiz_list);
  }
}

/** The review belongs to the quiz's first attempt. */
function saveReview(quiz: AttemptedQuiz, points: number): void {
  const [attempt] = quiz.quiz_results;
  if (!attempt) return;
  // The id comes from the attempt, so a second review of the same attempt is saved under the same
  // id.
  const id = `temp_review_${attempt.result_id}`;
  const review = {
    uid: state.OBJECT_USER_ID,
    quiz_nid: quiz.nid,
    resultid: attempt.result_id,
    reviewer_uid: getreviewerID(),
    question_nids: answersOf(attempt).map(([, { nid }]) => nid),
    points,
    timestamp: Math.floor(getSyncedServerTime() / 1000),
  };
  Platform.saveObject(OBJECT_REVIEW, id, "content", JSON.stringify(review));
  Platform.addRelation(QUIZ_RESULT, attempt.result_id, OBJECT_REVIEW, id);
  // hasFacultyPoints counts the entries whose reviewObject has points, so the list handed on to
  // the next screen must carry the new review.
  quiz.reviewObject = review;
}
