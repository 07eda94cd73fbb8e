import "./templates/index_panel.hbs";
import "./video-index.css";
import { withQuery } from "../../core/address";
import { all, whenTapped } from "../../core/dom";
import { logFailure } from "../../core/log";
import { renderMarkup } from "../../core/templates";
import type { PlayerManager } from "../player/player-manager";
import { pageGlobals } from "../player/settings";

interface VideoIndexItem {
  title: string;
  description: string;
  poster?: string | null;
  /** Seconds. */
  startduration: number | string;
  endduration: number | string | null;
}

interface IndexOptions {
  /** "index": the items play one after the other. */
  playtype?: string;
  /** "horizontal": a strip; "vertical": a list; "normal": pages of a grid. */
  alignment?: string;
  thumbWidth?: number;
  thumbHeight?: number;
  /** How many the list shows at once. */
  numberOfItems?: number;
}

/** Milliseconds that the portal gets, and between two steps of the list while its button is held. */
const PATIENCE = 2000;
const STEP_TIME = 300;

const TOGGLES: Record<string, string> = { horizontal: "btn_slide1.png", vertical: "", normal: "normalModeIcon.png" };

/** Makes a panel of the container that shows the items of an index. Without them it builds nothing. */
export async function VideoIndex(
  player: PlayerManager,
  container: HTMLElement,
  indexid: string,
  options: IndexOptions = {},
): Promise<void> {
  const { playtype = "index", alignment = "horizontal", numberOfItems = 5 } = options;
  const { thumbWidth = 180, thumbHeight = 100 } = options;
  const { clientWidth: width, clientHeight: height } = container;
  const items = await fetchItems(indexid);
  if (!items || !Object.hasOwn(TOGGLES, alignment)) return;
  if (playtype === "index") chain(player, items);

  const isList = alignment === "vertical";
  const perPage = Math.floor(height / (thumbHeight + 10)) * Math.floor(width / (thumbWidth + 10));
  const pages = inPages(items, alignment === "normal" ? perPage : 1);
  container.innerHTML = renderMarkup("index_panel", {
    pages,
    isList,
    hasArrows: !isList || items.length > numberOfItems,
  });
  container.classList.add("video_index", alignment, "closed");
  const sizes = {
    "thumb-width": thumbWidth,
    "thumb-height": thumbHeight,
    "text-width": options.thumbWidth ?? 250,
    "text-height": options.thumbHeight ?? 25,
  };
  for (const [name, pixels] of Object.entries(sizes)) container.style.setProperty(`--${name}`, `${pixels}px`);

  const [track] = all(".touchcarousel-container", container);
  if (isList) track.style.maxHeight = `${offsetOf(track, numberOfItems) || track.scrollHeight}px`;
  bindArrows(container, track, alignment === "horizontal" ? Math.round(width / thumbWidth) || 1 : 1, isList);

  const toggle = addToggle(container, alignment);
  const setOpen = (isOpen: boolean): void => {
    container.classList.toggle("closed", !isOpen);
    toggle.ariaExpanded = String(isOpen);
    if (isOpen) player.pauseVideo();
    else player.playVideo();
  };
  toggle.addEventListener("click", () => setOpen(container.classList.contains("closed")));
  const play = ({ dataset }: HTMLElement): void => {
    setOpen(false);
    player.seekVideo(Number(dataset.start));
  };
  whenTapped("[data-start]", play, container);
}

async function fetchItems(nid: string): Promise<VideoIndexItem[] | undefined> {
  try {
    const reply = await fetch(withQuery("/get/all/indexitems", { nid }), { signal: AbortSignal.timeout(PATIENCE) });
    if (!reply.ok) throw new Error(`status ${reply.status}`);
    return await reply.json();
  } catch (failure) {
    logFailure("VideoIndex", failure);
    return undefined;
  }
}

/** The end of each item leads to the start of the next, and that of the last pauses. One alone just plays. */
function chain(player: PlayerManager, items: VideoIndexItem[]): void {
  if (items.length < 2) return;
  items.forEach(({ endduration }, place) => {
    const next = items[place + 1];
    if (!endduration) return;
    player.onVideoDuration(endduration, () =>
      next ? player.seekVideo(Number(next.startduration)) : player.pauseVideo(),
    );
  });
}

/** Where not even one fits, all share a page. */
function inPages<T>(items: T[], perPage: number): T[][] {
  const size = perPage || items.length || 1;
  return Array.from({ length: Math.ceil(items.length / size) }, (_, page) =>
    items.slice(page * size, (page + 1) * size),
  );
}

/** Pixels from the first entry of a list down to another; 0 when there is none. */
function offsetOf(track: HTMLElement, place: number): number {
  const entries = all(".touchcarousel-item", track);
  return entries[place] ? entries[place].offsetTop - entries[0].offsetTop : 0;
}

/** An arrow moves so many entries; that of a list goes on while it is held. */
function bindArrows(container: HTMLElement, track: HTMLElement, entries: number, isList: boolean): void {
  for (const arrow of all("[data-step]", container)) {
    const move = (): void => {
      const entry = track.firstElementChild?.getBoundingClientRect();
      const steps = Number(arrow.dataset.step) * entries;
      if (entry) track.scrollBy(isList ? { top: steps * entry.height } : { left: steps * entry.width });
    };
    arrow.addEventListener("click", move);
    let held: ReturnType<typeof setInterval> | undefined;
    arrow.onpointerdown = () => {
      if (isList) held = setInterval(move, STEP_TIME);
    };
    arrow.onpointerup = arrow.onpointerleave = () => clearInterval(held);
  }
}

function addToggle(container: HTMLElement, alignment: string): HTMLElement {
  const toggle = Object.assign(document.createElement("button"), { id: "slidericon", className: alignment });
  toggle.ariaLabel = "Index";
  toggle.ariaExpanded = "false";
  const src = `${pageGlobals.static_server ?? ""}/modules/vrex_index/images/${TOGGLES[alignment]}`;
  toggle.append(TOGGLES[alignment] ? Object.assign(document.createElement("img"), { src, alt: "" }) : "INDEX");
  container.insertAdjacentElement(alignment === "normal" ? "beforebegin" : "afterend", toggle);
  return toggle;
}
