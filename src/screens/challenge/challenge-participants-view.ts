import "./templates/challengeparticipants.hbs";
import { CONTROLLER } from "../../core/controller";
import { type ChallengeScreenParams, ChallengeView } from "./challenge-view";
import { bindChallengeTimer } from "./countdown";

/** Who takes part in a student's challenge, as its details have found out. The countdown goes on here. */
export class ChallengeParticipantsView extends ChallengeView<ChallengeScreenParams> {
  private param!: ChallengeScreenParams;

  override render(params: ChallengeScreenParams): void {
    this.param = params;
    super.render(params);
  }

  override getTitle(): string {
    return "Challenge Participants";
  }

  protected renderOnline(params: ChallengeScreenParams): void {
    this.showChallengeParticipants();
    if (params.mode === "view") bindChallengeTimer(this, params);
  }

  private showChallengeParticipants(): void {
    this.renderTemplate("challengeparticipants", getDataToDisplay(this.param), "#content_wrapper", true);
  }

  override onBack(): void {
    CONTROLLER.loadView("ChallengeDetails", this.param);
  }
}

function getDataToDisplay({ quiz, challenge, mode }: ChallengeScreenParams) {
  const players = challenge?.activeParticipants?.map((player, index) => ({ ...player, place: index + 1 }));
  return { title: quiz.title, challenge, players, isTemplate: mode === "create" };
}
