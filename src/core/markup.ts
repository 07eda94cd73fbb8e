import DOMPurify from "dompurify";
import { openLinksOutside, sandboxFor, webAddress } from "./links";

/**
 * Markup written by the portal's authors, made safe to insert: formatting, tables, images, frames and links stay;
 * scripts, handlers, script addresses, style sheets and forms go.
 */
export function cleanMarkup(text: unknown): string {
  return DOMPurify.sanitize(String(text ?? ""), {
    ADD_ATTR: ["target", "allowfullscreen", "audiofile", "clipping_nid", "duration"],
    ADD_TAGS: ["iframe"],
    FORBID_TAGS: ["style", "form"],
    // A frame's "srcdoc" is a page of its own that the cleaning doesn't read.
    FORBID_ATTR: ["srcdoc"],
  });
}

const SIMPLE_TAGS = "a img br p div span b strong i em u s sub sup h2 h3 h4 ul ol li blockquote pre code".split(" ");

/** A message, or what another user wrote: only line breaks, simple formatting, links and pictures stay. */
export function cleanStrictly(text: unknown): string {
  return DOMPurify.sanitize(String(text ?? ""), {
    ALLOWED_TAGS: SIMPLE_TAGS,
    ALLOWED_ATTR: ["href", "src", "alt"],
    ALLOW_DATA_ATTR: false,
    ALLOW_ARIA_ATTR: false,
  });
}

/** Plain text as markup that reads the same. */
export function escaped(text: string): string {
  return text.replace(/[&<>"]/g, (character) => `&#${character.charCodeAt(0)};`);
}

DOMPurify.addHook("afterSanitizeAttributes", (element) => {
  if (element.getAttribute("target") === "_blank") element.setAttribute("rel", "noopener noreferrer");
  if (element.localName !== "iframe") return;
  const address = webAddress(element.getAttribute("src"));
  const sandbox = sandboxFor(address);
  if (!address) element.removeAttribute("src");
  else if (sandbox) element.setAttribute("sandbox", sandbox);
});

// Wherever foreign markup is shown, its links must not take the app's place.
window.addEventListener("click", openLinksOutside);
