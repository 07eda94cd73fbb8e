/*
 * Pins down how a record's type, filetype and addresses decide its path on the phone, and which
 * records count as downloadable. A table of partial records goes through the path function; then
 * links of several types are tried. The expected paths rely on an edition with rendition 480 and a
 * document format other than "native".
 */
import { expect, test } from "vitest";
import type { Item } from "./kinds";
import { canBeDownloaded, getResourceLocalPath } from "./paths";

const item = { nid: "77", title: "" };
const address = "http://school.test/sites/default/files/v/12/clip_240.mp4?nid=77";

// The first video is placed by `resourceurl`: host and query go, then `clip_240.mp4` becomes
// `clip_480.mp4`. The second has none, so the part after `sites/default/videos/` gets `.mp4`
// before the same change.
test.each<[Partial<Item>, string]>([
  [{ type: "practice", changed: "1700" }, "video/77/77_1700.zip"],
  [{ type: "HTML5" }, "video/77/content.zip"],
  [{ type: "Scorm 1.2" }, "video/77/content.zip"],
  [
    { type: "Video", url: "sites/default/files/v/12/clip", resourceurl: address },
    "/video/sites/default/files/v/12/clip_480.mp4",
  ],
  [{ type: "Video", url: "http://old.test/sites/default/videos/12/clip_240" }, "/video/12/clip_480.mp4"],
  [
    { type: "Document", filetype: "pdf", url: "http://old.test/sites/default/files/docs/guide" },
    "/video/docs/guide.zip",
  ],
  [{ type: "Document", filetype: "PDF", url: "pdfs/guide.pdf" }, "/video/zips/guide.pdf"],
  [{ type: "Document", filetype: "docx", url: "letters/a.docx" }, "/video"],
])("%o lies at %s", (record, path) => {
  expect(getResourceLocalPath({ changed: "", ...item, ...record } as Item)).toBe(path);
});

test("only items with a file can be downloaded", () => {
  const link = { ...item, type: "HTML5", source: "Link" } as const;
  expect(canBeDownloaded({ ...link, url: "http://school.test/sites/default/files/html5conversion/a.html" })).toBe(true);
  expect(canBeDownloaded({ ...link, url: "http://elsewhere.test/a.html" })).toBe(false);
  expect(canBeDownloaded({ ...link, type: "Video", url: "http://elsewhere.test/a.mp4" })).toBe(false);
  // An activity is accepted before its source is looked at.
  expect(canBeDownloaded({ ...link, type: "Assessment", url: "770" })).toBe(true);
  expect(canBeDownloaded({ ...item, type: "html", filetype: "html", url: "" })).toBe(false);
});
