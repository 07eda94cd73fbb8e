/*
 * Shows a converted document page by page inside the reader's frame. After init has set up title,
 * styles and controls, buttons, swipes, keys and the number box all lead to goToPage, which gets
 * an address from seekPage, fetches the file, cleans its markup and puts it on the page. Requests
 * can overlap, so a shared counter lets only the newest one change the content.
 */
import "./doc-viewer.css";
import { getUrlVars } from "../../core/address";
import { all, whenTapped } from "../../core/dom";
import { logFailure } from "../../core/log";
import { cleanMarkup } from "../../core/markup";
import { AUTH_ENABLED, portalGet } from "../../core/portal";
import { paint } from "../../core/progress";
import { whenSwiped } from "../../core/swipe";
import { OBJECT_SERVER_DOMAIN, OBJECT_VIDEOS_DOMAIN } from "../../edition/addresses";
import { OBJECT_VIDEO } from "../../edition/words";
import { bindClose, part } from "./viewer-page";

/** Pixels that stay free around the picture of a small page, and below the page. */
const PICTURE_ROOM = 150;
const PAGE_ROOM = 60;

/**
 * The page in the reader's frame for a document that comes as one file of markup for each page. Its address says which
 * document; the files come from the phone or the portal only, whatever servers the address names.
 */
export class DocViewer {
  private readonly box = part<HTMLInputElement>("pdf-toolbar-page-input");
  private readonly totalpages: number;
  private readonly isOnline: boolean;
  /** The page that was last asked for and not refused. */
  private currentIndex = 1;
  /**
   * Number of the newest request; an older one finds that its own number differs and stops.
   */
  private requests = 0;

  constructor(private readonly address: string) {
    // A missing, unreadable or zero count becomes 1, so that there is a first page to open.
    this.totalpages = Number.parseInt(this.getQueryParameter("totalpages"), 10) || 1;
    this.isOnline = this.getQueryParameter("nstatus") !== "offline";
  }

  init(): void {
    part("doc_title").textContent = this.getQueryParameter("doctitle");
    part("pdf-toolbar-page-totalcount").textContent = `of ${this.totalpages}`;
    // Besides two fixed stylesheets each document has one named after its value: value=7_12 loads
    // 7_12.css.
    const styles = { "base-css": "base", "fancy-css": "fancy", "res-css": this.getQueryParameter("value") };
    for (const [className, name] of Object.entries(styles)) {
      const href = this.fileAddress(`${name}.css`);
      document.head.append(Object.assign(document.createElement("link"), { className, rel: "stylesheet", href }));
    }
    this.bindNavigation();
    const first = Number.parseInt(this.getQueryParameter("page"), 10);
    // Set before the request, so that the box has a valid number to show even if the portal
    // refuses this page.
    this.currentIndex = this.hasPage(first) ? first : 1;
    this.goToPage(this.currentIndex);
  }

  private getQueryParameter(name: string): string {
    return getUrlVars(this.address, name) ?? "";
  }

  private bindNavigation(): void {
    bindClose();
    whenTapped("#pdf-toolbar-next-overlay", () => this.nextPage());
    whenTapped("#pdf-toolbar-prev-overlay", () => this.prevPage());
    const pages = part("page-container");
    // A page that is wider than the window is moved by the finger first, and turns from its edge on.
    let left = 0;
    pages.addEventListener("touchstart", () => {
      left = pages.scrollLeft;
    });
    // If the finger has scrolled the page, scrollLeft differs from its value at the touch and the
    // page doesn't turn.
    whenSwiped(pages, (to) => pages.scrollLeft === left && (to === "left" ? this.nextPage() : this.prevPage()));
    pages.style.touchAction = "";
    document.addEventListener("keydown", (press) => {
      // Leaving the box is what starts the jump, so Enter only takes the focus away.
      if (press.key === "Enter" && press.target === this.box) this.box.blur();
      if (press.key === "PageDown") this.nextPage();
      else if (press.key === "PageUp") this.prevPage();
      else return;
      press.preventDefault();
    });
    this.box.addEventListener("blur", () => this.inputGoToPage());
    pages.focus();
  }

  private hasPage(page: number): boolean {
    return Number.isInteger(page) && page >= 1 && page <= this.totalpages;
  }

  private nextPage(): void {
    if (this.currentIndex < this.totalpages) this.goToPage(this.currentIndex + 1);
  }

  private prevPage(): void {
    if (this.currentIndex > 1) this.goToPage(this.currentIndex - 1);
  }

  private inputGoToPage(): void {
    // An empty box gives 0 and "2.5" a fraction; both fail the check, and the current number is
    // put back.
    const page = Number(this.box.value);
    if (this.hasPage(page) && page !== this.currentIndex) this.goToPage(page);
    else this.showNumber();
  }

