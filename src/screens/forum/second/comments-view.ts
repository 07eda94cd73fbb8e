/*
 * Shows a question with its comments, and leads on to the replies, the experts' answers and the
 * screen for writing. `entry` turns each comment into what the template shows, and the controls
 * are bound after the drawing, since that puts new elements in place. The shared `openQuestion`
 * keeps the question's params, and the comment to be answered when `PostReply` is loaded.
 */
import "./templates/question_with_comments.hbs";
import "./thread.css";
import { CONTROLLER } from "../../../core/controller";
import { getDateFormated, getTime } from "../../../core/dates";
import { byId, show, whenTapped } from "../../../core/dom";
import { ifOnline } from "../../../core/online";
import { EXPERT } from "../../../edition/words";
import type { Id } from "../../../host/contract";
import { openHome } from "../../../shell/plain-view";
import { openPostLink } from "../../../widgets/posts/post-markup";
import { getCommentReplies } from "../../../widgets/posts/replies";
import { type ForumCommentRecord, filterAllComments, type Threaded } from "../../../widgets/posts/thread";
import { drawContent } from "../askan-expert-view";
import { ago, author, getCommentsDetails, getCommentsLength, isMarkedAsExpert } from "../cards";
import { hideReplyButtontoComment } from "../posting";
import type { CommentsParams } from "../records";
import { ThreadView } from "../thread-view";
import { whenMayPost } from "../topics";
import { bindCommentLinks, setCommentsData, showOnlyExpertAnswers } from "./expert-answers";
import { openQuestion } from "./open-question";

/** A question with the comments on it and the replies to those. Writing has a screen of its own. */
export class CommentsView extends ThreadView {
  protected override renderComments(params: CommentsParams): void {
    openQuestion.COMMENTS_DATA = params;
    const question = params.forumquestionswithcomments;
    const comments = filterAllComments(question.comments, entry);
    drawContent("question_with_comments", { ...getCommentsDetails(question), comments, EXPERT });
    byId("count_comt")?.replaceChildren(String(getCommentsLength(question)));
    show("#comm_countwrp");
    if (getExpertButtontoComment(comments)) removeExpertButtonHidden(params);
    bindControls(question.nid);
  }

  override onBack(): void {
    if (this.params?.isLinked) openHome();
    else super.onBack();
  }
}

function entry(comment: ForumCommentRecord) {
  // Seconds become milliseconds: 1500000000 gives 1500000000000. A date that isn't a number gives
  // NaN, and `qp_date` and `qp_time` are then left out.
  const time = Number(comment.date) * 1000;
  return {
    ...setCommentsData(comment),
    ...author(comment),
    date: ago(comment.date),
    ...(Number.isNaN(time) ? {} : { qp_date: getDateFormated(time), qp_time: getTime(time) }),
    isMarked: isMarkedAsExpert(comment),
    mayReply: !hideReplyButtontoComment(comment),
  };
}

/** Whether an expert has written anywhere in the thread. The third level isn't shown, but counts. */
function getExpertButtontoComment(comments: Threaded<{ isMarked: boolean }>[]): boolean {
  // Goes down through the replies and stops at the first mark. A comment without replies ends the
  // descent, as `some` is false for an empty list.
  return comments.some(({ isMarked, replies }) => isMarked || getExpertButtontoComment(replies));
}

/** Offers the experts' answers to the question itself; those to comments aren't among them. */
function removeExpertButtonHidden({ forumquestionswithcomments: question, ...place }: CommentsParams): void {
  const { nid, comments = [] } = question;
  // A comment without a `pid` counts like one with "0", as standing on the question. One whose
  // `pid` is "12" answers comment 12 and is left out.
  const onQuestion = comments.filter(({ pid = "0" }) => pid === "0");
  show(".expert_answered_div");
  whenTapped(".expert_answered_div", () => showOnlyExpertAnswers(onQuestion, { ...place, nid, view: "Comments" }));
}

function bindControls(nid: Id): void {
  const reply = (cid?: Id): void => {
    // Set at each call, before the view loads. Without a `cid` it becomes undefined, so that the
    // id from an earlier reply doesn't linger.
    openQuestion.CID = cid;
    CONTROLLER.loadView("PostReply", nid);
  };
  whenTapped("#comments_img_wrapper", () => whenMayPost(reply));
  whenTapped(".comment_reply_text", ({ id }, event) => {
    // A tap that went on to an enclosing `.comments_outer_wrapper` would open the replies as well.
    event.stopPropagation();
    ifOnline(() => reply(id));
  });
  whenTapped(".comments_outer_wrapper", getCommentReplies);
  whenTapped(".comment_question_title", (text, event) => {
    // Stops the browser from following the link itself; `openPostLink` gets the first link of the
    // text, or null if it has none.
    event.preventDefault();
    openPostLink(text.querySelector("a"));
  });
  bindCommentLinks();
}
