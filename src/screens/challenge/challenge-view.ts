import "../../widgets/game.css";
import "./challenge.css";
import { alert } from "../../core/dialogs";
import { all, byId, rebuildSkeleton } from "../../core/dom";
import type { ChallengeParticipant, ChallengeRecord } from "../../core/records";
import { INTERNET_ERROR } from "../../edition/messages";
import type { Id } from "../../host/contract";
import type { GameRecord } from "../../services/challenge/rules";
import type { Outcome } from "../../services/quiz/game-calls";
import { PlainView } from "../../shell/plain-view";

export type TabKey = "invites" | "active" | "completed";

/** A challenge with what the screens have found out about it. */
export interface Challenge extends ChallengeRecord {
  /** The quiz that its card opens. */
  quiz_id: string;
  /** Its time, line by line. */
  quiz_date_text: string[];
  /** It can still be joined. */
  isActive: boolean;
  /** A student has made it. */
  peer_challenge: boolean;
  /** The next game of today. */
  firstActive?: true;
  /** Its maker and all who have accepted. */
  activeParticipants?: ChallengeParticipant[];
}

/** What details, participants and results hand to each other; they share these very objects. */
export interface ChallengeScreenParams {
  quiz: GameRecord;
  quizId?: Id;
  challenge?: Challenge;
  /** "create": the quiz is a template. */
  mode?: "view" | "create" | "take";
}

declare module "../../core/blackboard" {
  interface Blackboard {
    /** The tab with which the challenges open next. */
    gameActiveTab: TabKey | "";
  }
}

/** The base of the screens around a game. They need the network, and run at most one countdown. */
export abstract class ChallengeView<P> extends PlainView<P> {
  private content: HTMLElement | null = null;
  private CHALLENGE_TIMER?: ReturnType<typeof setInterval>;

  override render(params: P): void {
    this.clearChallengeTimer();
    rebuildSkeleton();
    this.content = byId("content_wrapper");
    super.render(params);
  }

  override renderContent(params: P): void {
    if (Platform.getNetworkState()) this.renderOnline(params);
    else this.giveUp(INTERNET_ERROR);
  }

  protected abstract renderOnline(params: P): void;

  override setCustomStyles(): void {
    this.setHeaderStyle();
  }

  /** The header takes the colours of a game. */
  protected setHeaderStyle(): void {
    for (const header of all("#header_wrapper header")) header.classList.add("game_header");
  }

  /** False once another screen has the page: a late reply is dropped then. */
  get isShown(): boolean {
    return this.content?.isConnected === true;
  }

  /** Goes back and tells why. */
  giveUp(message: string): void {
    this.onBack();
    alert(message);
    Client.closeProgressBar();
  }

  /** A callback that hands on what the portal has sent, and leaves the screen when it has failed. */
  onReply<T extends object>(use: (reply: T) => void): (outcome: Outcome<T>) => void {
    return (outcome) => {
      if (!this.isShown) return;
      if (typeof outcome === "string") this.giveUp(outcome);
      else use(outcome);
    };
  }

  /** Ticks every second for as long as the element is on the page. */
  tickWhile(element: Element | null, tick: () => void): void {
    this.clearChallengeTimer();
    this.CHALLENGE_TIMER = setInterval(() => (element?.isConnected ? tick() : this.clearChallengeTimer()), 1000);
  }

  clearChallengeTimer(): void {
    clearInterval(this.CHALLENGE_TIMER);
  }

  override leave(): void {
    this.clearChallengeTimer();
    this.content = null;
  }
}