  private async goToPage(page: number): Promise<void> {
    const request = ++this.requests;
    const isWanted = () => request === this.requests;
    part("pdf-overlay").hidden = false;
    try {
      // Asking the portal blocks the page, so the overlay must be painted first.
      if (this.isOnline) await paint();
      // A newer request may have come during the painting. Going on would let seekPage set the
      // number back to the older page.
      if (!isWanted()) return;
      const address = this.seekPage(page);
      const markup = address && (await fetchText(address));
      // Undefined means refused, and the old page stays; an empty file is "" and does replace it.
      if (markup !== undefined && isWanted()) setPageContent(cleanMarkup(markup));
    } catch (failure) {
      logFailure("goToPage", failure);
      // Where only the file failed, the number has already moved on, so next and previous count
      // from the page that couldn't be loaded.
      if (isWanted()) setPageContent(`<p class="page-load-error notice">Error Loading Page</p>`);
    }
    if (isWanted()) pdfSeekSuccess();
  }

  /** The address of a page's file; nothing when the student may not have it. */
  private seekPage(page: number): string | undefined {
    const [nid, uid, courseid, value] = ["nid", "uid", "courseid", "value"].map((key) => this.getQueryParameter(key));
    const query = { nid, page, format: "ebook", auth: AUTH_ENABLED, uid, courseid };
    const reply = this.isOnline
      ? portalGet<{ videourl?: { ebook?: string } }[]>(`/api/download${OBJECT_VIDEO}`, query)
      : undefined;
    const isRefused = reply?.status === 401;
    // The reader around the frame listens for this event and shows the subscription message.
    // Without a frame there is nobody to tell.
    if (isRefused) window.frameElement?.dispatchEvent(new Event("unsubscribed"));
    else this.currentIndex = page;
    this.showNumber();
    if (isRefused) return undefined;

    // A value of 7_12 gives page_12-2.page for page 2, a plain 7 gives page-2.page.
    const [, version] = value.split("_");
    if (!reply) return this.fileAddress(`page${version === undefined ? "" : `_${version}`}-${page}.page`);
    const address = reply.data?.[0]?.videourl?.ebook;
    if (!address) throw new Error(`the portal has answered ${reply.status}`);
    return address;
  }

  /**
   * Online this serves the stylesheets only, as the portal names the address of each page itself.
   * Both parts are encoded, so a slash in them can't open another folder.
   */
  private fileAddress(name: string): string {
    const folder = this.isOnline
      ? `${new URL(OBJECT_SERVER_DOMAIN).protocol}//${OBJECT_VIDEOS_DOMAIN}`
      : `${Platform.getLocalServerPath()}/video`;
    return `${folder}/${encodeURIComponent(this.getQueryParameter("nid"))}/${encodeURIComponent(name)}`;
  }

  private showNumber(): void {
    this.box.value = String(this.currentIndex);
    part("pdf-toolbar-prev-overlay").ariaDisabled = String(this.currentIndex === 1);
    part("pdf-toolbar-next-overlay").ariaDisabled = String(this.currentIndex === this.totalpages);
  }
}

async function fetchText(address: string): Promise<string> {
  const response = await fetch(address);
  // Fetch doesn't fail on a status such as 404; without this check the server's error text would
  // be shown as the page.
  if (!response.ok) throw new Error(`the page's file has the status ${response.status}`);
  return response.text();
}

function setPageContent(markup: string): void {
  part("page-inner").innerHTML = markup;
  pageScrollUp();
  // Measuring needs the markup in the document, so this comes last. The error notice has no such
  // element and keeps its size.
  const [page] = all(".pd");
  if (page) setBookStyles(page);
}

function pageScrollUp(): void {
  part("page-container").scrollTop = 0;
}

function pdfSeekSuccess(): void {
  part("pdf-overlay").hidden = true;
}

/** A page that is smaller than the window both ways is widened to it, and its pictures grow with it. */
function setBookStyles(page: HTMLElement): void {
  const { innerWidth: width, innerHeight: height } = window;
  // In a window of 800 by 600 a page of 400 by 500 becomes 800 by 540 and its pictures 650 by 450;
  // one of 700 by 650 stays as it is.
  if (page.offsetWidth >= width || page.offsetHeight >= height) return;
  // The second and third class carry the page's width and height. Everything that shares them is
  // resized too, so inner boxes grow with the page.
  const [, classwidth = "pd", classheight = "pd"] = page.classList;
  for (const { style } of all(`.${CSS.escape(classwidth)}`)) style.width = `${width}px`;
  for (const { style } of all(`.${CSS.escape(classheight)}`)) style.height = `${height - PAGE_ROOM}px`;
  for (const picture of all(".pc img")) {
    picture.classList.add("fitted");
    Object.assign(picture.style, { width: `${width - PICTURE_ROOM}px`, height: `${height - PICTURE_ROOM}px` });
  }
}
