import { openDialog } from "../core/dialogs";
import { cleanMarkup } from "../core/markup";

/** Shows what a module is about, over the whole window. */
export function showChapterDescription(desc: string): void {
  showText("chapter_description", desc);
}

/** Shows a text that several questions belong to, over the whole window. */
export function showSection(section: string): void {
  showText("section_dialog", section);
}

function showText(id: string, text: string): void {
  const content = `<article class="dialog_text" tabindex="0">${cleanMarkup(text)}</article>`;
  openDialog({ id, className: "full", content, buttons: [{ text: "Ok" }], closable: true });
}
