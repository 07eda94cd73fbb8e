import "./pdf-viewer.css";
import { GlobalWorkerOptions, getDocument, type PDFDocumentProxy } from "pdfjs-dist/legacy/build/pdf.mjs";
import PdfWorker from "pdfjs-dist/legacy/build/pdf.worker.min.mjs?worker";
import { getUrlVars } from "../../core/address";
import { all, whenTapped } from "../../core/dom";
import { logFailure } from "../../core/log";
import { paint } from "../../core/progress";
import { ERROR_MESSAGE } from "../../edition/messages";
import { pdfAddress } from "./pdf-source";
import { bindClose, part } from "./viewer-page";

// The page in the reader's frame. The document's sheets lie side by side: a swipe or a button turns them.

GlobalWorkerOptions.workerPort = new PdfWorker();

/** Pixels of a sheet that fills its column. */
const WIDEST = 820;
const ZOOMS = [1, 1.5, 2, 3];
/** Pixels that a canvas can have on every phone. */
const MOST_PIXELS = 16_000_000;

/** `viewer` is the page's own address: its query tells the document, and the page to begin with. */
export async function showPdf(viewer: string): Promise<void> {
  part("title").textContent = window.frameElement?.getAttribute("title") ?? "";
  bindClose();
  try {
    // Asking the portal blocks the page.
    await paint();
    const pdf = await getDocument({ url: webAddress(pdfAddress(viewer)), BinaryDataFactory: Supplies }).promise;
    new Viewer(pdf, Number(getUrlVars(viewer, "page")) || 1);
  } catch (failure) {
    logFailure("showPdf", failure);
    part("pages").innerHTML = `<p class="notice"><i class="icon icon-warning-circle"></i>${ERROR_MESSAGE}</p>`;
  }
}

/** A document lies on the web or beside this page. */
function webAddress(address: string): string {
  const { protocol, origin, href } = new URL(address, window.location.href);
  if (!/^https?:$/.test(protocol) && origin !== window.location.origin) throw new Error(`${protocol} isn't opened`);
  return href;
}

/** Fonts and decoders that only some documents need. */
class Supplies {
  async fetch({ filename }: { filename: string }): Promise<Uint8Array> {
    const address = SUPPLIES[Object.keys(SUPPLIES).find((path) => path.endsWith(`/${filename}`)) ?? ""];
    if (!address) throw new Error(`no ${filename}`);
    return new Uint8Array(await (await fetch(address)).arrayBuffer());
  }
}
const SUPPLIES = import.meta.glob<string>("/node_modules/pdfjs-dist/{wasm,standard_fonts}/*.{wasm,pfb,ttf}", {
  eager: true,
  query: "?url",
  import: "default",
});

class Viewer {
  private readonly pages = part("pages");
  private readonly sheets: Element[];
  /** Sheet on screen, from 0. */
  private current = 0;
  private zoom = 0;
  /** A button turns the page, and its sheet isn't there yet. */
  private isTurning = false;

  constructor(
    private readonly pdf: PDFDocumentProxy,
    page: number,
  ) {
    this.pages.innerHTML = `<section class="sheet" tabindex="0"></section>`.repeat(pdf.numPages);
    this.sheets = all(".sheet");
    part("turning").hidden = pdf.numPages === 1;
    this.setZoom(0);
    this.turnTo(page - 1, "instant");

    whenTapped("#previous", () => this.turnTo(this.current - 1));
    whenTapped("#next", () => this.turnTo(this.current + 1));
    whenTapped("#smaller", () => this.setZoom(this.zoom - 1));
    whenTapped("#larger", () => this.setZoom(this.zoom + 1));
    this.pages.addEventListener("scroll", () => this.follow());
    this.pages.addEventListener("pointerdown", () => {
      this.isTurning = false;
    });
    window.addEventListener("resize", () => {
      this.setZoom(this.zoom);
      this.turnTo(this.current, "instant");
    });
    this.drawWhatIsNear();
  }

  private turnTo(index: number, behavior: ScrollBehavior = "smooth"): void {
    this.showPlace(Math.min(Math.max(index, 0), this.sheets.length - 1));
    this.isTurning = behavior === "smooth";
    this.pages.scrollTo({ left: this.current * this.pages.clientWidth, behavior });
  }

  /** A swipe has turned the page once a sheet has come to rest. */
  private follow(): void {
    const place = this.pages.scrollLeft / this.pages.clientWidth;
    if (Math.abs(place - Math.round(place)) > 0.01) return;
    if (!this.isTurning) this.showPlace(Math.round(place));
    else if (Math.round(place) === this.current) this.isTurning = false;
  }

  private showPlace(index: number): void {
    this.current = index;
    part("place").textContent = `${index + 1} / ${this.sheets.length}`;
    part("previous").toggleAttribute("disabled", index === 0);
    part("next").toggleAttribute("disabled", index === this.sheets.length - 1);
  }

  /** What was in the middle of the window stays there; a sheet that showed its head goes on showing it. */
  private setZoom(step: number): void {
    const sheet = this.sheets[this.current];
    const middle = sheet.scrollTop && (sheet.scrollTop + sheet.clientHeight / 2) / sheet.scrollHeight;
    const centre = (sheet.scrollLeft + sheet.clientWidth / 2) / sheet.scrollWidth;
    this.zoom = step;
    part("smaller").toggleAttribute("disabled", step === 0);
    part("larger").toggleAttribute("disabled", step === ZOOMS.length - 1);
    this.pages.style.setProperty("--width", `${this.width()}px`);
    sheet.scrollTop = middle * sheet.scrollHeight - sheet.clientHeight / 2;
    sheet.scrollLeft = centre * sheet.scrollWidth - sheet.clientWidth / 2;
    for (const near of this.sheets.filter((other) => other.firstChild)) this.draw(near);
  }

  private width(): number {
    return Math.min(this.pages.clientWidth, WIDEST) * ZOOMS[this.zoom];
  }

  /** Sheets that come near are drawn, those far away emptied. */
  private drawWhatIsNear(): void {
    const observer = new IntersectionObserver(
      (entries) => {
        for (const { target, isIntersecting } of entries) {
          target.innerHTML = isIntersecting ? `<i class="spinner"></i>` : "";
          if (isIntersecting) this.draw(target);
        }
      },
      { root: this.pages, rootMargin: "0px 100%" },
    );
    for (const sheet of this.sheets) observer.observe(sheet);
  }

  /** Draws a sheet as sharp as the screen is. What it shows stays until then. */
  private async draw(sheet: Element): Promise<void> {
    const width = this.width();
    const number = this.sheets.indexOf(sheet) + 1;
    const page = await this.pdf.getPage(number);
    const size = page.getViewport({ scale: 1 });
    const sharpest = Math.sqrt(MOST_PIXELS / (size.width * size.height));
    const scale = Math.min((width / size.width) * window.devicePixelRatio, sharpest);
    const viewport = page.getViewport({ scale });
    const canvas = document.createElement("canvas");
    canvas.role = "img";
    canvas.ariaLabel = `Page ${number}`;
    canvas.width = viewport.width;
    canvas.height = viewport.height;
    await page.render({ canvas, viewport }).promise;
    if (sheet.firstChild && width === this.width()) sheet.replaceChildren(canvas);
  }
}
