/*
 * Shows the forum's questions a page at a time, with tabs, a filter by skill and a page bar. The
 * tab, page and filter aren't kept in a field but travel as a `ListPlace`: `showPage` fetches and
 * draws one such place, and each control calls it again with a changed copy.
 */
import "./templates/first_forum_questions.hbs";
import { byId, whenChosen, whenTapped } from "../../../core/dom";
import { withProgress } from "../../../core/progress";
import { state } from "../../../core/state";
import { EXPERT, OBJECT_CATEGORY_TITLE } from "../../../edition/words";
import { initPagination, PAGE_SIZE } from "../../../widgets/page-bar";
import { AskanExpertView, askPortal, drawContent } from "../askan-expert-view";
import { addCards, renderResultsMessage } from "../cards";
import type { ListPlace, TopicsParams } from "../records";
import {
  getForumTopics,
  highlightTypeofQuestions,
  leaveForum,
  onAskClick,
  openLinkedQuestion,
  placeOf,
  type TabLabels,
} from "../topics";
import { offeredSkills } from "./offer";

const TABS: TabLabels = ["All Questions", "My Questions", `${EXPERT} Answered`];

/** The questions page by page, of all skills or of one. */
export class ForumTopicsView extends AskanExpertView<TopicsParams> {
  override renderContent(params: TopicsParams): void {
    const place = placeOf(params);
    withProgress("Loading...", () => {
      // A question named by a link opens only once the list behind it has been drawn.
      if (showPage(place)) openLinkedQuestion(params, place);
    });
  }

  override onBack(): void {
    leaveForum();
  }
}

/** False when the page didn't come. */
function showPage(place: ListPlace): boolean {
  const { mode, pagenum, subjects } = place;
  const category = subjects ? subjects[0] : undefined;
  const questions = getForumTopics({ mode, groups: state.OBJECT_USER_GROUPS, category, limit: PAGE_SIZE }, pagenum);
  // Leaving before `drawContent` keeps the page that is on the screen.
  if (!questions) return false;
  // A change begins at page 0 unless it names a page itself: a new tab chosen on page 3 gives 0,
  // while the page bar's `pagenum` overrides that 0.
  const goTo = (change: Partial<ListPlace>): void => askPortal(() => showPage({ ...place, pagenum: 0, ...change }));

  drawContent("first_forum_questions", { skills: offeredSkills(), OBJECT_CATEGORY_TITLE });
  highlightTypeofQuestions(mode, TABS, (next) => goTo({ mode: next }));
  addCards(questions, () => place);
  initPagination("#after_questions", Number(questions[0]?.total_items) || 0, pagenum, (next) =>
    goTo({ pagenum: next }),
  );
  renderResultsMessage();
  whenTapped(".askquestion_img_wrapper", onAskClick);

  const filter = byId<HTMLSelectElement>("forum_skill");
  // Drawing has made the select anew, so the choice is put back. Setting it from code fires no
  // change event, and so loads nothing.
  if (filter) filter.value = category?.[0] ?? "";
  whenChosen(filter, (tid) => goTo({ subjects: tid ? [[tid], [], []] : "" }));
  return true;
}
