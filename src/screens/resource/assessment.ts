/*
 * Runs a school quiz in the place where a resource would show its content. The exported functions
 * choose the quiz, the title and a last preparation, and a shared one loads the quiz, turns the
 * phone upright, draws the page and begins. An activity whose address names no quiz goes to a
 * frame instead. What has to be known of the item during the quiz is left in the shared state.
 */
import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { whenTurned } from "../../core/dom";
import type { BookRecord } from "../../core/records";
import { state } from "../../core/state";
import { ERROR_MESSAGE, INTERNET_ERROR, PROBLEM_STARTING_QUIZ_MSG } from "../../edition/messages";
import { OBJECT_SUPPORT_DOCS, OBJECT_TEST_COLLECTION, PRACTICE } from "../../edition/words";
import type { Id } from "../../host/contract";
import { assessmentTitle } from "../../services/catalog/display-names";
import { getQuiz } from "../../services/quiz/quiz-data";
import { checkIsPointsAdded } from "../../shell/assessment";
import { beginQuiz } from "../../shell/begin-quiz";
import { quizOf } from "./display";
import { showFlashContent } from "./frames";
import { drawPage, makeRoom } from "./page";
import type { ResourceOpenParams } from "./params";
import type { ResourceView } from "./resource-view";
import { updateTask } from "./task";

const QUESTION_LIST = `<button id="resource_quiz_menu_button" class="icon_button quiz_menu_button" aria-label="Questions"><i class="icon icon-list-bullets"></i></button>`;

export function showAssessment(screen: ResourceView, params: ResourceOpenParams, item: BookRecord): void {
  showAssessmentContent(screen, params, item, quizOf(item), assessmentTitle(item.title), checkIsPointsAdded);
}

/** An activity behind an address: one of the school's quizzes, or a page of the web. */
export function showFlash(screen: ResourceView, params: ResourceOpenParams, item: BookRecord): void {
  (quizOf(item) ? showAssessment : showFlashContent)(screen, params, item);
}

/** The next activity of a collection. */
export function showTestCollection(screen: ResourceView, params: ResourceOpenParams, item: BookRecord): void {
  // The quiz comes from the opening and not from the item, which only lends its title.
  showAssessmentContent(screen, params, item, params.quizid, item.title, () =>
    CONTROLLER.setVariable("content_type", OBJECT_TEST_COLLECTION),
  );
}

/** Hands an activity over to the quiz screens, which run it below the item's title. */
function showAssessmentContent(
  screen: ResourceView,
  params: ResourceOpenParams,
  item: BookRecord,
  nid: Id | undefined,
  title: string,
  prepare: () => void,
): void {
  // As a solution it would take the place of the quiz that has asked for it.
  const quiz = nid && !params.solution_embed ? getQuiz(nid) : ERROR_MESSAGE;
  // Anything but an object is a message. Leaving here, before the player is disposed, keeps the
  // present screen as it was.
  if (typeof quiz !== "object") {
    alert(quiz === INTERNET_ERROR || quiz === ERROR_MESSAGE ? quiz : PROBLEM_STARTING_QUIZ_MSG);
    return;
  }
  state.player?.dispose();
  // Must be set before the turn, because the callback compares it.
  state.RESOURCE_PARAMS = params;
  whenTurned("portrait", () => {
    // Compares the object itself: if another item was opened while the phone turned, this one
    // gives way, even with equal contents.
    if (state.RESOURCE_PARAMS !== params) return;
    drawPage(screen, params, title);
    makeRoom(quiz.type === PRACTICE ? "" : QUESTION_LIST);
    const { resourceid, courseid = "", catid = "", chapterid = "", groupid = "" } = params;
    const { url, group } = item;
    const type = params.type === OBJECT_SUPPORT_DOCS ? OBJECT_SUPPORT_DOCS : item.type;
    // Set before beginQuiz, so that the quiz finds the item it belongs to.
    state.QUIZ_RESOURCE_PARAMS = { resourceid, courseid, catid, chapterid, groupid, type, url, group };
    prepare();
    beginQuiz(quiz.nid, quiz.type, "true");
    updateTask(params);
  });
}
