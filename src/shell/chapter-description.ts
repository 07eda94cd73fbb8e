import { openDialog } from "../core/dialogs";
import { cleanMarkup } from "../core/markup";

/** Shows what a module is about, over the whole window. */
export function showChapterDescription(desc: string): void {
  openDialog({
    id: "chapter_description",
    className: "full",
    content: cleanMarkup(desc),
    buttons: [{ text: "Ok" }],
    closable: true,
  });
}
