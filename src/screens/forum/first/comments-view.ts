/*
 * Draws a question with its nested comments and lets the user write into that same page. Each
 * comment is turned into what the template shows, the whole content is drawn, and only then are
 * the writing boxes bound. A successful post ends in `renderInPlace`, which draws and binds
 * everything again, so that one can write once more.
 */
import "./templates/first_question_with_comments.hbs";
import { EXPERT } from "../../../edition/words";
import { bindOpenThread } from "../../../widgets/posts/open-thread";
import { filterAllComments, takesReplies } from "../../../widgets/posts/thread";
import { ATTACH_SHEET, contentArea, drawContent } from "../askan-expert-view";
import { ago, getCommentsDetails, isMarkedAsExpert } from "../cards";
import { addComment, hideReplyButtontoComment } from "../posting";
import type { CommentsParams, ForumQuestionRecord } from "../records";
import { ThreadView } from "../thread-view";
import { mayPost } from "../topics";

/** A question with its thread, in which one writes in place. */
export class CommentsView extends ThreadView {
  protected override renderComments(params: CommentsParams): void {
    drawThread(params.forumquestionswithcomments);
  }
}

function drawThread(question: ForumQuestionRecord): void {
  const comments = filterAllComments(question.comments, (comment, level) => ({
    ...comment,
    byline: `${ago(comment.date)} ${comment.username ? `by ${comment.username}` : ""}`,
    expert: isMarkedAsExpert(comment) && `(${EXPERT})`,
    box: takesReplies(level) && !hideReplyButtontoComment(comment) && `reply_comment_div_${comment.cid}`,
  }));
  drawContent("first_question_with_comments", { ...getCommentsDetails(question), comments });
  bindOpenThread({
    sheet: ATTACH_SHEET,
    mayWrite: mayPost,
    // When the thread can't be read again after the post, `fresh` is undefined and the question
    // already held is drawn.
    post: (draft) => addComment(question.nid, draft, (fresh) => renderInPlace(fresh ?? question)),
  });
}

/** The new comment stands where it was written, so the page stays where it is. */
function renderInPlace(question: ForumQuestionRecord): void {
  const area = contentArea();
  // Read before drawing, because `drawContent` scrolls the area to its top.
  const position = area?.scrollTop ?? 0;
  drawThread(question);
  if (area) area.scrollTop = position;
}
