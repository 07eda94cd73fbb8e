import { CONTROLLER } from "../../core/controller";
import { confirm } from "../../core/dialogs";
import { whenTapped } from "../../core/dom";
import { withProgress } from "../../core/progress";
import type { WorkoutRecord } from "../../core/records";
import { storedRecord } from "../../core/store";
import { OBJECT_COURSE, RESOURCE_TYPE_ASSESSMENT } from "../../edition/words";
import { courseTitle } from "../../services/catalog/display-names";
import { getResourcesForChapter } from "../../services/catalog/modules";
import { ownPlace } from "../../services/catalog/place";
import { getChaptersForCourse } from "../../services/catalog/subskills";
import type { QuizRecord } from "../../services/quiz/records";
import { allowQuizReAttempt, hasQuestions, quizToTake } from "../../shell/assessment";
import { attemptsAt } from "../../shell/quiz-gate";

const TAKEN_ONCE =
  "You can take this Assessment Only ONCE. Press START if you want to take this Assessment now. Press LATER if you want to take it some other time. Once you START the Assessment, you need to complete it in one go. ";

/** Where a workout stands in the content tree. */
interface Place {
  catid: string;
  groupid: string;
  chapterid: string;
  courseid: string;
  resourceid: string;
}

export function bindWeekclick(): void {
  whenTapped(".week", ({ dataset }) => openSubskill(dataset.nid ?? ""));
}

/** Opens a sub-skill with its path of workouts; one that is a single assessment begins at once. */
function openSubskill(courseid: string): void {
  withProgress("Loading", () => {
    const subskill = storedRecord(OBJECT_COURSE, courseid);
    if (!subskill) return;
    const { catid, groupid } = ownPlace(subskill);
    const course_title = courseTitle(subskill.title);
    CONTROLLER.setVariables({ course_title, activecatid: catid, activegroupid: groupid });

    const modules = getChaptersForCourse(courseid)?.module ?? [];
    const workouts = modules.length === 1 ? (getResourcesForChapter(modules[0].nid)?.workout ?? []) : [];
    if (workouts.length === 1 && workouts[0].type === RESOURCE_TYPE_ASSESSMENT) {
      const [{ nid: chapterid }] = modules;
      return openAssessment(workouts[0], { catid, groupid, chapterid, courseid, resourceid: workouts[0].nid });
    }
    CONTROLLER.setVariable("previousView", "");
    CONTROLLER.loadView("Course", courseid);
  });
}

function openAssessment(workout: WorkoutRecord, place: Place): void | Promise<void> {
  const quiz = quizToTake(workout, place.courseid);
  if (!quiz) return;
  if (allowQuizReAttempt(workout.title) || attemptsAt(quiz.nid)) return startQuiz(quiz, place);
  confirm(TAKEN_ONCE, () => startQuiz(quiz, place), "START", "LATER");
}

function startQuiz(quiz: QuizRecord, place: Place): Promise<void> {
  return withProgress("Loading...", () => {
    if (!hasQuestions(quiz)) return;
    CONTROLLER.setVariable("previousView", "Weeks");
    CONTROLLER.loadView("Resource", place);
  });
}
