import { CONTROLLER } from "../../core/controller";
import { alert } from "../../core/dialogs";
import { state } from "../../core/state";
import { ERROR_MESSAGE, POST_QUESTION_OR_COMMENT_ERROR_MESSAGE, REPLY_POSTED } from "../../edition/messages";
import { switches } from "../../edition/switches";
import type { Id } from "../../host/contract";
import { commentBody, type Draft, type ForumCommentRecord, withoutQuotes } from "../../widgets/posts/thread";
import { type Failure, REFUSALS } from "./askan-expert-service";
import { askPortal } from "./askan-expert-view";
import type { ForumQuestionRecord } from "./records";

/** A question as its form hands it over. */
export interface Question {
  /** The skill's term id, and the sub-skill. */
  catid: string;
  cid: string;
  source?: string;
  other_source?: string;
  markup: string;
  /** Address of its picture on the portal; "" without one. */
  filepath: string;
}

/** Posts a question for the groups, which are ids joined by commas. After a failure the form stays as it is. */
export function postQuestion(question: Question, group: () => string, onPosted: () => void): void {
  const service = CONTROLLER.getService("AskanExpert");
  send("Posting the question...", onPosted, () => service.postQuestion(getquestionData(question, group())));
}

function getquestionData({ markup, filepath, ...about }: Question, group: string): string {
  const image = filepath && `<div></div><img src="${filepath}" id="questiontext_image" href="${filepath}">`;
  const forumtopic = withoutQuotes(markup) + image;
  return JSON.stringify({ uid: state.OBJECT_USER_ID, op: "add", group, ...about, forumtopic });
}

/** Posts a comment or a reply. `onPosted` gets the question with its thread as it is then, if that can be read. */
export function addComment(nid: Id, draft: Draft, onPosted: (fresh?: ForumQuestionRecord) => void): void {
  const service = CONTROLLER.getService("AskanExpert");
  const readAgain = (): void => {
    const fresh = service.getCommentData(nid);
    // The old thread doesn't show that it has worked.
    if (typeof fresh !== "object") Platform.showMessage(REPLY_POSTED);
    onPosted(typeof fresh === "object" ? fresh.forumquestionswithcomments : undefined);
  };
  send("Loading...", readAgain, () => service.addComment(commentJson(nid, draft)));
}

function commentJson(nid: Id, draft: Draft): string {
  return JSON.stringify(commentBody(nid, draft));
}

function send(progress: string, onPosted: () => void, post: () => "true" | Failure): void {
  askPortal(() => {
    const result = post();
    if (result === "true") onPosted();
    else if (REFUSALS.includes(Number(result))) alert(POST_QUESTION_OR_COMMENT_ERROR_MESSAGE);
    else alert(result ?? ERROR_MESSAGE);
  }, progress);
}

/** The text without hard spaces and the blanks around it; "" when it holds only empty lines of an editable field. */
export function removeSpace(text: string): string {
  const rest = text.replaceAll("&nbsp;", "");
  return rest.replace(/<\/?(div|br)\s*\/?>/g, "").trim() && rest.trim();
}

/** True for another user's comment, in an edition where one replies only to one's own. */
export function hideReplyButtontoComment({ uid }: ForumCommentRecord): boolean {
  return switches.REPLY_ENABLE_TO_ALL === "false" && uid !== state.OBJECT_USER_ID;
}
