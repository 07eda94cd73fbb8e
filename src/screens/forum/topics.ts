import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { ifOnline } from "../../core/online";
import { withProgress } from "../../core/progress";
import { state } from "../../core/state";
import { edition } from "../../edition/edition";
import { ERROR_MESSAGE, POST_ACCESS_ERROR } from "../../edition/messages";
import { switches } from "../../edition/switches";
import { EXPERT } from "../../edition/words";
import { isFunctionalityExist } from "../../services/user/settings";
import { leaveSubskill } from "../../shell/panel-view";
import { openPreviousView } from "../../shell/plain-view";
import { showTabs } from "../../widgets/tab-strip";
import { allowedQuestions } from "./askan-expert-service";
import { activeSubskill } from "./askan-expert-view";
import { callCommentsView } from "./cards";
import type { ForumQuestionRecord, ListPlace, TopicsParams } from "./records";
import { activeGroups } from "./skills";

// What the lists of both forums ask of the portal, and where they lead.

const ALL_QUESTIONS = "All Questions";
const MY_QUESTIONS = "My Questions";
const EXPERT_ANSWERED = `${EXPERT} Answered Questions`;

/** The list's modes by the ids of their tabs. */
const MODES: Record<string, string> = {
  "select-allquestions": ALL_QUESTIONS,
  "select-myquestions": MY_QUESTIONS,
  "select-expertansquestions": EXPERT_ANSWERED,
};

export type TabLabels = [all: string, own: string, answered: string];

/** Draws the list's tabs, with the mark on that of `mode`. */
export function highlightTypeofQuestions(mode: string, labels: TabLabels, onTap: (mode: string) => void): void {
  const tabs = Object.keys(MODES).map((id, at) => ({ id, label: labels[at] }));
  const chosen = tabs.find(({ id }) => MODES[id] === mode)?.id;
  showTabs("#forum_tabs", { id: "forum_selection", name: "Questions", tabs, chosen, onTap: (id) => onTap(MODES[id]) });
}

/** Where a list that is opened with these parameters stands. */
export function placeOf(params: TopicsParams): ListPlace {
  const [mode, pagenum, subjects] = Array.isArray(params) ? params : ([ALL_QUESTIONS, 0, ""] as const);
  return { mode, pagenum, subjects };
}

export function backToList({ mode, pagenum, subjects }: ListPlace = placeOf(undefined)): void {
  CONTROLLER.loadView("ForumTopics", [mode, pagenum, subjects]);
}

interface TopicsQuery {
  mode: string;
  groups: string[];
  /** Term ids of skills. */
  category?: string[];
  sort?: string;
  limit?: number;
}

/** A page of questions, counted from 0. Nothing after a failure; one of the portal's also leaves the forum. */
export function getForumTopics(query: TopicsQuery, page: number): ForumQuestionRecord[] | undefined {
  const reply = CONTROLLER.getService("AskanExpert").getForumTopics(getQuestionData(query), page);
  if (typeof reply === "object") return reply.forumquestions;
  alert(reply ?? ERROR_MESSAGE);
  if (reply === ERROR_MESSAGE) leaveForum();
  return undefined;
}

function getQuestionData({ mode, groups, category, sort, limit }: TopicsQuery): string {
  return JSON.stringify({
    uid: state.OBJECT_USER_ID,
    group: switches.GET_ACTIVE_GROUPS_OF_GROUP === "true" ? activeGroups() : groups.join(","),
    courseid: activeSubskill() || (CONTROLLER.getVariable("filterchapters") || []).join(",") || undefined,
    filter: mode === MY_QUESTIONS ? "user" : "all",
    expert: mode === EXPERT_ANSWERED ? "true" : undefined,
    category: category?.join(","),
    sort: sort || undefined,
    limit: String(limit ?? (edition.QUESTIONS_LIMIT || 10)),
  });
}

/** When a link has named a question, it opens over the list. */
export function openLinkedQuestion(params: TopicsParams, place: ListPlace): void {
  if (!params || Array.isArray(params)) return;
  // What is opened from the list later has another way back.
  CONTROLLER.setVariable("notificationType", "");
  const reply = CONTROLLER.getService("AskanExpert").getCommentData(params);
  if (typeof reply === "object") callCommentsView(reply.forumquestionswithcomments, place, true);
  else alert(ERROR_MESSAGE);
}

/** Whether the portal lets the user post now; it tells him why not. */
export function mayPost(): boolean {
  const answer = isFunctionalityExist("forum");
  if (answer !== "true") alert(answer || POST_ACCESS_ERROR);
  return answer === "true";
}

/** Runs when the portal lets the user post. */
export function whenMayPost(run: () => void): void {
  withProgress("Loading...", () => {
    if (mayPost()) run();
  });
}

export function onAskClick(): void {
  if (allowedQuestions() === "0") alert(POST_ACCESS_ERROR);
  else whenMayPost(callPostQuestionView);
}

function callPostQuestionView(): void {
  ifOnline(() => CONTROLLER.loadView("PostQuestion"));
}

export function leaveForum(): void {
  const courseid = activeSubskill();
  const isFromSubscribed = CONTROLLER.getVariable("previousView") === "SubscribedCategories";
  if (CONTROLLER.getVariable("chosenClass") && switches.DASHBOARD_ENABLE === "true") CONTROLLER.loadView("ChooseClass");
  else if (!courseid && !isFromSubscribed) openPreviousView();
  else if (!isFromSubscribed && edition.PROJECT_TITLE === "Pimbrel") CONTROLLER.loadView("Course", courseid);
  else leaveSubskill();
  CONTROLLER.setVariables({ globalforum: "", activecourseid: "", scrollpostiontop: "", filterchapters: "" });
}
