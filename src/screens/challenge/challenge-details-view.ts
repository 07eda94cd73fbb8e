import "./templates/challengedetails.hbs";
import { generateSeverClientOffset, getSyncedServerTime } from "../../core/clock";
import { CONTROLLER } from "../../core/controller";
import { show, whenTapped } from "../../core/dom";
import { whenOnline } from "../../core/online";
import type { ChallengeParticipant } from "../../core/records";
import { getChallengeParticipants } from "../../services/challenge/challenges";
import {
  coolDownOf,
  type GameRecord,
  getChallengeEndTime,
  isChallengeActive,
  isCompleteAll,
  livesOf,
} from "../../services/challenge/rules";
import { showGameInstructions } from "../../widgets/game-instructions";
import { replaceInstructionPlaceholders } from "../quiz/instructions";
import { type Challenge, type ChallengeScreenParams, ChallengeView } from "./challenge-view";
import { bindChallengeTimer } from "./countdown";
import { createChallengeDialog } from "./create";
import { acceptInvitation, challengeInvitation, ignoreInvitation, offersOf } from "./invitations";

/** A challenge before it is played, or a template before a challenge is made of it. Its countdown opens the game. */
export class ChallengeDetailsView extends ChallengeView<ChallengeScreenParams> {
  private isTemplate = false;

  override render(params: ChallengeScreenParams): void {
    this.isTemplate = params.mode === "create";
    super.render(params);
  }

  override getTitle(): string {
    return this.isTemplate ? "Challenge Template" : "Challenge Details";
  }

  protected renderOnline(params: ChallengeScreenParams): void {
    const { quiz, challenge } = params;
    if (isFinished(quiz)) {
      CONTROLLER.loadView("ChallengeResult", params);
    } else if (!challenge) {
      this.showChallenge(params);
    } else {
      const withParticipants = this.onReply((participants: ChallengeParticipant[]) => {
        updateChallengeParticipants(challenge, participants);
        this.showChallenge(params);
      });
      Client.showProgressBar("Loading...");
      generateSeverClientOffset(() => {
        if (!this.isShown) return;
        if (challenge.peer_challenge) getChallengeParticipants(quiz.nid, withParticipants);
        else this.showChallenge(params);
      });
    }
  }

  private showChallenge(params: ChallengeScreenParams): void {
    const { quiz, challenge, mode } = params;
    if (challenge) challenge.isActive = isChallengeActive(challenge);
    const context = getDataToDisplay(params);
    this.renderTemplate("challengedetails", context, "#content_wrapper", true);
    Client.closeProgressBar();
    show("#gameinfo_wrapper");
    whenTapped("#gameinfo_wrapper", () => showGameInstructions(quiz));
    whenTapped("#create_challenge", () => createChallengeDialog(quiz, context));
    if (challenge) this.bindChallengeDetailsClick(params, challenge);
    if (mode !== "view") return;
    quiz.state = challenge?.state;
    bindChallengeTimer(this, params);
  }

  private bindChallengeDetailsClick(params: ChallengeScreenParams, challenge: Challenge): void {
    const accept = (button: Element): void =>
      acceptInvitation(button, challenge, () => {
        if (this.isShown) this.render(params);
      });
    const ignore = (): void =>
      ignoreInvitation(challenge, () => {
        if (this.isShown) this.onBack();
      });
    whenTapped("#view_participants", () => CONTROLLER.loadView("ChallengeParticipants", params));
    whenTapped(".invite_challenge", () => challengeInvitation(challenge.quiz_id, challenge));
    whenTapped(".accept_challenge", accept);
    whenTapped(".ignore_challenge", whenOnline(ignore));
  }

  override onBack(): void {
    const searchText = CONTROLLER.getVariable("activesearchtext");
    if (this.isTemplate) CONTROLLER.loadView("TemplateList", searchText ? { searchText } : undefined);
    else CONTROLLER.loadView("ChallengeTab");
  }
}

function isFinished(game: GameRecord): boolean {
  if (Number(game.quiz_always) === 1 || Number(game.quiz_open) === 1) return false;
  const now = getSyncedServerTime() / 1000;
  return Number(game.quiz_open) < now && getChallengeEndTime(game) <= now;
}

/** The maker takes part too, unless it is the portal's administrator. */
function updateChallengeParticipants(challenge: Challenge, invited: ChallengeParticipant[]): void {
  const { uid: id, first_name, last_name, profile_image } = challenge;
  const maker = { id, first_name, last_name, profile_image, state: "created" };
  challenge.participants = first_name === "Admin" ? invited : [maker, ...invited];
  challenge.activeParticipants = challenge.participants.filter(
    ({ state }) => state === "accepted" || state === "created",
  );
}

function getDataToDisplay({ quiz, challenge, mode }: ChallengeScreenParams) {
  return {
    title: quiz.title,
    total_questions: quiz.question_count,
    cooldown_time: coolDownOf(quiz),
    total_lives: livesOf(quiz),
    quiz_instructions: replaceInstructionPlaceholders(quiz, quiz.quiz_instruction ?? ""),
    isCompleteAll: isCompleteAll(quiz),
    isTemplate: mode === "create",
    showsMaker: mode === "view" && challenge?.peer_challenge,
    challenge,
    ...(challenge && offersOf(challenge)),
  };
}
