import "./templates/templatelist.hbs";
import "./templates/templatelistitem.hbs";
import { CONTROLLER } from "../../core/controller";
import { byId, hide, show, whenTapped } from "../../core/dom";
import { getGroup } from "../../services/challenge/groups";
import { isCompleteAll } from "../../services/challenge/rules";
import { getAllQuizzes } from "../../services/quiz/lists";
import type { QuizRecord } from "../../services/quiz/records";
import { onSearchClick } from "../../shell/search";
import { ChallengeView } from "./challenge-view";

type Search = { searchText: string } | undefined;

const PAGE_SIZE = 5;
/** Milliseconds for which the loader shows before the next page is asked for. */
const PAUSE = 500;

/** The games of which a student can make a challenge, page by page as the list is pulled on. */
export class TemplateListView extends ChallengeView<Search> {
  private readonly templateList: QuizRecord[] = [];
  private searchText = "";
  private pageNo = 0;
  /** No page is on its way, and the last one wasn't the end. */
  private hasMore = false;

  override getTitle(): string {
    return "Choose Challenge Template";
  }

  protected renderOnline(searchObj: Search): void {
    this.searchText = searchObj?.searchText ?? "";
    CONTROLLER.setVariable("activesearchtext", this.searchText);
    Client.showProgressBar("Loading...");
    this.renderTemplate("templatelist", {}, "#content_wrapper", true);
    this.bindScrollHandler();
    this.bindTemplateClick();
    this.getTemplateList();
  }

  /** The ordinary header, with a search among the templates. */
  protected override setHeaderStyle(): void {
    const box = byId<HTMLInputElement>("search_text");
    if (!box) return;
    show("#search_wrapper");
    box.value = this.searchText;
    show("#search_text", this.searchText !== "");
    // Before the header's own search, which looks through the lessons.
    const onTextSearchClick = (event: KeyboardEvent): void => {
      if (event.key !== "Enter") return;
      event.stopPropagation();
      const searchText = box.value.trim();
      if (searchText) CONTROLLER.loadView("TemplateList", { searchText });
    };
    byId("search_wrapper")?.addEventListener("keydown", onTextSearchClick, true);
  }

  /** A list that is pulled on at its end grows, also one that is too short to scroll. */
  private bindScrollHandler(): void {
    const list = byId("content_wrapper");
    const pull = (): void => {
      if (!list || !this.hasMore || Math.ceil(list.scrollTop + list.clientHeight) < list.scrollHeight) return;
      this.hasMore = false;
      this.pageNo += 1;
      show("#loader_wrp");
      setTimeout(() => this.isShown && this.getTemplateList(), PAUSE);
    };
    for (const type of ["touchmove", "wheel", "scroll"]) list?.addEventListener(type, pull, { passive: true });
  }

  private getTemplateList(): void {
    getAllQuizzes(getGroup(), "game", true, PAGE_SIZE, this.pageNo, this.searchText, (reply) => {
      if (this.isShown) this.displayGameTemplates(reply ? reply.quiz : []);
    });
  }

  private displayGameTemplates(page: QuizRecord[]): void {
    // A portal may answer with its last page again.
    this.hasMore = page.length > 0 && page.at(-1)?.nid !== this.templateList.at(-1)?.nid;
    if (this.hasMore || this.pageNo === 0) {
      this.templateList.push(...page);
      const challengeTemplates = page.map((template) => ({ ...template, isCompleteAll: isCompleteAll(template) }));
      this.renderTemplate("templatelistitem", { searchText: this.searchText, challengeTemplates }, "#games_template");
    }
    hide("#loader_wrp");
    Client.closeProgressBar();
  }

  private bindTemplateClick(): void {
    whenTapped("#games_template", (_list, { target }) => {
      const button = target instanceof Element ? target.closest("button") : null;
      const quiz = this.templateList.find(({ nid }) => nid === button?.getAttribute("quiz_id"));
      if (quiz) CONTROLLER.loadView("ChallengeDetails", { quizId: quiz.nid, quiz, mode: "create" });
      else if (button) onSearchClick();
    });
  }

  override onBack(): void {
    const isSearching = Boolean(CONTROLLER.getVariable("activesearchtext"));
    CONTROLLER.setVariable("activesearchtext", "");
    CONTROLLER.loadView(isSearching ? "TemplateList" : "ChallengeTab");
  }
}
