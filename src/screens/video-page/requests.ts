import { withQuery } from "../../core/address";
import { alert } from "../../core/dialogs";
import { exposeToHost } from "../../core/expose";
import { guarded } from "../../core/log";
import { readReply } from "../../core/portal";
import { OBJECT_SERVER_DOMAIN } from "../../edition/addresses";
import { ERROR_MESSAGE } from "../../edition/messages";
import { pageGlobals } from "../player/settings";
import { callGlobal } from "./globals";

/** Asks through the phone, under the user's session, and waits. Gives the text of a good reply. */
export function getAjxResponse(url: string, requestType = "GET"): string | undefined {
  const address = /^(ht|f)tps?:\/\//i.test(url) ? url : OBJECT_SERVER_DOMAIN + url;
  return guarded("getAjxResponse", () => {
    const reply = requestType === "GET" ? Platform.makeHttpGetCall(address) : Platform.makeHttpPostCall(address, "");
    const { status, text } = readReply(reply);
    return status === 200 ? text : undefined;
  });
}

export function withPair(url: string, name: string, value: string): string {
  return `${url}${url.includes("?") ? "&" : "?"}${name}=${value}`;
}

/** Adds the page's language to an address of the portal, and lets the site's own hook have the last word. */
export function vrex_url(url: string): string {
  const { lang, client_name } = pageGlobals;
  const address = lang ? withPair(url, "lang", lang) : url;
  const hooked = client_name && guarded("vrex_url", () => callGlobal(`${client_name.split("-")[0]}_vrex_url`, address));
  return hooked ? String(hooked) : address;
}

/** A request of the page itself, which has no session. How it went is told to global functions, given by name. */
export function send_ajx(
  post_url: string,
  async = false,
  requestType = "GET",
  success_func = "",
  error_func = "",
  postData?: string,
): void {
  const data = postData === undefined ? undefined : encodeURIComponent(postData);
  const isInAddress = requestType === "GET" && data !== undefined;
  const body = isInAddress || data === undefined ? null : `data=${data}`;
  const request = new XMLHttpRequest();
  const tell = () => callGlobal(request.status >= 200 && request.status < 300 ? success_func : error_func);
  request.open(requestType, vrex_url(isInAddress ? withPair(post_url, "data", data) : post_url), async);
  request.setRequestHeader("cache-control", "no-cache");
  if (body) request.setRequestHeader("content-type", "application/x-www-form-urlencoded");
  if (async) request.addEventListener("loadend", tell);
  guarded("send_ajx", () => request.send(body));
  if (!async) tell();
}

/** Has the portal change something, and waits. `done` runs when it has; a failure is told to the user. */
export function sendChange(path: string, values: Record<string, string | number>, done: () => void): void {
  const changeRefused = () => alert(ERROR_MESSAGE);
  exposeToHost({ changeKept: done, changeRefused });
  if (Platform.getNetworkState()) send_ajx(withQuery(path, values), false, "GET", "changeKept", "changeRefused");
  else changeRefused();
}

/** One of the portal's forms; a failure is told to the user. */
export function fetchForm(path: string, values: Record<string, string> = {}): string | undefined {
  const markup = getAjxResponse(withQuery(path, values));
  if (markup === undefined) alert(ERROR_MESSAGE);
  return markup;
}

/** Loads the page anew, without its fragment. */
export function reloadPage(): void {
  window.history.replaceState(null, "", window.location.pathname + window.location.search);
  window.location.reload();
}
