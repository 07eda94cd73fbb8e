import "./templates/challengetabselection.hbs";
import { getSyncedServerTime } from "../../core/clock";
import { CONTROLLER } from "../../core/controller";
import { byId, scrollToTop } from "../../core/dom";
import type { ChallengeRecord } from "../../core/records";
import { state } from "../../core/state";
import { whenSwiped } from "../../core/swipe";
import { MY_CHALLENGES } from "../../edition/messages";
import { switches } from "../../edition/switches";
import { getAcceptedChallenge, getAttemptedChallenge, getInvitesReceived } from "../../services/challenge/challenges";
import { getGroup, getGroupName } from "../../services/challenge/groups";
import { contentGroupsToBeShown, orderUserGroups } from "../../shell/groups";
import { openHomeOrClose } from "../../shell/plain-view";
import {
  onSwipeNextPage,
  onSwipePrevPage,
  setTabStyles,
  showTabs,
  type Tab,
  unmarkTabs,
} from "../../widgets/tab-strip";
import { getFormatedChallengeList, loadChallenge } from "./cards";
import { type Challenge, ChallengeView, type TabKey } from "./challenge-view";
import { addMonths } from "./dates";
import { displayInviteCount, scrollToDivAndHightLight } from "./invitations";
import { challengeAction, type InvitationLink } from "./link";

/** Home's wish for today's next game, an invitation, or a link to one game, whose card is then pointed out. */
type Params = { showFirstChallenge: true } | InvitationLink | { quizid: string; gameMode: "play" } | undefined;

const TABS: Tab<TabKey>[] = [
  { id: "invites", label: "Invites", badge: "invite_count" },
  { id: "active", label: "Active" },
  { id: "completed", label: "Completed" },
];

/** The user's challenges: invitations, those to play, and those played. */
export class ChallengeTabView extends ChallengeView<Params> {
  /** A link can lead to the invitations also where they have no tab. */
  activeTab: TabKey = "active";

  override getTitle(): string {
    return MY_CHALLENGES;
  }

  /** The header stays as it is. */
  protected override setHeaderStyle(): void {}

  override render(params: Params): void {
    CONTROLLER.setVariable("previousView", "ChallengeTab");
    // Also when the screen can't open: the wish for a tab must not outlast it.
    this.activeTab = CONTROLLER.getVariable("gameActiveTab") || this.activeTab;
    CONTROLLER.setVariable("gameActiveTab", "");
    super.render(params);
  }

  protected renderOnline(params: Params): void {
    if (!CONTROLLER.getVariable("activegroupid")) CONTROLLER.setVariable("activegroupid", firstGroup());
    this.bindTabClick();
    if (!params) this.renderTabContent();
    else if ("showFirstChallenge" in params) this.loadFirstChallenge();
    else if ("quizid" in params) this.renderTabContent(() => scrollToDivAndHightLight(params.quizid));
    else challengeAction(this, params);
  }

  private bindTabClick(): void {
    const tabs = switches.ENABLE_PEER_CHALLENGE === true ? TABS : TABS.slice(1);
    const onTap = (tab: TabKey): void => this.openTab(tab);
    showTabs<TabKey>("#content_wrapper", { name: "Challenges", tabs, chosen: this.activeTab, onTap });
    this.renderTemplate("challengetabselection", {}, "#content_wrapper");
    const list = byId("games_list_wrapper");
    if (list) whenSwiped(list, (to) => (to === "left" ? this.renderRightTab() : this.renderLeftTab()));
  }

  private renderLeftTab(): void {
    onSwipePrevPage<TabKey>((tab) => this.openTab(tab));
  }

  private renderRightTab(): void {
    onSwipeNextPage<TabKey>((tab) => this.openTab(tab));
  }

  private openTab(tab: TabKey): void {
    this.activeTab = tab;
    this.renderTabContent();
  }

  /** Asks for the list of the present tab; `drawn` runs when it stands. */
  renderTabContent(drawn?: () => void): void {
    const tab = this.activeTab;
    const display = this.onReply((list: ChallengeRecord[]) => {
      if (tab === this.activeTab) this.displayTab(list, drawn);
    });
    Client.showProgressBar("Loading...");
    if (tab === "invites") {
      getInvitesReceived(getGroup(), display);
      return;
    }
    this.showInvitesCount();
    if (tab === "active") {
      getAcceptedChallenge(getGroup(), getGroupName(), display);
    } else {
      const now = new Date(getSyncedServerTime());
      const [start, end] = [addMonths(now, -3), now].map((date) => Math.round(date.getTime() / 1000));
      getAttemptedChallenge(start, end, getGroup(), display);
    }
  }

  private showInvitesCount(): void {
    if (switches.ENABLE_PEER_CHALLENGE === true) getInvitesReceived(getGroup(), this.onReply(displayInviteCount));
  }

  displayTab(list: ChallengeRecord[], drawn?: () => void): void {
    this.displayTabContent(getFormatedChallengeList(list, this.activeTab), drawn);
  }

  private displayTabContent(challenges: Challenge[], drawn?: () => void): void {
    const { activeTab } = this;
    CONTROLLER.loadChildView("ChallengeList", (view) => {
      if (!this.isShown) return;
      view.renderView({ wrapper: "#games_list_wrapper", activeTab, challengeList: { challenges } }, () => {
        displaySelectedTab(activeTab);
        drawn?.();
      });
    });
  }

  /** Today's next game opens at once. */
  private loadFirstChallenge(): void {
    const open = async (list: ChallengeRecord[]): Promise<void> => {
      const challenges = getFormatedChallengeList(list, this.activeTab);
      const [first] = challenges;
      if (!first?.firstActive || !(await loadChallenge(first, ""))) this.displayTabContent(challenges);
    };
    getAcceptedChallenge(getGroup(), getGroupName(), this.onReply(open));
  }

  override onBack(): void {
    openHomeOrClose();
  }
}

function firstGroup(): string | undefined {
  const groups = orderUserGroups(state.OBJECT_USER_GROUPS);
  const [shown] = contentGroupsToBeShown(groups);
  return shown?.nid ?? groups[0];
}

function displaySelectedTab(tab: TabKey): void {
  if (byId(tab)) setTabStyles(tab);
  else unmarkTabs();
  scrollToTop("#content_wrapper");
}
