import { QUESTION_TITLE } from "../../edition/messages";
import { AskanExpertView } from "./askan-expert-view";
import type { CommentsParams, ListPlace } from "./records";
import { backToList, placeOf } from "./topics";

/** A question with its thread, which each forum draws in its own way. */
export abstract class ThreadView extends AskanExpertView<CommentsParams> {
  /** Where Back finds the list. */
  protected place: ListPlace = placeOf(undefined);

  override getTitle(): string {
    return QUESTION_TITLE;
  }

  override renderContent(params: CommentsParams): void {
    this.place = params;
    this.renderComments(params);
  }

  override onBack(): void {
    backToList(this.place);
  }

  protected abstract renderComments(params: CommentsParams): void;
}
