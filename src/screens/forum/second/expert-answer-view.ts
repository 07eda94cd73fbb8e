/*
 * Draws comments that were picked out beforehand, with the template's links bound after the markup
 * is in place. The params are kept when the content is drawn, because Back gets none and must know
 * which screen to return to: the thread for "Comments", otherwise the list at its former place.
 */
import "./templates/expertanswers.hbs";
import "./thread.css";
import { EXPERTANSWER_TITLE } from "../../../edition/messages";
import { AskanExpertView, drawContent } from "../askan-expert-view";
import { backToList } from "../topics";
import { bindCommentLinks, type ExpertAnswerParams, setCommentsData } from "./expert-answers";
import { backToComments } from "./open-question";

/** Only what experts have answered to one question. */
export class ExpertAnswerView extends AskanExpertView<ExpertAnswerParams> {
  private params: ExpertAnswerParams | undefined;

  override getTitle(): string {
    return EXPERTANSWER_TITLE;
  }

  override renderContent(params: ExpertAnswerParams): void {
    this.params = params;
    renderExpertComments(params);
  }

  override onBack(): void {
    if (this.params?.view === "Comments") backToComments();
    else backToList(this.params);
  }
}

function renderExpertComments({ expertanswers }: ExpertAnswerParams): void {
  drawContent("expertanswers", { expertanswers: expertanswers.map(setCommentsData) });
  // The links must exist before they can be bound, so this follows drawContent.
  bindCommentLinks();
}
