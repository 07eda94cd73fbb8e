import "./templates/series_notice.hbs";
import "./series.css";
import { alert } from "../../core/dialogs";
import { byId, rebuildSkeleton, whenTapped } from "../../core/dom";
import { ifOnline } from "../../core/online";
import { withProgress } from "../../core/progress";
import { renderTemplate } from "../../core/templates";
import { INTERNET_ERROR, TRY_LATER_ERROR } from "../../edition/messages";
import type { ListKind } from "../../services/quiz/series-records";
import { openHome, PlainView } from "../../shell/plain-view";

declare module "../../core/blackboard" {
  interface Blackboard {
    /** The list of a collection's tests that was shown last. */
    quizType: ListKind | "";
    test_collectionid: string;
    /** "practice" while the report of a practice test stands in that list's place. */
    resultType: "practice" | "";
  }
}

/** The base of the screens of test series. Quizzes and reports rearrange the page, so each begins with a fresh one. */
export class SeriesView<P = void> extends PlainView<P> {
  override render(params: P): void {
    rebuildSkeleton();
    super.render(params);
  }
}

/** Fills a screen that lives on the portal's answers, behind the indicator. Without a network it leads home. */
export function drawOnline(draw: () => void): void {
  if (!Platform.getNetworkState()) {
    alert(INTERNET_ERROR);
    openHome();
    Client.closeProgressBar();
    return;
  }
  const content = byId("content_wrapper");
  withProgress("Loading...", () => {
    if (content?.isConnected) draw();
  });
}

/** Stands where the portal has refused a list, so that the page isn't empty once the message is closed. */
export function showRefusal(): void {
  if (document.querySelector("#header_wrapper #back"))
    renderTemplate("series_notice", { text: TRY_LATER_ERROR, icon: "warning-circle" }, "#content_wrapper", true);
}

/** A tap that needs the portal. `run` gets the entry that the tapped element stands for. */
export function whenEntryTapped<T>(selector: string, entries: T[], run: (entry: T) => void): void {
  whenTapped(selector, ({ dataset }) =>
    ifOnline(() => withProgress("Loading...", () => run(entries[Number(dataset.at)]))),
  );
}
