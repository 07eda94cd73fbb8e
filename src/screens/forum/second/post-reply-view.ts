/*
 * Shows the form for a comment or a reply, and returns to the thread afterwards. Which of the two
 * it is depends on the comment id in openQuestion, which must be set or cleared before this view
 * opens.
 */
import "./templates/postreply.hbs";
import { byId } from "../../../core/dom";
import { POSTREPLY_TITLE } from "../../../edition/messages";
import type { Id } from "../../../host/contract";
import { bindCommentForm } from "../../../widgets/posts/comment-form";
import { AskanExpertView, ATTACH_SHEET, drawContent } from "../askan-expert-view";
import { addComment, removeSpace } from "../posting";
import { backToComments, openQuestion } from "./open-question";

/** A reply to the question with this id, or to one of its comments. */
export class PostReplyView extends AskanExpertView<Id> {
  override getTitle(): string {
    return POSTREPLY_TITLE;
  }

  override renderContent(nid: Id): void {
    // Read once, so the wording of the form and the id that is sent belong to the same comment.
    const cid = openQuestion.CID;
    drawContent("postreply", { kind: cid === undefined ? "comment" : "reply" });
    const form = byId("reply_comment_div");
    if (!form) return;
    bindCommentForm(form, {
      sheet: ATTACH_SHEET,
      whenEmpty: "Please type your reply.",
      trim: removeSpace,
      post: (draft) => addComment(nid, { ...draft, cid }, backToComments),
    });
  }

  override onBack(): void {
    backToComments();
  }
}
