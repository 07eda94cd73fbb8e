/*
 * Chooses the title above a quiz report by the way the quiz was reached, which it reads from the
 * controller's variables and the shell. One function puts the choice into the header, and another
 * gives the name of the workout for the same report. In the dashboard both come down to the
 * report's own title.
 */
import { CONTROLLER } from "../../core/controller";
import { escaped } from "../../core/markup";
import { storedRecord } from "../../core/store";
import { edition } from "../../edition/edition";
import { QUIZZES_TITLE } from "../../edition/messages";
import { switches } from "../../edition/switches";
import { OBJECT_COURSE, OBJECT_VIDEO } from "../../edition/words";
import { displayName } from "../../services/catalog/display-names";
import { activeGroup } from "../../services/catalog/groups";
import { getNumberedTitle } from "../../services/catalog/subskills";
import type { TakenQuiz } from "../../services/quiz/records";
import { setHeaderTitle } from "../../shell/header";
import { isInDashboard, isOfSeries, openedIn } from "../../shell/quiz-place";
import { seriesTitle } from "../../shell/series";

/** The workout that holds the quiz, as students read it; nothing when it was opened in another way. */
export function workoutTitle({ title }: TakenQuiz): string | undefined {
  if (isInDashboard()) return title;
  const id = CONTROLLER.getVariable("activeresourceid");
  // Without an id the store isn't asked, and a missing record also gives undefined.
  const workout = id ? storedRecord(OBJECT_VIDEO, id) : undefined;
  return workout && displayName(workout.title);
}

export function setReportTitle(report: TakenQuiz): void {
  setHeaderTitle(reportTitle(report));
}

/**
 * The order decides where several cases fit: a series opened from home gets the series title,
 * unless all quizzes are listed.
 */
function reportTitle({ courses, title, gameMode }: TakenQuiz): string {
  if (isInDashboard()) return title;
  const previous = CONTROLLER.getVariable("previousView");
  const isLinked = CONTROLLER.getVariable("notificationType") === "action";
  const isFromHome = isLinked || previous === "HomePage";
  if (isFromHome && CONTROLLER.getVariable("listallquizzes") === "true") return QUIZZES_TITLE;
  if (isOfSeries()) return seriesTitle();
  if (isFromHome) {
    const isActive = isLinked || switches.SHOW_ACTIVE_COURSE_TITLE_DASHBOARD === "true";
    const courseid = isActive ? CONTROLLER.getVariable("activecourseid") : courses?.[0];
    // A quiz in game mode skips the course and keeps its own title, as does one without a course
    // id or a stored course.
    const course = !gameMode && courseid ? storedRecord(OBJECT_COURSE, courseid) : undefined;
    // "Integration Test 2" becomes "Integration 2".
    return course ? escaped(course.title.replace("Integration Test", "Integration")) : title;
  }
  const courseid = openedIn("courseid");
  return courseid && edition.CLIENT_NAME !== "Skevvy"
    ? escaped(getNumberedTitle(openedIn("catid"), courseid, activeGroup()))
    : title;
}
