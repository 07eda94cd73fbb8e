import { getUrlVars } from "../../core/address";
import { CONTROLLER } from "../../core/controller";
import { View } from "../../core/view";

/** Reads the books of the sub-skill that the page's address names. It draws nothing of its own. */
export class BooksView extends View {
  override render(): void {
    CONTROLLER.getService("Books").getBooksForCourse(getUrlVars(window.location.href, "courseid") ?? "");
  }

  override onBack(): void {
    CONTROLLER.loadView("Category", CONTROLLER.getVariable("activecatid") ?? "");
    CONTROLLER.setVariable("activecourseid", "");
  }
}
