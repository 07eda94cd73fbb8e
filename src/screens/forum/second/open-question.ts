import { CONTROLLER } from "../../../core/controller";
import type { Id } from "../../../host/contract";
import type { CommentsParams, ForumQuestionRecord } from "../records";

/** What the thread leaves for the screens that open from it. */
export const openQuestion: {
  COMMENTS_DATA?: CommentsParams;
  /** The comment that a reply answers; none for one to the question. */
  CID?: Id;
} = {};

/** Shows the thread again, as it was or as the portal has it now. */
export function backToComments(fresh?: ForumQuestionRecord): void {
  const params = openQuestion.COMMENTS_DATA;
  if (!params) CONTROLLER.loadView("ForumTopics");
  else CONTROLLER.loadView("Comments", fresh ? { ...params, forumquestionswithcomments: fresh } : params);
}
