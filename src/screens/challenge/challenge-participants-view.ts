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
    const { quiz, challenge, mode } = params;
    const players = challenge?.activeParticipants?.map((player, index) => ({ ...player, place: index + 1 }));
    const context = { title: quiz.title, challenge, players, isTemplate: mode === "create" };
    this.renderTemplate("challengeparticipants", context, "#content_wrapper", true);
    if (mode === "view") bindChallengeTimer(this, params);
  }

  override onBack(): void {
    this.leave();
    CONTROLLER.loadView("ChallengeDetails", this.param);
  }
}
