import "./templates/postreply.hbs";
import { alert } from "../../../core/dialogs";
import { byId, whenTapped } from "../../../core/dom";
import { whenOnline } from "../../../core/online";
import { POSTREPLY_TITLE } from "../../../edition/messages";
import type { Id } from "../../../host/contract";
import { Attachment } from "../../../widgets/posts/attachment";
import { AskanExpertView, ATTACH_SHEET, drawContent } from "../askan-expert-view";
import { addComment, removeSpace } from "../posting";
import { backToComments, openQuestion } from "./open-question";

/** A reply to the question with this id, or to one of its comments. */
export class PostReplyView extends AskanExpertView<Id> {
  override getTitle(): string {
    return POSTREPLY_TITLE;
  }

  override renderContent(nid: Id): void {
    const cid = openQuestion.CID;
    drawContent("postreply", { kind: cid === undefined ? "comment" : "reply" });
    const form = byId("reply_comment_div");
    const field = form?.querySelector("textarea");
    if (!form || !field) return;
    const attachment = new Attachment(form, ATTACH_SHEET);
    const submit = (): void => {
      const text = attachment.isEmpty ? removeSpace(field.value) : field.value;
      if (!text && attachment.isEmpty) alert("Please type your reply.");
      else attachment.whenUploaded((filepath) => addComment(nid, { text, filepath, cid }, backToComments));
    };
    whenTapped(".button", whenOnline(submit), form);
  }

  override onBack(): void {
    whenOnline(backToComments)();
  }
}
