import DOMPurify from "dompurify";

/**
 * Markup written by other people or by the portal, made safe to insert: formatting, tables, images, frames and links
 * stay; scripts, handlers and script addresses go.
 */
export function cleanMarkup(text: unknown): string {
  if (text === undefined || text === null) return "";
  return DOMPurify.sanitize(String(text), {
    ADD_ATTR: ["target", "allowfullscreen", "audiofile"],
    ADD_TAGS: ["iframe"],
  });
}

DOMPurify.addHook("afterSanitizeAttributes", (element) => {
  if (element.getAttribute("target") === "_blank") element.setAttribute("rel", "noopener noreferrer");
  // A frame's "srcdoc" is a page of its own that the cleaning above doesn't read.
  element.removeAttribute("srcdoc");
});
