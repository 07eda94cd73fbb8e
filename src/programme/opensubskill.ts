/*
 * Takes the learner from a sub-skill to its page of workouts or, when it consists of one
 * assessment, straight to that assessment. The assessment path is a chain of gates: the quiz
 * record must load and pass the playable and viewable checks, the learner may have to confirm, and
 * then the questions are fetched. A gate that fails ends the chain before `loadView`, so the
 * current view stays. What the next view needs goes into CONTROLLER variables, set before that
 * call.
 */
import { getResourcesForChapter } from "../catalog/modules";
import { allowQuizReAttempt } from "../catalog/programme";
import { getChaptersForCourse } from "../catalog/subskills";
import { CONTROLLER } from "../core/controller";
import { alert, confirm } from "../core/dialogs";
import { withProgress } from "../core/progress";
import type { WorkoutRecord } from "../core/records";
import { storedRecord } from "../core/store";
import { INTERNET_ERROR, NO_QUESTIONS, QUIZ_ERROR_MESSAGE } from "../edition/messages";
import { OBJECT_COURSE, OBJECT_QUIZ, RESOURCE_TYPE_ASSESSMENT } from "../edition/words";
import { isResourcePlayable } from "../shell/playable";
import { attemptsAt, isQuizViewable } from "../shell/quizgate";
import { displayName } from "./names";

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

/** Opens a sub-skill with its path of workouts; one that is a single assessment begins at once. */
export function openSubskill(courseid: string): void {
  withProgress("Loading", () => {
    const subskill = storedRecord(OBJECT_COURSE, courseid);
    if (!subskill) return;
    const catid = subskill.skill?.[0] ?? "";
    const groupid = subskill.group?.[0] ?? "";
    const { title } = subskill;
    CONTROLLER.setVariable("course_title", title.includes("Integration Test") ? displayName(title) : title);
    CONTROLLER.setVariable("activecatid", catid);
    CONTROLLER.setVariable("activegroupid", groupid);

    // Workouts are looked up for a lone module. With two modules the list stays empty, so the
    // course page opens even if one of them holds a single assessment.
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

function openAssessment({ title, url = "" }: WorkoutRecord, place: Place): void | Promise<void> {
  CONTROLLER.setVariable("resourcetitle", title);
  // The result is a record, one of two error texts or nothing, so all three failures must be ruled
  // out before `quiz.nid` is read.
  const quiz = CONTROLLER.getService("Quiz").getQuiz(url);
  if (quiz === INTERNET_ERROR) return alert(INTERNET_ERROR);
  if (quiz === "error") return alert(QUIZ_ERROR_MESSAGE);
  if (!quiz) return alert("Something went wrong. Please try again later");
  // Just an explicit `false` stops here; an undefined result would go on to the next gate.
  if (isResourcePlayable(quiz.nid, place.courseid, OBJECT_QUIZ) === false) return;
  if (!isQuizViewable(quiz, quiz.type)) return;

  const start = () => startQuiz(quiz, place);
  // The warning is skipped when the title allows another attempt or `attemptsAt` gives a truthy
  // value. The permission hangs on the title, not the id, so renaming a quiz can change it.
  if (allowQuizReAttempt(title) || attemptsAt(quiz.nid)) return start();
  confirm(TAKEN_ONCE, start, "START", "LATER");
}

/** Opens the assessment when its questions can be had. */
function startQuiz({ nid, changed }: { nid: string; changed: string }, place: Place): Promise<void> {
  return withProgress("Loading...", () => {
    const questions = CONTROLLER.getService("Quiz").getQuestionsForQuiz(nid, changed);
    // No result at all and an empty question list are different cases, each with its own message;
    // neither reaches the view.
    if (!questions) return alert(QUIZ_ERROR_MESSAGE);
    if (questions.question.length === 0) return alert(NO_QUESTIONS);
    CONTROLLER.setVariable("previousView", "Weeks");
    CONTROLLER.loadView("Resource", place);
  });
}
