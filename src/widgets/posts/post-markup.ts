import "./posts.css";
import Handlebars from "handlebars/runtime";
import { all, whenTapped } from "../../core/dom";
import { openTypedAddress, webAddress } from "../../core/links";
import { cleanStrictly } from "../../core/markup";
import { registerHelper } from "../../core/templates";
import { OBJECT_SERVER_DOMAIN, STATIC_SERVER } from "../../edition/addresses";

/** What a user has posted, made safe to show. A picture from elsewhere would tell its server who reads here. */
function cleanPost(markup: unknown): string {
  const post = document.createElement("template");
  post.innerHTML = cleanStrictly(markup);
  for (const image of all<HTMLImageElement>("img", post.content)) {
    const address = webAddress(image.getAttribute("src"), `${STATIC_SERVER}/`);
    if (![STATIC_SERVER, OBJECT_SERVER_DOMAIN].some((server) => address.startsWith(`${server}/`))) image.remove();
    else Object.assign(image, { src: address, alt: image.alt || "Attached picture" });
  }
  return post.innerHTML;
}

/** `<div class="post_text">{{post body}}</div>` */
registerHelper("post", (markup: unknown) => new Handlebars.SafeString(cleanPost(markup)));

/** Opens a link of a post in the phone's browser. */
export function openPostLink(link: Element | null): void {
  const address = link?.getAttribute("href");
  if (address) openTypedAddress(address);
}

/** A tap on a link in what the selector finds opens it, and does nothing else. */
export function bindPostLinks(selector: string): void {
  whenTapped(`${selector} a`, (link, event) => {
    event.preventDefault();
    event.stopPropagation();
    openPostLink(link);
  });
}
