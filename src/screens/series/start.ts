import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { state } from "../../core/state";
import { RESOURCE_ERROR, USER_SUBSCRIPTION_ERROR } from "../../edition/messages";
import { switches } from "../../edition/switches";
import { OBJECT_QUIZ } from "../../edition/words";
import { getQuestionsForQuiz } from "../../services/quiz/quiz-data";
import type { TestSeriesQuizEntry } from "../../services/quiz/series-records";
import { renewsOutsideSignIn } from "../../services/user/outside-signin";
import { loginRedirect } from "../../services/user/session";
import { makeRoomForQuiz, quizScreen } from "../../shell/begin-quiz";
import { showUserSubscriptionError } from "../../shell/download-dialogs";
import { callAccessDenied } from "../../shell/signout";
import { isSourcePlayable } from "../../shell/source-gate";

/** The portal's lists decide which tests are open, so their dates aren't looked at here. */
export function startTest({ nid, type }: TestSeriesQuizEntry): void {
  const courseid = CONTROLLER.getVariable("test_collectionid") ?? "";
  // A test that the phone has no record of yet gets no answer from the gate, and starts.
  if (isSourcePlayable({ resourceid: nid, courseid, type: OBJECT_QUIZ }, checkResourceStatus) === false) return;
  if (!getQuestionsForQuiz(nid)) {
    alert(RESOURCE_ERROR);
    return;
  }
  makeRoomForQuiz();
  CONTROLLER.loadView(quizScreen(type), { nid });
}

/** 404 is no refusal: a test has no file to fetch. */
function checkResourceStatus(status: number | undefined): boolean {
  if (status === 200 || status === 404 || (status === 403 && isSignedInAgain())) return true;
  if (status === 403) callAccessDenied();
  else if (status !== 401) alert(RESOURCE_ERROR);
  else if (switches.SHOW_UNSUBSCRIBED_RES_MESSAGE === "true") alert(USER_SUBSCRIPTION_ERROR);
  else showUserSubscriptionError();
  return false;
}

function isSignedInAgain(): boolean {
  return (state.ASYNC_LOGIN_REQUIRED === "true" && loginRedirect() === true) || renewsOutsideSignIn();
}
