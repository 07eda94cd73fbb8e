import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { byId, whenTurned } from "../../core/dom";
import type { BookRecord } from "../../core/records";
import { state } from "../../core/state";
import { ERROR_MESSAGE, INTERNET_ERROR, PROBLEM_STARTING_QUIZ_MSG } from "../../edition/messages";
import { OBJECT_QUIZ, OBJECT_SUPPORT_DOCS, PRACTICE, RESOURCE_TYPE_ASSESSMENT } from "../../edition/words";
import { displayName } from "../../services/catalog/display-names";
import { getQuiz } from "../../services/quiz/quiz-data";
import { checkIsPointsAdded } from "../../shell/assessment";
import { beginQuiz } from "../../shell/begin-quiz";
import { drawPage } from "./page";
import type { ResourceOpenParams } from "./params";
import type { ResourceView } from "./resource-view";

/** Hands an assessment over to the quiz screens, which run it below the item's title. */
export function showAssessment(screen: ResourceView, params: ResourceOpenParams, item: BookRecord): void {
  const nid = quizOf(item);
  const quiz = nid ? getQuiz(nid) : ERROR_MESSAGE;
  if (typeof quiz !== "object") {
    alert(quiz === INTERNET_ERROR || quiz === ERROR_MESSAGE ? quiz : PROBLEM_STARTING_QUIZ_MSG);
    return;
  }
  state.player?.dispose();
  state.RESOURCE_PARAMS = params;
  whenTurned("portrait", () => {
    if (state.RESOURCE_PARAMS !== params) return;
    checkIsPointsAdded();
    Platform.setStatusAndNavigationBar(true);
    drawPage(screen, params, displayName(item.title));
    const isPractice = quiz.type === PRACTICE;
    makeRoom(isPractice);
    CONTROLLER.setVariable("activeresourceid", params.resourceid);
    const { resourceid, courseid = "", catid = "", chapterid = "", groupid = "" } = params;
    const type = params.type === OBJECT_SUPPORT_DOCS ? OBJECT_SUPPORT_DOCS : item.type;
    state.QUIZ_RESOURCE_PARAMS = {
      resourceid,
      courseid,
      catid,
      chapterid,
      groupid,
      type,
      url: item.url,
      group: item.group,
    };
    beginQuiz(quiz.nid, quiz.type, "true");
  });
}

/** The activity that an assessment names, or that an address leads to. */
function quizOf({ type, url = "" }: BookRecord): string | undefined {
  return type === RESOURCE_TYPE_ASSESSMENT ? url : new RegExp(`${OBJECT_QUIZ}/([^/?#]+)`).exec(url)?.[1];
}

/** In place of the player there are a content and a footer; the list of questions takes the menu's place. */
function makeRoom(isPractice: boolean): void {
  const page = byId("wrapper");
  page?.classList.remove("resource");
  page?.querySelector(".player")?.remove();
  page?.insertAdjacentHTML("beforeend", `<div id="content_wrapper"></div><div id="footer_wrapper"></div>`);
  const list = `<button id="resource_quiz_menu_button" class="icon_button quiz_menu_button" aria-label="Questions"><i class="icon icon-list-bullets"></i></button>`;
  const menu = byId("video-menu-icon");
  if (menu) menu.outerHTML = isPractice ? "" : list;
}
