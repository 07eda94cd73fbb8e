import "./templates/first_question_with_comments.hbs";
import { CONTROLLER } from "../../../core/controller";
import { QUESTION_TITLE } from "../../../edition/messages";
import { EXPERT } from "../../../edition/words";
import { bindOpenThread } from "../../../widgets/posts/open-thread";
import { takesReplies, threadOf } from "../../../widgets/posts/thread";
import { AskanExpertView, ATTACH_SHEET, contentArea, drawContent } from "../askan-expert-view";
import { ago, getQuestionDetails, isMarkedAsExpert } from "../cards";
import { addComment, mayReplyTo } from "../posting";
import type { CommentsParams, ForumQuestionRecord, ListPlace } from "../records";
import { backToList, mayPost, placeOf } from "../topics";

/** A question with its thread, in which one writes in place. */
export class CommentsView extends AskanExpertView<CommentsParams> {
  private place: ListPlace = placeOf(undefined);

  override getTitle(): string {
    return QUESTION_TITLE;
  }

  override renderContent(params: CommentsParams): void {
    this.place = params;
    renderComments(params.forumquestionswithcomments);
  }

  /** Also after a link: nothing else leads to the list. */
  override onBack(): void {
    CONTROLLER.setVariable("notificationType", "");
    backToList(this.place);
  }
}

function renderComments(question: ForumQuestionRecord): void {
  const comments = threadOf(question.comments, (comment, level) => ({
    ...comment,
    byline: `${ago(comment.date)} by ${comment.username}`,
    expert: isMarkedAsExpert(comment) && `(${EXPERT})`,
    box: takesReplies(level) && mayReplyTo(comment) && `reply_comment_div_${comment.cid}`,
  }));
  drawContent("first_question_with_comments", { ...getQuestionDetails(question), comments });
  bindOpenThread({
    sheet: ATTACH_SHEET,
    mayWrite: mayPost,
    post: (draft) => addComment(question.nid, draft, (fresh) => renderInPlace(fresh ?? question)),
  });
}

/** The new comment stands where it was written, so the page stays where it is. */
function renderInPlace(question: ForumQuestionRecord): void {
  const area = contentArea();
  const position = area?.scrollTop ?? 0;
  renderComments(question);
  if (area) area.scrollTop = position;
}
