/*
 * Puts a sub-skill's practice quizzes and timed exams into the panel and starts the one that is
 * tapped. The tab's entry point first rules out the cases in which there is nothing to list, then
 * counts questions, makes room and draws. Rows are bound after the drawing, since they are found
 * by their ids in the new markup. A tap reads the stored record again rather than trusting the
 * list.
 */
import "./templates/quiz-list-show.hbs";
import { alert } from "../../core/dialogs";
import { byId, whenTapped } from "../../core/dom";
import { withProgress } from "../../core/progress";
import type { ActivityRecord } from "../../core/records";
import { saveRecord, storedAsSent, storedRecord } from "../../core/store";
import { renderTemplate } from "../../core/templates";
import { INTERNET_ERROR, QUIZ_ERROR_MESSAGE } from "../../edition/messages";
import { CERTIFICATE, OBJECT_QUIZ, PRACTICE } from "../../edition/words";
import type { Id } from "../../host/contract";
import { getQuizForCourse } from "../../services/catalog/subskills";
import { checkDownloadStatus } from "../../services/files/buttons";
import { showsDownloadStates } from "../../services/files/sd-cards";
import { getQuestionsForQuiz } from "../../services/quiz/quiz-data";
import { hasQuestions } from "../../shell/assessment";
import { beginQuiz } from "../../shell/begin-quiz";
import { PANEL } from "../../shell/panel-view";
import { isResourcePlayable } from "../../shell/playable";
import { isQuizOpen } from "../../shell/quiz-gate";
import { whileDimmed } from "../../widgets/workout-row";
import { bindDownloadQuizClick, offersDownloads } from "./downloads";
import { lacksNetwork, type SubskillPlace } from "./opening";
import { asksForCard, tellNone } from "./tabs";

type Listed = ActivityRecord & { questions_count: number };

/** The activities tab: those of the sub-skill that have questions. `select` makes room for it. */
export function onQuizClick(place: SubskillPlace, select: () => void): void {
  const activities = getQuizForCourse(place.courseid)?.activity ?? [];
  // The network is asked first, so an empty list without a network is reported as a missing
  // connection, not as a lack of quizzes.
  if (lacksNetwork()) alert(INTERNET_ERROR);
  else if (activities.length === 0) tellNone(OBJECT_QUIZ, "quiz");
  else if (!asksForCard(place)) {
    // The type is checked before the count, so questions are read only for activities that could
    // be listed. Of two practices with 10 and 0 questions, only the first stays.
    const listed = activities
      .filter(({ type }) => type === PRACTICE || type === CERTIFICATE)
      .map((activity) => ({ ...activity, questions_count: questionCount(activity) }))
      .filter(({ questions_count }) => questions_count > 0);
    if (listed.length === 0) {
      tellNone(OBJECT_QUIZ);
      return;
    }
    // Comes after the last early return, so the tab isn't selected when there is only a message to
    // show.
    select();
    drawActivities(listed, place);
  }
}

/** Counted once, where the portal hasn't told it. */
function questionCount(activity: ActivityRecord): number {
  // A count of "0" as text is truthy and returns 0 at once; a numeric 0 or a missing count leads
  // to the counting below.
  if (activity.question_count) return Number(activity.question_count);
  const list = getQuestionsForQuiz(activity.nid, activity.changed);
  const question_count = list ? list.question.length : 0;
  const stored = storedAsSent(OBJECT_QUIZ, activity.nid);
  // A count of zero isn't saved, so the questions are looked for again next time.
  if (stored && question_count > 0) saveRecord(OBJECT_QUIZ, activity.nid, { ...stored, question_count });
  return question_count;
}

function drawActivities(activities: Listed[], { courseid, catid }: SubskillPlace): void {
  // Each type is numbered from 1 by itself: practice, exam, practice become 1, 1 and 2.
  const numbered = (wanted: string) =>
    activities.filter(({ type }) => type === wanted).map((activity, index) => ({ ...activity, number: index + 1 }));
  const groups = [
    { heading: "Practice Quiz", tone: "teal", quizzes: numbered(PRACTICE) },
    { heading: "Timed Exam", tone: "orange", quizzes: numbered(CERTIFICATE) },
  ];
  renderTemplate("quiz-list-show", { groups, show_download_icon: offersDownloads() }, PANEL, true);
  for (const activity of activities) {
    const row = byId(`quiz_nid${activity.nid}`);
    if (!row) continue;
    const open = () => withProgress("Loading...", () => startActivity(activity.nid, courseid));
    whenTapped(".quiz_list_atag", () => whileDimmed(row, open), row);
    bindDownloadQuizClick(row, activity, { courseid, catid });
  }
  if (showsDownloadStates()) checkDownloadStatus(activities, OBJECT_QUIZ, courseid);
}

function startActivity(nid: Id, courseid: Id): void {
  // Only an exact false stops here; any other answer lets the start go on.
  if (isResourcePlayable(nid, courseid, OBJECT_QUIZ) === false) return;
  const activity = storedRecord(OBJECT_QUIZ, nid);
  if (!activity) alert(QUIZ_ERROR_MESSAGE);
  else if (isQuizOpen(activity) && hasQuestions(activity)) beginQuiz(nid, activity.type);
}
