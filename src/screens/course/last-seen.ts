/*
 * Draws a picture that leads back to one workout and opens that workout when it is tapped. The
 * place is settled while drawing, from the history or from the module, and the tap later uses that
 * same place. A tap goes through the gates of order and schedule, then the check of the network,
 * and only then does the workout's type decide how the "Resource" screen is loaded. Assessments
 * are first checked for questions; what is neither quiz nor assessment must be admitted.
 */
import "./templates/last_seen.hbs";
import "./last-seen.css";
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { whenTapped } from "../../core/dom";
import { ifOnline } from "../../core/online";
import { withProgress } from "../../core/progress";
import type { WorkoutRecord } from "../../core/records";
import { state } from "../../core/state";
import { storedRecord } from "../../core/store";
import { renderTemplate } from "../../core/templates";
import { INTERNET_ERROR } from "../../edition/messages";
import { OBJECT_COURSE, OBJECT_VIDEO, RESOURCE_TYPE_ASSESSMENT, RESOURCE_TYPE_QUIZ } from "../../edition/words";
import type { ViewedItem } from "../../host/contract";
import { getResourcePosterPath } from "../../services/files/posters";
import { getQuestionsForQuiz, getQuiz } from "../../services/quiz/quiz-data";
import { admit } from "../../shell/assessment";
import { isQuizOpen } from "../../shell/quiz-gate";
import { workoutsOf } from "../../shell/sequence";
import { durationOf } from "../../widgets/workout-row";
import { lacksNetwork, passesGates, type WorkoutPlace } from "./opening";

/**
 * Draws the way back to the workout that was seen last into `#video_image_place`; without one, the way to the first
 * workout of `module`. `level`: whose screen shows it.
 */
export function showLastSeenVideoImage(
  last: ViewedItem | undefined,
  module: Omit<WorkoutPlace, "resourceid">,
  level: "skill" | "subskill",
): void {
  const first = { ...module, resourceid: workoutsOf(module.chapterid)[0]?.nid ?? "" };
  // The history can name a workout or sub-skill that is no longer stored. Both records are needed,
  // or the picture falls back to the module's first workout.
  const isKnown = last && storedRecord(OBJECT_VIDEO, last.resourceid) && storedRecord(OBJECT_COURSE, last.courseid);
  const { resourceid, chapterid, courseid } = isKnown ? last : first;
  // The history gives only three of the ids; `catid` and `groupid` stay those of the module.
  const place = { ...first, resourceid, chapterid, courseid };
  const workout = storedRecord(OBJECT_VIDEO, resourceid);
  if (!workout) return;
  const duration = workout.type === "Video" && durationOf(workout);
  const context = {
    status: isKnown ? "Last Seen" : "Get Started",
    title: level === "skill" ? storedRecord(OBJECT_COURSE, courseid)?.title : workout.title,
    duration: duration && (level === "skill" ? `${duration}m` : duration),
    poster: getResourcePosterPath(resourceid, workout.filetype),
  };
  renderTemplate("last_seen", context, "#video_image_place", true);
  whenTapped("#video_image_wrapper", () => {
    // The gates come first because they also note the chosen workout and tell why it is refused.
    // An offline product then stops without a message.
    if (!passesGates(place) || state.USER_PRODUCT_TYPE === "offline") return;
    if (lacksNetwork()) alert(INTERNET_ERROR);
    else withProgress("Loading...", () => open(workout, place));
  });
}

function open(workout: WorkoutRecord, place: WorkoutPlace): void {
  const { type, url = "" } = workout;
  if (type === RESOURCE_TYPE_QUIZ) {
    ifOnline(() => CONTROLLER.loadView("Resource", { ...place, type }));
  } else if (type === RESOURCE_TYPE_ASSESSMENT) {
    if (!canBeTaken(url)) return;
    CONTROLLER.loadView("Resource", place);
  } else {
    // Without an opening nothing is loaded.
    const opening = admit(workout, place);
    if (opening) CONTROLLER.loadView("Resource", opening);
  }
}

/**
 * A quiz that isn't open gives false with no message from here. Otherwise the message tells an
 * empty list of questions from a quiz or list that couldn't be had.
 */
function canBeTaken(nid: string): boolean {
  const quiz = getQuiz(nid);
  if (typeof quiz === "object" && !isQuizOpen(quiz)) return false;
  const list = typeof quiz === "object" && getQuestionsForQuiz(quiz.nid, quiz.changed);
  if (list && list.question.length > 0) return true;
  alert(list ? "There are no questions under this quiz" : "There is some problem while starting the quiz.");
  return false;
}
