import "./templates/forum_questions.hbs";
import { CONTROLLER } from "../../../core/controller";
import { byId, whenTapped } from "../../../core/dom";
import { whenOnline } from "../../../core/online";
import { withProgress } from "../../../core/progress";
import { edition } from "../../../edition/edition";
import { EXPERT_TITLE } from "../../../edition/messages";
import { showTabs, type Tab } from "../../../widgets/tab-strip";
import { contentArea, drawContent } from "../askan-expert-view";
import { addCards } from "../cards";
import type { ForumQuestionRecord, ListPlace, Subjects } from "../records";
import { getForumTopics, MODES, type ModeTab, onAskClick, tabOf } from "../topics";
import { followBanner, hideBanner } from "./banner";
import { showOnlyExpertAnswers } from "./expert-answers";

const TABS: Tab<ModeTab>[] = [
  { id: "select-allquestions", label: "ALL QUESTIONS" },
  { id: "select-myquestions", label: "MY QUESTIONS" },
  { id: "select-expertansquestions", label: `${EXPERT_TITLE} ANSWERED` },
];

/** Another list in place of the one that stands. The group and skill of a filter hold only where they are given again. */
interface Change {
  mode?: string;
  subjects?: Subjects;
  page?: number;
}

let scrolling = new AbortController();

/** The list of questions during one visit. */
export class TopicList {
  /** The portal's code of an order; "" for its own. */
  SORT_VAL = "";
  /** The latest page in the list, from 0. */
  private PAGENUMBER = 0;
  private SUBJECTS: Subjects = "";
  /** A question that somebody posts meanwhile pushes a listed one onto the next page. */
  private readonly listed = new Set<string>();

  constructor(
    private MODE: string,
    private readonly USER_GROUPS: string[],
    private readonly loadsOnScroll: boolean,
  ) {}

  place(): ListPlace {
    return { mode: this.MODE, pagenum: this.PAGENUMBER, subjects: this.SUBJECTS };
  }

  /** As `showPage`, after a tap. */
  change(change: Change): void {
    whenOnline(() => withProgress("Loading...", () => this.showPage(change)))();
  }

  showPage({ mode = this.MODE, subjects = "", page = 0 }: Change): void {
    const questions = this.request(mode, subjects, page);
    if (!questions) return;
    this.MODE = mode;
    this.SUBJECTS = subjects;
    this.renderForumTopics(questions, page);
  }

  /** Draws banner, tabs and list anew. */
  renderForumTopics(questions: ForumQuestionRecord[], page: number): void {
    const wasCollapsed = CONTROLLER.getVariable("scrollpostiontop") === "true";
    drawContent("forum_questions", { isEmpty: !questions.length });
    const onTap = (id: ModeTab): void => this.change({ mode: MODES[id] });
    showTabs("#forum_tabs", { id: "forum_selection", name: "Questions", tabs: TABS, chosen: tabOf(this.MODE), onTap });
    whenTapped(".askquestion_img_wrapper", onAskClick);
    this.listed.clear();
    this.append(questions, page);
    this.followScroll();
    if (wasCollapsed) hideBanner();
  }

  private request(mode: string, subjects: Subjects, page: number): ForumQuestionRecord[] | undefined {
    const [category, groups] = subjects || [undefined, this.USER_GROUPS];
    return getForumTopics({ mode, groups, category, sort: this.SORT_VAL }, page);
  }

  private append(questions: ForumQuestionRecord[], page: number): void {
    const fresh = questions.filter(({ nid }) => !this.listed.has(String(nid)));
    for (const { nid } of fresh) this.listed.add(String(nid));
    if (fresh.length || !this.listed.size) this.PAGENUMBER = page;
    const openAnswers = ({ comments, nid }: ForumQuestionRecord): void =>
      showOnlyExpertAnswers(comments ?? [], { ...this.place(), nid, view: "ForumTopics" });
    addCards(fresh, () => this.place(), openAnswers);
    const mayHaveMore =
      this.loadsOnScroll && fresh.length > 0 && questions.length >= (edition.FORUM_QUESTION_LIMIT ?? 0);
    const loader = byId("after_questions");
    if (loader)
      loader.innerHTML = `<div class="loader_wrp">${mayHaveMore ? `<span class="spinner"></span>` : ""}</div>`;
  }

  /** The content area outlives the list, so the handler acts only while the list stands. */
  private followScroll(): void {
    const [area, cards] = [contentArea(), byId("renderqun_wrapper")];
    if (!area || !cards) return;
    const isAtBottom = (): boolean => Math.ceil(area.scrollTop) + area.clientHeight >= area.scrollHeight - 1;
    let wasAtBottom = false;
    const onScroll = (): void => {
      if (!cards.isConnected || CONTROLLER.targetViewname !== "ForumTopics") return;
      followBanner();
      if (this.loadsOnScroll && isAtBottom() && !wasAtBottom) whenOnline(() => this.loadNextPage())();
      wasAtBottom = isAtBottom();
    };
    scrolling.abort();
    scrolling = new AbortController();
    area.addEventListener("scroll", onScroll, { signal: scrolling.signal });
    followBanner();
  }

  private loadNextPage(): void {
    const page = this.PAGENUMBER + 1;
    const questions = this.request(this.MODE, this.SUBJECTS, page);
    if (questions) this.append(questions, page);
  }
}
