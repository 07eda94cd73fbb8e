import { QUESTION_TITLE } from "../../edition/messages";
import { AskanExpertView } from "./askan-expert-view";
import type { CommentsParams } from "./records";
import { backToList } from "./topics";

/** A question with its thread, which each forum draws in its own way. */
export abstract class ThreadView extends AskanExpertView<CommentsParams> {
  protected params: CommentsParams | undefined;

  override getTitle(): string {
    return QUESTION_TITLE;
  }

  /** Back finds the list also where the thread can't be drawn for want of a network. */
  override render(params: CommentsParams): void {
    this.params = params;
    super.render(params);
  }

  override renderContent(params: CommentsParams): void {
    this.renderComments(params);
  }

  override onBack(): void {
    backToList(this.params);
  }

  protected abstract renderComments(params: CommentsParams): void;
}
