/*
 * Loads the first page of questions, builds the list and its filter around it, and binds the
 * header's buttons to both. The list is kept in a field so that a page bar can ask it for another
 * page under the filter in force. A filter that comes back with the params is applied in place of
 * drawing the first page.
 */
import "./topics.css";
import { CONTROLLER } from "../../../core/controller";
import { show, whenTapped } from "../../../core/dom";
import { whenOnline } from "../../../core/online";
import { withProgress } from "../../../core/progress";
import { edition } from "../../../edition/edition";
import { switches } from "../../../edition/switches";
import { AskanExpertView, activeSubskill, askPortal } from "../askan-expert-view";
import type { TopicsParams } from "../records";
import { forumGroups, shownGroups } from "../skills";
import { getForumTopics, leaveForum, openLinkedQuestion, placeOf } from "../topics";
import { TopicFilter } from "./filter";
import { renderSortOptions } from "./sort";
import { TopicList } from "./topic-list";

/** The questions under a banner, further pages as one scrolls, with a sort order and a filter. */
export class ForumTopicsView extends AskanExpertView<TopicsParams> {
  private list: TopicList | undefined;

  override renderContent(params: TopicsParams): void {
    const { mode, subjects } = placeOf(params);
    // Sub-skills of an earlier filter would narrow a list that starts anew, and nothing would show why.
    if (!Array.isArray(params)) CONTROLLER.setVariable("filterchapters", "");
    withProgress("Loading...", () => {
      const chosenClass = switches.TAKE_USER_GROUPS !== "true" && CONTROLLER.getVariable("chosenClass");
      // A chosen class may hold several ids: "11,12" becomes ["11", "12"].
      const groups = chosenClass ? String(chosenClass).split(",") : forumGroups();
      const isForBatch = activeSubskill() && switches.ACTIVE_USER_GROUP_INFO === "true";
      // In a sub-skill's screen the first page may be asked for the active batch alone, while the
      // list and the filter still get the full groups.
      const first = getForumTopics(
        { mode, groups: isForBatch ? [CONTROLLER.getVariable("activebatchid") ?? ""] : groups },
        0,
      );
      // An empty array passes, so a forum without questions still gets its list and header.
      // Without a result, neither is set up.
      if (!first) return;
      const list = new TopicList(mode, groups, first.length > 0);
      this.list = list;
      if (subjects) list.renderFilteronSubjects(subjects);
      else list.renderForumTopics(first, 0);
      bindHeader(list, new TopicFilter(list, shownGroups(groups), subjects));
      openLinkedQuestion(params, list.place());
    });
  }

  /** For a page bar, which counts from 1. */
  onPageClick(pageNumber: number): void {
    // The list counts pages from 0, so page 3 of the bar is asked for as 2. Before a list exists
    // this does nothing.
    askPortal(() => this.list?.renderFilteronSubjects(this.list.place().subjects, pageNumber - 1));
  }

  override onBack(): void {
    leaveForum();
  }
}

function bindHeader(list: TopicList, filter: TopicFilter): void {
  // HIDE_FILTER is compared with the boolean true, unlike the switches that hold the string
  // "true".
  const hasNoFilter = ["ombrith", "dravessa"].includes(edition.PROJECT_TITLE) || switches.HIDE_FILTER === true;
  show("#sort_img");
  show("#filter_image", !hasNoFilter && !activeSubskill());
  whenTapped("#sort_img", () => renderSortOptions(list));
  whenTapped(
    "#filter_image",
    whenOnline(() => filter.filterQuestionsOnSubjects()),
  );
}
