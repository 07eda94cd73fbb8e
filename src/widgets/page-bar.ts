import "./templates/page_bar.hbs";
import "./page-bar.css";
import { whenTapped } from "../core/dom";
import { ifOnline } from "../core/online";
import { renderTemplate } from "../core/templates";

export const PAGE_SIZE = 10;

/**
 * Draws the bar below a list of `total` items that shows `page`, counted from 0; one page needs none. `open` gets the
 * page that was tapped. Pages come from the portal, and the bar moves only when the list is drawn anew.
 */
export function initPagination(wrapper: string, total: number, page: number, open: (page: number) => void): void {
  const last = Math.ceil(total / PAGE_SIZE) - 1;
  const links = shownPages(page, last, window.innerWidth > 360 ? 2 : 1).map((at, place, shown) => ({
    page: at,
    label: at + 1,
    isCurrent: at === page,
    followsGap: place > 0 && shown[place - 1] !== at - 1,
  }));
  const previous = page > 0 && { page: page - 1 };
  const next = page < last && { page: page + 1 };
  renderTemplate("page_bar", { isNeeded: last > 0, links, previous, next }, wrapper, true);
  whenTapped(`${wrapper} [data-page]:not([aria-current])`, ({ dataset }) => {
    ifOnline(() => open(Number(dataset.page)));
  });
}

/** So many pages at each end, and as many from the current one on. */
function shownPages(current: number, last: number, count: number): number[] {
  return Array.from({ length: last + 1 }, (_, page) => page).filter(
    (page) => page < count || page > last - count || (page >= current && page < current + count),
  );
}
