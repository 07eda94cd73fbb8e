import "./templates/subskilldescriptiondialog.hbs";
import { openDialog } from "../core/dialogs";
import { renderMarkup } from "../core/templates";

/** Shows what something is about, over the whole window. The description is markup of the portal's authors. */
export function showDescription(description: string, title: string, label?: string): void {
  openDialog({
    id: "description_dialog",
    className: "full",
    content: renderMarkup("subskilldescriptiondialog", { description, title, label }),
    cross: true,
    closable: true,
  });
}
