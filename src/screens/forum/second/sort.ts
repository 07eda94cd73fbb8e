import "./templates/askanexpert_sort.hbs";
import { openDialog, removeDialog } from "../../../core/dialogs";
import { whenTapped } from "../../../core/dom";
import { renderMarkup } from "../../../core/templates";
import { hideBanner } from "./banner";
import type { TopicList } from "./topic-list";

/** Offers the orders. The choice holds until the screen is opened again. */
export function renderSortOptions(list: TopicList): void {
  const content = renderMarkup("askanexpert_sort", {});
  const dialog = openDialog({ id: "askanexpt_sort_wrapper", className: "sheet", content, closable: true });
  whenTapped<HTMLButtonElement>("#askanexpt_sort_wrapper .row", ({ value }) => {
    list.SORT_VAL = value;
    removeDialog(dialog);
    hideBanner();
    list.change({});
  });
}
