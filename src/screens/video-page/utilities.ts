// For the scripts of the portal's own pages.
import { guarded } from "../../core/log";
import { pageGlobals } from "../player/settings";
import { withPair } from "./requests";

/** The address with one value of its query set. */
export function insertQueryParam(name: string, value: string, url: string): string {
  const [path, ...query] = url.split("?");
  const pairs = query.join("?").split("&");
  const place = pairs.findIndex((pair) => pair.startsWith(`${name}=`));
  return place < 0 ? withPair(url, name, value) : `${path}?${pairs.with(place, `${name}=${value}`).join("&")}`;
}

/** The address with one value in place of its query. The language, or else the page's name "q", stays. */
export function replaceQueryParam(name: string, value: string, url: string): string {
  const kept = url.includes("lang") ? url.indexOf("lang") : url.indexOf("q");
  if (kept < 0) return `${url.split("?")[0]}?${name}=${value}`;
  if (url[kept - 1] === "?") return replace_questionmark(name, value, url);
  return url[kept - 1] === "&" ? replace_ampersandmark(name, value, url) : url;
}

/** Keeps the query's first value. */
function replace_questionmark(name: string, value: string, url: string): string {
  return `${url.split("&")[0]}&${name}=${value}`;
}

/** Keeps the query's last value. */
function replace_ampersandmark(name: string, value: string, url: string): string {
  return `${url.split("?")[0]}?${name}=${value}${url.includes("?") ? url.slice(url.lastIndexOf("&")) : ""}`;
}

/** A page's query with one value set. Behind that value the page number goes, and another year starts afresh. */
export function queryWith(search: string, key: string, value: string): string {
  const [name, text] = [key, value].map(encodeURIComponent);
  const pairs = search.length > 1 && key !== "year" ? search.slice(1).split("&") : [];
  const place = pairs.findLastIndex((pair) => pair.split("=")[0] === name);
  const rest = pairs.map((pair, index) => (index > place && pair.split("=")[0] === "page" ? "" : pair));
  rest[place < 0 ? rest.length : place] = `${name}=${text}`;
  return `?${rest.join("&").replace(/^&/, "")}`;
}

export function insertParamAndLoadUrl(key: string, value: string): void {
  window.location.search = queryWith(window.location.search, key, value);
}

/** A page below "/celeb/" gets the picture of its subject as background, where the portal has one. */
export async function setCelebPage(): Promise<void> {
  const [, section, name] = window.location.pathname.split("/");
  if (section !== "celeb") return;
  const picture = `/sites/all/themes/vrex/images/${name}.jpg`;
  const reply = await fetch(picture, { method: "HEAD" }).catch(() => undefined);
  if (!reply?.ok) return;
  document.body.style.background = `#E7E7DE url("${picture}") no-repeat fixed center top`;
  document.body.style.opacity = "0.89";
}

export function showFBIcon(): void {
  guarded("showFBIcon", () => pageGlobals.renderSocialButtons?.());
}

/** A text as it may stand between double quotes in a script. */
export function addslashes(text: string): string {
  return JSON.stringify(text).slice(1, -1);
}

/** Of "h:mm:ss" or "mm:ss". */
export function strTimeToSeconds(strTime: string): number {
  return strTime.split(":").reduce((seconds, part) => seconds * 60 + Number.parseInt(part, 10), 0);
}
