/*
 * Shows how many tests of a collection each list holds and leads to the list that is tapped. The
 * collection is kept in `state.TEST_COLL_ID`, which stands in when the screen is loaded without
 * parameters. A tap adds the kind of list to that same object and passes it on to the next screen.
 */
import "./templates/testseries_selection.hbs";
import { CONTROLLER } from "../../core/controller";
import { escaped } from "../../core/markup";
import { state } from "../../core/state";
import { capitalizeFirstLetter } from "../../core/text";
import { TESTSERIES_TITLE } from "../../edition/messages";
import { activeGroup } from "../../services/catalog/groups";
import { getTestSeriesCount } from "../../services/quiz/series";
import type { ListKind } from "../../services/quiz/series-records";
import { openHome } from "../../shell/plain-view";
import { isGranted, type TestCollectionParams } from "../../shell/series";
import { drawOnline, SeriesView, showRefusal, whenEntryTapped } from "./series-view";

const LISTS: { id: ListKind; icon: string; tint?: string }[] = [
  { id: "active", icon: "rocket-launch", tint: "teal" },
  { id: "upcoming", icon: "schedule" },
  { id: "attempted", icon: "seal-check", tint: "green" },
  { id: "missed", icon: "timer", tint: "orange" },
];

/** How many tests of a collection are active, upcoming, attempted and missed. */
export class TestSeriesSelectionView extends SeriesView<TestCollectionParams | undefined> {
  override getTitle(params = state.TEST_COLL_ID): string {
    return escaped(params?.title || TESTSERIES_TITLE);
  }

  override renderContent(params = state.TEST_COLL_ID): void {
    drawOnline(() => {
      if (!params) return;
      state.TEST_COLL_ID = params;
      // An earlier `quizType` has to go, because the list screen prefers it to the kind that is
      // tapped here.
      CONTROLLER.setVariables({ quizType: "", test_collectionid: params.nid });
      const counts = getTestSeriesCount(params.nid, activeGroup());
      if (!isGranted(counts)) return showRefusal();
      // The rows keep the order of `LISTS`, which is also the array handed to the tap handler
      // below.
      const rows = LISTS.map((list) => ({ ...list, title: capitalizeFirstLetter(list.id), count: counts[list.id] }));
      this.renderTemplate("testseries_selection", rows, "#content_wrapper", true);
      CONTROLLER.setVariable("previousView", "TestSeries");
      whenEntryTapped(".ts_selection_wrapper .row", LISTS, ({ id }) => {
        // This also changes `state.TEST_COLL_ID`, which is the same object, so the list screen
        // still knows the kind when it is reloaded without parameters.
        params.id = id;
        CONTROLLER.loadView("TestSeries", params);
      });
    });
  }

  override onBack(): void {
    const isLinked = CONTROLLER.getVariable("notificationType") === "action";
    // After a link, or where the collections are skipped, Back goes home and leaves the kept
    // collection in place; otherwise it returns to the collections and forgets it.
    if (isLinked || CONTROLLER.getVariable("skip_testcollection") === "true") {
      openHome();
      return;
    }
    CONTROLLER.loadView("TestCollection");
    state.TEST_COLL_ID = undefined;
    CONTROLLER.setVariables({ quizType: "", previousView: "" });
  }
}
