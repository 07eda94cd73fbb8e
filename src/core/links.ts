import { OBJECT_SERVER_DOMAIN } from "../edition/addresses";
import { ISAVAILABLE_HTML_TYPE } from "../edition/words";

const ADDRESS = /\b(?:https?|ftp|file):\/\/[-A-Z0-9+&@#/%?=~_|!:,.;]*[-A-Z0-9+&@#/%=~_|]/gi;

/** The text with every web address made a link that opens in a new window. */
export function replaceURLWithHTMLLinks(text: string): string {
  return text.replace(ADDRESS, (address) => `<a href="${address}" target="_blank">${address}</a>`);
}

/** An address in full, if it is one of the web (http or https), else "". Every frame's address goes through here. */
export function webAddress(address: string | null | undefined, base = window.location.href): string {
  if (!address?.trim()) return "";
  try {
    const { protocol, href } = new URL(address, base);
    return protocol === "http:" || protocol === "https:" ? href : "";
  } catch {
    return "";
  }
}

/** Everything but to put another page in the app's place. What opens in a tab of its own is as free as any page. */
const FOREIGN_RIGHTS =
  "allow-scripts allow-same-origin allow-forms allow-modals allow-popups allow-popups-to-escape-sandbox allow-downloads";

/**
 * What a frame may do that shows this address: packages and pages of other sites are other people's scripts. Nothing for
 * the portal's own pages, and for a PDF, which browsers show in no sandbox.
 */
export function sandboxFor(address?: string): string | undefined {
  const portal = `${OBJECT_SERVER_DOMAIN}/`;
  const target = webAddress(address, portal);
  const isOwn = target.startsWith(portal) && !target.includes(ISAVAILABLE_HTML_TYPE);
  return isOwn || /^[^?#]*\.pdf([?#]|$)/i.test(target) ? undefined : FOREIGN_RIGHTS;
}

/**
 * Hands a tapped link to the phone's browser, unless a screen has dealt with the tap (`preventDefault`). An address
 * without a server means the portal.
 */
export function openLinksOutside(event: MouseEvent): void {
  const link = event.target instanceof Element ? event.target.closest("a, area") : null;
  const href = link?.getAttribute("href") ?? link?.getAttribute("xlink:href");
  if (typeof href !== "string" || event.defaultPrevented) return;
  event.preventDefault();
  if (href.startsWith("#")) return;
  const address = /^(mailto|tel):/i.test(href) ? href : webAddress(href, `${OBJECT_SERVER_DOMAIN}/`);
  if (address) Platform.openBrowser(address);
}

/** Opens an address that somebody has typed. People leave out the scheme; no other than these gets through. */
export function openTypedAddress(address: string): void {
  Platform.openBrowser(/^(https?|ftp):\/\//i.test(address) ? address : `http://${address}`);
}
