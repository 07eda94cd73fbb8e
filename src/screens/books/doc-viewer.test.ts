/*
 * Runs the viewer on the body of its real page, with fetch replaced by a fixed reply, and checks
 * which file is asked for and how its markup ends up on the page.
 */
import { afterEach, expect, test, vi } from "vitest";
import page from "../../../pages/showpdf.html?raw";
import { all, byId } from "../../core/dom";
import { DocViewer } from "./doc-viewer";

afterEach(() => vi.unstubAllGlobals());

/** Opens a downloaded document of three pages, and answers the name of the file that it has shown. */
async function view(query: string, markup = "<p>Read me</p>"): Promise<string> {
  const fetch = vi.fn(async (_address: string) => new Response(markup));
  vi.stubGlobal("fetch", fetch);
  document.body.innerHTML = new DOMParser().parseFromString(page, "text/html").body.innerHTML;
  new DocViewer(`showpdf.html?nid=41&totalpages=3&nstatus=offline&${query}`).init();
  // The overlay goes once the newest request has ended, so the page's content is in place by then.
  await vi.waitUntil(() => byId("pdf-overlay")?.hidden);
  return fetch.mock.calls[0][0].replace(`${Platform.getLocalServerPath()}/video/41/`, "");
}

// Page 4 of 3 and an empty page both fall back to 1; the part of the value after "_" goes into the
// file's name.
test.each([
  ["value=7&page=3", "page-3.page"],
  ["value=7_12&page=2", "page_12-2.page"],
  ["value=7&page=4", "page-1.page"],
  ["value=7&page=&serverurl=http://else.test", "page-1.page"],
])("%s opens the phone's file %s", async (query, file) => {
  expect(await view(query)).toBe(file);
});

test("a small page is widened to the window, and nothing in it runs", async () => {
  await view("value=7", `<div class="pd w0 h0"><div class="pc w0 h0"><img src="x" onerror="hack()"></div></div>`);
  const sizes = all(".pd, .pc img").map(({ style }) => [style.width, style.height]);
  // The page leaves 60 pixels free below it, its picture 150 both ways.
  expect(sizes).toEqual([
    [`${innerWidth}px`, `${innerHeight - 60}px`],
    [`${innerWidth - 150}px`, `${innerHeight - 150}px`],
  ]);
  expect(byId("page-inner")?.innerHTML).not.toContain("hack");
});
