import { posix } from "node:path";
import { strToU8 } from "fflate";
import type { PortalReply } from "../../src/host/exchange";
import { FILES } from "../catalog";
import { type Call, content, type OpenRoutes, type SignedInCall, signedAddress, status } from "../route";
import type { Workout } from "../school/types";
import { escaped, PAGE_STYLES, page } from "./pages";

// Items that are several files: web packages, and documents that were converted into pages.

/** The school's folder of packages. What lies there is shown on the packages' origin only. */
export const PACKAGES = "html5conversion/";

export const previewRoutes: OpenRoutes = {
  "/sites/all/includes/public_video.php": preview,
};

export function isPackage({ type }: Workout): boolean {
  return type === "HTML5" || type.startsWith("Scorm");
}

/** Where a package is played online. A start page by itself would find no SCORM run-time around it. */
export function packageAddress({ portal, origin }: Call, { type, url }: Workout): string {
  const packages = portal.packageOrigin(origin);
  const start = encodeURI(packages + FILES + url.replace(FILES, ""));
  const path = encodeURIComponent(encodeURI(start));
  return /Scorm \d/.test(type) ? `${packages}/pages/corvath-scorm-adapter.html?path=${path}` : start;
}

/** A package's files by their paths below the folder of packages, with the portal's styles beside its start page. */
export function packageFiles({ portal }: Call, { url }: Workout): Record<string, Uint8Array> | undefined {
  const start = url.replace(FILES, "").slice(PACKAGES.length);
  const folder = posix.dirname(start);
  if (!url.includes(PACKAGES) || !portal.read(PACKAGES + start)) return undefined;
  const names = folder === "." ? [start] : portal.list(PACKAGES + folder).map((name) => `${folder}/${name}`);
  const files: Record<string, Uint8Array> = { [posix.join(folder, "pages.css")]: strToU8(PAGE_STYLES) };
  for (const name of names) {
    const data = portal.read(PACKAGES + name) ?? new Uint8Array();
    const withOwnStyles = () => strToU8(new TextDecoder().decode(data).replace('"/pages.css"', '"pages.css"'));
    files[name] = name === start ? withOwnStyles() : data;
  }
  return files;
}

/** A converted document's pages and style sheets by their names. */
export function documentFiles({ portal }: Call, { url }: Workout): Record<string, Uint8Array> {
  return Object.fromEntries(portal.list(url).map((name) => [name, portal.read(`${url}/${name}`) ?? new Uint8Array()]));
}

export function pageAddress(call: SignedInCall, { url }: Workout): string {
  return signedAddress(call, `${FILES}${url}/page-${Number(call.query("page"))}.page`);
}

/** "/<id>/<name>.css": a style sheet of a converted document. */
export function documentStyles({ portal, path }: Call): PortalReply | undefined {
  const [, nid, name] = /^\/(\d+)\/(\w+\.css)$/.exec(path) ?? [];
  if (!nid) return undefined;
  const item = portal.catalog.workout(nid);
  const data = item?.converted && portal.read(`${item.url}/${name}`);
  return data ? content(data, name) : status(404);
}

/** What everybody may see of a video: its picture and what it is about. A tap is told to the page around it. */
function preview({ portal, query }: Call): PortalReply {
  const video = portal.catalog.workout(query("nid"));
  if (video?.type !== "Video") return status(404);
  return page(
    video.title,
    `<main class="preview">
<img src="${FILES}${video.thumbnail_filename}" alt="">
<div><span class="label">Preview</span><h1>${escaped(video.title)}</h1><p>${escaped(video.description)}</p>
<p>This video isn’t part of your programme yet. Ask your teacher about it.</p></div>
</main>
<script>addEventListener("click", () => parent.postMessage({ videoclicked: "true" }, "*"));</script>`,
  );
}
