import { CONTROLLER } from "../../core/controller";
import { alert, confirm } from "../../core/dialogs";
import { whenOnline } from "../../core/online";
import { withProgress } from "../../core/progress";
import { ERROR_MESSAGE, SUBSKILL_ATTEMPT_DELETE_MESSAGE } from "../../edition/messages";
import { deleteQuizAttempt, QUIZ_RESULT, storedAttempts } from "../../services/quiz/attempt-calls";
import { workoutsByModule } from "../../services/quiz/subskill-quizzes";

/** Asks, then takes back the scored attempts of a sub-skill: on the portal first, or a sync would bring them back. */
export function resetSubskill(courseid: string): void {
  const reset = () => {
    const resultids = getQuizResults(courseid);
    const reply = deleteQuizAttempt(resultids);
    if (reply !== 200) {
      alert(reply ?? ERROR_MESSAGE);
      return;
    }
    Platform.removeObject(QUIZ_RESULT, resultids);
    CONTROLLER.loadView("DashboardWeeks");
  };
  confirm(
    SUBSKILL_ATTEMPT_DELETE_MESSAGE,
    whenOnline(() => withProgress("Loading", reset)),
    "Yes",
    "No",
  );
}

/** The ids of the first attempt at each of its activities, joined by commas. */
function getQuizResults(courseid: string): string {
  return workoutsByModule(courseid)
    .flat()
    .flatMap(({ url }) => (url && storedAttempts(url)[0]?.result_id) || [])
    .join();
}
