import "./templates/forum_questions.hbs";
import { CONTROLLER } from "../../../core/controller";
import { byId, whenTapped } from "../../../core/dom";
import { ifOnline } from "../../../core/online";
import { edition } from "../../../edition/edition";
import { EXPERT_TITLE } from "../../../edition/messages";
import { askPortal, contentArea, drawContent } from "../askan-expert-view";
import { addCards, renderResultsMessage } from "../cards";
import type { ForumQuestionRecord, ListPlace, Subjects } from "../records";
import { getForumTopics, highlightTypeofQuestions, onAskClick, type TabLabels } from "../topics";
import { followBanner, scrollPastBanner } from "./banner";
import { showOnlyExpertAnswers } from "./expert-answers";

const TABS: TabLabels = ["ALL QUESTIONS", "MY QUESTIONS", `${EXPERT_TITLE} ANSWERED`];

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

  /** Lists the questions of a tab. A filter's group and skill hold no longer; its sub-skills do. */
  filteronMode(mode: string): void {
    this.showPage({ mode, pagenum: 0, subjects: "" });
  }

  /** Lists those of the present tab that pass a filter. */
  renderFilteronSubjects(subjects: Subjects, pagenum = 0): void {
    this.showPage({ mode: this.MODE, pagenum, subjects });
  }

  /** Draws banner, tabs and list anew. */
  renderForumTopics(questions: ForumQuestionRecord[], page: number): void {
    const wasCollapsed = CONTROLLER.getVariable("scrollpostiontop") === "true";
    drawContent("forum_questions", {});
    highlightTypeofQuestions(this.MODE, TABS, (mode) => askPortal(() => this.filteronMode(mode)));
    whenTapped(".askquestion_img_wrapper", onAskClick);
    this.listed.clear();
    this.append(questions, page);
    this.followScroll();
    if (wasCollapsed) scrollPastBanner();
  }

  /** After a failure the list stays as it is. */
  private showPage(place: ListPlace): void {
    const questions = this.request(place);
    if (!questions) return;
    this.MODE = place.mode;
    this.SUBJECTS = place.subjects;
    this.renderForumTopics(questions, place.pagenum);
  }

  private request({ mode, pagenum, subjects }: ListPlace): ForumQuestionRecord[] | undefined {
    const [category, groups] = subjects || [undefined, this.USER_GROUPS];
    return getForumTopics({ mode, groups, category, sort: this.SORT_VAL }, pagenum);
  }

  private append(questions: ForumQuestionRecord[], page: number): void {
    const fresh = questions.filter(({ nid }) => !this.listed.has(nid));
    for (const { nid } of fresh) this.listed.add(nid);
    if (fresh.length || !this.listed.size) this.PAGENUMBER = page;
    const openAnswers = ({ comments, nid }: ForumQuestionRecord): void =>
      showOnlyExpertAnswers(comments ?? [], { ...this.place(), nid, view: "ForumTopics" });
    addCards(fresh, () => this.place(), openAnswers);
    const mayHaveMore =
      this.loadsOnScroll && fresh.length > 0 && questions.length >= (edition.FORUM_QUESTION_LIMIT ?? 0);
    const loader = byId("after_questions");
    const spinner = mayHaveMore ? `<span class="spinner"></span>` : "";
    if (loader) loader.innerHTML = `<div class="loader_wrp">${spinner}</div>`;
    renderResultsMessage();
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
      if (this.loadsOnScroll && isAtBottom() && !wasAtBottom) ifOnline(() => this.loadNextPage());
      wasAtBottom = isAtBottom();
    };
    scrolling.abort();
    scrolling = new AbortController();
    area.addEventListener("scroll", onScroll, { signal: scrolling.signal });
    followBanner();
  }

  private loadNextPage(): void {
    const pagenum = this.PAGENUMBER + 1;
    const questions = this.request({ ...this.place(), pagenum });
    if (questions) this.append(questions, pagenum);
  }
}
