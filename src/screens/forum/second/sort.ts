import "./templates/askanexpert_sort.hbs";
import { openDialog, removeDialog } from "../../../core/dialogs";
import { whenTapped } from "../../../core/dom";
import { renderMarkup } from "../../../core/templates";
import { askPortal } from "../askan-expert-view";
import { scrollPastBanner } from "./banner";
import type { TopicList } from "./topic-list";

/** Offers the orders. The choice holds until the screen is opened again. */
export function renderSortOptions(list: TopicList): void {
  const content = renderMarkup("askanexpert_sort", {});
  const dialog = openDialog({ id: "askanexpt_sort_wrapper", className: "sheet", content, closable: true });
  whenTapped<HTMLButtonElement>("#askanexpt_sort_wrapper .row", ({ value }) => {
    removeDialog(dialog);
    renderQuestionsOnSort(list, value);
  });
}

/** An order that is chosen without a network holds for the next list. */
function renderQuestionsOnSort(list: TopicList, order: string): void {
  list.SORT_VAL = order;
  scrollPastBanner();
  askPortal(() => list.filteronMode(list.place().mode));
}
