import { all, byId, whenTapped } from "../core/dom";
import type { GroupRecord } from "../core/records";
import { isForm, whenSwiped } from "../core/swipe";
import { renderTemplate } from "../core/templates";
import "./tab-strip.css";
import "./templates/tab_strip.hbs";

export interface Tab<Id extends string = string> {
  /** Also the id of the element that holds the label. */
  id: Id;
  label: string;
  /** Id of a count beside the label, hidden until the screen fills it. */
  badge?: string;
}

interface Strip<Id extends string> {
  /** Of a second strip, which stands in the panel of the page's own. */
  id?: string;
  /** What the tabs choose between, for those who listen to the screen. */
  name: string;
  tabs: Tab<Id>[];
  /** By default the first. */
  chosen?: string;
  /** The mark stays until `setTabStyles` moves it, so a screen may refuse. */
  onTap(id: Id): void;
}

/** Draws the page's strip of tabs at the end of what `wrapper` selects, or in place of its content. */
export function showTabs<Id extends string>(wrapper: string, strip: Strip<Id>, replace = false): void {
  const { id = "selection_wrapper", tabs, chosen, onTap } = strip;
  renderTemplate("tab_strip", { ...strip, id }, wrapper, replace);
  const buttons = all(`#${id} .selection_items`);
  whenTapped(`#${id} .selection_items`, (button) => onTap(tabs[buttons.indexOf(button)].id));
  byId(id)?.addEventListener("keydown", (event) => moveFocus(event, buttons));
  setTabStyles((tabs.find(({ id }) => id === chosen) ?? tabs[0])?.id ?? "");
}

/** A tab "group_<nid>" for each group, in place of the wrapper's content. */
export function showGroupTabs(
  wrapper: string,
  groups: Pick<GroupRecord, "nid" | "title" | "display_name">[],
  chosen: string | undefined,
  onTap: (nid: string) => void,
  id?: string,
): void {
  const tabs = groups.map(({ nid, title, display_name }) => ({ id: `group_${nid}`, label: display_name || title }));
  const strip = { id, name: "Groups", tabs, chosen: `group_${chosen}` };
  showTabs(wrapper, { ...strip, onTap: (tab) => onTap(tab.slice("group_".length)) }, true);
}

/** Moves the mark to this tab and brings it to the middle. A tab that the strip lacks changes nothing. */
export function setTabStyles(id: string): void {
  const strip = all(".selection_wrapper").find((one) => byId(id, one));
  const chosen = strip && byId(id, strip)?.parentElement;
  if (!chosen) return;
  for (const button of all(".selection_items", strip)) {
    setMark(button, button === chosen);
    button.tabIndex = button === chosen ? 0 : -1;
  }
  strip.scrollLeft = chosen.offsetLeft - (strip.clientWidth - chosen.offsetWidth) / 2;
}

/** The screen shows something that has no tab. */
export function unmarkTabs(): void {
  for (const button of all(".selection_items")) setMark(button, false);
}

function setMark(button: HTMLElement, isChosen: boolean): void {
  button.setAttribute("aria-selected", String(isChosen));
  button.firstElementChild?.classList.toggle("selection_items_active", isChosen);
  button.firstElementChild?.classList.toggle("selection_items_inactive", !isChosen);
}

/** The id of the marked tab. */
export function chosenTab(): string | undefined {
  return document.querySelector(".selection_items_active")?.id;
}

/** Opens the tab so many places from the marked one; nothing beyond the first and the last. */
function neighbour(step: 1 | -1) {
  return <Id extends string>(open: (id: Id) => void): void => {
    const ids = all("#selection_wrapper .selection_items_title").map(({ id }) => id as Id);
    const id = ids[ids.indexOf(chosenTab() as Id) + step];
    if (id) open(id);
  };
}

export const onSwipeNextPage = neighbour(1);
export const onSwipePrevPage = neighbour(-1);

/** Lets a finger turn the panel below the strip like a page, unless it is a form. */
export function whenPanelSwiped<Id extends string>(panel: HTMLElement, open: (id: Id) => void): void {
  const turn = { left: onSwipeNextPage, right: onSwipePrevPage };
  whenSwiped(panel, (to) => {
    if (!isForm(panel)) turn[to](open);
  });
}

function moveFocus(event: KeyboardEvent, buttons: HTMLElement[]): void {
  const at = buttons.findIndex((button) => button.isSameNode(document.activeElement));
  const goals: Record<string, number> = { ArrowLeft: at - 1, ArrowRight: (at + 1) % buttons.length, Home: 0, End: -1 };
  if (!(event.key in goals)) return;
  event.preventDefault();
  buttons.at(goals[event.key])?.focus();
}
