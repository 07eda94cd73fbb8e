// Many packages open their lesson in a window of its own. In a browser's tab it would find no API, and it would outlive
// the package: the windows of a package are frames that lie over its first one.

const kept = new WeakSet<Document>();
/** The package's windows, and the pages that have opened them. */
const openers = new WeakMap<Window, Window>();

/** Keeps here whatever the package opens in a window, also from frames and windows that are still to come. */
export function keepWindows(): void {
  window.close = closeLast;
  document.querySelector("#close")?.addEventListener("click", closeLast);
  keepPages();
}

function closeLast(): void {
  const last = frames().at(-1);
  if (last?.contentWindow && openers.has(last.contentWindow)) endFrame(last);
}

function keepPages(): void {
  for (const page of pages()) if (!kept.has(page.document)) keepPage(page);
}

function keepPage(page: Window): void {
  const { document, open, frameElement } = page;
  kept.add(document);
  page.open = (address = "", target = "", features) =>
    openHere(page, String(address), target) ?? open.call(page, address, target, features);
  // What "open" means in an attribute such as "onclick". With fewer arguments it writes the page anew.
  const write = document.open;
  const openOrWrite = (...asked: [string, string, string]) =>
    asked.length > 2 ? page.open(...asked) : write.apply(document, asked);
  Object.assign(document, { open: openOrWrite });
  const opener = openers.get(page);
  if (opener) Object.assign(page, { opener, close: () => endFrame(frameElement as HTMLIFrameElement) });
  page.addEventListener("click", (event) => keepTap(page, event, "a[href], area[href]"));
  page.addEventListener("submit", (event) => keepTap(page, event, "form[action]"));
  new MutationObserver(keepPages).observe(document, { childList: true, subtree: true });
  // A moment later the next page stands, and none of its scripts has run.
  page.addEventListener("pagehide", () => setTimeout(keepPages));
}

function keepTap(page: Window, event: Event, kind: string): void {
  const link = event.defaultPrevented ? null : (event.target as Element).closest(kind);
  const target = link?.getAttribute("target") ?? page.document.querySelector("base")?.target;
  const address = link?.getAttribute("href") ?? link?.getAttribute("action");
  if (target && address && openHere(page, address, target)) event.preventDefault();
}

/** Nothing for what stays where it was asked for, and for a new window that shows no page of the package. */
function openHere(asking: Window, address: string, target: string): Window | undefined {
  if (/^_self$/i.test(target)) return undefined;
  const { href, origin, pathname } = new URL(address || "about:blank", asking.document.baseURI);
  const isEmpty = href === "about:blank";
  const isPage = isEmpty || (origin === window.origin && /\.x?html?$/i.test(pathname));
  const place = placeOf(asking, target) ?? (isPage ? addWindow(asking, target) : undefined);
  // Their sandbox lets the package's pages lead no frames but those in them. This page may lead them all.
  const lead = (to: string) => place?.location.replace(new URL(to, asking.document.baseURI));
  if (!isEmpty) lead(address);
  return place && isEmpty ? withAddress(place, lead) : place;
}

/** The frame or window that a target names. The package doesn't reach beyond its own pages. */
function placeOf(asking: Window, target: string): Window | undefined {
  if (!/^_(parent|top)$/i.test(target)) return pages().find(({ name }) => name && name === target);
  const above = asking.parent === window ? asking : asking.parent;
  return above === asking || /parent/i.test(target) ? above : placeOf(above, target);
}

function addWindow(asking: Window, target: string): Window | undefined {
  const frame = frames()[0].cloneNode() as HTMLIFrameElement;
  frame.removeAttribute("id");
  frame.removeAttribute("src");
  frame.name = target.startsWith("_") ? "" : target;
  document.body.append(frame);
  if (!frame.contentWindow) return undefined;
  openers.set(frame.contentWindow, asking);
  keepPages();
  return frame.contentWindow;
}

/** The window as its opener may use it: setting its address leads it there. */
function withAddress(opened: Window, lead: (address: string) => void): Window {
  const location = Object.defineProperty({ assign: lead, replace: lead }, "href", { set: lead });
  return new Proxy(opened, {
    get(_, name) {
      const value = name === "location" ? location : Reflect.get(opened, name);
      return typeof value === "function" ? value.bind(opened) : value;
    },
    set(_, name, value) {
      if (name !== "location") return Reflect.set(opened, name, value);
      lead(value);
      return true;
    },
  });
}

/** Many packages write their last values only as their page goes. A frame that is taken away gets no "beforeunload". */
export function endFrame(frame: HTMLIFrameElement): void {
  for (const page of pagesIn(frame.contentWindow)) page.dispatchEvent(new Event("beforeunload"));
  frame.remove();
}

export function frames(): HTMLIFrameElement[] {
  return [...document.querySelectorAll("iframe")];
}

function pages(): Window[] {
  return frames().flatMap(({ contentWindow }) => pagesIn(contentWindow));
}

/** The page and those in its frames. Another site's page can't be spoken to, and doesn't reach the API either. */
function pagesIn(page: Window | null): Window[] {
  const inner = Array.from({ length: page?.length ?? 0 }, (_, at) => pagesIn(page?.[at] ?? null)).flat();
  try {
    return page?.document ? [page, ...inner] : inner;
  } catch {
    return inner;
  }
}
