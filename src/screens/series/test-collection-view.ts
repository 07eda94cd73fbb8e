/*
 * Lists the test collections of one group, with tabs for changing the group, and opens a
 * collection from a tap or a link. Drawing starts by settling the group, because the request, the
 * tabs and the later check of a collection's counts all depend on it. The tabs come before the
 * list, since `drawTabs` also adds the element that `drawList` fills. A change of tab redraws only
 * that element.
 */
import "./templates/test_collection.hbs";
import { CONTROLLER } from "../../core/controller";
import { byId, show } from "../../core/dom";
import { ifOnline } from "../../core/online";
import { withProgress } from "../../core/progress";
import { state } from "../../core/state";
import { renderTemplate } from "../../core/templates";
import { switches } from "../../edition/switches";
import type { Id } from "../../host/contract";
import { activeGroup } from "../../services/catalog/groups";
import { getTestCollection, getTestSeriesCount } from "../../services/quiz/series";
import type { TestCollectionRecord } from "../../services/quiz/series-records";
import { isGranted } from "../../shell/series";
import { chosenTab, setTabStyles, showGroupTabs } from "../../widgets/tab-strip";
import { getChoosenGroups, getGroupInfo, listed } from "./collections";
import { drawOnline, SeriesView, showRefusal, whenEntryTapped } from "./series-view";

/** The list to show, or the `ranking` by which a link names the collection to open. */
type Params = TestCollectionRecord[] | Id | null | undefined;

/** The test collections of the active group. */
export class TestCollectionView extends SeriesView<Params> {
  override getTitle(): string {
    return "Start a Test";
  }

  override renderContent(params: Params): void {
    drawOnline(() => {
      const group = settleGroup();
      const collections = Array.isArray(params) ? params : getTestCollection(group);
      if (!isGranted(collections)) return showRefusal();
      // The ranking is turned into text before the strict comparison, so 3 matches a link's "3". A
      // null or empty parameter finds nothing.
      const linked = !Array.isArray(params) && params && collections.find(({ ranking }) => String(ranking) === params);
      // A link that matches no collection, or one whose counts are refused, falls through to the
      // ordinary list.
      if (linked && renderTestSeriesView(linked)) return;
      drawTabs(group);
      drawList(collections);
    });
  }

  override onBack(): void {
    CONTROLLER.setVariable("quizType", "");
    CONTROLLER.loadView(CONTROLLER.getVariable("chosenClass") === undefined ? "HomePage" : "ChooseClass");
  }
}

/** The active group, which has to be one of the student's. */
function settleGroup(): string {
  const own = getChoosenGroups();
  const active = activeGroup();
  // An active group that isn't among the student's own gives way to the first one for which there
  // is information, with own groups asked for first. With own groups 11 and 12, an active 13 is
  // replaced. If nothing is found the group is an empty text.
  const group = own.includes(active) ? active : (getGroupInfo([...own, ...state.OBJECT_USER_GROUPS])[0]?.nid ?? "");
  CONTROLLER.setVariable("activegroupid", group);
  return group;
}

function drawTabs(chosen: string): void {
  const groups = getGroupInfo(state.OBJECT_USER_GROUPS);
  if (switches.GROUP_SELECTION_TAB === "true" && groups.length > 1) {
    showGroupTabs("#content_wrapper", groups, chosen, (nid) => ifOnline(() => onSelectedItemClick(nid)));
    show("#selection_wrapper", state.OBJECT_USER_GROUPS.length === 2);
  }
  // Added even when no tabs are drawn, because the list has no other place to go.
  byId("content_wrapper")?.insertAdjacentHTML("beforeend", `<div id="test_coll_content_wrapper"></div>`);
}

function onSelectedItemClick(nid: string): void {
  if (chosenTab() === `group_${nid}`) return;
  withProgress("Loading...", () => {
    const collections = getTestCollection(nid);
    // The group, the tab and the list change only after this check, so a refusal leaves the three
    // as they were and in agreement.
    if (!isGranted(collections)) return;
    CONTROLLER.setVariable("activegroupid", nid);
    setTabStyles(`group_${nid}`);
    drawList(collections);
  });
}

function drawList(collections: TestCollectionRecord[]): void {
  const list = listed(collections);
  renderTemplate("test_collection", { ...list, isEmpty: !collections.length }, "#test_coll_content_wrapper", true);
  whenEntryTapped(".test_collection_row", list.rows, renderTestSeriesView);
}

/** Opens a collection if the portal gives its counts. */
function renderTestSeriesView({ nid, title, subscription }: TestCollectionRecord): boolean {
  // The counts serve only as a test of access here; the selection screen asks for them again to
  // show them.
  const mayOpen = isGranted(getTestSeriesCount(nid, activeGroup()));
  if (mayOpen) CONTROLLER.loadView("TestSeriesSelection", { nid, title, subscription });
  return mayOpen;
}
